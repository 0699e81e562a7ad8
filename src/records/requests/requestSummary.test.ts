/*
 * Checks the summary document of a request: what it claims about the money, how it writes amounts,
 * references, links and times, and that it keeps account numbers out. The `summary` helper turns
 * the rows into an object by label, so tests can look up a row by its name. Settings are set
 * before each test and the browser page is cleared after it, so no link depends on an earlier
 * test.
 */
import { setBrowserPage } from '../../../test/platform/browserPage';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { moneyTzs } from './requestLabels';
import { buildRequestSummaryDocument, formatRequestExportTimestamp, type RequestSummarySource } from './requestSummary';

beforeEach(() => setBuildConfig({ settings: { webOrigin: 'https://app.test', accountNumberPrefixes: '0150, 2557' } }));
afterEach(() => setBrowserPage(null));

function summary(request: RequestSummarySource, kind = 'diesel_fuel') {
  const document = buildRequestSummaryDocument(request, kind);
  return { ...document, rows: Object.fromEntries(document.sections[0].rows) };
}

/**
 * Together these facts give the confirmed wording. The two cases after the confirmed one each
 * spoil a single fact, the amount sent or the receipt, and must fall back to a payment request.
 */
const DELIVERED = { money_delivered: true, money_sent_amount: 50_000, receipt: ' RC-1 ' };

it.each<[string, RequestSummarySource, string]>([
  ['confirmed', { ...DELIVERED, status: 'Approved' }, 'Provider-confirmed payment. Receipt RC-1.'],
  ['nothing sent', { ...DELIVERED, money_sent_amount: 0 }, 'Payment request — not proof of payment. Saving'],
  ['no receipt', { ...DELIVERED, receipt: ' ' }, 'Payment request — not proof of payment. Saving'],
  ['approved', { current_status_label: 'Approved', paid_amount: 9 }, 'Approved is not money delivered.'],
  ['in the books', { money_delivered: false, ledger_recorded_amount: '20,000' }, 'Ledger-only recording.'],
  ['not sent', { status: 'Money NOT sent' }, 'Ledger-only recording.'],
  [
    'marked paid',
    { money_delivered: false, ledger_recorded_amount: 0, paid_amount: 20_000 },
    'Paid amount is recorded',
  ],
  ['in Swahili', { status: 'Imeidhinishwa' }, 'Payment request — not proof of payment. Saving'],
])('says what is known about the money: %s', (_, request, sentence) => {
  const { title, rows } = summary(request);
  expect(rows['Money movement']).toContain(sentence);
  expect(title).toBe(
    sentence.startsWith('Provider') ? 'Payment confirmation / receipt' : 'Payment request — not proof of payment.',
  );
});

it('writes amounts, the reference and a link that needs a sign-in', () => {
  // 12345.5 is rounded to 12,346, and a paid amount that isn't a number becomes a dash. The slash
  // in the id is escaped in the link but stays in the file base.
  const { rows, fileBase, link } = summary({ id: 'a/1', requested_amount: 12345.5, paid_amount: 'abc' }, 'rent & more');
  expect(rows).toMatchObject({
    Category: 'rent & more',
    Requested: 'TZS 12,346',
    Approved: '—',
    Paid: '—',
    'Login-required link': 'https://app.test/?open=requests-approvals&kind=rent%20%26%20more&id=a%2F1',
  });
  expect([fileBase, link]).toEqual(['request-summary-a/1', rows['Login-required link']]);
  // The open page takes the place of `webOrigin`. Only its origin is used, without its path and
  // query.
  setBrowserPage({ address: () => 'https://own.test/modules?x=1' });
  expect(summary({ id: 7 }).link).toBe('https://own.test/?open=requests-approvals&kind=diesel_fuel&id=7');
  expect(Object.keys(summary({ display_reference: 'R-1' }).rows)).not.toContain('Link note');
});

it('goes by what is asked for where the request has no number, and tells its day as people read it', () => {
  const id = '0b6f1c1e-7c55-4b6b-9a51-0d5b5d0c3c11';
  // The display reference only wraps the id, so the kind, amount and purpose are expected in its
  // place. 06:15 UTC is 09:15 EAT.
  const asked = {
    id,
    display_reference: `asked-${id}`,
    requested_amount: 50_000,
    created_at: '2026-12-24T06:15:00.000Z',
  };
  expect(summary({ ...asked, purpose: 'School fees' }, 'salary_advance').rows).toMatchObject({
    'Request reference': 'Salary advance · TZS 50,000 · School fees',
    Date: '24 Dec 2026, 09:15 EAT',
  });
});

it('lets no account number out', () => {
  // The digits in the route and the eight digits of the amount must stay, so not every long number
  // is held back.
  const typed = { purpose: 'Pay 0712 345 678', truck: 'wallet 123456', trailer: '0150 12', route: 'T 123456 Dar' };
  const { rows } = summary({ ...typed, requester_name: '0150 77', requested_amount: 12_500_000 });
  expect(rows).toMatchObject({ 'Route / trip': 'T 123456 Dar', Requested: 'TZS 12,500,000' });
  expect(Object.keys(rows)).toEqual(expect.not.arrayContaining(['Purpose', 'Truck', 'Trailer', 'Driver / requester']));
  const account = { nickname: 'Mine', account_masked: '0150123456789' };
  const destination = (more: RequestSummarySource) => summary(more).rows['Receiving destination'];
  // A full account number takes the nickname with it, and `payout_destination` doesn't fill the
  // gap.
  expect(destination({ receive_destination: account, payout_destination: '0150123456789' })).toBe(
    'Not provided — cash is not assumed',
  );
  expect(destination({ receive_destination: { ...account, account_masked: '•••• 6789' } })).toBe('Mine · •••• 6789');
});

it('writes the clock the same on every device', () => {
  // EAT is three hours ahead of UTC, so 21:07 is already 00:07 on the next day. London is one hour
  // ahead in September.
  const midnight = new Date('2026-09-04T21:07:00Z');
  expect(formatRequestExportTimestamp(midnight)).toBe('05 Sep 2026, 00:07 EAT');
  expect(formatRequestExportTimestamp(midnight, 'Europe/London')).toBe('04 Sep 2026, 22:07 EAT');
});

it('tells no amount from an unknown one on a card', () => {
  // `Number(null)` is 0 but `Number(undefined)` is NaN, which is why these two show differently.
  expect([null, '', '1250000.4', undefined, 'abc'].map(moneyTzs)).toEqual([
    'TZS 0',
    'TZS 0',
    'TZS 1,250,000',
    'TZS —',
    'TZS —',
  ]);
});
