-- The numbers of the last battles, so that no two get the same one.
CREATE TABLE battles (battle BIGINT PRIMARY KEY);
