/*
 * Checks the full report of a truck owner from the server's answers to the finished sheets and the
 * shared file. Each test sets the answers by address, builds the report and then reads warnings,
 * file names or sheet text. The main concern is honesty about gaps: a list that couldn't be read
 * makes the report partial, while data that simply doesn't exist does not.
 */
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { expectedFullTruckSheetOrder } from '@/reports/trucks/truckWorkbook';
import { reportCellText } from '@/reports/writers/reportModel';

import { fastForward } from '../../../../test/fastForward';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { setShareSheet, sharedFiles } from '../../../../test/platform/shareSheet';
import {
  buildTruckOwnerFullReportZipFiles,
  type OwnerFullReport,
  shareTruckOwnerFullReportZip,
} from './ownerFullReport';

// Timers are fake, so code that waits for one only goes on when the clock is moved. That is why
// the builds run inside fastForward.
beforeEach(() => {
  jest.useFakeTimers();
  setBuildConfig({ settings: {} });
  setShareSheet();
});
afterEach(() => jest.useRealTimers());

const REFUSED: Answer = { status: 403 };
const PERIOD = { fromDate: '2026-03-01', toDate: '2026-03-31' };
const TRUCK = { id: 't1', registration_number: 'T 1 AAA' };

/**
 * The base request sets no days and has a single truck. Tests that need a period spread PERIOD
 * over it.
 */
const request = {
  token: 'token',
  ownerId: 'o',
  ownerName: 'Owner A & B.',
  root: {},
  ownerTrucks: [TRUCK] as readonly JsonRecord[],
  fromDate: '',
  toDate: '',
};

/** Answers each list by the beginning of its address. All other lists are empty. */
function answerLists(lists: Readonly<Record<string, Answer | readonly JsonRecord[]>>): void {
  answerRequests(({ url }) => {
    // The first entry whose key begins the address wins, so a key that is the beginning of another
    // one must come after it.
    const answer = Object.entries(lists).find(([address]) => url.startsWith(address))?.[1] ?? [];
    // A plain array is wrapped like a successful list answer. Anything else is passed on as the
    // whole answer, which allows a refusal or a single record.
    return Array.isArray(answer) ? { data: { success: true, data: answer } } : (answer as Answer);
  });
}

/**
 * Joins cells with a bar and rows with a line break, so that a test can look for a label together
 * with its value. A file that doesn't exist gives an empty text instead of an error.
 */
function textOf({ files }: OwnerFullReport, file: number, sheet = ''): string {
  const sheets = files[file]?.sheets.filter(({ name }) => name.startsWith(sheet)) ?? [];
  return sheets.flatMap(({ rows }) => rows.map((row) => row.map(reportCellText).join(' | '))).join('\n');
}

it('is complete when all was read, and names itself for the owner and the days', async () => {
  answerLists({});
  const report = await fastForward(buildTruckOwnerFullReportZipFiles(request));
  expect(report).toMatchObject({
    fileBase: 'Owner_A_B_Full_Report_all_time',
    partial: false,
    warnings: [],
    truckCount: 1,
  });
  // Owner and truck names lose their spaces and signs here: `T 1 AAA` becomes `T_1_AAA`.
  expect(report.files.map(({ name }) => name)).toEqual(['Owner_Summary.xlsx', 'Trucks/T_1_AAA_Full_Report.xlsx']);
});

// Refuses one list at a time while the others are read as empty, so the single warning must name
// exactly the list that failed.
it.each([
  ['/trips/trucks', 'trips'],
  ['/invoices/trucks', 'invoices'],
  ['/expenses/trucks', 'expenses'],
  ['/monthly-expenses/trucks', 'monthly expenses'],
])('is partial when %s could not be read, and says so', async (address, name) => {
  answerLists({ [address]: REFUSED });
  const report = await fastForward(buildTruckOwnerFullReportZipFiles({ ...request, ...PERIOD }));
  expect(report).toMatchObject({ partial: true, fileBase: 'Partial_Owner_A_B_Full_Report_20260301_20260331' });
  expect(report.warnings).toEqual([expect.stringContaining(`Truck T 1 AAA: ${name}: `)]);
  expect(textOf(report, 0, 'Export Warnings')).toContain(`PARTIAL | Export is PARTIAL`);
});

it('is partial when a later page is lost, and counts each row once where the server sends the same again', async () => {
  // The rows must fill a page, because a shorter one ends the reading before a second request is
  // sent.
  const page = Array.from({ length: 500 }, (_, id) => ({ id, amount: 1000, expense_date: '2026-03-05' }));
  const next = (answer: Answer) => {
    answerRequests(({ url }) => {
      if (!url.startsWith('/monthly-expenses')) return { data: { data: [] } };
      // The second request has an offset of 500, which doesn't contain `offset=0`, so it gets the
      // answer under test.
      return url.includes('offset=0') ? { data: { data: page } } : answer;
    });
    return fastForward(buildTruckOwnerFullReportZipFiles(request));
  };
  const lost = await next(REFUSED);
  expect(lost.partial).toBe(true);
  expect(lost.warnings[0]).toContain('after 500 rows');
  // A second page with known ids brings nothing new and ends the list without an error. The total
  // stays 500 times 1000; counted twice it would be 1,000,000.
  const repeated = await next({ data: { data: page } });
  expect(repeated.partial).toBe(false);
  expect(textOf(repeated, 1, 'Non-trip')).toContain('Total indirect (TZS) | TZS 500,000');
});

it('keeps what belongs to a trip of the period, and each row of the period on a sheet', async () => {
  const invoice = (id: string, trip_id: string, invoice_date: string, total_amount: number) => ({
    id,
    invoice_number: id,
    trip_id,
    invoice_date,
    total_amount,
  });
  // Trip A runs into March and so keeps its February invoice. Trip B ended in January and is only
  // kept because MARCH-B names it, which doesn't bring back EARLY-B. Trip C has nothing in March.
  // The large total in the truck's own record must not replace the sum of the invoices.
  answerLists({
    '/trips/trucks': [
      { id: 'a', trip_number: 'A', start_date: '2026-02-20', end_date: '2026-03-02' },
      { id: 'b', trip_number: 'B', start_date: '2026-01-10', end_date: '2026-01-20' },
      { id: 'c', trip_number: 'C', start_date: '2026-01-10', end_date: '2026-01-20' },
    ],
    '/invoices/trucks': [
      invoice('EARLY-A', 'a', '2026-02-21', 100),
      invoice('MARCH-B', 'b', '2026-03-09', 20),
      invoice('EARLY-B', 'b', '2026-01-11', 3),
      invoice('LATE-C', 'c', '2026-04-01', 7),
    ],
    '/trucks/t1': { data: { data: { total_truck_invoice: 999_999 } } },
  });
  const report = await fastForward(buildTruckOwnerFullReportZipFiles({ ...request, ...PERIOD }));
  const sheets = report.files[1]?.sheets.map(({ name }) => name);
  expect(sheets).toEqual(expectedFullTruckSheetOrder(['Trip A', 'Trip B']));
  expect(textOf(report, 1, 'Trip')).toContain('EARLY-A');
  expect(textOf(report, 1, 'Trip')).toContain('MARCH-B');
  expect(textOf(report, 1)).not.toMatch(/EARLY-B|LATE-C/);
  const summary = textOf(report, 1, 'Truck Summary');
  // The line break closes the number, since `TZS 20` alone would also match `TZS 200`. Only
  // MARCH-B is revenue of the period, and the 100 of EARLY-A is shown apart.
  expect(summary).toContain('Trip revenue (invoices) | TZS 20\n');
  expect(summary).toContain('Trip-continuity invoices (out of period) | TZS 100\n');
});

it('tells payments that nobody entered from those that could not be read', async () => {
  const paid = { paid_amount: 50, total_amount: 50 };
  // All four claim to be paid, and differ in where the payments are: in the payments list, in the
  // invoice's own record, nowhere although the record was read, or unknown because the record is
  // refused.
  const invoices = [
    { ...paid, id: 'listed' },
    { ...paid, id: 'own-record' },
    { ...paid, id: 'nobody-entered' },
    { ...paid, id: 'lost' },
  ];
  const answers = {
    '/revenues/invoice-payments': [{ invoice_id: 'listed', amount_paid: 50 }],
    '/invoices/trucks': invoices,
    '/invoices/own-record': { data: { data: { transactions: [{ amount_paid: 50 }] } } },
    '/invoices/nobody-entered': { data: { data: { id: 'nobody-entered' } } },
  };
  answerLists({ ...answers, '/invoices/lost': REFUSED });
  const report = await fastForward(buildTruckOwnerFullReportZipFiles(request));
  expect(report).toMatchObject({ partial: true, paymentFetchFailures: 1 });
  // Now the last record can be read but has no payments either. It joins the other such invoice,
  // which makes two rows in the warning, and the report is complete.
  answerLists({ ...answers, '/invoices/lost': { data: { data: { id: 'lost' } } } });
  const complete = await fastForward(buildTruckOwnerFullReportZipFiles(request));
  expect(complete.partial).toBe(false);
  expect(complete.warnings).toEqual([
    'Truck T 1 AAA: 2 paid row(s) have no payment allocations in source (Not recorded).',
  ]);
});

it('gives no file without any truck, nor after the session has ended', async () => {
  // Monthly expenses are still answered here, with an empty list, and that isn't enough to make a
  // report.
  answerLists({ '/trips/trucks': REFUSED, '/invoices/trucks': REFUSED, '/expenses/trucks': REFUSED });
  await expect(fastForward(shareTruckOwnerFullReportZip(request))).rejects.toThrow('every truck ledger fetch failed');
  answerRequests(({ url }) => {
    // The session changes while the trips are being answered, so the build has already begun when
    // it must stop.
    if (url.startsWith('/trips/trucks')) beginAuthSessionChange();
    return { data: { data: [] } };
  });
  await expect(fastForward(shareTruckOwnerFullReportZip(request))).rejects.toThrow('Session replaced');
  expect(sentRequests.some(({ url }) => url.startsWith('/trips/trucks'))).toBe(true);
  // Neither attempt may have handed a file to the share sheet.
  expect(sharedFiles).toEqual([]);
});

it('shows personal money in its own currency', async () => {
  const earned = (facts: JsonRecord) => ({ revenue_date: '2026-03-04', ...facts });
  // A dollar amount above 0 decides the currency, even where the row itself says TZS. With 0
  // dollars the row is shown in shillings, and the transfer is expected to get no row.
  answerLists({
    '/personal-revenues/person': [
      earned({ description: 'only dollars', usd_amount: 100 }),
      earned({ description: 'both', currency: 'TZS', usd_amount: 100, amount: 250_000 }),
      earned({ description: 'shillings', usd_amount: 0, amount: 7000 }),
      earned({ description: 'Transfer, deposit, not revenue', amount: 1 }),
    ],
  });
  const report = await fastForward(buildTruckOwnerFullReportZipFiles(request));
  const rows = textOf(report, 0, 'Personal Revenue').split('\n').slice(1);
  // Compares only description, currency, amount and the shilling amount, which reads `Not
  // recorded` for a row that has dollars alone.
  expect(rows.map((row) => row.split(' | ').filter((_, column) => [2, 5, 6, 8].includes(column)))).toEqual([
    ['only dollars', 'USD', '100', 'Not recorded'],
    ['both', 'USD', '100', '250,000'],
    ['shillings', 'TZS', '7,000', '7,000'],
  ]);
});
