-- With which rules and tables they were played so far.
ALTER TABLE left_battles ADD COLUMN edition TEXT NOT NULL DEFAULT '';
