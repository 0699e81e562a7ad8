import { readdir } from 'node:fs/promises';

import type { Bench } from './figures';

/** `npm run bench`, or `npm run bench -- http` for the files whose names hold a word. Figures never fail a build. */
async function main(word = ''): Promise<void> {
  const files = (await readdir(__dirname)).filter((file) => file.endsWith('.bench.ts') && file.includes(word));
  for (const file of files) {
    try {
      const { default: bench }: { default: Bench } = await import(`./${file}`);
      const { title, lines } = await bench();
      const width = Math.max(...lines.map(([label]) => label.length));
      console.log(`\n${title}`);
      for (const [label, figure] of lines) console.log(`  ${label.padEnd(width)}  ${figure}`);
    } catch (error) {
      console.log(`\n${file} gave no figures:`, error);
    }
  }
}

void main(process.argv[2]).then(() => process.exit(0));
