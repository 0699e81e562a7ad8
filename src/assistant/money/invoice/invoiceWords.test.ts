import { mergeInvoiceDraftFromText } from './invoiceDraft';
import { isBareInvoiceCreateStart, isInvoiceCreateStart, readInvoiceWords } from './invoiceWords';

test.each([
  ['fungua invoice unda invoice', false, false],
  ['unda invoice tafadhali.', true, true],
  ['unda invoice kwa ABC', true, false],
  ['invoice ya ABC safari 1113, 2,200,000', true, false],
  ['invoice ya trip 1113', false, false],
])('"%s" starts an invoice: %s, and says nothing more: %s', (text, isStart, isBare) => {
  expect([isInvoiceCreateStart(text), isBareInvoiceCreateStart(text)]).toEqual([isStart, isBare]);
});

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
  const told = Object.entries(readInvoiceWords(text)).filter(([, value]) => value !== '');
  expect(Object.fromEntries(told)).toEqual(said);
});

test.each([
  ['rate 2,650', 4900, [4900, 12_985_000]],
  ['tarehe 20/10, rate 2600', undefined, [undefined, undefined]],
  ['rate 2600 usd', undefined, [2600, undefined]],
  ['date iwe jana, dola 2,600', 6800, [6800, 17_680_000]],
  // The rate, or another amount?
  ['dola 2,650', 6800, [6800, undefined]],
  ['kiasi dola 2,600', 6800, [2600, undefined]],
])('"%s", beside an invoice of USD %s at 2,600, makes it %j', (said, amount, amounts) => {
  const open = { invoiceType: 'usd', invoiceDate: '2026-10-20', amount, rateTzs: 2600 } as const;
  const draft = mergeInvoiceDraftFromText(open, said);
  expect([draft.amount, draft.amountTzs]).toEqual(amounts);
});
