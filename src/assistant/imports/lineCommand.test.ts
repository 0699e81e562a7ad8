/*
 * Turns free replies in Swahili and English about an open import into fixed orders such as "mstari
 * 2 jumla 30,000", and checks each against one small set of lines. A reply may yield one order,
 * several, or orders for the whole file. Where it fits several lines alike, it is held and
 * completed by the next answer. The last tables check which account a line was paid from, and a
 * file that spans two months.
 */
import type { ExpenseImportSession } from './importTypes';
import { convertToLineCommand, findAmbiguousLineCommand, splitLineCommands } from './lineCommand';
import { findPayerForLine, readPayerAccounts } from './linePayer';
import { PAYER_COMMAND_PREFIX, readFileCommands } from './readFileCommands';

/**
 * The total is given and the unit price follows from it: two tubes for 90,000 are 45,000 each. All
 * lines share one day, so a case about dates can't pick its line by the day.
 */
const row = (truckHint: string, description: string, total: number, qty = 1) => ({
  file: { truckHint, description, total, qty, unitPrice: total / qty, expenseDate: '2026-10-18' },
  expenseTypeLabel: '',
});
/**
 * Three lines belong to T 123 ABC and one to T 977 DCF, so the second plate names a line by itself
 * and the first needs a further word. The order and the amounts matter too: cases refer to lines
 * by position and by their present total. Changing a row here changes what many replies below
 * mean.
 */
const open = {
  lastOrder: 'mstari 1 lita 500',
  rows: [
    row('T 123 ABC', 'Parking Tunduma', 9000),
    row('T 977 DCF', 'Repair ya taa Mbeya', 25_000),
    row('T 123 ABC', 'Tubes', 90_000, 2),
    row('T 123 ABC', 'Toll Kasumulu', 15_000),
  ],
} as unknown as ExpenseImportSession;

test.each([
  ['ya pili iwe 30,000', 'mstari 2 jumla 30,000'],
  ['subiri, ya T 977 DCF ni 30,000 halafu weka', 'mstari 2 jumla 30,000'],
  ['mstari 2 ni 25,000 si 20,000', 'mstari 2 jumla 25,000'],
  ['T 977 DCF usiweke', 'mstari 2 ruka'],
  ['ya T 123 ABC ni 30,000', 'ya T 123 ABC ni 30,000'],
  ['hii ya Ulinzi Escort Services ni mstari 1 tu', 'mstari 1 supplier Ulinzi Escort Services'],
  ['toa ile ya repair', 'mstari 2 ruka'],
  ['sio 9,000 ni 7,000', 'mstari 1 jumla 7,000'],
  ['taa tulilipa 45,000', 'mstari 2 jumla 45,000'],
  ['maegesho ya Tunduma ni 7,000', 'mstari 1 jumla 7,000'],
  ['ile ya mwisho sio 15,000 ni 16,000', 'mstari 4 jumla 16,000'],
  ['supplier Kibaha Tyre ni ya kwanza tu', 'mstari 1 supplier kibaha tyre'],
  ['toa repair za mwezi huu', 'toa repair za mwezi huu'],
  ['lipa parking 9,000', 'lipa parking 9,000'],
  ['ya T 977 DCF ya 18/10/2026 ni lita 160 si 150', 'mstari 2 lita 160'],
  ['T 977 DCF iache kwanza', 'mstari 2 ruka'],
  ['the toll for T 123 ABC was on 2026-10-17, not 18', 'mstari 4 tarehe 2026-10-17'],
  ['and the repair on T 977 DCF is 95,000', 'mstari 2 jumla 95,000'],
  ['tubes za T 123 ABC ni 3 sio 2', 'mstari 3 idadi 3'],
  ['hiyo ya mwisho ya kasumulu itoe, haijathibitishwa', 'mstari 4 ruka'],
  ['ondoa mstari wa taa, tutalipa baadaye', 'mstari 2 ruka'],
  ['mstari 3 ni tubes nyingine, sio za jana', 'mstari 3 ni gharama nyingine'],
  ['the 25k one is for T 123 ABC', 'mstari 2 lori T 123 ABC'],
  ['repair ya 977 ilikuwa elfu 30', 'mstari 2 jumla 30000'],
  ['hiyo 25000 sijaijua acha', 'mstari 2 ruka'],
  ['taa imelipwa na petty cash Tunduma', 'mstari 2 malipo petty cash Tunduma'],
  ['parking ya Tunduma ni Mbeya', 'mstari 1 maelezo Parking Mbeya'],
  ['repair ya 977 DCF ni 30,000 sio 25,000', 'mstari 2 jumla 30,000'],
  ['taa 30,000 sio 25,000', 'mstari 2 jumla 30,000'],
  ['T 977 DCF premium ni 30,000', 'mstari 2 jumla 30,000'],
  ['subiri, namba 3 siyo T 123 ABC ni T 977 DCF', 'mstari 3 lori T 977 DCF'],
  ['mstari wa 977 uache, nitauliza kwanza', 'mstari 2 ruka'],
  ['hiyo ya kwanza sio yetu', 'mstari 1 ruka'],
  ['mstari wa 4 ni parking siyo toll', 'mstari 4 aina parking'],
  ['the last one is parking, not a road toll', 'mstari 4 aina parking'],
  ['post zote', 'post zote'],
])('"%s" orders "%s"', (words, command) => {
  expect(convertToLineCommand(words, open)).toBe(command);
});

test.each([
  ['T 977 DCF ni 30,000, na ya mwisho itoe', ['mstari 2 jumla 30,000', 'mstari 4 ruka']],
  ['only the first two, the others are not confirmed', ['mstari 3 ruka', 'mstari 4 ruka']],
  ['everything except the repair please', ['mstari 2 ruka']],
  ['weka hizi isipokuwa repair na tubes', ['mstari 2 ruka', 'mstari 3 ruka']],
  ['futa mistari miwili ya kwanza', ['mstari 1 ruka', 'mstari 2 ruka']],
  ['tubes ilikuwa moja sio mbili, na repair ni 30,000', ['mstari 3 idadi 1', 'mstari 2 jumla 30,000']],
  ['hapana samahani, 520 ilikuwa sahihi', ['mstari 1 lita 520']],
  ['weka ya T 977 DCF tu', ['mstari 1 ruka', 'mstari 3 ruka', 'mstari 4 ruka']],
  ['weka parking zote', ['mstari 2 ruka', 'mstari 3 ruka', 'mstari 4 ruka']],
  ['T 123 ABC ni 30,000', ['T 123 ABC ni 30,000']],
  [
    'T 123 ABC iweke tarehe 2026-10-16',
    ['mstari 1 tarehe 2026-10-16', 'mstari 3 tarehe 2026-10-16', 'mstari 4 tarehe 2026-10-16'],
  ],
])('"%s" orders %j', (words, commands) => {
  expect(splitLineCommands(words, open)).toEqual(commands);
});

test('what fits several lines alike is asked about, and the answer takes what was said', () => {
  expect(findAmbiguousLineCommand('ya T 123 ABC ni 30,000', open)).toMatchObject({ lines: [1, 3, 4] });
  const held = { ...open, heldWords: 'ya T 123 ABC ni 30,000', heldLines: [1, 3, 4] };
  expect(splitLineCommands('ya Kasumulu', held)).toEqual(['mstari 4 jumla 30,000']);
  expect(splitLineCommands('3', held)).toEqual(['mstari 3 jumla 30,000']);
});

test('a sentence may hold two orders', () => {
  expect(splitLineCommands('mstari 2 ni 25,000 na mstari 3 usiweke', open)).toEqual([
    'mstari 2 jumla 25,000',
    'mstari 3 ruka',
  ]);
});

/**
 * Both names begin alike, so only the town tells them apart, and "dar" has to be enough for Dar es
 * Salaam.
 */
const tills = ['Petty cash Dar es Salaam', 'Petty cash Tunduma'].map((account_name) => ({
  id: account_name,
  account_name,
}));

// Skips come before "post zote", so the lines to be left out are already out when the rest is
// posted. With an account named, the whole reply follows the prefix unchanged. Null means no order
// for the file: a question about a balance, a withdrawal, or an exception for Juma, whom no line
// mentions, and for whom posting everything would be wrong.
test.each([
  ['tubes na taa ziache, atafanya Grace. weka za magari', ['mstari 3 ruka', 'mstari 2 ruka', 'post zote']],
  ['daftari langu la leo boss, nisaidie kuingiza', ['post zote']],
  ['parking list, check against our books and add what is missing', ['post zote']],
  ['T 977 DCF is in Ndola, it cannot have been there. Drop that one', ['mstari 2 ruka']],
  [
    'matumiz ya leo petty cash dar weka tu haraka',
    [`${PAYER_COMMAND_PREFIX}matumiz ya leo petty cash dar weka tu haraka`],
  ],
  ['gharama za njiani, petty cash dar', [`${PAYER_COMMAND_PREFIX}gharama za njiani, petty cash dar`]],
  [
    'matumizi ya barabarani, petty cash dar, samahani',
    [`${PAYER_COMMAND_PREFIX}matumizi ya barabarani, petty cash dar, samahani`],
  ],
  ['salio la petty cash dar', null],
  ['toa pesa petty cash dar', null],
  ['weka zote isipokuwa za Juma', null],
  ['Juma yuko Mbeya', null],
  ['mstari wa 2 wamekosea namba, ni T 123 ABC', null],
  ['gharama za parking, supplier ni Ulinzi', ['supplier ulinzi']],
])('"%s" orders %j of the whole file', (words, orders) => {
  expect(readFileCommands(words, { ...open, fileName: 'f.xlsx', payers: readPayerAccounts(tills) })).toEqual(orders);
});

// The second value is what is known of the line. Words about parking say nothing of a fuel line,
// and the letterhead picks the clause for its own town. Towns of a journey name no account, and
// "petty cash" alone fits both.
test.each([
  ['parking imetoka petty cash dar', { kind: 'parking' }, 'Petty cash Dar es Salaam'],
  ['parking imetoka petty cash dar', { kind: 'fuel' }, undefined],
  ['ya Dar imelipwa petty cash Dar, ya Tunduma petty cash Tunduma', { letterhead: 'Tunduma' }, 'Petty cash Tunduma'],
  ['PETTY CASH BOOK - TUNDUMA', {}, 'Petty cash Tunduma'],
  ['From: Dar es Salaam To: Lubumbashi', {}, undefined],
  ['petty cash', {}, undefined],
] as const)('"%s" says of %j that it was paid by %s', (words, line, payer) => {
  expect(findPayerForLine(words, line, readPayerAccounts(tills))?.label).toBe(payer);
});

// Only the first line is moved to September, in a copy, so the shared lines stay as they are for
// other tests. It is the one line skipped, since the others are already in October.
test('of a file with several months, "za Oktoba tu" leaves out the others', () => {
  const [first, ...others] = open.rows;
  if (!first) throw new Error('No lines.');
  const rows = [{ ...first, file: { ...first.file, expenseDate: '2026-09-30' } }, ...others];
  expect(splitLineCommands('weka za Oktoba tu, si jumla', { ...open, rows })).toEqual(['mstari 1 ruka']);
});
