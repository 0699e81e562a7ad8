import type { InvoicePaymentDraft } from './paymentDraft';
import { calledAnother, saysOnlyWhatIsShown } from './saidAgain';

const DRAFT: InvoicePaymentDraft = { invoiceNumber: 'HL-0271', amount: 2_700_000, paymentDate: '2026-12-29' };

beforeAll(() => {
  jest.useFakeTimers({ now: new Date('2026-12-29T15:00:00Z') });
});

test.each([
  'book what actually reached us, I will chase them for the rest',
  'nimepiga simu benki, iliyoingia ni 2,700,000',
  'weka hiyo iliyofika, iliyobaki nitawafuatilia mwenyewe',
  "record it as it is, I'll sort out the difference with them",
  'I checked with the bank, 2.7m is what came in',
  'benki wamethibitisha imeingia leo',
])('"%s" has only what the payment has', (words) => {
  expect(saysOnlyWhatIsShown(words, DRAFT)).toBe(true);
});

test.each([
  ...['iliyoingia ni 2,070,000', 'imeingia jana', 'imeingia dola', 'imeingia operations', 'weka kwenye HL-0272'],
  ...['haijaingia', 'benki imerudisha', 'wamelipa nusu', 'imeingia kidogo', 'imeingia?', 'what came in?'],
  ...['book the fuel too', 'andika invoice', 'I will pay Mkuki', 'malipo yaliyoingia leo', 'salio letu benki'],
])('"%s" says something else', (words) => {
  expect(saysOnlyWhatIsShown(words, DRAFT)).toBe(false);
});

test.each([
  ['mteja amesema ni ya invoice nyingine', 'invoice sio sahihi'],
  ['the bank says it came into the other account', 'akaunti sio sahihi'],
  ['lipa invoice nyingine pia', null],
  ['kuna invoice nyingine?', null],
])('"%s" calls %s', (words, wrong) => {
  expect(calledAnother(words)).toBe(wrong);
});
