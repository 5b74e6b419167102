-- Several spaces count as one. The number behind the key keeps apart clans whose names have become one.
UPDATE clans SET name_key = replace(replace(replace(replace(name_key, '  ', ' '), '  ', ' '), '  ', ' '), '  ', ' ') || ' ' || id WHERE name_key LIKE '%  %';
