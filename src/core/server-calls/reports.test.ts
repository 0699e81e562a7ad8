/*
 * Tests how the reports are read from replies of many shapes and how their addresses are asked in
 * turn. The recognisers are called directly with plain values. The fetch functions run against
 * stubbed answers, with fake timers so that the pauses between addresses and retries take no real
 * time, and the addresses they asked are then checked. New answers also clear the recorded
 * requests, so a test can set them several times.
 */
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import { fastForward } from '../../../test/fastForward';
import {
  type Answer,
  answerAddresses,
  answerRequests,
  routeMissing,
  sentRequests,
} from '../../../test/platform/httpTransport';
import { fetchCorridorExpenseAnomaliesReport } from './corridorAnomalies';
import { normalizeCorridorExpenseAnomalyResponse } from './corridorRecogniser';
import {
  parseProfitLossByRegistrationPayload,
  parseProfitLossByRegistrationPayloadForUi,
  tryNormalizeProfitLossByRegistrationPayload,
} from './profitLossRecogniser';
import { fetchProfitLossByRegistrationReport } from './profitLossReport';

function sent(): readonly string[] {
  return sentRequests.map(({ url }) => url.slice(url.indexOf('/reports') + '/reports'.length));
}

beforeEach(() => jest.useFakeTimers());

describe('profit and loss by registration', () => {
  // profitTzs is in camel case so that the tests can see a parsed report gain profit_tzs from it
  // and keep both.
  const summary = { trip_count: 1, route_count: 2, profitTzs: 40 };
  const rows = [{ row_kind: 'trip', trip_id: 1 }, { row_title: 'Trip 2' }];
  const report = { summary, rows, customers_due: [{ customer_name: 'Beta' }] };

  // Each reply holds the same report, so one expected value serves for all of them. The last one
  // has its rows under trips.
  it.each([
    ['as it is', report],
    ['in envelopes', { success: true, data: { success: true, message: 'OK', data: report } }],
    ['as JSON in a text', { success: true, data: JSON.stringify(report) }],
    ['as attributes', { data: { type: 'report', id: '1', attributes: report } }],
    ['with an object of rows', { ...report, rows: { 0: rows[0], 1: rows[1] } }],
    ['under another name', { code: 200, data: { payload: { ...report, rows: undefined, trips: rows } } }],
  ])('finds the report %s', (_shape, reply) => {
    expect(parseProfitLossByRegistrationPayload(reply)).toEqual({ ...report, summary: { ...summary, profit_tzs: 40 } });
  });

  it('finds the report whose members are named like those of an envelope', async () => {
    // Peeling goes past this report to the text 'ok' in result. The fetch finds it because it also
    // reads the payload field by itself.
    answerRequests(() => ({ data: { payload: { ...report, result: 'ok' } } }));
    await expect(fetchProfitLossByRegistrationReport('t', '')).resolves.toMatchObject(report);
  });

  // An empty report list still makes a report, so the customers aren't lost with a null.
  it('keeps the customers who owe money when there was no trip', () => {
    const { customers_due } = report;
    const found = tryNormalizeProfitLossByRegistrationPayload({ success: true, data: { customers_due, report: [] } });
    expect(found).toEqual({ summary: {}, customers_due, rows: [] });
  });

  it('takes a list of rows, an empty one too, and no invoices', () => {
    expect(tryNormalizeProfitLossByRegistrationPayload({ data: rows })).toMatchObject({ summary: {}, rows });
    expect(tryNormalizeProfitLossByRegistrationPayload([])).toMatchObject({ rows: [] });
    const invoices = [{ invoice_number: 'A1' }, { row_title: 'Trip 2' }];
    expect(tryNormalizeProfitLossByRegistrationPayload(invoices)).toBeNull();
    expect(tryNormalizeProfitLossByRegistrationPayload({ message: 'Server Error', exception: 'X' })).toBeNull();
  });

  it('shows the good rows of a report whose first row is odd', () => {
    const odd = { summary: JSON.stringify({ profit_tzs: 5 }), rows: [{ id: 1 }, ...rows], customers_due: [] };
    expect(parseProfitLossByRegistrationPayloadForUi(odd)).toEqual({
      summary: { profit_tzs: 5 },
      rows,
      customers_due: [],
    });
  });

  it('builds the rows from the invoices of an old server and adds what the routes cost, each cost once', async () => {
    const invoice = { invoice_number: 'A1', customer_name: 'Beta', total_amount: '900', transactions: [] };
    // Route 7 costs 100 + 250 = 350, which leaves 900 - 350 = 550 for the first invoice. The last
    // one has the same route and gets 0, because that cost is already assigned. The first expense
    // also names T 1 and its day but counts for the route alone, so the truck gets just 30.005.
    answerAddresses({
      '/reports/invoices?from=2026-01-01&mode=pl_by_registration': {
        data: {
          data: [
            { ...invoice, route_id: 7 },
            { truck_no: 'T 1', invoice_date: '2026-01-05', total_amount: 100 },
            { registration_name: 'Qim' },
            { route_id: 7, total_amount: 50 },
          ],
        },
      },
      '/reports/expenses?from=2026-01-01': {
        data: [
          { route_id: '7', total_amount: 100, truck_no: 'T 1', date: '2026-01-05' },
          { route: { id: 7 }, amount: '250' },
          { truck: { registration_number: 't 1' }, date: '2026-01-05T08:00', amount: 30.005 },
          { amount: 1_000 },
        ],
      },
    });
    const { summary, rows } = await fastForward(
      fetchProfitLossByRegistrationReport('t', '/reports/sales-by-registration/?from=2026-01-01'),
    );
    expect(summary).toEqual({ note: 'Calculated from the invoices.' });
    // The profit of 70 comes from the unrounded cost: 100 - 30.005 = 69.995, rounded to 70,
    // whereas 100 - 30.01 would give 69.99. The third row has neither a route nor a day to match,
    // so its cost is an empty text and not 0.
    expect(rows).toMatchObject([
      { row_title: 'Invoice A1 - Beta', expense_tzs_in_period: 350, profit_tzs_in_period: 550 },
      { row_title: 'T 1', row_subtitle: 'T 1 - 2026-01-05', expense_tzs_in_period: 30.01, profit_tzs_in_period: 70 },
      { row_title: 'Invoice row', row_subtitle: 'Qim', expense_tzs_in_period: '' },
      { expense_tzs_in_period: 0, profit_tzs_in_period: 50 },
    ]);
  });

  it('asks one address after another while routes are missing, and says what the server lacks', async () => {
    // No address is known here, so each is asked once. The mode in the query survives until the
    // invoice address, which sets its own.
    answerAddresses({});
    const failure = fastForward(fetchProfitLossByRegistrationReport('t', '/reports/mine?a=1&mode=x'));
    await expect(failure).rejects.toThrow(/could not be found\.\n\nThe server may be too old for this report/);
    expect(sent()).toEqual([
      '/mine?a=1&mode=x',
      '/pl-by-registration?a=1&mode=x',
      '/profit-loss-by-registration?a=1&mode=x',
      '/sales-by-registration?a=1&mode=x',
      '/invoices?a=1&mode=pl_by_registration',
    ]);
  });

  it.each([
    ['its sentence', { message: 'This period is closed.', data: [] }, 'This period is closed.'],
    ['what is wrong with the filter', { errors: { from: ['Pick a day.'] } }, 'From: Pick a day.'],
    ['no word', { data: [] }, 'Request failed'],
  ])('never takes a refusal with %s for an empty report', async (_case, refusal, words) => {
    answerRequests(() => ({ data: { success: false, ...refusal } }));
    await expect(fastForward(fetchProfitLossByRegistrationReport('t', ''))).rejects.toThrow(words);
  });

  // The number counts the requests already sent when the pause begins. A missing route needs one,
  // while the client sends three for a 503 before retryWhileBusy starts its own pause.
  it.each<readonly [string, Answer, number]>([
    ['before the next address', routeMissing, 1],
    ['before the next try', { status: 503, data: {}, headers: { 'retry-after': '0.3' } }, 3],
  ])('ends with its session in the pause %s', async (_pause, answer, answered) => {
    answerRequests(() => answer);
    // Catching at once turns the rejection into a value, so it doesn't count as unhandled while
    // the timers move on.
    const report = fetchProfitLossByRegistrationReport('t', '').catch((error: unknown) => error);
    // Steps of 50 ms are shorter than the pauses of 320 and 900 ms, so the session ends inside
    // them.
    while (sentRequests.length < answered) await jest.advanceTimersByTimeAsync(50);
    beginAuthSessionChange();
    await expect(fastForward(report)).resolves.toMatchObject({ code: 'ERR_CANCELED' });
    expect(sentRequests).toHaveLength(answered);
  });

  it('ends at a failure of the server', async () => {
    answerRequests(() => ({ status: 500, data: {} }));
    await expect(fastForward(fetchProfitLossByRegistrationReport('t', ''))).rejects.toMatchObject({ status: 500 });
    // A set, because the same request may be repeated; what matters is that no second address was
    // asked.
    expect(new Set(sent())).toEqual(new Set(['/pl-by-registration']));
  });
});

describe('corridor expense anomalies', () => {
  const anomaly = { route_number: '7', ratio_vs_median: 2.4 };
  const invoices: Answer = { data: { data: [{ invoice_number: 'A1', items: [] }] } };

  // Null means not recognised. An empty list of rows next to a telling summary is a report, but a
  // list that starts with an invoice isn't, even with an anomaly behind it.
  it.each([
    ['a list', [anomaly], { summary: {}, rows: [anomaly] }],
    ['no anomalies', { summary: { routes_loaded: 40 }, rows: [] }, { summary: { routes_loaded: 40 }, rows: [] }],
    [
      'a text in a text',
      { body: JSON.stringify({ report: JSON.stringify([anomaly]) }) },
      { summary: {}, rows: [anomaly] },
    ],
    ['rows of a summary that says nothing', { summary: { page: 1 }, rows: { a: anomaly } }, null],
    ['invoices', [{ invoice_number: 'A1' }, anomaly], null],
  ])('recognises %s', (_shape, reply, expected) => {
    expect(normalizeCorridorExpenseAnomalyResponse(reply)).toEqual(expected);
  });

  // Only the query of this address is used; /reports/corridor itself is never asked.
  const ask = () => fastForward(fetchCorridorExpenseAnomaliesReport('t', '/reports/corridor?high_ratio=1.8'));

  it('finds the report among the invoice reports, and tells an old server from a failure', async () => {
    answerAddresses({ 'mode=corridor-expense-anomalies': { data: { data: [anomaly] } }, 'mode=': invoices });
    await expect(ask()).resolves.toEqual({ summary: {}, rows: [anomaly] });
    expect(sent()).toEqual([
      '/corridor-expense-anomalies?high_ratio=1.8',
      '/invoices?high_ratio=1.8&mode=corridor_expense_anomalies',
      '/invoices?high_ratio=1.8&mode=corridor-expense-anomalies',
    ]);

    // If both modes return invoices, the outcome is a marked empty report and not an error.
    answerAddresses({ 'mode=': invoices });
    await expect(ask()).resolves.toMatchObject({
      summary: { corridor_api_mismatch: true, routes_loaded: 0 },
      rows: [],
    });
    answerAddresses({ 'mode=': { data: { data: 'soon' } } });
    await expect(ask()).rejects.toThrow("Couldn't read the report on corridor costs");
    answerAddresses({});
    await expect(ask()).rejects.toThrow('may be too old for this report');
    answerAddresses({ 'mode=': { status: 500, data: {} } });
    await expect(ask()).rejects.toMatchObject({ status: 500 });
    // The two are the report's own address, which is missing, and the first mode, whose 500 ends
    // the search.
    expect(new Set(sent()).size).toBe(2);
  });
});
