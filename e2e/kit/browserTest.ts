import type { Seat } from '../../test/browser/openSeat';

/**
 * Default export of each `e2e/<name>.e2e.ts`. Each step builds on the ones before, so that the first failure ends the
 * test.
 */
export type BrowserTest = (tools: TestTools) => Promise<void>;

export interface TestTools extends Pick<Seat, 'service' | 'openApp' | 'openTestPage'> {
  step(name: string, run: () => Promise<void>): Promise<void>;
}
