import { runInSlices } from '@/core/actions/runInSlices';
import { currentDialog } from '@/platform/dialogs';

import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { keyValueStore, storedTexts } from '../../../test/platform/keyValueStore';
import { generateReportCsv } from './exportReport';
import { PERIOD_PRESETS } from './periodPresets';
import { REPORT_CENTER_CATALOG } from './reportCatalogue';
import { createReportViewModel, hasReportPeriodChanged } from './reportViewModel';

const PREFERENCES = 'qim_reports_center_prefs';
const QUARTER = { from: '2026-01-01', to: '2026-03-31' };
/**
 * Taken by position, so these three have to stay first in the catalogue, in this order.
 */
const [INVOICES, TRIPS, TRIP] = REPORT_CENTER_CATALOG;
const CORRIDORS = REPORT_CENTER_CATALOG.find(({ title }) => title.startsWith('Corridor'));
const EXPENSES = REPORT_CENTER_CATALOG.find(({ title }) => title === 'Expenses Report');
// Stops early if a report was removed or renamed, and lets TypeScript treat all five as defined
// below.
if (!INVOICES || !TRIPS || !TRIP || !CORRIDORS || !EXPENSES) throw new Error('The catalogue has too few reports.');

/**
 * The list envelope of the server, inside the data of the HTTP answer.
 */
const rowsOf = (...data: readonly object[]): Answer => ({ data: { data } });

// Preferences and cached rows would otherwise carry over from one test to the next.
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  storedTexts.clear();
});

// Runs even if a test fails halfway, so fake timers can't leak into the next one.
afterEach(() => jest.useRealTimers());

it('exports the days that the rows were read for, whatever is chosen since', async () => {
  answerRequests(() =>
    rowsOf({
      id: 7,
      truck_id: 3,
      _meta: 1,
      customer: '0b6f2d9c-aaaa-4c3e-9d5e-000000000001',
      route: 'Dar, "Tanzania"',
      note: '=1+1',
      total_amount: -1500,
    }),
  );
  const viewModel = createReportViewModel('token');
  viewModel.setPeriod(QUARTER);
  await viewModel.choose(INVOICES);
  // Changes the period without reading again, so the rows on display still belong to the first
  // quarter. The text "null" stands in for a date that must not reach the server.
  viewModel.setPeriod({ from: 'null', to: '2026-04-30' });
  const { shown } = viewModel.store.getState();
  if (!shown) throw new Error('Nothing is shown.');
  expect(hasReportPeriodChanged(viewModel.store.getState())).toBe(true);

  // Skips the first and the fourth line of the CSV, and takes the period from the two between
  // them. The rest is the table.
  const [, from, to, , ...table] = (await runInSlices(generateReportCsv(shown))).split('\n');
  // The id columns and _meta are left out, and a customer that is only a UUID becomes a dash.
  // Quotes are doubled, and "=1+1" gets an apostrophe so that a spreadsheet doesn't run it as a
  // formula. The negative amount stays a plain number.
  expect([from, to, ...table]).toEqual([
    'From,2026-01-01',
    'To,2026-03-31',
    'customer,route,note,total_amount',
    `—,"Dar, ""Tanzania""",'=1+1,-1500`,
  ]);
  await viewModel.read();
  // The second request has only the end date, because "null" was dropped.
  expect(sentRequests.map(({ url }) => url.replace(/.*\/api/, ''))).toEqual([
    '/reports/invoices?from=2026-01-01&to=2026-03-31',
    '/reports/invoices?to=2026-04-30',
  ]);
});

it("shows the device's copy of the same days only", async () => {
  jest.useFakeTimers();
  answerRequests(() => rowsOf({ number: 'A' }));
  const viewModel = createReportViewModel('token');
  viewModel.setPeriod(QUARTER);
  await fastForward(viewModel.choose(INVOICES));

  // From here on requests get no rows, so the view model has to fall back on the copy cached by
  // the first load.
  answerRequests();
  await fastForward(viewModel.read());
  expect(viewModel.store.getState()).toMatchObject({ shown: { rows: [{ number: 'A' }], savedAt: expect.any(Number) } });
  expect(currentDialog()).toBeNull();

  // Cached rows are kept by period, so a different last day finds no copy and the failure is
  // reported. The earlier rows stay on display with their own period.
  viewModel.setPeriod({ ...QUARTER, to: '2026-02-28' });
  await fastForward(viewModel.read());
  expect(currentDialog()?.title).toBe('Report load failed');
  expect(viewModel.store.getState()).toMatchObject({ shown: { period: QUARTER }, message: currentDialog()?.message });
});

it('shows what was chosen last, whichever answer comes last', async () => {
  // Replaced by the resolver of the invoices request, so the test decides when that answer
  // arrives.
  let answerInvoices = (_answer: Answer) => {};
  answerRequests(({ url }) =>
    url.includes('/invoices')
      ? new Promise((resolve) => {
          answerInvoices = resolve;
        })
      : rowsOf({ trip: 1 }),
  );
  const viewModel = createReportViewModel('token');
  const invoices = viewModel.choose(INVOICES);
  // Trips are chosen and loaded while the invoices are still pending. The late answer must then be
  // ignored.
  await viewModel.choose(TRIPS);
  answerInvoices(rowsOf({ invoice: 1 }));
  await invoices;
  expect(viewModel.store.getState().shown?.rows).toEqual([{ trip: 1 }]);
});

it('takes nothing that was paid too much off what is unpaid', async () => {
  // A payment of 130 on 100 arrives as -30 unpaid and has to become 0 unpaid and 30 overpaid. A
  // payment of 40 leaves 60 unpaid.
  const cost = (paid_amount: number) => ({ total_amount: 100, paid_amount, unpaid_amount: 100 - paid_amount });
  answerRequests(() => rowsOf(cost(130), cost(40)));
  const viewModel = createReportViewModel('token');
  await viewModel.choose(EXPENSES);
  expect(viewModel.store.getState().shown?.rows).toMatchObject([
    { unpaid_amount: 0, overpaid_amount: 30 },
    { unpaid_amount: 60, overpaid_amount: 0 },
  ]);
});

it('reads one record by its id, and the anomalies of corridors as rows', async () => {
  const anomaly = { row_kind: 'anomaly', severity: 'high', corridor_key: 'dar - lusaka', ratio_vs_median: 2 };
  answerRequests(({ url }) =>
    url.includes('corridor') ? { data: { data: { summary: { anomaly_count: 1 }, rows: [anomaly] } } } : rowsOf(),
  );
  const viewModel = createReportViewModel('token');
  await viewModel.choose(CORRIDORS);
  expect(viewModel.store.getState().shown?.rows).toEqual([anomaly]);
  await viewModel.choose(TRIP);
  // The spaces are trimmed and the slash is encoded, so the id stays a single segment of the path.
  // No period is set, so no query follows.
  viewModel.store.setState({ recordId: ' a/b ' });
  await viewModel.read();
  expect(sentRequests.at(-1)?.url).toMatch(/\/reports\/trips\/a%2Fb$/);
});

it('begins where it was left, and never writes over what it could not read', async () => {
  const stored = JSON.stringify({ fromDate: QUARTER.from, toDate: QUARTER.to, reportId: INVOICES.id });
  storedTexts.set(PREFERENCES, stored);
  // Only the first read of the storage fails. The view model then doesn't know the saved choice,
  // and setting a period must not replace it.
  const unreadable = jest.spyOn(keyValueStore, 'get').mockRejectedValueOnce(new Error('Locked.'));
  const blind = createReportViewModel('token');
  await blind.open(REPORT_CENTER_CATALOG);
  unreadable.mockRestore();
  blind.setPeriod({ from: '', to: '' });
  expect(storedTexts.get(PREFERENCES)).toBe(stored);

  // The saved report isn't among those offered here, so none is chosen, but the saved period still
  // applies.
  const ofOtherRole = createReportViewModel('token');
  await ofOtherRole.open([TRIPS]);
  expect(ofOtherRole.store.getState()).toMatchObject({ entry: null, period: QUARTER });

  const viewModel = createReportViewModel('token');
  await viewModel.open(REPORT_CENTER_CATALOG);
  // Opening restores the choice but shows no rows yet.
  expect(viewModel.store.getState()).toMatchObject({ entry: INVOICES, period: QUARTER, shown: null });
  viewModel.setPeriod({ from: '', to: '' });
  // Compares the stored text itself, so the order of the keys matters as well as their values.
  expect(storedTexts.get(PREFERENCES)).toBe(JSON.stringify({ fromDate: '', toDate: '', reportId: INVOICES.id }));
});

// Months count from 0, so the first case is 15 February 2026. The cases cover a quarter and a
// month that reach back into the previous year, a leap day, and a start on the 31st.
it.each([
  ['Last Quarter', new Date(2026, 1, 15), '2025-10-01', '2025-12-31'],
  ['Last Month', new Date(2024, 2, 15), '2024-02-01', '2024-02-29'],
  ['Last Month', new Date(2026, 0, 31), '2025-12-01', '2025-12-31'],
  ['This Quarter', new Date(2025, 7, 20), '2025-07-01', '2025-08-20'],
])('%s', (label, today, from, to) => {
  expect(PERIOD_PRESETS.find((preset) => preset.label === label)?.rangeAt(today)).toEqual({ from, to });
});
