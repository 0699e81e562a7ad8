import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';

import type { Moment } from '../../test/browser/clock';
import { openSeat, type Seat } from '../../test/browser/openSeat';
import type { BrowserTest } from './browserTest';

export const FAILURES = join(__dirname, '..', 'failures');

export interface FileResult {
  readonly passed: number;
  readonly failed: number;
  readonly lines: readonly string[];
}

/** Runs `e2e/<name>.e2e.ts` in this process, and sets the clock to `moment`. */
export async function runFile(name: string, moment: Moment): Promise<FileResult> {
  const begun = performance.now();
  const lines: string[] = [];
  let passed = 0;
  let failed = 0;
  const seat = await openSeat(moment);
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
    const module: { default: BrowserTest } = await import(`../${name}.e2e.ts`);
    await module.default({ ...seat, step });
  } catch (error) {
    if (!(error instanceof StepFailed)) {
      failed += 1;
      lines.push(`  ✗ outside of a step: ${error instanceof Error ? error.stack : error}`);
    }
  } finally {
    await seat.close();
  }
  const seconds = Math.round((performance.now() - begun) / 1000);
  const title = `${failed > 0 ? '✗' : '✓'} ${name}, ${moment.at} in ${moment.zone} (${seconds} s)`;
  return { passed, failed, lines: [title, ...lines] };
}

/** Writes that the server has refused. A step that expects a refusal has to remove it from `refused`. */
function refusedWrites({ service }: Seat): readonly string[] {
  const refused = [service.live, service.review].flatMap((side) => side.refused.splice(0));
  return refused.filter(({ method }) => method !== 'GET').map((write) => JSON.stringify(write));
}

class StepFailed extends Error {}

async function photograph(seat: Seat, title: string): Promise<string[]> {
  await mkdir(FAILURES, { recursive: true });
  const lines = await Promise.all(
    seat.pages.map(async (page, index) => {
      const path = join(FAILURES, `${title.replace(/[^\w -]/g, '')}${index ? ` ${index + 1}` : ''}.png`);
      try {
        await page.screenshot({ path, timeout: 20_000 });
        // The screenshots of a CI run are deleted with its machine, so that the log needs these messages.
        const told = await page.getByRole('dialog').or(page.getByRole('alert')).allInnerTexts();
        return [path, ...told.map((text) => `  said: ${text.replace(/\s+/g, ' ')}`)];
      } catch (error) {
        return [`No picture of the page: ${error}`];
      }
    }),
  );
  return lines.flat().map((line) => `    ${line}`);
}
