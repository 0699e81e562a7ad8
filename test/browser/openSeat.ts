import { rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, type BrowserContextOptions, chromium, type Locator, type Page } from 'playwright-core';

import { type ReviewService, startReviewService } from '../../review-service/startReviewService';
import { type Moment, setClockAndZone, shiftClock } from './clock';
import { findBrowser } from './findBrowser';
import { type PageServer, servePages } from './servePages';

const BUILDS = buildsOfThisRun();
export const APP_FOLDER = join(BUILDS, 'app');
export const TEST_PAGES_FOLDER = join(BUILDS, 'test-pages');

const APP_ORIGIN = 'http://app.localhost:8081';
const REMINDER = 'Overdue invoices';
const SIZES = {
  phone: { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, deviceScaleFactor: 2 },
  desktop: { viewport: { width: 1440, height: 900 } },
} satisfies Record<string, BrowserContextOptions>;

interface WindowOptions extends Pick<BrowserContextOptions, 'colorScheme'> {
  /** The default is a phone. */
  readonly size?: keyof typeof SIZES;
}

/** A test's own browser and review service, so that tests can run at the same time as others and `npm start`. */
export interface Seat {
  readonly service: ReviewService;
  /** Opens the app as on a new device, with nothing saved. */
  openApp(options?: WindowOptions): Promise<Page>;
  /** Opens `test/pages/<name>.tsx`. */
  openTestPage(name: string, options?: WindowOptions): Promise<Page>;
  readonly pages: readonly Page[];
  /** Errors in the pages since the last call. */
  takePageErrors(): string[];
  close(): Promise<void>;
}

/** With `moment`, the test, the service and the browser all use that time. */
export async function openSeat(moment?: Moment): Promise<Seat> {
  const shiftMs = moment && setClockAndZone(moment);
  const service = await startReviewService(0);
  const [app, testPages] = await Promise.all([servePages(APP_FOLDER), servePages(TEST_PAGES_FOLDER)]);
  const browser = await launchBrowser(service, app, testPages);
  const pages: Page[] = [];
  let errors: string[] = [];

  const open = async (address: string, { size = 'phone', ...options }: WindowOptions) => {
    const context = await browser.newContext({ ...SIZES[size], ...options });
    if (shiftMs) await context.addInitScript(shiftClock, shiftMs);
    // Very long, so that tests don't fail just because the machine is busy.
    context.setDefaultTimeout(180_000);
    const page = await context.newPage();
    pages.push(page);
    page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
    page.on('console', (message) => {
      // The browser logs every failed request as an error, but many tests cause those on purpose.
      if (message.type() === 'error' && !message.text().startsWith('Failed to load resource')) {
        errors.push(message.text());
      }
    });
    await page.addLocatorHandler(page.getByRole('dialog').getByText(REMINDER, { exact: true }), closeReminder);
    await page.goto(address);
    return page;
  };

  return {
    service,
    openApp: (options = {}) => open(APP_ORIGIN, options),
    openTestPage: (name, options = {}) => open(`http://pages.localhost:8081/${name}`, options),
    pages,
    takePageErrors() {
      const taken = errors;
      errors = [];
      return taken;
    },
    async close() {
      await browser.close();
      app.close();
      testPages.close();
      await service.close();
    },
  };
}

/**
 * Each run has its own folder for builds, so that runs don't disturb each other. Programs started by this one use the
 * same folder.
 */
function buildsOfThisRun(): string {
  if (process.env.WEB_BUILDS) return process.env.WEB_BUILDS;
  const folder = join(tmpdir(), `back-office-${process.pid}`);
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
  process.env.WEB_BUILDS = folder;
  return folder;
}

/**
 * Closes the reminder that appears soon after the first list of invoices. It only presses "OK" while the reminder is
 * open, because the next dialog belongs to the test. The button may be redrawn meanwhile, so this can take several
 * attempts.
 */
async function closeReminder(title: Locator): Promise<void> {
  const reminder = title.page().getByRole('dialog').filter({ hasText: REMINDER });
  const button = reminder.getByRole('button', { name: 'OK' });
  while (await reminder.isVisible()) await button.click({ timeout: 5000 }).catch(() => {});
}

/** The app is built for fixed addresses. The browser redirects them to this test's own servers. */
function launchBrowser(service: ReviewService, app: PageServer, testPages: PageServer): Promise<Browser> {
  const rules = [
    `MAP localhost:4010 127.0.0.1:${service.port}`,
    `MAP 127.0.0.1:4010 127.0.0.1:${service.port}`,
    `MAP app.localhost:8081 127.0.0.1:${app.port}`,
    `MAP pages.localhost:8081 127.0.0.1:${testPages.port}`,
    // Tests don't load map tiles from the internet.
    'MAP tile.openstreetmap.org ~NOTFOUND',
  ];
  return chromium.launch({
    executablePath: findBrowser(),
    args: [
      '--disable-gpu',
      '--disable-quic',
      // Otherwise a test could press beside a button that is still moving.
      '--disable-smooth-scrolling',
      `--host-resolver-rules=${rules.join(', ')}`,
    ],
  });
}
