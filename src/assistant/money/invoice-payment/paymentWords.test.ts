import { parseInvoiceRef } from '../../reading/readInvoiceReference';
import {
  applyTzsVatToInvoicePaymentDraft,
  grossBankAmountFromTzsInvoiceNet,
  suggestVatGapForUnmatchedBank,
} from './bankVat';
import { mergeInvoicePaymentDraftFromText } from './paymentDraft';
import { isInvoicePaymentStart, parsePaymentSource } from './paymentWords';

test.each([
  ['Lipa invoice INV-123 kiasi 500000 kutoka SELCOM', 'INV-123', { label: 'SELCOM' }],
  ['Rekodi malipo invoice INV-123 2 milioni benk NMB TZS', 'INV-123', { paymentType: 'bank', label: 'NMB TZS' }],
  ['Lipa invoice kutoka SELCOM', null, { label: 'SELCOM' }],
  ['Lipa invoice 2 milioni NMB akaunti', null, { paymentType: 'bank' }],
  ['Lipa invoice 500,000 tarehe 2026-05-01 supplier PUMA', null, { paymentType: 'supplier', label: 'PUMA' }],
  ['malipo ya ankara namba 3017', '3017', {}],
])('"%s" pays invoice %s from %j', (text, reference, source) => {
  expect([isInvoicePaymentStart(text), parseInvoiceRef(text), parsePaymentSource(text)]).toEqual([
    true,
    reference,
    source,
  ]);
});

test.each(['payment advice ya invoice', 'malipo leo ya invoice', 'fungua malipo ya invoice', 'malipo ya mafuta'])(
  '"%s" starts no payment',
  (text) => {
    expect(isInvoicePaymentStart(text)).toBe(false);
  },
);

const draft = { paymentDate: '2026-05-01', paymentType: 'bank', amount: 1_180_000 } as const;

test.each([
  [draft, { unpaid_amount: '1,000,000' }, 1_000_000],
  [draft, { balance: 1_015_000 }, 1_015_000],
  [draft, { unpaid_amount: 1_180_000 }, 1_180_000],
  [draft, { unpaid_amount: 5_000_000 }, 1_180_000],
  [draft, { unpaid_amount: 1_000_000, invoice_type: 'USD' }, 1_180_000],
  [draft, null, 1_180_000],
  [{ ...draft, paymentType: 'supplier' } as const, { unpaid_amount: 1_000_000 }, 1_180_000],
])('%j for %j is booked as %d', (typed, invoice, amount) => {
  const { draft: booked, vatNote } = applyTzsVatToInvoicePaymentDraft(typed, invoice);
  expect([booked.amount, vatNote !== undefined]).toEqual([amount, amount !== 1_180_000]);
});

test('a line of the bank may be an invoice with its VAT', () => {
  expect([grossBankAmountFromTzsInvoiceNet(100_000), suggestVatGapForUnmatchedBank(0)]).toEqual([118_000, null]);
  expect(suggestVatGapForUnmatchedBank(-1_180_000)).toContain('invoice TZS 1,000,000 (bila VAT)');
});

test.each([
  ['HL-0382 500000', 'HL-0382', 500_000],
  ['3017', '3017', undefined],
  ['asante', undefined, undefined],
])('asked for the invoice, "%s" names %s and pays %s', (reply, invoice, amount) => {
  const merged = mergeInvoicePaymentDraftFromText({ paymentDate: '2026-05-01' }, reply);
  expect([merged.invoiceQuery, merged.amount, merged.supplierLabel]).toEqual([invoice, amount, undefined]);
});
