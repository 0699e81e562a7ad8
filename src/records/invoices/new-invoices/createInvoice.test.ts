import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { submitManualInvoiceBatchCreate, submitManualInvoiceCreate } from './createInvoice';
import type { ManualInvoiceDraft } from './manualInvoice';

const DRAFT: ManualInvoiceDraft = {
  invoice_person: 'q',
  invoice_person_label: 'QIM',
  invoice_number: '7',
  invoice_date: '2026-03-05',
  invoice_type: 'usd',
  amount: '1,000',
  amount_tzs: '2,600,000',
  quantity: '0',
  rate: '',
};
const lost = new TransportFailure('ERR_NETWORK', 'socket hang up');

/** Gives these answers to the POST requests. Saved invoices are in the list from then on. */
function openBooks(invoices: readonly JsonRecord[], ...answers: readonly Answer[]) {
  const books = [...invoices];
  let count = 0;
  answerRequests(({ method, url, body }) => {
    if (method === 'GET') return { data: { data: url.endsWith('/invoices') ? books : [{ id: 'q', name: 'QIM' }] } };
    const answer = answers[count++] ?? {};
    if (answer instanceof TransportFailure ? answer === lost : (answer.status ?? 200) === 200) {
      books.push({ ...(isJsonRecord(body) && body), route_id: url.split('/').at(-1) });
    }
    return answer instanceof TransportFailure ? answer : { data: { data: books.at(-1) }, ...answer };
  });
}

const written = () => sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => body);
const create = (draft: Partial<ManualInvoiceDraft> = {}, route?: JsonRecord) =>
  submitManualInvoiceCreate({ token: 't', routeId: 'r1', route, draft: { ...DRAFT, ...draft } });

it('writes a dollar invoice with its shillings, and a shilling invoice without dollars', async () => {
  openBooks([]);
  expect(await create({}, { customer_name: 'Beta Freight' })).toMatchObject({
    ok: true,
    customerHint: expect.stringContaining('Mteja wa route (Beta Freight)'),
    created: { route_id: 'r1' },
  });
  await create({ invoice_type: 'tzs', invoice_number: '8', amount: '1,500,000', amount_tzs: '9' });
  expect(written()).toMatchObject([
    { total_amount: 2_600_000, total_amount_usd: 1000, quantity: 1, rate: 1, invoice_person: 'q' },
    { total_amount: 1_500_000, total_amount_usd: 0 },
  ]);
});

it('sends nothing that is incomplete, and nothing for a leg that has its invoice', async () => {
  openBooks([]);
  expect(await create({ invoice_number: ' ', invoice_date: '5 March', amount: '0.4', amount_tzs: 'x' })).toEqual({
    ok: false,
    phase: 'validation',
    fieldErrors: {
      invoice_number: 'Invoice number is required.',
      invoice_date: 'Invoice date is required.',
      amount: 'Amount must be greater than 0.',
      amount_tzs: 'TZS amount is required for USD invoice.',
    },
  });
  expect(await create({}, { invoice_id: 5 })).toMatchObject({ phase: 'blocked' });
  expect(sentRequests).toHaveLength(0);
});

it('looks into the books after a lost answer', async () => {
  openBooks([{ invoice_number: '7', invoice_person: 'h' }], lost);
  expect(await create()).toMatchObject({ ok: true, created: { route_id: 'r1', invoice_number: '07' } });
  expect(written()).toHaveLength(1);
  openBooks([{ invoice_number: '7', route_id: 'r2', invoice_person: 'h' }], { status: 500, data: {} });
  expect(await create()).toMatchObject({ ok: false, phase: 'unconfirmed' });
  openBooks([], { status: 422, data: { message: 'Invoice already added.' } });
  expect(await create()).toMatchObject({ phase: 'api', message: expect.stringMatching(/^Invoice 7 tayari ipo/) });
});

it('tells which invoice the books have, where its number was changed after a lost answer', async () => {
  let isDown = false;
  answerRequests(({ method }) => {
    isDown ||= method === 'POST';
    return isDown ? lost : { data: { data: [] } };
  });
  expect(await create({ invoice_number: 'HL-1' })).toMatchObject({ phase: 'unconfirmed' });
  openBooks(written().map((sent) => ({ ...(isJsonRecord(sent) && sent), route_id: 'r1' })));
  expect(await create({ invoice_number: 'HL-2' })).toMatchObject({
    ok: false,
    message: expect.stringContaining('already saved as invoice HL-1'),
  });
});

it('bills a batch line by line, each number checked against those just written', async () => {
  openBooks([], {}, { status: 422, data: { message: 'Closed month' } });
  const line = (routeId: string, invoice_number: string, more = {}) => ({
    routeId,
    routeLabel: `Leg ${routeId}`,
    invoice_number,
    amount: '5',
    amount_tzs: '9000',
    ...more,
  });
  const result = await submitManualInvoiceBatchCreate({
    token: 't',
    shared: { invoice_person: '', invoice_date: '2026-03-05', invoice_type: 'usd' },
    lines: [
      line('1', 'A', { route: { registration_name: 'qim' } }),
      line('2', 'a', { invoice_person: 'q' }),
      line('3', 'B', { invoice_person: 'q' }),
      line('4', 'A', { invoice_person: 'h' }),
      line('5', 'C'),
      line('6', 'D', { selected: false }),
    ],
  });
  expect(result).toMatchObject({
    posted: 2,
    failed: [
      { routeId: '2', message: expect.stringContaining('tayari imepost') },
      { routeId: '3', message: 'Closed month' },
      { routeId: '5', message: 'Invoice person is required.' },
    ],
    notes: [expect.stringMatching(/^Leg 4: .*0A/)],
  });
});
