/*
 * Pins down how free talk in Swahili and English about a list of costs becomes short orders such
 * as "mstari 2 jumla 30,000". The same four lines serve most tests: commandIn is checked for one
 * order, ordersIn for several, and saidOfFile for what concerns the whole file. Further tables
 * cover who has paid, costs that belong to no line, and costs that trucks share. Words that cannot
 * be tied to a line or an order have to come back unchanged, or as null, rather than as a guess.
 */
import { ordersOtherCost } from '@/assistant/imports/debts/payOrders';
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { withOwnFunds } from '@/assistant/imports/payers/fundsSaid';
import { payerPlacesIn, payerSaid, payersOf } from '@/assistant/imports/payers/linePayer';
import { sharersNamed, splitsIn } from '@/assistant/imports/split-join/sharedCost';
import { PAID_BY, saidOfFile } from '@/assistant/imports/whole-file/saidOfFile';
import { commandIn, ordersIn, unclearOrder } from './lineCommand';

/**
 * The price follows from the total: 90,000 for 2 tubes makes 45,000 each. All lines are of the
 * same day unless a test changes it.
 */
const row = (truckHint: string, description: string, total: number, qty = 1) => ({
  file: { truckHint, description, total, qty, unitPrice: total / qty, expenseDate: '2026-10-18' },
  expenseTypeLabel: '',
});
const open = {
  lastOrder: 'mstari 1 lita 500',
  rows: [
    row('T 123 ABC', 'Parking Tunduma', 9000),
    { ...row('T 977 DCF', 'Repair ya taa Mbeya', 25_000), maybeBooked: '2026-10-18 · Qty 1 · TZS 20,000' },
    row('T 123 ABC', 'Tubes', 90_000, 2),
    row('T 123 ABC', 'Toll Kasumulu', 15_000),
  ],
} as unknown as ExpenseImportSession;

test.each([
  ['ya pili iwe 30,000', 'mstari 2 jumla 30,000'],
  ['subiri, ya T 977 DCF ni 30,000 halafu weka', 'mstari 2 jumla 30,000'],
  ['mstari 2 ni 25,000 si 20,000', 'mstari 2 jumla 25,000'],
  ['T 977 DCF usiweke', 'mstari 2 ruka'],
  ['T 977 DCF bado anapakia, usitengeneze sasa', 'mstari 2 ruka'],
  ['mstari 2 ni spea, usiiweke kwenye repair', 'mstari 2 aina spea'],
  ['ya T 123 ABC ni 30,000', 'ya T 123 ABC ni 30,000'],
  // Of several, the one that has what is denied
  ['T 123 ABC alipewa 14,000 sio 15,000', 'mstari 4 jumla 14,000'],
  ['hii ya Ulinzi Escort Services ni mstari 1 tu', 'mstari 1 supplier Ulinzi Escort Services'],
  ['toa ile ya repair', 'mstari 2 ruka'],
  ['sio 9,000 ni 7,000', 'mstari 1 jumla 7,000'],
  ['bei ya T 977 DCF ni hiyo hiyo 3080', 'mstari 2 bei ni 3080'],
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
  ['tubes mstari 3 toa', 'mstari 3 ruka'],
  ['mstari 2 risiti ya fundi inasema 30,000', 'mstari 2 jumla 30,000'],
  ['mstari 2 uache fundi ameahidi kurudisha hela', 'mstari 2 ruka'],
  ['repair ya T 977 DCF ilikuwa laki na ishirini', 'mstari 2 jumla 120000'],
  ['line 3 went to T 977 DCF as well, not to T 123 ABC', 'mstari 3 lori T 977 DCF'],
  ['taa ilifungwa kwenye T 123 ABC, sio T 977 DCF', 'mstari 2 lori T 123 ABC'],
  ['hiyo ya pili alipewa dereva wa T 123 ABC siyo T 977 DCF', 'mstari 2 lori T 123 ABC'],
  ['mstari wa 2 ni 20,000 tulipunguziwa', 'mstari 2 jumla 20,000'],
  ['mstari 3 tairi zilikuwa 8', 'mstari 3 idadi 8'],
  ['bei ya mstari 2 ni 20,000', 'mstari 2 bei 20,000'],
  ['mstari 3 ni 40,000 kila moja', 'mstari 3 bei 40,000'],
  ['The tubes are 62,000, I typed it the wrong way round.', 'mstari 3 jumla 62,000'],
  ['T 977 DCF acha 20,000 ilivyo kwetu', 'mstari 2 ruka'],
  ['T 977 DCF acha 20,000', 'mstari 2 ruka'],
  ['ya T 977 DCF ibaki 20,000', 'mstari 2 ruka'],
  ['ya T 977 DCF ibaki 30,000', 'ya T 977 DCF ibaki 30,000'],
  ['mstari 2 yetu ndiyo sahihi', 'mstari 2 ruka'],
  ['mstari 2 ni ya ofisi usiweke kwenye magari', 'mstari 2 ruka'],
  ['mstari 2 usiweke kwenye petty cash Dar', 'mstari 2 usiweke kwenye petty cash Dar'],
  ['na namba 2 tulikubaliana 20,000 sio 25,000', 'mstari 2 jumla 20,000'],
  ['T 977 DCF lita 980 za kwetu ndio sahihi', 'mstari 2 ruka'],
  ['parking ya T 123 ABC iache, mteja atalipa mwenyewe', 'mstari 1 ruka'],
  ['na mstari 4 ya toll 15,000 toa, hana risiti', 'mstari 4 ruka'],
  ['ile ya Oktoba ya T 977 DCF itoe', 'mstari 2 ruka'],
  ['tarehe ya mstari 3 ni 2026-10-17', 'mstari 3 tarehe 2026-10-17'],
  // Of one thing, a small figure beside a large amount speaks of thousands.
  ['subiri, ya T 977 DCF sio 25, ni 28', 'mstari 2 jumla 28000'],
  ['mstari 1 make it 7', 'mstari 1 jumla 7000'],
  ['tubes ni 3', 'mstari 3 idadi 3'],
  ['post zote', 'post zote'],
])('"%s" orders "%s"', (words, command) => {
  expect(commandIn(words, open)).toBe(command);
});

test.each([
  ['sawa, za dola tutaweka baadae rate ikitoka', ['mstari 3 ruka']],
  ['ya dola iache kwanza', ['mstari 3 ruka']],
  ["we'll book the repair when he has sent its receipt", ['mstari 2 ruka']],
  ['weka za shilingi tu', ['mstari 3 ruka']],
  ['repair ni 30,000. dola weka kwa 2600', ['mstari 2 jumla 30,000', 'dola weka kwa 2600']],
  ['taa tutaandika kama parking', ['taa tutaandika kama parking']],
])('"%s" leaves out what it puts off', (words, commands) => {
  const inDollars = ({ file, ...line }: (typeof open.rows)[number], at: number) =>
    at === 2 ? { ...line, file: { ...file, currency: 'USD' as const } } : { ...line, file };
  expect(ordersIn(words, { ...open, rows: open.rows.map(inDollars) })).toEqual(commands);
});

// One message may hold several orders, which come out one by one. "Only" and "except" are turned
// into the lines to leave out: of four, "only the first two" drops 3 and 4. An amount for T 123
// ABC fits three lines and is not spread over them, but a date is set on all three. A second
// figure that only repeats the first, such as "risiti imeandikwa 30" after 30,000, adds no order.
test.each([
  ['T 977 DCF ni 30,000, na ya mwisho itoe', ['mstari 2 jumla 30,000', 'mstari 4 ruka']],
  ['only the first two, the others are not confirmed', ['mstari 3 ruka', 'mstari 4 ruka']],
  ['everything except the repair please', ['mstari 2 ruka']],
  ['futa mistari miwili ya kwanza', ['mstari 1 ruka', 'mstari 2 ruka']],
  ['tubes ilikuwa moja sio mbili, na repair ni 30,000', ['mstari 3 idadi 1', 'mstari 2 jumla 30,000']],
  ['hapana samahani, 520 ilikuwa sahihi', ['mstari 1 lita 520']],
  ['hapana nimepata sms yao sasa hivi, 520', ['mstari 1 lita 520']],
  ['taa ni 30,000 sio 25. risiti imeandikwa 30', ['mstari 2 jumla 30,000']],
  ['weka ya T 977 DCF tu', ['mstari 1 ruka', 'mstari 3 ruka', 'mstari 4 ruka']],
  ['weka parking zote', ['mstari 2 ruka', 'mstari 3 ruka', 'mstari 4 ruka']],
  ['T 123 ABC ni 30,000', ['T 123 ABC ni 30,000']],
  ['mstari 1 na 3 zifute', ['mstari 1 ruka', 'mstari 3 ruka']],
  ['mstari 1, 2 na 4 viache', ['mstari 1 ruka', 'mstari 2 ruka', 'mstari 4 ruka']],
  ['tubes zilikuwa 3, bei 40,000 kila moja', ['mstari 3 idadi 3', 'mstari 3 bei 40,000']],
  ['repair ilikuwa elfu ishirini na nane, na toll usiiweke kwanza', ['mstari 2 jumla 28000', 'mstari 4 ruka']],
  ['mstari wa 4 si toll ni parking, na ulikuwa wa T 977 DCF', ['mstari 4 aina parking', 'mstari 4 lori T 977 DCF']],
  ['ya pili inabishaniwa, iache. Toll ni 12,000', ['mstari 2 ruka', 'mstari 4 jumla 12,000']],
  ['mstari 3, T 123 ABC ni lita 3 = 80,000', ['mstari 3 lita 3 jumla 80,000']],
  ['T 977 DCF sisi tuna 20,000, wao wameandika 25,000. yetu ibaki kama ilivyo', ['mstari 2 ruka']],
  ['tubes ni 1 tu, sio 2. kwa hiyo 15,000, Hassan atatoa credit note', ['mstari 3 idadi 1', 'mstari 3 jumla 15,000']],
  ['toll ni 12,000, ya pili nitauliza', ['mstari 4 jumla 12,000', 'ya pili nitauliza']],
  [
    'T 123 ABC iweke tarehe 2026-10-16',
    ['mstari 1 tarehe 2026-10-16', 'mstari 3 tarehe 2026-10-16', 'mstari 4 tarehe 2026-10-16'],
  ],
])('"%s" orders %j', (words, commands) => {
  expect(ordersIn(words, open)).toEqual(commands);
});

test('what fits several lines alike is asked about, and the answer takes what was said', () => {
  // These are line numbers that count from 1, not positions.
  expect(unclearOrder('ya T 123 ABC ni 30,000', open)).toMatchObject({ lines: [1, 3, 4] });
  // The words that were unclear are kept together with the lines they fit. An answer only has to
  // choose among those lines.
  const held = { ...open, heldWords: 'ya T 123 ABC ni 30,000', heldLines: [1, 3, 4] };
  expect(ordersIn('ya Kasumulu', held)).toEqual(['mstari 4 jumla 30,000']);
  expect(ordersIn('3', held)).toEqual(['mstari 3 jumla 30,000']);
});

test.each([
  ['posho 50,000 T 977 DCF toka petty cash Dar', true],
  ['posho 25,000 T 977 DCF toka petty cash Dar', false],
  ['repair 50,000 T 977 DCF toka petty cash Dar', false],
  ['T 977 DCF ni posho 50,000 kutoka petty cash Dar', false],
  ['posho 50,000 T 977 DCF', false],
  ['posho 50,000 T 977 DCF leo, petty cash Tunduma', true],
  ['repair 50,000 T 977 DCF tarehe 20/10/2026, petty cash Tunduma', true],
  ['repair 50,000 T 977 DCF tarehe 18/10/2026, petty cash Tunduma', false],
  ['toa 25,000 petty cash Tunduma, chai ya wageni', true],
  ['toa 25,000 petty cash Tunduma, hatukulipa', false],
  ['toa 25,000 petty cash Tunduma, zingine weka', false],
  ['toa 25,000 petty cash Tunduma', false],
])('"%s" is a cost of its own: %s', (words, isOther) => {
  // Only the till in Tunduma is known here, so the first case shows that a payer need not be in
  // the list to count.
  const payers = payersOf([{ id: 'tunduma', account_name: 'Petty cash Tunduma' }]);
  expect(ordersOtherCost(words, { ...open, payers })).toBe(isOther);
});

// Litres tell the two fillings of T 123 ABC apart. An addition is worked out: 160 and 20 more are
// 180. Figures are placed by what they come near to, so 465,000 beside a total of 480,000 is a
// total, and 3,100 beside a price of 3,000 is a price.
test.each([
  ['T 123 ABC ya lita 150 toa, dereva alilipa', 'mstari 2 ruka'],
  ['T 123 ABC lita 900 ondoa', 'mstari 1 ruka'],
  ['ongeza lita 20 kwenye ya T 977 DCF', 'mstari 3 lita 180'],
  ['ile ya lita 150 ilikuwa 160', 'mstari 2 idadi 160'],
  ['T 977 DCF ilikuwa 3,100', 'mstari 3 bei 3,100'],
  ['T 977 DCF ni lita 150 sio 160', 'mstari 3 lita 150'],
  ['mstari 3 ni sh 465,000', 'mstari 3 jumla 465000 TZS'],
  ['mstari 3 ni sh 3,100', 'mstari 3 bei 3100 TZS'],
  ['toa mstari 3 pia', 'mstari 3 ruka'],
])('of a truck with two fillings, "%s" orders "%s"', (words, command) => {
  // All three lines come to 3,000 a litre: 2,700,000 for 900, 450,000 for 150 and 480,000 for 160.
  // The price can therefore not say which one is meant.
  const fills = [row('T 123 ABC', 'Diesel', 2_700_000, 900), row('T 123 ABC', 'Diesel', 450_000, 150)];
  const rows = [...fills, row('T 977 DCF', 'Diesel', 480_000, 160)];
  expect(commandIn(words, { ...open, rows } as unknown as ExpenseImportSession)).toBe(command);
});

// Both names begin alike. The last word decides where it is said, and without it the account in
// shillings is expected.
test.each([
  ['imelipwa kutoka HARBO LOGISTICS dollars', 'HARBO LOGISTICS dollars'],
  ['imelipwa kutoka HARBO LOGISTICS', 'HARBO LOGISTICS operations'],
])('"%s" names the account %s', (words, label) => {
  const inShillings = { id: 'tzs', account_name: 'HARBO LOGISTICS operations', currency: 'TZS' };
  const inDollars = { id: 'usd', account_name: 'HARBO LOGISTICS dollars', currency: 'USD' };
  expect(payerSaid(words, {}, payersOf([inShillings, inDollars]))?.label).toBe(label);
});

/**
 * The name serves as the id too, as these tests compare labels only.
 */
const tills = ['Petty cash Dar es Salaam', 'Petty cash Tunduma', 'QIM TRANSPORT collections'].map((account_name) => ({
  id: account_name,
  account_name,
}));
/**
 * The supplier's name is also the beginning of an account name, so the tables below can check that
 * the longer name wins only when more of it was said.
 */
const payers = payersOf(tills, [{ id: 'qim', supplier_name: 'QIM' }]);

// A name in a title is not enough: it has to say that this payer paid. "Not yet paid by" denies
// it, and "taken by" tells who had the goods.
test.each([
  ['Delivery notes not yet paid, QIM TRANSPORT', []],
  ['Diesel taken by QIM TRANSPORT', []],
  ['Not yet paid by petty cash Tunduma', []],
  ['Paid by QIM TRANSPORT', ['QIM TRANSPORT collections']],
])('above a list, "%s" names %j as what has paid it', (title, labels) => {
  expect(payerPlacesIn(title, payers, false).map(({ payer }) => payer.label)).toEqual(labels);
});

// An account number is as good as a name, but the direction counts: money from it has paid, money
// into it has not.
test.each([
  ['Bulk payment 4471 from 06619236980', 1],
  ['Pay into 06619236980', 0],
])('above a list, the number in "%s" names the account that has paid %i times', (title, count) => {
  const account = { id: 'ops', account_name: 'HARBO LOGISTICS operations', account_number: '06619236980' };
  expect(payerPlacesIn(title, payersOf([account], []), false)).toHaveLength(count);
});

test.each([
  ['DN 5567 haina gari, ni T 977 DCF ndo alijaza', ['mstari 2 lori T 977 DCF']],
  ['5567 aliyejaza ni T 977 DCF', ['mstari 2 lori T 977 DCF']],
  ['isiyo na gari ni ya T 977 DCF', ['mstari 2 lori T 977 DCF']],
  ['5567 sijui kama ni T 977 DCF alijaza', ['5567 sijui kama ni T 977 DCF alijaza']],
  ['parking alilipa dereva', ['parking alilipa dereva']],
  ['kila mtu alilipa mwenyewe isipokuwa tubes', ['kila mtu alilipa mwenyewe isipokuwa tubes']],
  ['tubes ni za ofisi usiweke. diesel ilikuwa T 977 DCF', ['mstari 3 ruka', 'mstari 2 lori T 977 DCF']],
])('of a file with a line that has no truck, "%s" orders %j', (words, commands) => {
  const fill = row('', 'Diesel', 480_000, 160);
  const rows = [
    row('T 123 ABC', 'Parking', 9000),
    { ...fill, file: { ...fill.file, documentNumber: 'DN 5567' } },
    row('T 123 ABC', 'Tubes', 90_000),
  ];
  const file = { ...open, rows } as unknown as ExpenseImportSession;
  // What ordersIn finds goes through commandIn once more, so the expected orders have to survive
  // being read a second time.
  expect(ordersIn(words, file).map((order) => commandIn(order, file))).toEqual(commands);
});

test('a sentence may hold two orders', () => {
  expect(ordersIn('mstari 2 ni 25,000 na mstari 3 usiweke', open)).toEqual(['mstari 2 jumla 25,000', 'mstari 3 ruka']);
  // The second half has no verb, and each half finds its line by a word of the description.
  expect(ordersIn('taa ni 20,000 na toll 14,000', open)).toEqual(['mstari 2 jumla 20,000', 'mstari 4 jumla 14,000']);
});

// Null means that the words say nothing that can be carried out for the file. Lines to leave out
// or correct come before "post zote", so that the rest is booked only after them. A payer for the
// whole file is handed on as PAID_BY followed by the typed words, and one for a single line as an
// order for that line. Asking for a till's balance or statement, or to take money out of it, names
// the till without saying that it paid.
test.each([
  ['tubes na taa ziache, atafanya Grace. weka za magari', ['mstari 3 ruka', 'mstari 2 ruka', 'post zote']],
  ['weka za magari yetu tu, tubes achana nazo', ['mstari 3 ruka', 'post zote']],
  ['T 977 DCF tu ndiyo mpya, iingize', ['mstari 1 ruka', 'mstari 3 ruka', 'mstari 4 ruka', 'post zote']],
  ['daftari langu la leo boss, nisaidie kuingiza', ['post zote']],
  ['parking list, check against our books and add what is missing', ['post zote']],
  ['T 977 DCF is in Ndola, it cannot have been there. Drop that one', ['mstari 2 ruka']],
  ['matumiz ya leo petty cash dar weka tu haraka', [`${PAID_BY}matumiz ya leo petty cash dar weka tu haraka`]],
  ['gharama za njiani, petty cash dar', [`${PAID_BY}gharama za njiani, petty cash dar`]],
  ['matumizi ya barabarani, petty cash dar, samahani', [`${PAID_BY}matumizi ya barabarani, petty cash dar, samahani`]],
  ['taa hatulipi sisi, itoe. toll ilikuwa elfu 12', ['mstari 2 ruka', 'mstari 4 jumla 12000']],
  ['T 977 DCF tulilipa 20,000 tu, post zote', ['mstari 2 jumla 20,000', 'post zote']],
  ['ile 25,000 ya T 977 DCF ni spea, taa za nyuma. siyo fundi', null],
  ['ya T 977 DCF bado haijalipwa', ['mstari 2 malipo haijalipwa']],
  ['tubes na toll zimelipwa na QIM', ['mstari 3 malipo QIM', 'mstari 4 malipo QIM']],
  ['hizi zinalipwa na QIM', [`${PAID_BY}hizi zinalipwa na QIM`]],
  [
    'zote zimetoka petty cash dar. repair ya T 977 DCF sina uhakika',
    [`${PAID_BY}zote zimetoka petty cash dar`, 'repair ya T 977 DCF sina uhakika'],
  ],
  [
    'zote petty cash dar, ila taa ni petty cash Tunduma',
    [`${PAID_BY}zote petty cash dar`, 'mstari 2 malipo petty cash Tunduma'],
  ],
  ['petty cash dar. tubes hazikuwepo, toa', ['mstari 3 ruka', `${PAID_BY}petty cash dar. tubes hazikuwepo, toa`]],
  ['Jackson katumia hela ya petty cash dar', [`${PAID_BY}Jackson katumia hela ya petty cash dar`]],
  ["Jackson's border costs, he used petty cash dar", [`${PAID_BY}Jackson's border costs, he used petty cash dar`]],
  ['petty cash dar haina hela', null],
  ['statement ya petty cash dar', null],
  ['salio la petty cash dar', null],
  ['toa pesa petty cash dar', null],
  ['toa kwenye hela yetu iliyopo', [`${PAID_BY}toa kwenye hela yetu iliyopo`]],
  ['weka zote isipokuwa za Juma', null],
  ['Juma yuko Mbeya', null],
  ['mstari wa 2 wamekosea namba, ni T 123 ABC', null],
  ['gharama za parking, supplier ni Ulinzi', ['supplier ulinzi']],
])('"%s" orders %j of the whole file', (words, orders) => {
  // The name of the file and the list of payers are added here, as the shared lines have neither.
  expect(saidOfFile(words, { ...open, fileName: 'f.xlsx', payers })).toEqual(orders);
});

// The same words can mean one payer for one line and none for another: the line's kind, letterhead
// or supplier decides whether a clause is about it. "Salio letu" stands for money held with the
// supplier and "deni" for what is still owed. A denial followed by a correction gives the
// corrected till. Part payments have no single payer: 100,000 and 210,000 make up the 310,000
// between two of them. Questions and talk of what was once owed say nothing about now.
test.each([
  ['parking imetoka petty cash dar', { kind: 'parking' }, 'Petty cash Dar es Salaam'],
  ['parking imetoka petty cash dar', { kind: 'fuel' }, undefined],
  ['ya Dar imelipwa petty cash Dar, ya Tunduma petty cash Tunduma', { letterhead: 'Tunduma' }, 'Petty cash Tunduma'],
  ['PETTY CASH BOOK - TUNDUMA', {}, 'Petty cash Tunduma'],
  ['Petty cash DSM', {}, 'Petty cash Dar es Salaam'],
  ['From: Dar es Salaam To: Lubumbashi', {}, undefined],
  ['petty cash', {}, undefined],
  ['palipoandikwa cash ni petty cash dar, mengine kwa mkopo', { supplier: 'cash' }, 'Petty cash Dar es Salaam'],
  ['palipoandikwa cash ni petty cash dar, mengine kwa mkopo', { supplier: 'Nuru Petroleum' }, undefined],
  ['inakatwa kwenye hela yetu iliyopo Nuru Tunduma', {}, 'salio letu'],
  ['take it off our deposit with them', {}, 'salio letu'],
  ['wanakata kwenye hela tuliyowapa advance', {}, 'salio letu'],
  ['they deduct it from the money we gave them in advance', {}, 'salio letu'],
  ['mafuta ya Tunduma, prepaid', {}, 'salio letu'],
  ['haijakatwa kwenye advance yetu', {}, undefined],
  ['dizeli, inatoka kwenye salio la vituo', {}, 'salio letu'],
  ['itoke kwenye salio la vituo vya Mkuki', {}, undefined],
  ['hapana, bado hatujawalipa', { supplier: 'Nuru Petroleum' }, 'deni'],
  ['bado hatujalipa?', {}, undefined],
  ['ile ambayo tulikuwa hatujalipa', {}, undefined],
  ['the escort we owed', {}, undefined],
  ['petty cash dar sio, ni petty cash tunduma', {}, 'Petty cash Tunduma'],
  ['sio petty cash dar', {}, undefined],
  ['yamelipwa na QIM', {}, 'QIM'],
  ['yamelipwa na QIM collections', {}, 'QIM TRANSPORT collections'],
  ['hazijalipwa na QIM', {}, 'deni'],
  ['200,000 imetoka petty cash dar, iliyobaki tutalipa baadae', {}, undefined],
  ['100,000 petty cash dar na 210,000 QIM collections', { total: 310_000 }, undefined],
  ['clutch, collections imeshalipa leo', {}, 'QIM TRANSPORT collections'],
  ['dizeli imetoka operations, iliyobaki petty cash dar', {}, 'Petty cash Dar es Salaam'],
] as const)('"%s" says of %j that it was paid by %s', (words, line, payer) => {
  // The label is compared, and an undefined one is expected where no payer can be told.
  expect(payerSaid(words, line, payers)?.label).toBe(payer);
});

// Only the phrase about the balance is replaced, and the rest stays, such as the trip number
// before it. Null in the table means that the words come back untouched: for a denial, for the
// balance of someone else or of a till, for a question about how much is left, and for a request
// for the statement as a file.
test.each([
  ['toa kwenye balance ya Kibaha Tyre', 'kutoka salio letu'],
  ['trip 1051, Kibaha balance', 'trip 1051, kutoka salio letu'],
  ['balance yao ya dola', 'kutoka salio letu'],
  ['ilipe na balance ya Kibaha', 'kutoka salio letu'],
  ['ndio kwenye account yetu ya Kibaha', 'kutoka salio letu'],
  ['usilipe na balance ya Kibaha', null],
  ['tairi toa balance ya Kibaha', 'tairi kutoka salio letu'],
  ['tairi sio kutoka balance yao', null],
  ['toa salio la Kibaha Tyre', 'kutoka salio letu'],
  // Another one's, that of a till, a question, and a file to hand out
  ['kwenye balance ya Nuru', null],
  ['balance ya Tunduma', null],
  ['salio la Kibaha ni ngapi', null],
  ['toa salio la Kibaha Tyre pdf', null],
])('below a paper of a supplier, "%s" means the funds there: %s', (words, said) => {
  // Every line gets the same supplier, whose name ends in a town that has a till as well. "Balance
  // ya Tunduma" must still not be taken for the funds at this supplier.
  const rows = open.rows.map((row) => ({ ...row, supplierId: '1', supplierLabel: 'Kibaha Tyre Centre Tunduma' }));
  expect(withOwnFunds(words, { ...open, rows, payers })).toBe(said ?? words);
});

// Shares have to add up to the 240,000 of the line: 140,000 and 100,000 do, 140,000 and 90,000 do
// not. Where one share is said and the other is "the rest", the rest is worked out. Amounts
// without trucks split nothing, as nobody could tell whose is which.
test.each([
  ['ile 240,000 ya magari mawili gawa nusu kwa nusu', [120_000, 120_000]],
  ['split the escort equally, 120,000 each', [120_000, 120_000]],
  ['T 816 DQV 140,000 na T 202 DMW 100,000', [140_000, 100_000]],
  ['ya escort 202 ni laki moja, iliyobaki ya 816', [140_000, 100_000]],
  ['escort ni ya T 816 DQV na T 202 DMW sawa kwa sawa', [120_000, 120_000]],
  ['escort moja T 816 DQV na nyingine T 202 DMW', [120_000, 120_000]],
  ['T 816 DQV 140,000 na T 202 DMW 90,000', null],
  ['gawa 100,000 na 140,000', null],
  ['mstari 2 gawa sawa', null],
  ['post zote', null],
])('"%s" splits a line of two trucks into %j', (words, shares) => {
  const escort = row('T 816 DQV', 'Queue escort both trucks', 240_000);
  // The shares come in the order of these trucks and not in that of the talk: "202 ni laki moja"
  // is said first, yet 100,000 stands second.
  const shared = { ...escort, file: { ...escort.file, sharedBy: ['T 816 DQV', 'T 202 DMW'] } };
  const several = { ...open, rows: [...open.rows, shared] } as unknown as ExpenseImportSession;
  // The position counts from 0, so 4 is the fifth line, the one added after the shared four.
  expect(splitsIn(words, several)).toEqual(shares ? [{ position: 4, shares }] : []);
});

// A truck that the line has already stays the first of the sharers, even if only the new one is
// named. To replace a truck is not to share with it, and an allowance for two trucks is a cost
// other than these tyres.
test.each([
  ['moja T 816 DQV, nyingine T 202 DMW', '', ['T 816 DQV', 'T 202 DMW']],
  ['T 816 DQV na T 202 DMW', '', ['T 816 DQV', 'T 202 DMW']],
  ['nusu T 816 DQV, nusu T 202 DMW', 'T 816 DQV', ['T 816 DQV', 'T 202 DMW']],
  ['nusu ya hiyo ipeleke T 202 DMW', 'T 816 DQV', ['T 816 DQV', 'T 202 DMW']],
  // It puts another truck there, denies one, or is about another cost.
  ['badilisha T 816 DQV iwe T 202 DMW', 'T 816 DQV', undefined],
  ['ni T 816 DQV sio T 202 DMW', '', undefined],
  ['lipa posho T 816 DQV 200,000 na T 202 DMW 200,000', '', undefined],
])('"%s" shares a cost of "%s" among %j', (words, truck, trucks) => {
  const only = { ...open, rows: [row(truck, 'Tyres', 1_200_000, 2)] } as unknown as ExpenseImportSession;
  // Undefined stands for no sharing at all.
  expect(sharersNamed(words, only)?.trucks).toEqual(trucks);
});

test('trucks that have lines of their own share none', () => {
  // Each truck has a filling of its own, so "250 kila moja" corrects two lines and does not divide
  // one.
  const rows = ['T 816 DQV', 'T 202 DMW'].map((truck) => row(truck, 'Diesel', 900_000, 300));
  const said = 'T 816 DQV na T 202 DMW walipewa lita 250 kila moja';
  expect(sharersNamed(said, { ...open, rows } as unknown as ExpenseImportSession)).toBeNull();
});

test('of a file with several months, "za Oktoba tu" leaves out the others', () => {
  const [first, ...others] = open.rows;
  // The first element may be undefined for the compiler, and the check makes its file readable
  // below.
  if (!first) throw new Error('No lines.');
  const rows = [{ ...first, file: { ...first.file, expenseDate: '2026-09-30' } }, ...others];
  expect(ordersIn('weka za Oktoba tu, si jumla', { ...open, rows })).toEqual(['mstari 1 ruka']);
});
