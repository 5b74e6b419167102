-- Where an answer stands that came after other messages. All else stands by its id.
ALTER TABLE clan_messages ADD COLUMN place BIGINT;
CREATE INDEX clan_messages_places ON clan_messages (clan, COALESCE(place, id));
