-- Who has kept others waiting lately, and when all of that is forgotten.
CREATE TABLE absences (player BIGINT PRIMARY KEY, until BIGINT NOT NULL);
-- How far one can count on whoever searches.
ALTER TABLE searches ADD COLUMN trust INT NOT NULL DEFAULT 0;
