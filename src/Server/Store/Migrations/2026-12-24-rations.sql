-- What each home has had lately, as the time at which all of it is forgotten.
CREATE TABLE rations (home TEXT NOT NULL, what TEXT NOT NULL, until BIGINT NOT NULL, PRIMARY KEY (home, what));
