-- Requests for cards run out after two days, as those to join do; also those that stand already. Their ids tell when they were made.
UPDATE clan_messages SET expires = id / 4096 + 172800000 WHERE type = 7 AND is_open = 1;
