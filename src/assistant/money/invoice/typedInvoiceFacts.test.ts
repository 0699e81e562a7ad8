/*
 * Checks which typed sentences start an invoice, which say nothing beyond that, and which facts
 * are read from them. The expected facts list only what is found.
 */
import { isBareInvoiceCreateStart, isInvoiceCreateStart, readTypedInvoiceFacts } from './typedInvoiceFacts';

test.each([
  ['fungua invoice unda invoice', false, false],
  ['unda invoice tafadhali.', true, true],
  ['unda invoice kwa ABC', true, false],
])('"%s" starts an invoice: %s, and says nothing more: %s', (text, isStart, isBare) => {
  expect([isInvoiceCreateStart(text), isBareInvoiceCreateStart(text)]).toEqual([isStart, isBare]);
});

/**
 * Mixed case on purpose: the id has to come back in lower case.
 */
const ID = '3F2a9c1e-1111-4222-8333-444455556666';

test.each([
  ['unda invoice mteja ABC lori T514 namba INV-1 kiasi 3 milioni', { customer: 'ABC', plate: 'T514', number: 'INV-1' }],
  ['Unda invoice INV-7 mteja ABC LTD lori T 514 ABC', { customer: 'ABC LTD', plate: 'T 514 ABC', number: 'INV-7' }],
  ['unda invoice kwa QIM lori T 514 ABC route 12', { person: 'QIM', plate: 'T 514 ABC', routeNumber: '12' }],
  ['invoice person QIM TRANSPORT safari RT-5', { person: 'QIM TRANSPORT', routeNumber: 'RT-5' }],
  ['badilisha customer VELMORA kiasi 5000', { person: 'VELMORA' }],
  ['nambari 45', { number: '45' }],
  [`route id ${ID}`, { routeId: ID.toLowerCase() }],
  ['ABC 12 milioni', { bare: 'ABC' }],
  ['kiasi 500,000 tarehe 2026-05-01', {}],
])('"%s" says %j', (text, said) => {
  // Empty facts are removed before comparing, so a fact read by mistake fails the row. An amount
  // and a date alone must leave nothing.
  const told = Object.entries(readTypedInvoiceFacts(text)).filter(([, value]) => value !== '');
  expect(Object.fromEntries(told)).toEqual(said);
});
