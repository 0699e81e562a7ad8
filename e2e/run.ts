import { mkdir, readdir, rm } from 'node:fs/promises';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';

import { exportWeb } from '../scripts/exportWeb';
import { findBrowser } from '../test/browser/findBrowser';
import { APP_FOLDER, openSeat, type Seat, TEST_PAGES_FOLDER } from '../test/browser/openSeat';
import type { BrowserTest } from './kit/browserTest';

const FAILURES = join(__dirname, 'failures');

let passed = 0;
let failed = 0;

/** `npm run e2e`, or `npm run e2e -- signIn` for the files whose names hold a word. */
async function main(word = ''): Promise<void> {
  findBrowser();
  await exportWeb(APP_FOLDER);
  await exportWeb(TEST_PAGES_FOLDER, { TEST_PAGES: '1' });
  await rm(FAILURES, { recursive: true, force: true });

  const files = (await readdir(__dirname)).filter((file) => file.endsWith('.e2e.ts') && file.includes(word));
  const workers = Array.from({ length: Math.ceil(availableParallelism() / 2) }, async () => {
    for (let file = files.shift(); file; file = files.shift()) await runFile(file);
  });
  await Promise.all(workers);
  console.log(`${passed} passed, ${failed} failed`);
}

async function runFile(file: string): Promise<void> {
  const name = file.replace('.e2e.ts', '');
  const lines = [name];
  const seat = await openSeat();
  const step = async (title: string, run: () => Promise<void>) => {
    const start = performance.now();
    try {
      await run();
      const errors = [...seat.takePageErrors(), ...refusedWrites(seat)];
      if (errors.length > 0) throw new Error(`The page or the service reported:\n${errors.join('\n')}`);
    } catch (error) {
      failed += 1;
      lines.push(`  ✗ ${title}`, String(error), ...(await photograph(seat, `${name} - ${title}`)));
      throw new StepFailed();
    }
    passed += 1;
    lines.push(`  ✓ ${title} (${Math.round(performance.now() - start)} ms)`);
  };
  try {
    const module: { default: BrowserTest } = await import(`./${file}`);
    await module.default({ ...seat, step });
  } catch (error) {
    if (!(error instanceof StepFailed)) {
      failed += 1;
      lines.push(`  ✗ outside of a step: ${error instanceof Error ? error.stack : error}`);
    }
  } finally {
    await seat.close();
    console.log(lines.join('\n'));
  }
}

/** What the app sent wrongly. A test that has its user do so takes it out of the list. */
function refusedWrites({ service }: Seat): readonly string[] {
  const refused = [service.live, service.review].flatMap((side) => side.refused.splice(0));
  return refused.filter(({ method }) => method !== 'GET').map((write) => JSON.stringify(write));
}

class StepFailed extends Error {}

async function photograph(seat: Seat, title: string): Promise<string[]> {
  await mkdir(FAILURES, { recursive: true });
  return Promise.all(
    seat.pages.map(async (page, index) => {
      const path = join(FAILURES, `${title.replace(/[^\w -]/g, '')}${index ? ` ${index + 1}` : ''}.png`);
      await page.screenshot({ path }).catch(() => {});
      return `    ${path}`;
    }),
  );
}

main(process.argv[2])
  .catch((error: unknown) => {
    failed += 1;
    console.error(error instanceof Error ? error.message : error);
  })
  .finally(() => {
    process.exitCode = failed > 0 ? 1 : 0;
  });
