/*
 * Checks how the balance left in an account or in a supplier's funds is worked out for an open
 * list, and when the question is turned down. All cases share one session with two tills and funds
 * at the supplier.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { tellLeftInAccount } from './leftInAccount';

const till = (id: string, balance: number) => ({
  ...{ id, label: `Petty cash ${id}`, isCash: true, balance },
  words: ['petty', 'cash', id.toLowerCase()],
});
const [dar, tunduma] = [till('Dar', 900), till('Tunduma', 500)];
const row = (total: number, more = {}) => ({ file: { total }, status: 'not_posted', paidBy: dar, ...more });
/**
 * The skipped 700 must not count, so 600 is waiting: Dar keeps 900 − 600 = 300, the funds 5,000 −
 * 600 = 4,400. Tunduma pays none of the rows, so it is held against all of them and lacks 100.
 */
const open = {
  payers: [dar, tunduma],
  ...{ funds: 5000, supplierLabel: 'Mkuki Energies Chalinze' },
  rows: [row(400), row(200), row(700, { isSkipped: true })],
} as unknown as ExpenseImportSession;

test.each([
  ['petty cash dar ina sh ngapi? itatosha?', /^Inatosha: Petty cash Dar itabaki na TZS 300/],
  ['how much is left if I post all this?', /^Inatosha: Petty cash Dar itabaki na TZS 300/],
  ['will petty cash Tunduma have enough for these?', /^Haitoshi: Petty cash Tunduma inapungukiwa TZS 100/],
  ['tunabaki na balance ngapi kwao tukilipa na hela yetu iliyoko kwao', /^Inatosha: Mkuki Energies .* TZS 4,400/],
])('"%s" is answered from the open list and the account', (words, answer) => {
  expect(tellLeftInAccount(words, open)).toMatch(answer);
});

// The first names another payee, the second has a figure, and the third asks for a balance without
// asking what is enough or left.
test.each(['petty cash dar inatosha kulipa Gurudumu?', 'is there enough for 2m?', 'petty cash dar ina sh ngapi?'])(
  '"%s" asks for something else',
  (words) => {
    expect(tellLeftInAccount(words, open)).toBeNull();
  },
);
