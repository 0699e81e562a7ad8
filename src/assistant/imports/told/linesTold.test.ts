/*
 * Each test gives a user's message about an uploaded list of expenses to the interpreter and
 * compares the orders that come back. The first table goes through `ordersIn` with many small
 * lists, the second sends one list of road costs through `withLinesCalled` and then `toldIn`, and
 * the third calls `toldIn` alone with rows that have neither truck nor kind. Orders of the form
 * `mstari N` count the rows of the list from 1, while those that begin with `zote` speak of the
 * whole list. The lists are cast to a session without having all of its fields, so a field that
 * the interpreter newly reads is undefined here and gives no type error.
 */
import { POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import type { NamedRecord } from '../../money/order-frame/recordNames';
import type { ExpenseImportSession } from '../importTypes';
import { withLinesCalled } from './calledInList';
import { ordersIn, toldIn } from './told';

/**
 * The label does three jobs: it is the id, it is what payment and supplier orders print, and its
 * lower-case words are the one name by which a message can find the record. "Petty cash Tunduma"
 * gets the names [["petty", "cash", "tunduma"]]. What is in `more` is spread behind the id, so an
 * `id` given there would replace the label.
 */
const named = (sort: NamedRecord['sort'], label: string, more = {}): NamedRecord => ({
  sort,
  label,
  row: { id: label, ...more },
  names: [label.toLowerCase().split(' ')],
});
/**
 * Names overlap on purpose of the cases below: Tunduma is in an account and in a supplier, so
 * "nuru ya tunduma" has to end at the supplier and "ilitoka Tunduma" at the petty cash. Two
 * accounts begin with "Petty cash", so those two words alone don't tell them apart. The driver's
 * record carries a registration number because "ya Rashid Fungo" is expected to give the truck T
 * 619 DKW, and the digits 6980 that one message quotes are the end of the first account's number.
 */
const RECORDS = [
  named('account', 'HARBO LOGISTICS operations', { account_number: '06619236980' }),
  named('account', 'Petty cash Dar es Salaam'),
  named('account', 'Petty cash Tunduma'),
  named('supplier', 'Nuru Petroleum Tunduma', { supplier_type: 'fuel' }),
  named('driver', 'Rashid Fungo', { registration_number: 'T 619 DKW', driver_name: 'Rashid Fungo' }),
];
/**
 * The price of one is derived from the total, so the three figures agree: 2,046,000 for 660 litres
 * gives 3,100. Without a quantity it is 1, and the price equals the total. A total of 0 gives a
 * price of 0, which a list must overwrite if its line shall know its price; a quantity of 0 would
 * give no usable price. All rows have the same day unless `withFile` sets another.
 */
const row = (truckHint: string, description: string, total: number, expenseTypeLabel: string, qty = 1) => ({
  file: { truckHint, description, total, qty, unitPrice: total / qty, expenseDate: '2026-10-18' },
  expenseTypeLabel,
  status: 'not_posted',
});
/**
 * Taken from what `row` returns, so that a field added there is known to `withFile` without being
 * declared twice.
 */
type Row = ReturnType<typeof row>;
/**
 * Makes a new row with a new `file`, because several lists are built from the rows of `LIST` and a
 * change in place would reach all of them. What is in `known` wins over what `row` has set, and
 * nothing is calculated anew: a `unitPrice` of 3050 given for a total of 0 stays beside that 0.
 */
const withFile = (each: Row, known: object) => ({ ...each, file: { ...each.file, ...known } });
/**
 * Most cases about several lines use these four, so their order and words matter: `mstari 4` is
 * "Parking Mbeya". Two lines are parking, and only the word Mbeya or the truck T 105 DYL picks the
 * last one. Two lines have no truck, so that they can be given one. The amounts all differ, which
 * lets "the 55,000" name the second line. Another row or a changed amount here would alter what
 * many messages mean.
 */
const LIST = [
  row('T 103 DQC', 'Diesel Isaka', 2_046_000, 'Diesel', 660),
  row('', 'Mzani Vigwaza', 55_000, 'Road toll'),
  row('', 'Parking', 12_000, 'Parking'),
  row('T 105 DYL', 'Parking Mbeya', 10_000, 'Parking'),
];
/**
 * Each key is a situation that the first table names in its first column. In `gaps`, a total of 0
 * with the doubt `amount` stands for an amount still to be told: the line of T 671 DXT knows its
 * price of 3,050, so "180" is less than one litre costs and must be litres, while T 952 DZX knows
 * no price, so "420" becomes 420,000. In `unpriced`, 180 litres wait for their cost: 3,060 is
 * below 180 × 100 = 18,000 and is taken as a price, but 550,800 is above it and is the total.
 */
const LISTS = {
  receipt: [row('', 'mafuta', 620_000, 'Diesel', 200)],
  atBorder: [row('T 103 DQC', 'Parking Tunduma', 9000, 'Parking')],
  paid: [withFile(row('T 103 DQC', 'posho', 90_000, 'Driver allowance'), { isPaid: true })],
  papers: [row('', 'Receipt 0452', 150_000, ''), row('', 'Escort', 350_000, 'Escort')].map((each) =>
    withFile(each, { isOwnPaper: true }),
  ),
  unsure: [withFile(row('T 938 DBQ', 'Diesel', 1_123_280, 'Diesel', 380), { doubt: 'amount', isPaid: true })],
  inParts: [withFile(row('T 928 DVC', 'Escort', 350_000, 'Escort'), { partPaid: 100_000 })],
  list: LIST,
  food: [
    row('T 105 DYL', 'Posho', 60_000, 'Driver allowance'),
    row('T 105 DYL', 'Msosi wa sikukuu', 20_000, ''),
    row('T 105 DYL', 'Pancha', 20_000, 'Tyres'),
    row('', 'Parking Nuru', 6000, 'Parking'),
    row('T 105 DYL', 'Dizeli', 310_000, 'Diesel', 100),
  ],
  bill: [row('T 160 DXJ', 'Brake pads', 240_000, 'Spare parts'), row('T 160 DXJ', 'Soda', 25_000, 'Driver allowance')],
  gaps: [
    withFile(row('T 952 DZX', 'Escort', 0, 'Escort'), { doubt: 'amount' }),
    row('T 748 DUG', 'Escort', 420_000, 'Escort'),
    row('', 'Parking Tunduma, Rashid Fungo', 40_000, 'Parking'),
    withFile(row('T 315 DXS', 'Toll', 55_000, 'Road toll'), { doubt: 'no day', isUndated: true }),
    row('T 315 DXS', 'Toll', 35_000, 'Road toll'),
    withFile(row('T 671 DXT', 'Diesel', 0, 'Diesel'), { doubt: 'amount', unitPrice: 3050 }),
  ],
  days: LIST.slice(0, 2).map((each, at) => withFile(each, { expenseDate: `2026-10-${18 + at}` })),
  undated: LIST.map((each) => withFile(each, { doubt: 'no day', isUndated: true })),
  fills: [row('T 103 DQC', 'AGO', 1_242_000, 'Diesel', 400), row('T 948 DHV', 'AGO', 558_900, 'Diesel', 180)],
  unpriced: [
    row('T 726 DLK', 'AGO', 918_000, 'Diesel', 300),
    withFile(row('T 619 DKW', 'AGO', 0, 'Diesel', 180), { doubt: 'amount' }),
  ],
  agency: [{ ...row('T 315 DXS', 'Clearing', 468_000, 'Border clearance'), dollars: { total: 180, rate: 2600 } }],
  congo: [
    { ...row('T 810 DVD', 'Escort', 52_000, 'Escort'), dollars: { total: 20, rate: 2600 } },
    withFile(row('T 810 DVD', 'Peage', 56_000, 'Road toll'), { currency: 'CDF' }),
  ],
  wallet: [
    row('T 744 DBK', 'council levy', 42_750, 'Road toll'),
    row('T 876 DPT', 'toll Kafulafuta', 28_500, 'Road toll'),
    row('T 402 DAB', 'puncture', 23_750, 'Tyres'),
  ],
  sold: LIST.map((each, at) => (at < 2 ? { ...each, supplierId: 'Nuru Petroleum Tunduma' } : each)),
  ofAgent: [
    row('T 103 DQC', 'Clearing', 480_000, 'Border clearance'),
    row('T 103 DQC', 'Truck park', 30_000, 'Parking'),
    row('T 381 DZB', 'Clearing', 312_000, 'Border clearance'),
  ].map((each) => ({ ...each, supplierLabel: 'Mpaka Clearing Agents' })),
  quoted: [
    row('T 671 DXT', 'Repair - spring leaf', 180_000, 'Repair'),
    row('', 'Oil filter', 76_000, 'Spare parts', 2),
  ],
  week: [
    row('T 938 DBQ', 'Service ya brake', 180_000, 'Repair'),
    row('T 938 DBQ', 'Posho', 70_000, 'Driver allowance'),
    row('T 632 DFU', 'Wheel bearing', 320_000, 'Spare parts'),
    row('T 632 DFU', 'Posho', 80_000, 'Driver allowance'),
  ],
  settled: [
    {
      ...row('', 'Fan belt', 145_000, 'Spare parts'),
      paidBy: { id: 'Petty cash Dar es Salaam', label: 'Petty cash Dar es Salaam' },
    },
  ],
  ready: [
    {
      ...row('T 103 DQC', 'Fan belt', 145_000, 'Spare parts'),
      ...{ supplierId: 'Fundi Truck Spares', paidBy: { id: 'Petty cash Tunduma', label: 'Petty cash Tunduma' } },
    },
  ],
  garage: [row('', 'Kubadili wheel bearing', 265_000, 'Repair')],
  workshop: [
    {
      ...row('T 506 DAK', 'Brake adjustment', 40_000, 'Repair'),
      paidBy: { id: 'Petty cash Tunduma', label: 'Petty cash Tunduma' },
    },
    row('T 636 DEX', 'Wiring lights', 35_000, 'Repair'),
  ],
  counted: [
    row('T 575 DRU', 'Parking 5 days x 30,000', 150_000, 'Parking', 5),
    row('T 221 DVF', 'Tyres', 800_000, 'Tyres', 2),
  ],
  leftOut: LIST.map((each, at) => ({ ...each, isSkipped: at === 1 })),
};

// Each case has the key of a list, the message, and the orders expected. Null means that the
// message isn't understood as orders for this list, whereas `POST_ALL` alone means that it was
// understood and leaves the lines as they are. Where litres change and the money stays, the price
// has to follow: "600 litres not 660, same money" keeps 2,046,000, and 2,046,000 / 600 gives
// 3,410. Where days are recounted with a new sum, "3 days not 5, so 90,000" gives 90,000 / 3 =
// 30,000 for each.
test.each([
  // That another line has as much gives it no other truck
  ['list', 'T 105 DYL ni 12,000', ['mstari 4 jumla 12000']],
  ['list', 'parking ya Mbeya ni 12,000 risiti ninayo', ['mstari 4 jumla 12000']],
  // Behind the order to write it so, a kind is what the line shall be, and no name of those that are of it
  ['list', 'ya Vigwaza iandike parking', ['mstari 2 aina parking']],
  ['list', 'road toll ipeleke parking', ['mstari 2 aina parking']],
  // No line is an escort: it is said of another list
  ['list', 'escort ya tarehe 16/10/2026 ni T 105 DYL', null],
  ['list', 'hiyo ya 12,000 ni ya T 105 DYL', ['mstari 3 lori T 105 DYL']],
  // An amount that could hardly be read waits for its user to say it
  ['unsure', 'ni 1,123,280', ['mstari 1 jumla 1123280']],
  ['unsure', '1,123,280, petty cash dar', ['mstari 1 jumla 1123280', 'mstari 1 malipo Petty cash Dar es Salaam']],
  // How many payments there were is no money, and the day of one of them isn't that of the cost
  [
    'inParts',
    'zote mbili zilitoka petty cash tunduma, ile laki ya juzi haijaandikwa bado',
    ['mstari 1 malipo yote Petty cash Tunduma'],
  ],
  [
    'inParts',
    'advance ilitoka petty cash dar, iliyobaki tutalipa kesho',
    ['zote malipo: 100000 kutoka Petty cash Dar es Salaam, iliyobaki ni deni'],
  ],
  ['workshop', 'the wiring was petty cash Tunduma too', ['mstari 2 malipo Petty cash Tunduma']],
  ['wallet', 'council levy weka kama road toll, puncture ni repair', ['mstari 3 aina repair']],
  ['receipt', 'ya Rashid Fungo', ['mstari 1 lori T 619 DKW']],
  ['garage', 'T 619 DKW, bearing', ['mstari 1 lori T 619 DKW']],
  ['ready', 'T 105 DYL nayo itahitaji wiki ijayo', [POST_ALL]],
  ['ready', 'dereva alikuwa nyuma ya T 105 DYL', [POST_ALL]],
  ['ready', 'T 105 DYL imebadilishiwa belt', ['mstari 1 lori T 105 DYL']],
  ['garage', 'ni spare parts', ['mstari 1 aina spare parts']],
  ['settled', 'ya Rashid Fungo, yule aliyeko Tunduma', ['mstari 1 lori T 619 DKW']],
  ['receipt', 'ya Rashid Fungo, gari lipo Tunduma', ['mstari 1 lori T 619 DKW']],
  ['settled', 'T 619 DKW, Tunduma', ['mstari 1 lori T 619 DKW']],
  ['settled', 'T 619 DKW, cash ya Tunduma', ['mstari 1 lori T 619 DKW', 'mstari 1 malipo Petty cash Tunduma']],
  ['fills', 'hiyo ya T 948 DHV iache tutawauliza nuru', ['mstari 2 ruka']],
  ['fills', 'hiyo ya T 948 DHV ngoja kwa nuru', null],
  ['receipt', 'imelipwa na simu ya Rashid Fungo', ['zote zimelipwa: imelipwa']],
  ['receipt', 'nuru ya tunduma', ['mstari 1 supplier Nuru Petroleum Tunduma']],
  ['receipt', 'hela ni ya HARBO operations, sio cash', ['mstari 1 malipo HARBO LOGISTICS operations']],
  ['receipt', 'akaunti inayoishia 6980', ['mstari 1 malipo HARBO LOGISTICS operations']],
  [
    'receipt',
    'laki 3 petty cash dar, 320 bado',
    ['zote malipo: 300000 kutoka Petty cash Dar es Salaam, iliyobaki ni deni'],
  ],
  ['receipt', 'tumelipa laki 3 tu, zingine bado', ['zote zimelipwa: imelipwa 300000']],
  [
    'receipt',
    'ile laki tatu ilitoka petty cash Dar',
    ['zote malipo: 300000 kutoka Petty cash Dar es Salaam, iliyobaki ni deni'],
  ],
  [
    'receipt',
    'mstari 1 imelipwa 300,000 na petty cash Dar',
    ['zote malipo: 300000 kutoka Petty cash Dar es Salaam, iliyobaki ni deni'],
  ],
  [
    'receipt',
    'nimelipa 600,000 petty cash Dar, walipunguza 20,000',
    ['mstari 1 jumla 600000', 'mstari 1 malipo Petty cash Dar es Salaam'],
  ],
  ['receipt', 'petty cash Dar haikuwa na hela, hatujalipa', ['mstari 1 malipo ni deni']],
  ['receipt', 'bado, tutalipa tarehe 5/1', ['mstari 1 malipo ni deni']],
  ['receipt', 'wameshapokea hela yao yote', ['zote zimelipwa: imelipwa yote']],
  ['receipt', 'kata kwenye hela yetu iliyoko kwao', ['mstari 1 malipo kutoka salio letu']],
  ['receipt', 'our mechanic fitted it, so book it under spare parts', ['mstari 1 aina spare parts']],
  ['receipt', 'ya kukopa hyo, usitoe pesa popote', ['mstari 1 malipo ni deni']],
  ['receipt', 'not fuel - spare parts', ['mstari 1 aina spare parts']],
  ['receipt', 'toa 50,000 petty cash dar', null],
  ['receipt', 'tumemlipa Halima 50,000 petty cash dar ya chai', null],
  ['receipt', 'sijui kama ni T 103 DQC', null],
  ['receipt', 'lita 200 kwa 3,000 ni 600,000, hiyo 620,000 imekosewa', ['mstari 1 jumla 600000']],
  [
    'bill',
    '200,000 petty cash Dar, zingine bado',
    ['zote malipo: 200000 kutoka Petty cash Dar es Salaam, iliyobaki ni deni'],
  ],
  ['bill', 'hatujawalipa hawa wa spea', ['mstari 1 malipo ni deni', 'mstari 2 malipo ni deni']],
  ['bill', 'pads ni 204,000', ['mstari 1 jumla 204000']],
  [
    'bill',
    'soda petty cash Dar, nyingine ni deni',
    ['mstari 2 malipo Petty cash Dar es Salaam', 'mstari 1 malipo ni deni'],
  ],
  ['list', 'T 105 DYL alikaa siku 3 kwa hiyo ni 15,000', ['mstari 4 jumla 15000']],
  ['list', 'bei ni 3,050 zote, hiyo ya T 103 DQC wamekosea kujumlisha', ['mstari 1 bei 3050']],
  ['list', 'T 103 DQC dereva anasema amejaza 600 tu. andika 600', ['mstari 1 lita 600']],
  ['list', 'Isaka hakujaza 660, pump inasema 640', ['mstari 1 lita 640']],
  ['list', 'mzani wa Vigwaza weka kwenye parking tu, hatuna aina yake', ['mstari 2 aina parking']],
  ['list', 'Vigwaza weka kwenye driver allowance, hatuna aina nyingine', ['mstari 2 aina driver allowance']],
  // What stands before the verb names its line, and what stands behind it is new.
  ['food', 'msosi weka posho', ['mstari 2 aina driver allowance']],
  ['food', 'the msosi put under driver allowance', ['mstari 2 aina driver allowance']],
  ['food', 'pancha weka tyres', [POST_ALL]],
  ['food', 'nuru weka T 103 DQC', ['mstari 4 lori T 103 DQC']],
  ['list', 'put the vigwaza scale under border clearance', ['mstari 2 aina border clearance']],
  ['list', '660 -> 600 ltrs', ['mstari 1 lita 600']],
  ['list', 'it was 600 litres not 660, same money', ['mstari 1 lita 600 bei 3410 jumla 2046000']],
  ['list', 'diesel ilikuwa lita 600 si 660, lakini hela ni ileile', ['mstari 1 lita 600 bei 3410 jumla 2046000']],
  ['list', 'mzani T 977 DCF, parking T 160 DXJ', ['mstari 2 lori T 977 DCF', 'mstari 3 lori T 160 DXJ']],
  ['list', 'parking ni ya tarehe 17/10/2026', null],
  [
    'list',
    'mzani na parking Mbeya ni za T 103 DNG, not T 105 DYL',
    ['mstari 2 lori T 103 DNG', 'mstari 4 lori T 103 DNG'],
  ],
  ['list', 'mzani uondolewe, dereva alilipa', ['mstari 2 ruka']],
  [
    'list',
    'gharama za njia ya Isaka, petty cash Tunduma imelipa',
    ['zote malipo: gharama za njia ya Isaka, petty cash Tunduma imelipa'],
  ],
  ['list', 'ya Isaka petty cash Tunduma imelipa', ['mstari 1 malipo Petty cash Tunduma']],
  [
    'sold',
    'suppliers are paid from what we have with them, the other two from petty cash Dar',
    [
      'mstari 1 malipo kutoka salio letu',
      'mstari 2 malipo kutoka salio letu',
      'mstari 3 malipo Petty cash Dar es Salaam',
      'mstari 4 malipo Petty cash Dar es Salaam',
    ],
  ],
  [
    'sold',
    'petty cash Tunduma for the diesel, zisizo na supplier operations',
    [
      'mstari 1 malipo Petty cash Tunduma',
      'mstari 3 malipo HARBO LOGISTICS operations',
      'mstari 4 malipo HARBO LOGISTICS operations',
    ],
  ],
  ['sold', 'baadhi petty cash Dar, zingine petty cash Tunduma', null],
  ...[
    'Habari za jioni. hizi naomba ziingie, posho zimelipwa petty cash dar, mafundi bado tunadaiwa',
    'drivers got theirs from petty cash Dar, we still owe the mechanics',
  ].map((words) => {
    const paid = [2, 4].map((line) => `mstari ${line} malipo Petty cash Dar es Salaam`);
    return ['week', words, [...paid, 'mstari 1 malipo ni deni', 'mstari 3 malipo ni deni']] as const;
  }),
  ['undated', 'nilitoa hela 18/10/2026', ['zote tarehe: 2026-10-18']],
  ['undated', '18/10/2026 nilikuwa likizo', null],
  ['undated', 'expenses za parking 18/10/2026, ziko kwa gari', ['zote tarehe: 2026-10-18']],
  ['undated', 'gharama za parking ni za 18/10/2026', null],
  [
    'list',
    'parking zote ni za Nuru Petroleum Tunduma',
    ['mstari 3 supplier Nuru Petroleum Tunduma', 'mstari 4 supplier Nuru Petroleum Tunduma'],
  ],
  ['list', 'ondoa 5,000 kwenye mzani', null],
  // What is quoted names its line, whatever else is of that kind.
  ['quoted', 'spring leaf wamesema 160 baada ya kubargain', ['mstari 1 jumla 160000']],
  ['quoted', 'the garage charged 165 for the spring leaf', ['mstari 1 jumla 165000']],
  [
    'days',
    'hizi ni za madereva waliorudi 19/10/2026, zilitoka petty cash Dar',
    ['zote malipo: hizi ni za madereva waliorudi 19/10/2026, zilitoka petty cash Dar'],
  ],
  ['gaps', 'T 952 DZX pia 420', ['mstari 1 jumla 420000']],
  ['gaps', 'T 952 DZX pia 420,000', ['mstari 1 jumla 420000']],
  ['gaps', 'T 671 DXT kajaza 180', ['mstari 6 lita 180']],
  ['gaps', 'T 671 DXT took 180 litres', ['mstari 6 lita 180']],
  ['gaps', 'toll ya T 315 DXS ya 55,000 ilikuwa tarehe 18/10/2026', ['mstari 4 tarehe 2026-10-18']],
  ['gaps', 'Rashid Fungo yuko na T 103 DNG', ['mstari 3 lori T 103 DNG']],
  ['gaps', 'Rashid Fungo hajaenda bado, mtoe', ['mstari 3 ruka']],
  ['days', 'mafuta ya 18/10/2026 na 19/10/2026, hatujalipa', ['mstari 1 malipo ni deni']],
  ['list', 'nuru tunduma wanatudai', ['mstari 1 supplier Nuru Petroleum Tunduma', 'mstari 1 malipo ni deni']],
  ['list', 'parking Mbeya ni 9,000, hiyo 10,000 imekosewa', ['mstari 4 jumla 9000']],
  ['list', 'urekebishe bei ya lita kwenye mstari wa T 103 DQC iwe shilingi 3,050', ['mstari 1 bei 3050']],
  ['list', 'wamezidisha 50, lita za T 103 DQC ni 3,050 kila moja', ['mstari 1 bei 3050']],
  ['list', 'madereva walilipa mzani na parking Mbeya wenyewe, ziondoe', ['mstari 2 ruka', 'mstari 4 ruka']],
  ['list', 'mzani ni sawa, parking Mbeya ni ya T 977 DCF', ['mstari 4 lori T 977 DCF']],
  [
    'list',
    'mzani imelipwa petty cash Dar, parking Mbeya bado',
    ['mstari 2 malipo Petty cash Dar es Salaam', 'mstari 4 malipo ni deni'],
  ],
  [
    'list',
    'mzani ndio imelipwa, zingine zote ni deni',
    [...[1, 3, 4].map((line) => `mstari ${line} malipo ni deni`), 'mstari 2 imelipwa'],
  ],
  [
    'list',
    'ondoa mzani na dizeli, zilizobaki zimelipwa petty cash Dar',
    [
      'mstari 1 ruka',
      'mstari 2 ruka',
      'mstari 3 malipo Petty cash Dar es Salaam',
      'mstari 4 malipo Petty cash Dar es Salaam',
    ],
  ],
  [
    'list',
    'mzani, parking Mbeya: paid. diesel: not yet',
    ['mstari 1 malipo ni deni', 'mstari 2 imelipwa', 'mstari 4 imelipwa'],
  ],
  [
    'list',
    'nimelipa mzani na diesel, parking Mbeya bado',
    ['mstari 4 malipo ni deni', 'mstari 1 imelipwa', 'mstari 2 imelipwa'],
  ],
  [
    'list',
    'mzani na diesel, hizo ni petty cash Tunduma',
    ['mstari 1 malipo Petty cash Tunduma', 'mstari 2 malipo Petty cash Tunduma'],
  ],
  ['list', 'mzani usiweke kama imelipwa', ['mstari 2 malipo ni deni']],
  ['list', 'Parking Mbeya ni ya T 105 DYL, sio T 103 DQC', [POST_ALL]],
  ['list', 'Diesel Isaka ni ya T 105 DYL, sio T 103 DQC', ['mstari 1 lori T 105 DYL']],
  ['list', 'Mzani haijalipwa, iache kama deni', ['mstari 2 malipo ni deni']],
  ['leftOut', 'nilikosea kusema uache mzani, uiweke tena', ['mstari 2 rudisha']],
  ['leftOut', 'mzani ni halali, iweke', ['mstari 2 rudisha']],
  ['leftOut', 'mzani iingie', ['mstari 2 rudisha']],
  ['leftOut', 'no, line 2 stays in', ['mstari 2 rudisha']],
  [
    'list',
    'ya pili petty cash dar. Dizeli ni deni',
    ['mstari 2 malipo Petty cash Dar es Salaam', 'mstari 1 malipo ni deni'],
  ],
  ...[
    'zote petty cash Dar kasoro mizani, hiyo imetoka petty cash Tunduma',
    'mizani ililipwa petty cash Tunduma, nyingine zote petty cash Dar',
    'pay these from petty cash Dar, but take the 55,000 from petty cash Tunduma',
    'petty cash Tunduma for the 55,000 and the rest petty cash Dar es Salaam',
  ].map(
    (words) =>
      [
        'list',
        words,
        [
          'mstari 2 malipo Petty cash Tunduma',
          ...[1, 3, 4].map((line) => `mstari ${line} malipo Petty cash Dar es Salaam`),
        ],
      ] as const,
  ),
  [
    'list',
    'zote nuru tunduma, hatujalipa',
    [1, 2, 3, 4].flatMap((line) => [`mstari ${line} supplier Nuru Petroleum Tunduma`, `mstari ${line} malipo ni deni`]),
  ],
  ['list', 'parking mbili bado kulipwa', ['mstari 3 malipo ni deni', 'mstari 4 malipo ni deni']],
  [
    'list',
    'Dizeli na mzani bado hatujalipa, parking Mbeya imelipwa na petty cash Dar',
    ['mstari 1 malipo ni deni', 'mstari 2 malipo ni deni', 'mstari 4 malipo Petty cash Dar es Salaam'],
  ],
  [
    'list',
    'Tafadhali weka mzani kama haijalipwa, na parking Mbeya kama imelipwa na petty cash Dar',
    ['mstari 2 malipo ni deni', 'mstari 4 malipo Petty cash Dar es Salaam'],
  ],
  ['papers', 'escort ni ya T 202 DMW, hiyo vocha T 816 DQV', ['mstari 2 lori T 202 DMW', 'mstari 1 lori T 816 DQV']],
  ['papers', 'karatasi 1 T 202 DMW, karatasi 2 T 816 DQV', ['mstari 1 lori T 202 DMW', 'mstari 2 lori T 816 DQV']],
  ['atBorder', 'parking ya Tunduma ni 7,000 sio 9,000', ['mstari 1 jumla 7000']],
  ['atBorder', 'ilitoka Tunduma', ['mstari 1 malipo Petty cash Tunduma']],
  ['papers', '350,000 ni deni', ['mstari 2 malipo ni deni']],
  ['paid', 'ilitoka selcom jana jioni', ['mstari 1 malipo Selcom']],
  ['congo', 'piga kwa 2610 kila dola', ['rate ya dola 2610']],
  [
    'congo',
    'harbo kwa dola, petty cash Tunduma kwa franc',
    ['mstari 1 malipo HARBO LOGISTICS operations', 'mstari 2 malipo Petty cash Tunduma'],
  ],
  ['congo', 'dola 500 zilitoka benki', null],
  ['papers', 'hiyo 350 iwe 530,000', ['mstari 2 jumla 530000']],
  ['counted', 'T 575 DRU was there 3 days not 5, so 90,000', ['mstari 1 lita 3 bei 30000 jumla 90000']],
  ['counted', 'parking ilikuwa siku 2 sio 5', ['mstari 1 lita 2']],
  // Why it costs more, and what is so already, changes nothing.
  ['list', 'T 105 DYL iwe 15,000, nilimuongezea 5 jioni', ['mstari 4 jumla 15000']],
  ['list', 'chenji ya dereva ipunguze hapo, yaani parking Mbeya 10,000', [POST_ALL]],
  ['list', 'mzani weka kama road toll, na diesel iwe 2,000,000', ['mstari 1 jumla 2000000']],
  // Of several trucks with these digits, it doesn't say which.
  ['receipt', 'T 103 iko Tunduma', null],
  ['fills', 'fuel form ya 18/10/2026', [POST_ALL]],
  [
    'fills',
    'fomu ya mafuta ya 18/10/2026, toa petty cash Tunduma',
    ['zote malipo: fomu ya mafuta ya 18/10/2026, toa petty cash Tunduma'],
  ],
  [
    'papers',
    'ya pili ilikuwa ya kubadili belt. ziingize zote mbili kama repair, bado hazijalipwa',
    [1, 2].flatMap((line) => [`mstari ${line} aina repair`, `mstari ${line} malipo ni deni`]),
  ],
  [
    'list',
    'parking Mbeya weka kama road toll, na mzani iwe parking',
    ['mstari 4 aina road toll', 'mstari 2 aina parking'],
  ],
  ['list', 'kwa hiyo T 105 DYL iwe 15 basi, 1 tu', ['mstari 4 jumla 15000']],
  ['bill', 'make the pads 204k then', ['mstari 1 jumla 204000']],
  ['list', 'parking Mbeya risiti ni 8,000 tu. 2,000 ataleta kesho', ['mstari 4 jumla 8000']],
  ['list', 'the weighbridge was only 45,000', ['mstari 2 jumla 45000']],
  ['list', 'parking Mbeya tumelipa 8,000 tu', null],
  ['list', 'escort siku hizi gharama', null],
  // What the line is for is named outright, and the rest tells where its driver is.
  ['paid', 'posho ya dereva, anasubiri kuvuka. toa petty cash Tunduma', ['mstari 1 malipo Petty cash Tunduma']],
  ['unpriced', 'ya T 619 DKW bei 3,060', ['mstari 2 bei 3060']],
  ['unpriced', 'ya T 619 DKW ni 3060', ['mstari 2 bei 3060']],
  ['unpriced', 'ya T 619 DKW ni 550,800', ['mstari 2 jumla 550800']],
  ['fills', 'mafuta tutalipa baadaye', ['zote malipo: ni deni']],
  ['fills', 'deni letu kwao limeisha', null],
  ['ofAgent', 'charge it to our balance with them and post', ['zote malipo: kutoka salio lao']],
  ['ofAgent', 'tumia balance iliyoko kwao', ['zote malipo: kutoka salio lao']],
  ['ofAgent', 'wana salio letu kubwa', null],
  ['agency', 'kwa shilingi ni 480,000', ['mstari 1 jumla 480000 TZS']],
  ['agency', 'in shillings it was 480,000', ['mstari 1 jumla 480000 TZS']],
  ['ofAgent', 'we agreed 450,000 for the T 103 DQC clearing, not 480. correct it', ['mstari 1 jumla 450000']],
] as const)('of a %s, "%s" tells %j', (list, words, orders) => {
  // The rows are built once and shared by all cases that name the same list, so code that changed
  // a row in place would also change what a later case starts from. `payers` is given as an empty
  // list, so no payer comes from the session, and the accounts that the orders name have to be
  // found in `RECORDS` or in the message.
  const open = { rows: LISTS[list], payers: [] } as unknown as ExpenseImportSession;
  expect(ordersIn(words, RECORDS, open)).toEqual(orders);
});

/**
 * The first two lines have a truck and a kind, and the other three have neither, so those can be
 * called only by their number, amount or words, such as "fine", "chai" or "boda". The second line
 * holds its amount in both moneys, 90 × 2,600 = 234,000, which gives a sentence about the rate of
 * the dollar something to refer to. Unlike the lists above, this one has no `payers` at all.
 */
const ON_ROAD = {
  rows: [
    row('T 876 DPT', 'Parking Ndola', 14_250, 'Parking'),
    { ...row('T 402 DAB', 'Brake pads', 234_000, 'Spare parts'), dollars: { total: 90, rate: 2600 } },
    row('', 'Police fine', 28_500, ''),
    row('', 'Majani ya chai ofisini', 18_000, ''),
    row('', 'Bodaboda kwenda TRA', 9000, ''),
  ],
} as unknown as ExpenseImportSession;

test.each([
  // The truck of the fine has a line of its own, which nobody speaks of.
  [
    'dola ya T 402 DAB rate ni 2610, ni spare. fine ni ya T 876 DPT, weka kama road toll',
    ['rate 2610', 'mstari 3 lori T 876 DPT', 'mstari 3 aina road toll'],
  ],
  ['pads: repair. faini ya polisi: T 504 DWS', ['mstari 2 aina repair', 'mstari 3 lori T 504 DWS']],
  [
    'fine ni ya T 876 DPT. chai na boda ni za ofisi',
    ['mstari 3 lori T 876 DPT', 'mstari 4 aina ofisi', 'mstari 5 aina ofisi'],
  ],
  // One of them has that truck already.
  ['police fine na brake pads ni za T 402 DAB', ['mstari 3 lori T 402 DAB']],
  ['mstari 1 na mstari 3 ni 12,000 kila moja', ['mstari 1 bei 12000', 'mstari 3 bei 12000']],
  // What is told of one is told of both, or nobody has understood it.
  ['the majani and the parking were 12,000 each', null],
  ['fine ni kwacha pia, weka kwenye parking', ['mstari 3 jumla 28500 ZMW', 'mstari 3 aina parking']],
  ['the parking was in dollars. the fine was for T 876 DPT', ['mstari 1 jumla 14250 USD', 'mstari 3 lori T 876 DPT']],
  ['brake pads are spare parts. the fine was for T 876 DPT', ['mstari 3 lori T 876 DPT']],
  ['hiyo ya T 402 DAB ni spare. nyingine ni ya T 504 DWS', null],
  ['parking ni ya T 504 DWS, tutalipa baadaye', ['mstari 1 lori T 504 DWS', 'mstari 1 malipo ni deni']],
  [
    'dola ni 2610, toa petty cash Tunduma. mstari 1 ni parking',
    ['dola ni 2610', 'zote malipo: toa petty cash Tunduma'],
  ],
  ['petty cash Tunduma, fine ni road toll', ['zote malipo: petty cash Tunduma', 'mstari 3 aina road toll']],
  ['toa petty cash Tunduma. parking ilikuwa ya usiku mzima', ['zote malipo: toa petty cash Tunduma']],
  [
    'toa petty cash Tunduma. brake pads ni za gari lingine',
    ['zote malipo: toa petty cash Tunduma', 'brake pads ni za gari lingine'],
  ],
])('each sentence is about the lines that it names itself: "%s"', (words, orders) => {
  // `toldIn` reads what `withLinesCalled` returns and not the message itself. Both must be given
  // the same list, since a line number means a row only within the list that it was counted in.
  expect(toldIn(withLinesCalled(words, ON_ROAD), RECORDS, ON_ROAD)).toEqual(orders);
});

// With no truck and no kind on either line, a truck or a kind that is told without naming a line
// holds for both, so a single `zote` order is expected instead of one for each line. One phrase
// can fill several gaps: "posho za Rashid Fungo" gives the truck from his record as well as the
// kind, and they come before the payment. As soon as a message uses a word of one line, as
// "manispaa" does, only that line is meant.
test.each([
  ['mizani, petty cash Tunduma', ['zote aina: road toll', 'zote malipo: kutoka Petty cash Tunduma']],
  [
    'posho za Rashid Fungo, hatujalipa',
    ['zote lori: T 619 DKW', 'zote aina: driver allowance', 'zote malipo: ni deni'],
  ],
  ['manispaa ni ya T 619 DKW', ['mstari 2 lori T 619 DKW']],
])('a list that says neither whose costs it has nor what they were for is told that: "%s"', (words, orders) => {
  // The amounts are 20,000 and 25,000, so the two lines stay distinct. Only the second description
  // has a word that a message uses. `row` gives both the status `not_posted`, while `kindOfAll`
  // wants `missing_type` of all open lines, so the kind for the whole list that is expected here
  // doesn't come from that function.
  const rows = ['DLT4H7QX1P', 'Manispaa'].map((each, at) => row('', each, 20_000 + at * 5000, ''));
  // The rows are replaced in a copy, so `ON_ROAD` keeps its own five.
  expect(toldIn(words, RECORDS, { ...ON_ROAD, rows } as unknown as ExpenseImportSession)).toEqual(orders);
});
