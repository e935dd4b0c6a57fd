// Installs the packages when they are missing or older than the list of versions. Runs before every start and test.
import { spawnSync } from 'node:child_process';
import { copyFileSync, existsSync, readFileSync } from 'node:fs';

const WANTED = 'package-lock.json';
const INSTALLED = 'node_modules/.installed-lock.json';

const isCurrent = existsSync(INSTALLED) && readFileSync(INSTALLED).equals(readFileSync(WANTED));
if (!isCurrent) {
  console.log('Installing packages…');
  const { status } = spawnSync('npm', ['ci'], { stdio: 'inherit', shell: true });
  if (status !== 0) process.exit(status ?? 1);
  copyFileSync(WANTED, INSTALLED);
}
