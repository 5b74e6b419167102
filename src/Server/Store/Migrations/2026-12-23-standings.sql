-- Further down, a place is looked up by trophies. The table is written anew as soon as a server starts.
DELETE FROM standings;
ALTER TABLE standings ADD COLUMN country TEXT NOT NULL DEFAULT '';
ALTER TABLE standings ADD COLUMN trophies INT NOT NULL DEFAULT 0;
CREATE INDEX standings_ladder ON standings (trophies DESC, place);
CREATE INDEX standings_local_ladder ON standings (country, trophies DESC, local);
UPDATE calendar SET time = 0 WHERE what = 'standings';
