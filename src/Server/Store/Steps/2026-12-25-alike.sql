-- More letters look alike than names were compared by. Where two have become one, both owners keep theirs, and one its old key.
CREATE TABLE alike AS
SELECT kind, MIN(id) AS id,
    replace(replace(replace(replace(replace(replace(replace(replace(replace(replace(replace(replace(replace(replace(replace(
        old, 'ى', 'ي'), 'ی', 'ي'), 'ک', 'ك'), 'ة', 'ه'), 'ہ', 'ه'), 'ھ', 'ه'), 'ı', 'i'), 'İ', 'i'), 'đ', 'd'), 'ħ', 'h'), 'ł', 'l'), 'ø', 'o'), 'ŧ', 't'),
        'ș', 's'), 'ț', 't') AS plain
FROM (SELECT 'clan' AS kind, id, name_key AS old FROM clans UNION ALL SELECT 'player', account, name FROM names) AS known
GROUP BY 1, 3;
DELETE FROM alike WHERE kind = 'clan' AND plain IN (SELECT name_key FROM clans);
DELETE FROM alike WHERE kind = 'player' AND plain IN (SELECT name FROM names);
UPDATE clans SET name_key = plain FROM alike WHERE kind = 'clan' AND alike.id = clans.id;
UPDATE names SET name = plain FROM alike WHERE kind = 'player' AND alike.id = account;
DROP TABLE alike;
