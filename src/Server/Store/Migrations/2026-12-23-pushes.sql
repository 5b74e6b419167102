-- What is too long for a notice between servers.
CREATE TABLE pushes (id BIGINT PRIMARY KEY, sent TIMESTAMP NOT NULL DEFAULT CURRENT_TIMESTAMP, text TEXT NOT NULL);
