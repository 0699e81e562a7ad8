import {
  extractCustomerName,
  extractDate,
  formatInvoiceHintsForDisplay,
  invoiceHintsHasAny,
  mergeInvoiceFormWithHints,
  parseInvoiceHintsFromText,
} from './invoiceHints';

const PAPER = `HARBO LOGISTICS LTD
P.O. Box 40012, Dar es Salaam
Tel: 0754 123 456   TIN: 110-482-610   VRN 40-020100-A
TAX INVOICE
Invoice Number: INV-7041
Date: 5 March 2026
Customer Name: KOPEL MINING  LTD,
T 123 ABC  Dar es Salaam - Lubumbashi
Sub Total 1,000,000.00
VAT 18% 180,000.00
Total TZS 1,180,000.00
Account No: 0152 2041 1800`;

it('reads a whole invoice', () => {
  expect(parseInvoiceHintsFromText(PAPER)).toEqual({
    invoice_date: '2026-03-05',
    invoice_number: 'INV-7041',
    invoice_type: 'tzs',
    customer_name_hint: 'KOPEL MINING LTD',
    amount: 1_000_000,
    withVat: 1_180_000,
  });
});

it.each([
  ['Amount USD 1,200 / TZS 3,000,000', { invoice_type: 'usd', amount: 1200, amount_tzs_hint: 3_000_000 }],
  [
    'INVOICE\nFreight $ 5,600.50\nLess advance received $ 2,000.00\nBalance due $ 3,600.50',
    { invoice_type: 'usd', amount: 5600.5 },
  ],
  [
    'TAX INVOICE 0448\nTarehe 18 Oktoba 2026\nKwa: Karanga Oils',
    { invoice_number: '0448', invoice_date: '2026-10-18', customer_name_hint: 'Karanga Oils' },
  ],
  [
    'TAX INVOICE\nHaulage No. 0714\nMss Karanga Oils ...... TIN 120-482-620',
    { invoice_number: '0714', customer_name_hint: 'Karanga Oils' },
  ],
  [
    'Twiga Tiles\nAttn. Omary\nZ NUMBER: 301/20261018\nRECEIPT NUMBER: 1182',
    { invoice_number: '1182', customer_name_hint: 'Twiga Tiles' },
  ],
  [
    'INVOICE QT 0392\nFreight USD 3,400.00\nExchange rate 2,600 TZS 8,840,000.00',
    { invoice_number: 'QT 0392', invoice_type: 'usd', amount: 3400, amount_tzs_hint: 8_840_000 },
  ],
  [
    'Customer Invoice: QT-0385\nKARANGA OILS Issued: 19/10/2026\nAttn. Charles Minja',
    { invoice_date: '2026-10-19', invoice_number: 'QT-0385', customer_name_hint: 'KARANGA OILS' },
  ],
  ['USD or TZS 40,000', { invoice_type: 'tzs', amount: 40_000 }],
  ['VAT 18% 180,000\nTotal 1,180,000', { invoice_type: 'tzs', amount: 1_000_000, withVat: 1_180_000 }],
  ['Total incl VAT 1,180,000', { invoice_type: 'tzs', amount: 1_000_000, withVat: 1_180_000 }],
  [
    'TOTAL EXCL OF TAX 1,000,000\nTOTAL TAX 180,000\nTOTAL INCL OF TAX 1,180,000',
    { invoice_type: 'tzs', amount: 1_000_000, withVat: 1_180_000 },
  ],
  ['Transport 500,000\nTotal 500,000\nVAT exempt', { amount: 500_000 }],
  ['Total 900,000\nPaid 400,000\nBalance due 500,000', { amount: 900_000 }],
  ['Net 100,000\nVAT 16,000\nTotal KSh 116,000', { other_currency: 'KES' }],
  ['Jumla 850 000', { amount: 850_000 }],
  ['Freight 900\nParking 20', {}],
  ['Dodoma, Tanzania', { invoice_type: 'tzs' }],
  ['TIN 110482610\nTel +255 754 123 456\nA/C 01522041\n31/03/2026', { invoice_date: '2026-03-31' }],
  ['INVOICE\nHARBO\nINV-2026-0041', { invoice_number: 'INV-2026-0041' }],
  ['Invoice 2026-03-05\nTIN No. 11048261', { invoice_date: '2026-03-05' }],
  ['\r\n', {}],
])('reads "%s"', (text, hints) => {
  expect(parseInvoiceHintsFromText(text)).toEqual(hints);
});

it.each([
  ['5/3/2026', '2026-03-05'],
  ['5 Foo 2026', undefined],
  ['31/02/2026, paid 1.3.2026', undefined],
  ['2026-02-31 or 3-Mar-2026', '2026-03-03'],
])('takes from "%s" the day %s', (text, day) => {
  expect(extractDate(text)).toBe(day);
});

it('looks for the customer below its label', () => {
  expect(extractCustomerName(['Bill To:', '+255 754 123 456', 'P.O. Box 12', 'Kopel Ltd |'])).toBe('Kopel Ltd');
  expect(extractCustomerName(['Customer: 0041', 'Date', 'Attn. Asha Mushi'])).toBe('Asha Mushi');
  expect(extractCustomerName(['Bill to', 'Total 5'])).toBeUndefined();
});

it('shows what it has read, and leaves the rest of a form alone', () => {
  const hints = { invoice_type: 'usd', amount: 1200, amount_tzs_hint: 3_000_000, quantity: 2.4, rate: 1.5 } as const;
  expect(formatInvoiceHintsForDisplay(hints)).toEqual([
    'Kiasi USD: 1,200',
    'Kiasi TZS: 3,000,000',
    'Sarafu: USD',
    'Idadi: 2',
    'Kiwango: 1.5',
  ]);
  expect([invoiceHintsHasAny({}), invoiceHintsHasAny({ invoice_type: 'tzs' })]).toEqual([false, true]);
  expect(formatInvoiceHintsForDisplay({ amount: 1_000_000, withVat: 1_180_000 })).toEqual([
    'Kiasi: 1,000,000 (bila VAT; na VAT 1,180,000)',
  ]);
  const form = {
    invoice_person: 'p',
    invoice_number: 'INV-1',
    invoice_date: '2026-03-01',
    invoice_type: 'usd',
    amount: '7',
    amount_tzs: '17500',
  } as const;
  expect(mergeInvoiceFormWithHints(form, { invoice_type: 'tzs', invoice_number: ' ' })).toEqual({
    ...form,
    invoice_type: 'tzs',
    amount_tzs: '',
  });
});
