-- Each by the key under which two names are the same.
CREATE TABLE names (name TEXT PRIMARY KEY, account BIGINT NOT NULL UNIQUE);
