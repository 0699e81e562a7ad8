import {
  balanceTransferExportOutcome,
  balanceTransferHistoryCopy,
  shouldStopBalanceTransferExport,
} from './transferExportRules';

const page = { pageIndex: 0, returned: 200, pageLimit: 200, matched: 450, fetched: 200, complete: false };
const onward = { stop: false, truncated: false, hitPageCap: false };

it.each([
  ['a full page', page, onward],
  ['a short last page', { ...page, returned: 50, fetched: 450 }, { ...onward, stop: true }],
  ['a short page too early', { ...page, returned: 50, fetched: 250 }, { ...onward, stop: true, truncated: true }],
  ['a short page without a total', { ...page, returned: 50, matched: null }, { ...onward, stop: true }],
  ['a full page that reaches the total', { ...page, matched: 200 }, { ...onward, stop: true }],
  ['"complete" with rows missing', { ...page, complete: true }, { ...onward, stop: true, truncated: true }],
  [
    'the last page allowed',
    { ...page, pageIndex: 249, matched: 60_000 },
    { stop: true, truncated: true, hitPageCap: true },
  ],
])('decides after %s', (_case, report, decision) => {
  expect(shouldStopBalanceTransferExport(report)).toEqual(decision);
});

const whole = { fetched: 400, matched: 400, truncated: false, uniqueIds: 400 };

it.each([
  ['one row twice', { ...whole, uniqueIds: 399 }, 'Export pagination was not stable (399 unique of 400 loaded).'],
  [
    'a cut',
    { ...whole, matched: 500, truncated: true },
    'Export loaded 400 of 500 matching transfers and stopped at the 250-page cap.',
  ],
  ['no total', { ...whole, matched: null }, 'Export cannot confirm the server matching total.'],
  ['another total', { ...whole, matched: 0 }, 'Export loaded 400 of 0 matching transfers. Counts do not match'],
])('writes no file with %s', (_case, figures, message) => {
  expect(balanceTransferExportOutcome(figures)).toEqual({ ok: false, message: expect.stringContaining(message) });
  expect(balanceTransferExportOutcome(whole)).toEqual({ ok: true });
});

it.each([
  [37, 37, true, '37 matching transfers (all loaded)'],
  [40, 120, true, 'Showing 40 of 120 matching transfers'],
  [40, null, false, 'Showing 40 on this page. Matching total is not available.'],
])('counts %d of %s', (shown, matched, complete, line) => {
  expect(balanceTransferHistoryCopy(shown, matched, complete)).toBe(line);
});
