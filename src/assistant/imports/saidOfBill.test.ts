/*
 * Feeds short Swahili and English replies about one unpaid or half-known bill to inPlainWords and
 * expects the order that its lines understand, or the same words where nothing is to be
 * translated. The sessions differ only in what is known of truck and payer, since that decides
 * what a bare yes or a bare name can mean. paidSomehow is checked on words alone, without a
 * session.
 */
import type { ExpenseImportSession } from './importTypes';
import { inPlainWords, paidSomehow } from './saidOfBill';

const account = (label: string, isCash: boolean) => ({
  ...{ id: label, label, isCash },
  words: label.toLowerCase().split(' '),
});
const payers = [
  account('HARBO operations', false),
  account('Petty cash Dar', true),
  account('Petty cash Tunduma', true),
];

/** A bill of a truck that the company hasn't, and what is known of who has paid it. */
const billWith = (known: object, file: object = {}) =>
  ({
    rows: [
      {
        file: { truckHint: 'T 491 DGF', expenseDate: '2026-10-12', qty: 1, unitPrice: 30_000, total: 30_000, ...file },
        ...{ expenseTypeLabel: 'Repair', status: 'not_posted', ...known },
      },
    ],
    payers,
  }) as unknown as ExpenseImportSession;
const unpaid = billWith({});
/**
 * The paper has DGF and the likely truck DFG, so a yes must give the likely one.
 */
const ofUnknownTruck = billWith({ status: 'missing_route', likelyTruck: 'T 491 DFG' });
const paidInDar = billWith({ paidBy: payers[1] });
const paidSomewhere = billWith({}, { isPaid: true });

// A yes that brings another plate stays whole, and so does a clause with new figures. Where
// agreement leaves no clause over, the summary is asked for.
it.each([
  [ofUnknownTruck, 'ndio', 'lori T 491 DFG'],
  [ofUnknownTruck, 'ndio hiyo ya kwenye risiti, petty cash Tunduma', 'lori T 491 DFG, petty cash Tunduma'],
  [ofUnknownTruck, 'ndio ni T 402 DAB', 'ndio ni T 402 DAB'],
  [unpaid, 'samahani nimekosea, ni mkopo wa siku 14', 'ni deni'],
  [unpaid, 'imelipwa benki na akaunti ya HARBO operations', 'akaunti ya HARBO operations'],
  [unpaid, 'ndio', 'ndio'],
  [unpaid, 'ni gari lingine', 'ni gari lingine'],
  [unpaid, 'ni 35,000 si 30,000', 'ni 35,000 si 30,000'],
  [unpaid, 'dereva amesema ni kweli', 'onyesha muhtasari'],
  [paidInDar, 'samahani si Dar, ni Tunduma', 'imelipwa na Petty cash Tunduma'],
  [paidSomewhere, 'operations', 'imelipwa na HARBO operations'],
])('of a single bill, reply %#', (open, words, plain) => {
  expect(inPlainWords(words, open)).toBe(plain);
});

// Null where an account is named after "dola", or where a question mark ends it.
it.each([
  ['zimelipwa kutoka akaunti ya dola', { isSaid: true, isInCash: false }],
  ['all paid from the company account', { isSaid: true, isInCash: false }],
  ['ni cash', { isSaid: false, isInCash: true }],
  ['zimelipwa kutoka akaunti ya dola ya HARBO', null],
  ['hazijalipwa', null],
  ['zote zimelipwa?', null],
])('"%s" says that costs were paid, and not from where: %j', (words, said) => {
  expect(paidSomehow(words)).toEqual(said);
});
