import { emptyAssistantSession } from '../../turn/session';
import { createTurn } from '../../turn/turn';
import { balanceTransfer } from './balanceTransfer';

const starts = (words: string) =>
  balanceTransfer.isStart(
    createTurn(words, emptyAssistantSession(), { token: 't', role: 'Admin', showAllModules: false }),
  );

test.each([
  'hamisha salio',
  'Fanya balance transfer tafadhali',
  'Tuma pesa kutoka QIM kwenda SELCOM kiasi 500000',
  'Fanya transfer kutoka SELCOM kwenda PUMA kiasi 500000',
  'balance transfer kutoka EQUITY kwenda PUMA',
  'balance transfer cash yard 400000',
  'kutoka SELCOM kwenda PUMA 500000',
  'SELCOM to PUMA',
  'PUMA 400000',
  'transfer PUMA 500000',
])('"%s" starts a transfer', (words) => {
  expect(starts(words)).toBe(true);
});

test.each([
  'Export trucks to Excel',
  'Supplier expenses from January to March',
  'Cash withdraw',
  'Cash withdraw NMB TZS 500000',
  'PUMA',
  'habari yako',
  'fungua balance transfers',
  'show balance transfer from SELCOM to PUMA',
  'naomba view balance transfer',
  'Add balance to QIM 20000000',
  'Lipa invoice INV-7 500000 kutoka SELCOM',
  'Salio la SELCOM?',
  'Jinsi ya balance transfer?',
  'Supplier topup kutoka NMB TZS kwenda QIM 500000',
  'Personal expense kutoka supplier QIM 500000',
  'toa kutoka supplier PUMA kwenda Tuvi',
  'ndio',
])('"%s" starts none', (words) => {
  expect(starts(words)).toBe(false);
});
