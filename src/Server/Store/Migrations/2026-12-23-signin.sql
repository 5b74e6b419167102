-- Who players are to the provider that they sign in with.
CREATE TABLE identities (provider TEXT NOT NULL, id TEXT NOT NULL, account BIGINT NOT NULL, PRIMARY KEY (provider, id), UNIQUE (provider, account));
