-- Battles that were running when their server closed, for the next one to go on with.
CREATE TABLE left_battles (record TEXT NOT NULL, inputs TEXT NOT NULL, luck INTEGER NOT NULL);
