-- A device that was added later has a higher number.
ALTER TABLE devices ADD COLUMN number INT NOT NULL DEFAULT 0;

-- Only a hash is kept. An account can have two: one on its own screen, and one in a mail to whoever has lost the device.
CREATE TABLE link_codes (
    account BIGINT NOT NULL, is_mailed INT NOT NULL, code TEXT NOT NULL UNIQUE, ends BIGINT NOT NULL, taker BIGINT NOT NULL,
    PRIMARY KEY (account, is_mailed));
