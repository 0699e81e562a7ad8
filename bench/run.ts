import { fork } from 'node:child_process';
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';

/**
 * `npm run bench`, or `npm run bench -- http` for the files whose names hold a word. Each file has a process of its own:
 * the code that it measures keeps the address of its service. Figures never fail a build.
 */
async function main(word = ''): Promise<void> {
  const files = (await readdir(__dirname)).filter((file) => file.endsWith('.bench.ts') && file.includes(word));
  for (const file of files) {
    const measuring = fork(join(__dirname, 'printFigures.ts'), [file]);
    await new Promise((resolve) => measuring.once('exit', resolve));
  }
}

void main(process.argv[2]);
