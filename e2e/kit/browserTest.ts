import type { Seat } from '../../test/browser/openSeat';

/**
 * What a test file `e2e/<name>.e2e.ts` exports as its default: it opens pages and goes through
 * named steps, which build on each other. The first that fails ends it.
 */
export type BrowserTest = (tools: TestTools) => Promise<void>;

export interface TestTools extends Pick<Seat, 'service' | 'openApp' | 'openTestPage'> {
  step(name: string, run: () => Promise<void>): Promise<void>;
}
