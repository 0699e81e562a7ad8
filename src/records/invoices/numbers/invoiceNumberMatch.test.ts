/*
 * Holds typed invoice numbers against stored ones: first one pair at a time, for the kind of
 * match, then over a small list, for the order and limits of a search, and last for the sentence
 * about zeros.
 */
import {
  classifyInvoiceNumberMatch,
  explainZeroVariantMatch,
  findInvoicesByNumberQuery,
  findInvoicesByNumberQueryStrict,
  invoiceNumbersEquivalent,
} from './invoiceNumberMatch';

it.each([
  ['inv-5', 'INV-5', 'exact'],
  ['0INV-5', 'INV-5', 'zero_variant'],
  ['INV 12', '00inv12', 'zero_variant'],
  ['INV-2024-001', 'INV-2023-001', 'suffix'],
  ['A-7', 'B-7', null],
  ['INV-1', 'INV-12', null],
  ['000', '000', 'exact'],
  ['', 'INV-1', null],
])('holds %j against %j: %s', (query, number, kind) => {
  expect(classifyInvoiceNumberMatch(query, number)).toBe(kind);
});

it('finds the invoices of all registration names, the number as typed first', () => {
  const invoices = [
    { number: '00INV-30' },
    { invoice_number: 'INV-30', invoice_person: { company: 'HARBO' } },
    { invoice_number: 'A-30', invoice_person: 'an-id', customer_name: 'KOPEL' },
    { invoice_number: '0INV-30' },
    {},
  ];
  const found = findInvoicesByNumberQuery(invoices, ' INV-30 ');
  // "INV-30" scores 100, the two numbers with zeros 90 each and "A-30" 75, as it shares just the
  // digits at the end. The sort is stable, so equal scores keep their order in the list.
  expect(found.map(({ invoiceNumber }) => invoiceNumber)).toEqual(['INV-30', '00INV-30', '0INV-30', 'A-30']);
  expect([found[0]?.registrationName, found[3]?.registrationName]).toEqual(['HARBO', 'KOPEL']);
  // The strict search drops "A-30", which is a suffix match.
  expect(findInvoicesByNumberQueryStrict(invoices, 'INV-30')).toHaveLength(3);
});

it('explains zeros, and takes nothing but zeros for no number', () => {
  expect([explainZeroVariantMatch('INV-5', 'inv-5 '), invoiceNumbersEquivalent('000', '000')]).toEqual(['', false]);
  expect(explainZeroVariantMatch('INV-5', '0INV-5')).toMatch(/^Umeuliza INV-5 — mfumo una 0INV-5 /);
});
