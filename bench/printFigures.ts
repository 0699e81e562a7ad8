import type { Bench } from './figures';

async function main(file = ''): Promise<void> {
  try {
    const { default: bench }: { default: Bench } = await import(`./${file}`);
    const { title, lines } = await bench();
    const width = Math.max(...lines.map(([label]) => label.length));
    console.log(`\n${title}`);
    for (const [label, figure] of lines) console.log(`  ${label.padEnd(width)}  ${figure}`);
  } catch (error) {
    console.log(`\n${file} failed:`, error);
  }
}

void main(process.argv[2]).then(() => process.exit(0));
