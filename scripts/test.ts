import { spawn } from 'node:child_process';
import { createInterface } from 'node:readline';

/**
 * These checks run at the same time. The logic tests also run in an American time zone, because mistakes with dates
 * often don't show in Tanzania's.
 */
const CHECKS: readonly Check[] = [
  { name: 'typecheck' },
  { name: 'lint' },
  { name: 'unit', zone: 'Africa/Dar_es_Salaam' },
  { name: 'unit', words: ['--selectProjects', 'logic'], zone: 'America/Los_Angeles' },
  { name: 'e2e' },
];

interface Check {
  readonly name: string;
  readonly words?: readonly string[];
  readonly zone?: string;
}

interface Outcome {
  readonly succeeded: boolean;
  readonly passed: number;
  readonly failed: number;
}

async function runCheck({ name, words = [], zone }: Check): Promise<Outcome> {
  const start = performance.now();
  const check = spawn('npm', ['run', '--silent', name, '--', ...words], {
    shell: process.platform === 'win32',
    env: zone ? { ...process.env, TZ: zone } : process.env,
  });
  let output = '';
  for (const stream of [check.stdout, check.stderr]) {
    stream.on('data', (text) => {
      output += text;
    });
  }
  // The browser tests take minutes, so the result of each file is shown as soon as it is finished.
  if (name === 'e2e') {
    createInterface({ input: check.stdout }).on('line', (line) => {
      if (!/^ +✓/.test(line)) console.log(line);
    });
  }
  const code = await new Promise((resolve) => check.on('close', resolve));
  const seconds = Math.round((performance.now() - start) / 1000);
  const title = `${titleOf({ name, zone })} (${seconds} s)`;
  console.log(code === 0 ? `✓ ${title}` : `✗ ${title}\n${output.trim()}\n`);
  // Both test runners end with such a line. In the unit tests, it begins with "Tests:".
  const counts = output.split('\n').findLast((line) => /^(Tests: .*|\d+) passed/.test(line)) ?? '';
  return { succeeded: code === 0, passed: count(counts, 'passed'), failed: count(counts, 'failed') };
}

function titleOf({ name, zone }: Check): string {
  return zone ? `${name} in ${zone}` : name;
}

function count(line: string, word: string): number {
  return Number(new RegExp(`(\\d+) ${word}`).exec(line)?.[1] ?? 0);
}

Promise.all(CHECKS.map(runCheck)).then((outcomes) => {
  const sum = (of: (outcome: Outcome) => number) => outcomes.reduce((total, outcome) => total + of(outcome), 0);
  const failedChecks = CHECKS.filter((_check, index) => !outcomes[index]?.succeeded).map(titleOf);
  if (failedChecks.length > 0) console.log(`Failed: ${failedChecks.join(', ')}`);
  console.log(`${sum(({ passed }) => passed)} tests passed, ${sum(({ failed }) => failed)} failed`);
  process.exitCode = failedChecks.length > 0 ? 1 : 0;
});
