CREATE TABLE mails (
    receiver BIGINT NOT NULL, id BIGINT NOT NULL, type INT NOT NULL, clan BIGINT NOT NULL, status INT NOT NULL, data TEXT NOT NULL, PRIMARY KEY (receiver, id));
