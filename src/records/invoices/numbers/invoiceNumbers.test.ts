/*
 * Checks how a new invoice gets a number that its company hasn't used, and how a refusal is
 * worded. The first table always asks for 123 and varies who holds it. The later cases cover the
 * next number in a series, the limit on zeros, a route that has its invoice already and the
 * server's own refusals.
 */
import {
  detectInvoiceDuplicate,
  mapInvoiceCreateApiError,
  type NumberedInvoiceDraft,
  nextInvoiceNumber,
  resolveInvoiceNumberForRegistration,
} from './invoiceNumbers';

const qim = { invoicePersonId: 'q', invoicePersonLabel: 'QIM Transport' };
const of = (invoice_number: string, invoice_person: string, more = {}) => ({ invoice_number, invoice_person, ...more });

it.each<[string, NumberedInvoiceDraft, readonly object[], string | RegExp]>([
  ['is free', qim, [of('124', 'q')], '123'],
  ['is taken by another company', qim, [of(' 123', 'h')], '0123'],
  ['is taken with a zero too', qim, [of('123', 'h'), of('0123', 'h')], '00123'],
  ['is its own already', qim, [of('123', 'q')], /^Invoice 123 tayari imepost chini ya QIM Transport\.$/],
  ['is held by two companies, the second of them its own', qim, [of('123', 'h'), of('123', 'q')], /QIM Transport/],
  [
    'is its own under another id',
    qim,
    [of('123', 'x', { invoice_person_name: 'qim  transport ltd', truck_number: 'T 1' })],
    /kwenye lori T 1\.$/,
  ],
  ['is its own with a zero', qim, [of('123', 'h'), of('0123', 'q')], /^Invoice 123 tayari/],
  ['has no company yet', { invoicePersonId: ' ' }, [of('123', 'q')], '123'],
])('settles a number that %s', (_case, person, invoices, outcome) => {
  // The rows are copied into plain objects because the table types them loosely as objects.
  const { draft, adjustmentNote, blockedReason } = resolveInvoiceNumberForRegistration(
    { invoiceNumber: '123', ...person },
    invoices.map((invoice) => ({ ...invoice })),
  );
  // A blocked case is judged by its sentence, the others by the number they end up with. Plain
  // text must match exactly, a pattern just in part.
  expect(blockedReason ?? draft.invoiceNumber).toEqual(
    typeof outcome === 'string' ? outcome : expect.stringMatching(outcome),
  );
  // A note and a changed number go together: a blocked draft keeps 123 and has no note.
  expect(adjustmentNote !== null).toBe(draft.invoiceNumber !== '123');
});

it.each([
  ['in one row with those of others', ['QT-0098', 'HL-0099'], 'QT-0100'],
  ['in a row of its own', ['QT-0098', 'HL-0098', 'HL-0099'], 'QT-0099'],
  ['that it never had', [], null],
  ["whatever another haulier's has on the same list", ['QT-0098', 'KH/2231'], 'QT-0099'],
])('tells the number that follows %s', (_, numbers, next) => {
  // The "KH" row gets no company, so its head doesn't count as part of the series, and 2231 can't
  // raise the next number.
  const invoices = numbers.map((number) =>
    number.startsWith('KH') ? { invoice_number: number } : of(number, number.startsWith('QT') ? 'q' : 'h'),
  );
  expect(nextInvoiceNumber(qim, invoices)).toBe(next);
});

it('gives up after twelve zeros', () => {
  // Zero to twelve zeros in front of 7 make thirteen numbers, all held by another company, so the
  // loop runs out.
  const taken = Array.from({ length: 13 }, (_, zeros) => of(`${'0'.repeat(zeros)}7`, 'h'));
  const { blockedReason } = resolveInvoiceNumberForRegistration({ invoiceNumber: '7', ...qim }, taken);
  expect(blockedReason).toMatch(/Badilisha namba kwa mkono/);
});

it('says why a leg gets no second invoice, and what the server refused', () => {
  const route = { id: 1, invoice_number: 'A-1', truck_number: 'T 9', customer_name: 'Beta' };
  expect(detectInvoiceDuplicate(qim, route, [])).toBe(
    'Invoice tayari imepost kwenye lori T 9. Route: Beta · T 9. Huwezi kuweka invoice nyingine kwenye route hii.',
  );
  // This route shows no invoice, so the number decides. "a" and "A" count as the same number.
  expect(detectInvoiceDuplicate({ ...qim, invoiceNumber: 'a' }, { id: 1 }, [of('A', 'q')])).toMatch(/^Invoice a/);
  expect(mapInvoiceCreateApiError('This Route already have an invoice!', {})).toMatch(/kwenye lori hiyo/);
  expect(mapInvoiceCreateApiError('Invoice already added', { invoiceNumber: '5' })).toMatch(/^Invoice 5 tayari ipo/);
  expect(mapInvoiceCreateApiError(' ', {})).toBe('Imeshindikana kuunda invoice.');
});
