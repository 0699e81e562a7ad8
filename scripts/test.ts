import { spawn } from 'node:child_process';

/** What `npm test` does, side by side: the type check and the linter take seconds, the others share the time. */
const CHECKS = ['typecheck', 'lint', 'unit', 'e2e'];

interface Outcome {
  readonly succeeded: boolean;
  readonly passed: number;
  readonly failed: number;
}

async function runCheck(name: string): Promise<Outcome> {
  const start = performance.now();
  const check = spawn('npm', ['run', '--silent', name], { shell: process.platform === 'win32' });
  let output = '';
  for (const stream of [check.stdout, check.stderr]) {
    stream.on('data', (text) => {
      output += text;
    });
  }
  const code = await new Promise((resolve) => check.on('close', resolve));
  const seconds = Math.round((performance.now() - start) / 1000);
  console.log(code === 0 ? `✓ ${name} (${seconds} s)` : `✗ ${name} (${seconds} s)\n${output.trim()}\n`);
  // Both runners close with such a line; the unit tests call theirs "Tests:".
  const counts = output.split('\n').findLast((line) => /^(Tests: .*|\d+) passed/.test(line)) ?? '';
  return { succeeded: code === 0, passed: count(counts, 'passed'), failed: count(counts, 'failed') };
}

function count(line: string, word: string): number {
  return Number(new RegExp(`(\\d+) ${word}`).exec(line)?.[1] ?? 0);
}

Promise.all(CHECKS.map(runCheck)).then((outcomes) => {
  const sum = (of: (outcome: Outcome) => number) => outcomes.reduce((total, outcome) => total + of(outcome), 0);
  const failedChecks = CHECKS.filter((_name, index) => !outcomes[index]?.succeeded);
  if (failedChecks.length > 0) console.log(`Failed: ${failedChecks.join(', ')}`);
  console.log(`${sum(({ passed }) => passed)} tests passed, ${sum(({ failed }) => failed)} failed`);
  process.exitCode = failedChecks.length > 0 ? 1 : 0;
});
