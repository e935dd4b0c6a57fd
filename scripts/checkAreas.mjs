// An area of src/features imports only from the areas to its left. The linter sees circles of files, not of folders.
import { readdirSync, readFileSync } from 'node:fs';
import { join, sep } from 'node:path';

const FEATURES = 'src/features';
const ORDER = [['shell'], ['entry', 'stock'], ['materials'], ['money'], ['comms'], ['all others'], ['root']];

function placeOf(area) {
  const place = ORDER.findIndex((areas) => areas.includes(area));
  return place < 0 ? placeOf('all others') : place;
}

for (const file of readdirSync(FEATURES, { recursive: true })) {
  // A test may draw the screens of several areas together.
  if (!/\.tsx?$/.test(file) || /\.test\.tsx?$/.test(file)) continue;
  const [area] = file.split(sep);
  for (const [name, other] of readFileSync(join(FEATURES, file), 'utf8').matchAll(/'@\/features\/([^/']+)[^']*'/g)) {
    if (other === area || placeOf(other) < placeOf(area)) continue;
    console.error(`${join(FEATURES, file)} imports ${name}`);
    process.exitCode = 1;
  }
}

if (process.exitCode)
  console.error(`Areas import only leftwards: ${ORDER.map((areas) => areas.join(', ')).join(' ← ')}`);
