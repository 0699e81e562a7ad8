import { fork } from 'node:child_process';
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';

/**
 * `npm run bench` runs all benches, `npm run bench -- http` those with "http" in their file name. Each needs its own
 * process, because the app can't change the server's address later.
 */
async function main(word = ''): Promise<void> {
  const files = (await readdir(__dirname)).filter((file) => file.endsWith('.bench.ts') && file.includes(word));
  for (const file of files) {
    const measuring = fork(join(__dirname, 'printFigures.ts'), [file]);
    await new Promise((resolve) => measuring.once('exit', resolve));
  }
}

void main(process.argv[2]);
