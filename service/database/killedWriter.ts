import { writeSync } from 'node:fs';
import { openServiceDatabase } from './database';

// Started and killed by a test: tells what it finds, then writes on and names each row once it is kept.
const [, , path = ''] = process.argv;
const database = openServiceDatabase(path);
const { check } = database.get('SELECT integrity_check AS "check" FROM pragma_integrity_check') ?? {};
const found = Number(database.get('SELECT max(version_code) AS last FROM releases')?.last);
const pieces = database.get('SELECT count(*) AS count FROM installs')?.count;
writeSync(1, `${JSON.stringify({ check, found, isWhole: pieces === 50 * found })}\n`);

for (let row = found + 1; ; row++) {
  database.transaction(() => {
    for (let piece = 0; piece < 50; piece++) {
      const id = `${(piece * 7919) % 1000}-${row}-${piece}`;
      database.run("INSERT INTO installs VALUES (?, 'android', '1', ?, '')", id, 'x'.repeat(500));
    }
    database.run("INSERT INTO releases VALUES (?, '1', '', NULL, '')", row);
  });
  writeSync(1, `${row}\n`);
}
