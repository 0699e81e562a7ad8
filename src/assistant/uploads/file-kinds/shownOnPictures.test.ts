/*
 * Gives the assistant pictures whose recognised text is written out here, and checks by patterns
 * in its reply what it took each paper for, who paid, and how many costs it counted. A test stores
 * the text under a file name in the shared pictures, hands that name over with some words and an
 * intent, and may then go on talking. The text has to be stored before the hand-over, and a form
 * feed in it parts two papers on one picture. Each talk starts anew, so what one has been told
 * doesn't reach the next.
 */
import type { UploadIntent } from '@/assistant/uploads/upload';
import { pictures } from '../../../../test/platform/textRecognition';
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  // Most papers are dated one or two days before this moment, and "leo" (today) has to mean 20
  // October 2026 on whatever day the tests run. Faked timers don't move by themselves, so a reply
  // that waited for one would never come.
  jest.useFakeTimers({ now: new Date('2026-10-20T09:00:00Z') });
});

const ESCORT =
  'ULINZI ESCORT SERVICES\nCASH RECEIPT UES-2619\nDate 18/10/2026\nVehicle T 810 DVD\nTotal TZS 350,000\nReceived in cash TZS 350,000';
/**
 * It states a premium of TZS 236,000, yet the reply has to treat it as a truck's paper, even when
 * it is handed over as an expense.
 */
const CARD =
  'COMESA YELLOW CARD\nInternational motor insurance card\nRegistration No: T 810 DVD\nValid from 01/01/2027\nValid to 31/12/2027\nPremium received TZS 236,000';
/** Its own number can't be read, and the company has an account at the bank of whoever got it, too. */
const TO_OTHER_BANK = `Transaction successful
TZS 405,000.00
19 Oct 2026, 08:47
HARBO LOGISTICS
From
To MPAKA CLEARING AGENTS
Bank Ziwa Commercial Bank
Account 08213390754
Remarks Clearance`;
/**
 * Labels stand on one line and their values on the next. The words handed over with it name no
 * account, so the expected one is found only below "Kutoka".
 */
const FROM_APP =
  'Kilimo Mobile\nImefanikiwa\nTZS 625,000\nKwenda:\nULINZI ESCORT SERVICES\nKutoka:\nQIM TRANSPORT collections\nMaelezo:\nEscort T 810 DVD\n19/10/2026 12:05\nKumb: KM363120588';
/**
 * It carries two dates, 19 October at its head and 20 October on its stamp. With "leo" beside it
 * the later one holds; without that word the reply has to say that the date isn't clear.
 */
const LETTER =
  'HARBO LOGISTICS\n19th October, 2026\nRE: PAYMENT ORDER\nPlease debit our account 08206021411\nBeneficiary\nMkuki Energies Chalinze\nAmount (TZS)\n5,000,000.00\nPurpose: Deposit for diesel\nPROCESSED\nZuberi Malima, CEO\n20 OCT 2026 - FT263630918';

/** Also what the words beside it have been taken for */
const DRAWN =
  'MKUKI ENERGIES MAKAMBAKO\nFLEET DELIVERY NOTE & RECEIPT\nAccount QIM FLEET (prepaid)\nTruck T 810 DVD\n19/10/2026\nAGO (diesel)\nLitres 300.00\nPump price / L 3,090.00\nNET CHARGED TZS 927,000.00';

/** The words beside it name no truck, and no cell of a row its kind. */
const CREDIT_SALES =
  'CREDIT SALES\nMKUKI ENERGIES MAKAMBAKO\n18/10/2026\nNote Truck Litres Price TZS\n61180 T 810 DVD 600 3,110 1,866,000\n61184 T 619 DKW 450 3,110 1,399,500\nTOTAL 1,050 3,265,500\nNot paid - on account';
/** One of its rows has the name of a cargo paper. */
const DISBURSED =
  'KASUMBALESA TRANSIT DESK\nDISBURSEMENT NOTE KTD-6651\nDate: 18-10-2026\nTruck: T 810 DVD\nScanner fee 120,000.00\nGate pass and office 65,000.00\nTotal payable 185,000.00\nNot yet paid';

/**
 * Money that moves from the bank into petty cash is a transfer, not a cost. In the second case
 * that uses it the words don't mention petty cash, which then stands only in the narration.
 */
const WITHDRAWN =
  'BENKI YA PWANI\nCASH WITHDRAWAL\nDATE 19/10/2026\nA/C NO 06619236980\nA/C NAME HARBO LOGISTICS\nAMOUNT TZS 2,000,000.00\nPAID TO HALIMA OMARI\nNarration: Petty cash - Dar office';

/** Who has got it drives the company's trucks. */
const BATCH =
  'M-PESA\nBulk disbursement 19/10/2026\n1 255700363770 JUMA MWINYI 40,000 Completed\n2 255700363771 FRANK MAKAME 40,000 Completed\nCompleted 80,000';

/** Its first lines are all that a receipt for diesel has left to be seen of another one. */
const COVERED =
  'MPAKANI LUBRICANTS\nTUNDUMA, BARABARA YA ZAMBIA\nSIMU 0768 300 552\nRISITI 2209 18/10/2026\nGARI T 810 DVD\nOIL FILTER x1 45,000\nNURU PETROLEUM TUNDUMA\nS.L.P 40 TUNDUMA\nTIN 117-908-442\nRECEIPT 118834\n18/10/2026 16:32\nREG NO: T 810 DVD\nDIESEL (AGO)\n250.00 LTR @ 2,960\nNET 740,000.00\nTOTAL TZS 740,000.00\nCASH 740,000.00';

/**
 * Words, intent, text of the picture, and what the reply must match. The same escort receipt comes
 * with four intents and has to end as the same line of TZS 350,000 each time. Sums are those of
 * the paper: the two credit sales make 1,866,000 + 1,399,500 = 3,265,500, and from the covered
 * picture only the full receipt counts, 250 litres at 2,960 = 740,000, with a warning about the
 * other slip.
 */
const CASES: readonly (readonly [string, UploadIntent, string, RegExp])[] = [
  ['invoice ya escort, petty cash Dar', 'invoice', ESCORT, /T 810 DVD · Escort · TZS 350,000/],
  ['hizi za T 810 DVD, cash ya ofisi Dar', 'customer_invoice_statement', ESCORT, /T 810 DVD · Escort · TZS 350,000/],
  ['nimetoa pesa petty cash Dar kulipa hii', 'slip', ESCORT, /T 810 DVD · Escort · TZS 350,000/],
  ['supplier Ulinzi, petty cash Dar imelipa', 'supplier_statement', ESCORT, /T 810 DVD · Escort · TZS 350,000/],
  [
    'top up ya T 810 DVD, wakate kwenye balance yetu',
    'slip',
    DRAWN,
    /salio letu kwa Mkuki Energies Makambako: TZS 927,000/,
  ],
  ['mafuta ya makambako, tunadaiwa', 'slip', CREDIT_SALES, /itabaki deni: TZS 3,265,500 · mistari 2/],
  ['gharama za mpaka, tutalipa baadaye', 'slip', DISBURSED, /itabaki deni: TZS 185,000[\s\S]*Border clearance/],
  ['wape posho, petty cash Dar', 'slip', BATCH, /Ukaguzi wa pamoja[\s\S]*Mistari: 2/],
  ['personal expense', 'slip', ESCORT, /Sawa — Personal expense/],
  ['hela ya matumizi ya ofisi Dar', 'expense', WITHDRAWN, /operations kwenda .*Petty cash Dar/],
  ['Halima ametoa benki', 'slip', WITHDRAWN, /operations kwenda .*Petty cash Dar/],
  ['border ya T 810 DVD', 'expense', TO_OTHER_BANK, /Imelipwa kutoka HARBO LOGISTICS operations: TZS 405,000/],
  ['tumelipa escort', 'expense', FROM_APP, /Imelipwa kutoka QIM TRANSPORT collections: TZS 625,000/],
  ['imepita bank leo', 'slip', LETTER, /^(?!.*Sina uhakika)[\s\S]*Tarehe: 2026-10-20/],
  ['imepita bank', 'slip', LETTER, /^.*Sina uhakika:\n.*tarehe si wazi/],
  ['petty cash Dar', 'expense', COVERED, /kuna slip nyingine kwenye picha[\s\S]*Mistari: 1 [\s\S]*TZS 740,000/],
  ['COMESA mpya, wameitaka mpakani', 'expense', CARD, /ni hati ya lori T 810 DVD/],
];

test.each(CASES)('"%s", taken for %s, leaves a paper what it is', async (words, intent, text, told) => {
  pictures.set('paper.jpg', text);
  const talk = startTalk('Accountant');
  // A dot doesn't match a line break, so in the two cases of the bank letter the patterns look for
  // "Sina uhakika" on the first line of the reply only: absent when the day was said, present when
  // it wasn't.
  expect((await talk.handsOver(['paper.jpg'], words, intent)).message).toMatch(told);
  // Handing a paper over only proposes something; nothing may be booked before a yes.
  expect(talk.side.bookings).toEqual([]);
});

// The second answer is the contrast: a yes with the plate of another truck is no longer about the
// card, and the reply turns to that truck.
test("a yes with its truck's plate, right below a truck's paper, is about that paper", async () => {
  const talk = startTalk('Accountant');
  pictures.set('card.jpg', CARD);
  await talk.handsOver(['card.jpg'], 'COMESA mpya', 'slip');
  expect((await talk.says('yes T 810 DVD')).message).toMatch(/ni hati ya lori T 810 DVD/);
  expect((await talk.says('ndio T 103 DQC')).message).toMatch(/^Lori T 103 DQC/);
});

test('what has paid two bills, said in one word of the account, has paid both', async () => {
  const talk = startTalk('Accountant');
  // The second bill gets its own number and a total of 340,000, so that it can't pass for a copy
  // of the first.
  pictures.set('bills.jpg', [ESCORT, ESCORT.replace('2619', '2620').replace('350,000', '340,000')].join('\f'));
  const { message } = await talk.handsOver(['bills.jpg'], 'tumelipa leo toka operations');
  expect(message).toMatch(/Imelipwa kutoka HARBO LOGISTICS operations: .* mistari 2/);
});

test("a bank's advice pays our invoice, though it was called an invoice", async () => {
  const talk = startTalk('Accountant');
  // The records behind the talk have to hold an invoice with more than 1,000 dollars open; without
  // one, the advice would be written with "undefined" as its number. The open sum has to be in
  // whole dollars, since ".00" is put behind it below.
  const owed = talk.side.records.invoices.find(({ unpaid_amount_usd: open }) => Number(open) > 1000);
  const { invoice_number: number, unpaid_amount_usd: sum } = owed ?? {};
  const advice = `INWARD PAYMENT ADVICE\nValue date 19/10/2026\nAccount credited 03481764389\nBeneficiary HARBO LOGISTICS`;
  pictures.set('advice.jpg', `${advice}\nDetails of payment INV ${number}\nAMOUNT CREDITED USD ${sum}.00`);
  const { message } = await talk.handsOver(['advice.jpg'], 'weka kwenye invoice yao', 'invoice');
  expect(message).toContain(`Invoice: ${number}`);
});

test('beside a fee on the same screen, what a customer has paid pays its invoice on its own day', async () => {
  const talk = startTalk('Accountant');
  // Here the invoice has to be open in shillings only: a dollar sum that is zero or missing
  // passes, any other one rules the invoice out.
  const owed = talk.side.records.invoices.find(
    ({ unpaid_amount: open, unpaid_amount_usd: dollars }) => Number(open) > 1_000_000 && !Number(dollars),
  );
  const { invoice_number: number, customer_name: customer, unpaid_amount: sum } = owed ?? {};
  // The fee is dated a day before the customer's payment. If the two messages were mixed up, the
  // reply would show 18 October or the fee's sum instead of the invoice paid on the 19th.
  const fee = 'Ndugu mteja, A/C 0661****980 imetozwa TZS 28,500.00 ada ya mwezi tarehe 18/10/2026.';
  const paid = `Ndugu mteja, A/C 0661****980 imepokea TZS ${sum}. Kutoka ${customer} tarehe 19/10/2026 13:44 Maelezo: ${number}. Kumb: FT2636377120.`;
  pictures.set('screen.jpg', `BENKI YA PWANI\n${fee}\n08:00\n${paid}\n13:45`);
  const { message } = await talk.handsOver(['screen.jpg'], 'wamelipa ile invoice, weka', 'customer_invoice_statement');
  // The invoice number becomes part of the pattern unescaped, and the backslashes are doubled
  // because they stand in a template string.
  expect(message).toMatch(new RegExp(`Invoice: ${number}[\\s\\S]*Tarehe: 2026-10-19`));
});

const SENT =
  'QL9M60RB18 Imethibitishwa. Umelipa TSh 165,000.00 kwa IRINGA ROADSIDE GARAGE tarehe 19/10/2026 saa 13:55. Kumbukumbu: T 810 DVD spring bush.';
const PAID = 'MOROGORO DIESEL CLINIC\nDate 18/10/2026\nTruck T 810 DVD\nClutch plate\nTOTAL 245,000\nPAID';

// A misread number doesn't make a second payment while sum, payee and time agree; another number
// at another time does. If only one photo shows a number, the reply says that they may be the same
// payment, until the words say that the picture was taken again.
test.each([
  ['whose number the second one spoils', '', SENT, SENT.replace('QL9M60RB18', 'QLO9MGE0RB18'), /Mistari: 1 /],
  ['at another time', '', SENT, SENT.replace('QL9M60RB18', 'QL9M7XKD02').replace('13:55', '15:20'), /Mistari: 2 /],
  ['without a number on one', '', PAID, `CASH SALE 0441\n${PAID}`, /huenda ni malipo yale yale/],
  ['that was taken again', 'nimepiga picha tena', PAID, `CASH SALE 0441\n${PAID}`, /Mistari: 1 .*\n[\s\S]*mara moja/],
])('two photos of a payment %s', async (_, said, one, other, told) => {
  const talk = startTalk('Accountant');
  pictures.set('one.jpg', one);
  pictures.set('other.jpg', other);
  const { message } = await talk.handsOver(['one.jpg', 'other.jpg'], `gereji, petty cash Dar. ${said}`, 'expense');
  expect(message).toMatch(told);
});

const AT_AGENT =
  'ZIWA COMMERCIAL BANK\nWAKALA - MBEYA\nCUSTOMER COPY\nDate 19/10/2026\nTime 10:33:08\nTxn BILL / TRANSFER\nFrom A/C\nTo ULINZI ESCORT\nRef ZW2912103308\nDetails ESCORT T810DVD\nTZS 625,000.00\nFee 0.00\nAPPROVED';
/**
 * Same reference, time and sum as the customer's copy. Only the heading differs, and the account
 * that the other copy leaves empty is filled in.
 */
const OF_AGENT = AT_AGENT.replace('CUSTOMER COPY', 'AGENT COPY').replace('A/C', 'A/C *Arx1411');

// The order in the patterns matters: taken for a slip, the note that it counts once comes before
// the number of lines, and taken for an expense, after it. "as const" keeps the intents literal,
// as handsOver expects them.
test.each([
  ['the copies of one payment', 'slip', OF_AGENT, /mara moja[\s\S]*Mistari: 1 /],
  ['the copies of one payment', 'expense', OF_AGENT, /Mistari: 1 [\s\S]*mara moja/],
  ['two payments', 'slip', AT_AGENT.replace('ZW2912103308', 'ZW2912107711').replace('10:33', '10:39'), /Mistari: 2 /],
] as const)('%s on one picture, taken for %s', async (_, intent, other, told) => {
  const talk = startTalk('Accountant');
  pictures.set('both.jpg', `${AT_AGENT}\f${other}`);
  const { message } = await talk.handsOver(['both.jpg'], 'escort ya T 810 DVD, petty cash Dar', intent);
  expect(message).toMatch(told);
});

const RECEIPT =
  'IRINGA ROADSIDE GARAGE\nReceipt No. 1906\nDate 19/10/2026\nT 810 DVD\nFan belt\nTotal TZS 145,000\nPaid cash';
const MESSAGE =
  'PESA CHAP\nImethibitishwa. CL28M2Q9RD\nUmetuma TSH 150,000.00 kwa\nRASHID ATHUMANI 0700325976\ntarehe 19/10/26 saa 8:40 PM. Ada\nTSH 2,500.00. Salio TSH 88,300.00.';
const IN_APP =
  'Umetuma pesa\nTSh 150,000\nKwa: RASHID ATHUMANI\nNamba: 0700325976\nAda: TSh 2,500\nTarehe: 19 Okt 2026 20:40\nKumb: CL28M2Q9RD';

// The wallet's message and its app agree on reference, sum and phone, and 8:40 PM is 20:40. For
// the two drivers the reference stays the same and only the name and phone change, so the
// recipient is what makes two payments. The second shop's receipt loses its number, which leaves
// the shop's name to tell them apart.
test.each([
  ['a receipt and its copy that lost its number', RECEIPT, `${RECEIPT.replace(' 1906', ',')}\nCOPY`, 1],
  ["a wallet's message and its app", MESSAGE, IN_APP, 1],
  ['receipts of one sum and day, with a number each', RECEIPT, RECEIPT.replace('1906', '1911'), 2],
  [
    'what two drivers of one name got',
    MESSAGE,
    IN_APP.replace('ATHUMANI', 'KESSY').replace('0700325976', '0711840022'),
    2,
  ],
  ['receipts of two shops', RECEIPT, RECEIPT.replace('IRINGA ROADSIDE', 'MOROGORO DIESEL').replace(' 1906', ''), 2],
])('%s, on one picture, count as often as they were paid', async (_, one, other, costs) => {
  // Both intents run through a talk of their own, since the first one would otherwise already know
  // the payment.
  for (const intent of ['slip', 'expense'] as const) {
    const talk = startTalk('Accountant');
    pictures.set('both.jpg', `${one}\f${other}`);
    const { message } = await talk.handsOver(['both.jpg'], 'posho, T 810 DVD, petty cash Dar', intent);
    // The first letter of the word is left out so that it matches with a capital or without. The
    // note has to appear for one cost and be missing for two.
    expect(/esabu mara moja/.test(message)).toBe(costs === 1);
    // The space after the number keeps 1 from matching 10 or 12.
    if (intent === 'expense') expect(message).toContain(`Mistari: ${costs} `);
  }
});

test.each(['slip', 'expense'] as const)(
  'what a picture shows twice is two costs for who says so, taken for %s',
  async (as) => {
    const talk = startTalk('Accountant');
    pictures.set('both.jpg', `${RECEIPT}\f${RECEIPT}\nCOPY`);
    const { message } = await talk.handsOver(['both.jpg'], 'T 810 DVD, petty cash Dar', as);
    expect(message).toContain('Risiti ya mstari 1 iko mara mbili kwenye picha');
    // The answer overrules the doubt about the copy: two receipts of 145,000 make 290,000. Only
    // the yes after it books them, so the order of the three messages can't change.
    expect((await talk.says('hapana, ni risiti mbili tofauti')).message).toMatch(
      /zinaweza kuchapishwa: 2 [\s\S]*290,000/,
    );
    expect((await talk.says('ndio')).message).toContain('imefanikiwa 2');
  },
);

/**
 * The litres stand below their label, and the meter's end, a far larger number, mustn't be taken
 * for them. The paper refers to a contract instead of giving a price.
 */
const NOTE =
  'MKUKI ENERGIES CHALINZE\nFUEL DELIVERY NOTE\nDate: 19/10/2026\nTruck no. T 810 DVD\nDiesel\nMeter end 882,490.0\nLitres delivered\n350.0\nPrice as per contract';
const BY_CARD =
  'MKUKI ENERGIES CHALINZE\nRECEIPT 71558\n19/10/2026\nT 810 DVD\nDIESEL 300.00 LTR @ 3,100\nTOTAL TZS 930,000.00\nPAID BY CARD\nCARD **** 6980';

// Each note has to come to 350 litres: read below its label, found in a column where three labels
// have only two values, or worked out from the meter as 884,470 - 884,120.
test.each([
  ['with a label', NOTE],
  [
    'in a column',
    'NURU PETROLEUM TUNDUMA\nDELIVERY NOTE No. 3391\n19/10/2026\nTruck T 810 DVD\nProduct\nLitres\nPrice\nDiesel\n350',
  ],
  ['by the meter', 'DELIVERY NOTE\n19/10/2026\nTruck T 810 DVD\nFuel supplied\nOpening 884120\nClosing 884470'],
])('litres %s, without a price on a delivery note, wait for it, whichever way it is told', async (_, note) => {
  const talk = startTalk('Accountant');
  pictures.set('note.jpg', note);
  expect((await talk.handsOver(['note.jpg'], 'mafuta', 'slip')).message).toMatch(/haina bei/);
  // The price and the debt come in one short answer, and the litres are remembered from the note:
  // 350 x 3,040 = 1,064,000.
  expect((await talk.says('3,040 lita. deni')).message).toMatch(/itabaki deni: TZS 1,064,000/);
});

// With the price already in the first message there is nothing to wait for, and the same 1,064,000
// is reached in one step.
test('the price of a litre is heard beside a delivery note', async () => {
  pictures.set('note.jpg', NOTE);
  const words = 'diesel, 3,040 per litre, not paid yet';
  const { message } = await startTalk('Accountant').handsOver(['note.jpg'], words, 'slip');
  expect(message).toMatch(/itabaki deni: TZS 1,064,000/);
});

// Nothing on this paper says diesel or fuel, so it is first answered as a cargo paper. The later
// message gives only the price; that it is on credit was said with the picture and has to be kept
// from there.
test('what is said below a delivery note that was taken for cargo is about it', async () => {
  const talk = startTalk('Accountant');
  pictures.set('other.jpg', 'DELIVERY NOTE 3391\n19/10/2026\nTruck T 810 DVD\nLitres 350');
  expect((await talk.handsOver(['other.jpg'], 'mafuta, ya mkopo', 'slip')).message).toMatch(/hati ya mzigo/);
  expect((await talk.says('3,040 kwa lita')).message).toMatch(/itabaki deni: TZS 1,064,000/);
});

// The card shows only 6980, the last digits of the account on the withdrawal slip above. The words
// name no account, so those digits have to lead to operations.
test('a card whose number ends like that of an account has paid from there', async () => {
  const talk = startTalk('Accountant');
  pictures.set('card.jpg', BY_CARD);
  const { message } = await talk.handsOver(['card.jpg'], 'mafuta', 'expense');
  expect(message).toMatch(/Imelipwa kutoka HARBO LOGISTICS operations/);
});
