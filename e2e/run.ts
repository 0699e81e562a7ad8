import { fork } from 'node:child_process';
import { readdir, rm } from 'node:fs/promises';
import { availableParallelism } from 'node:os';

import { exportWeb } from '../scripts/exportWeb';
import type { Moment } from '../test/browser/clock';
import { findBrowser } from '../test/browser/findBrowser';
import { APP_FOLDER, TEST_PAGES_FOLDER } from '../test/browser/openSeat';
import { FAILURES, type FileResult, runFile } from './kit/runFile';

/** Clocks and time zones of the tests, some close to midnight. The name of a file decides which one it gets. */
const MOMENTS: readonly [Moment, ...Moment[]] = [
  { at: '2026-09-15T00:30+03:00', zone: 'Africa/Dar_es_Salaam' },
  { at: '2026-10-14T23:30+02:00', zone: 'Africa/Lusaka' },
  { at: '2026-10-31T12:00+03:00', zone: 'Africa/Dar_es_Salaam' },
];

/** If more files fail than this, the reason isn't a hanging browser. */
const MOST_HANGING = 3;

let passed = 0;
let failed = 0;

/** `npm run e2e` runs all tests, `npm run e2e -- signIn` those with "signIn" in their file name. */
async function main(word = ''): Promise<void> {
  const names = (await readdir(__dirname)).flatMap((file) => /^(.*)\.e2e\.ts$/.exec(file)?.[1] ?? []);
  const chosen = names.filter((name) => name.includes(word));
  if (chosen.length === 0) throw new Error(`No file in e2e/ has "${word}" in its name.`);
  findBrowser();
  await exportWeb(APP_FOLDER);
  await exportWeb(TEST_PAGES_FOLDER, { TEST_PAGES: '1' });
  await rm(FAILURES, { recursive: true, force: true });

  const unsure = new Map<string, FileResult>();
  const workers = Array.from({ length: Math.ceil(availableParallelism() / 2) }, async () => {
    for (let name = chosen.shift(); name; name = chosen.shift()) {
      const result = await runInOwnProgram(name);
      console.log(result.lines.join('\n'));
      if (result.failed > 0) unsure.set(name, result);
      else passed += result.passed;
    }
  });
  await Promise.all(workers);

  // Browser pages sometimes hang because of the machine. So failed files run once more, unless they were chosen by
  // name.
  const mayHaveHung = !word && unsure.size <= MOST_HANGING;
  if (unsure.size > 0) console.log(`\n${mayHaveHung ? 'Tried again' : 'Failed'}: ${[...unsure.keys()].join(', ')}`);
  for (const [name, first] of unsure) {
    const result = mayHaveHung ? await runInOwnProgram(name) : first;
    console.log(result.lines.join('\n'));
    passed += result.passed;
    failed += result.failed;
  }
  console.log(`${passed} passed, ${failed} failed`);
}

/** Each test file needs its own process, because it changes the clock. */
function runInOwnProgram(name: string): Promise<FileResult> {
  const program = fork(__filename, [], { env: { ...process.env, BROWSER_TEST: name } });
  return new Promise((resolve) => {
    program.once('message', (result: FileResult) => resolve(result));
    program.once('exit', (code) => resolve({ passed: 0, failed: 1, lines: [`${name} ended with ${code}`] }));
  });
}

const momentOf = (name: string) => MOMENTS[name.length % MOMENTS.length] ?? MOMENTS[0];

const ownTest = process.env.BROWSER_TEST;
if (ownTest) {
  void runFile(ownTest, momentOf(ownTest)).then((result) => process.send?.(result, () => process.exit()));
} else {
  main(process.argv[2])
    .catch((error: unknown) => {
      failed += 1;
      console.error(error instanceof Error ? error.message : error);
    })
    .finally(() => {
      process.exitCode = failed > 0 ? 1 : 0;
    });
}
