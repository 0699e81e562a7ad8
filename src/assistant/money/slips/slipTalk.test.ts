/*
 * Plays conversations with the assistant in which payment slips, handed in as files or pasted as
 * messages, become drafts that a yes books, and checks the Swahili replies, the session and the
 * bookings. Slip texts are stored once under file names, and tests hand in those names, so one
 * changed amount or date can shift sums in several tests. Each test starts its own talk, but the
 * steps inside a talk build on each other: slips and a purpose in either order make a draft,
 * "ndio" books it and "ghairi" drops it. Expected totals follow from the slip texts plus what was
 * typed, which makes those texts the place to look first when a sum differs.
 */
import { pdfs } from '../../../../test/platform/pdfText';
import { pictures, setReaderAvailable } from '../../../../test/platform/textRecognition';
import { startTalk, type Talk } from '../../../../test/talk';
import { ASSISTANT_QUICK_PROMPTS } from '../../help/quickPrompts';
import { isConversationStart } from '../../turn/openConversations';
import { emptyAssistantSession } from '../../turn/session';
import { createTurn } from '../../turn/turn';
import { parseSlipBatchAction } from './slipFlows';

// The clock stands at 20 October 2026 while the tests run, because some expectations depend on
// today: "tarehe leo" must come out as 2026-10-20, and a slip without a day gets a reply that
// today's date was put in.
beforeAll(() => {
  // Later than the dates on the slips.
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
  // The first test also hands in broken.pdf, which has no entry here and is expected back as a
  // file that could not be opened. Giving it a text would break that expectation.
  pdfs.set('open.pdf', 'CRDB BANK\nTotal TZS 50,000\nDate 2026-03-02');
  // Near-twins in this table are deliberate. "a again.jpg" differs from a.jpg by one character of
  // its reference, 1112Z2333 against 111222333, while the two toll receipts agree in day and
  // amount but have different receipt numbers. The tests on duplicates rest on exactly these
  // differences. The const assertion keeps each row a pair of name and text instead of a loose
  // array of strings.
  for (const [name, text] of [
    ['a.jpg', 'NMB BANK\nDate 2026-03-04\nAmount: TZS 150,000\nRef No 111222333\nNarration: Diesel Moro'],
    ['b.jpg', 'Jumla 250,000\nVAT 38,136\nDate 2026-03-06\nRef No 444555666'],
    ['dollars.jpg', 'Amount: USD 900\nDate 2026-03-06'],
    ['to.jpg', 'Sent TZS 100,000 to ABC SUPPLIES on 2026-03-04\nAccount 0150123456789'],
    ['a again.jpg', 'NMB BANK\nDate 2026-03-04\nAmount: TZS 150,000\nRef No 1112Z2333\nNarration: Diesel Moro'],
    ['toll 1.jpg', 'Toll receipt\nDate 2026-03-04\nAmount: TZS 10,000\nReceipt No 4471201'],
    ['toll 2.jpg', 'Toll receipt\nDate 2026-03-04\nAmount: TZS 10,000\nReceipt No 4471202'],
    [
      'two.jpg',
      'NMB BANK\nDate 2026-03-04\nAmount: TZS 150,000\nRef No 111222333\nNMB BANK\nDate 2026-03-05\nAmount: TZS 40,000\nRef No 111222888',
    ],
    [
      'messages.jpg',
      'AB12CD34EF Confirmed. Tsh60,000 sent to JUMA ALLY on 4/3/26.\nAB12CD99XY Confirmed. Tsh60,000 sent to ASHA MUSHI on 4/3/26.',
    ],
    [
      'others.jpg',
      'Umetuma Tsh 75,000 kwa JUMA ALLY. Kumbukumbu Na. 1183920457. 4/3/26 10:18\nTID AX260304.1200. Sent TSH 20,000 to ASHA MUSHI. 4/3/26 12:00',
    ],
    [
      'failed.jpg',
      'Samahani, muamala wa TSh 150,000 haujafanikiwa. 4/3/26 10:01\nUmetuma TSh 150,000 kwa JUMA ALLY. 4/3/26 10:06\nUmetuma TSh 30,000 kwa ASHA MUSHI. 10:09',
    ],
    [
      'in and out.jpg',
      'Umepokea TSh 300,000 kutoka kwa JUMA ALLY. 4/3/26 08:11\nUmetuma TSh 120,000 kwa ASHA MUSHI. 4/3/26 08:40',
    ],
    ['bill.jpg', 'BILL No 7733\nDate 14.10.2026\nTOTAL TZS 120,000\nPlease pay before 30.10.2026'],
    ['escort.jpg', 'Sent TZS 85,000 to ULINZI ESCORT on 2026-10-12. Ref 5550001112'],
    ['tyres.jpg', 'Sent TZS 750,000 to GURUDUMU TYRES on 2026-10-11. Ref 7770001112'],
    ['nuru isaka.jpg', 'Sent TZS 3,500,000 to NURU PETROLEUM ISAKA on 2026-10-19. Ref 8812061'],
    ['nuru tunduma.jpg', 'Sent TZS 2,000,000 to NURU PETROLEUM TUNDUMA on 2026-10-19. Ref 8812045'],
    ['kenya.jpg', 'Confirmed. KES 7,500 sent to NAMANGA PARK on 2026-10-11. Ref 8880001112'],
    ['garage.jpg', 'Cash Sale No. 0418\nTarehe 14.10.2026\nT 103 DQC\nTOTAL 275,000/='],
    [
      'tyre bill.jpg',
      'Tax invoice KTC 10488\nT 103 DQC 17-Oct-2026\nDrive tyres 2 720,000 1,440,000\nTOTAL TZS 1,440,000\nPayment: customer account',
    ],
    ['zambia.jpg', 'Road toll receipt No 118842\nT 103 DQC\nDate 18/10/2026\nAmount ZMW 250.00'],
    ['unsure.jpg', 'Cash Sale No. 0817\n14.10.2026\nT 103 DQC\n45,000'],
    ['dayless.jpg', 'Sent TZS 30,000 to ASHA MUSHI. Ref 9990001112'],
    ['toll.jpg', 'Toll receipt\nDate 2026-10-14\nAmount: TZS 10,000\nReceipt No 1147'],
    ['blank.jpg', ''],
    [
      'reversed.jpg',
      'DJJ1T60PLM Imethibitishwa. Tsh180,000.00 imetumwa kwa IRINGA GARAGE tarehe 19/10/26 saa 12:02 PM.\nDJJ4R09XWB Imethibitishwa. Muamala DJJ1T60PLM wa Tsh180,000.00 umerudishwa tarehe 19/10/26 saa 12:40 PM.',
    ],
    [
      'reversed across lines.jpg',
      'TZS 1,250,000.00 imetolewa\nA/C 0189***371 kwenda KIBA\nHA TYRE CENTRE 17/10/2026\n10:05. Kumb KS628990114\fREVERSAL: muamala KS6289\n90114 umerudishwa. TZS 1,2\n50,000.00 imerejeshwa A/C 0\n189***371 17/10/2026 10:48',
    ],
    [
      'to closed.jpg',
      'CASH DEPOSIT\nA/C 03987552947\nHL-0382\nAmount: TZS 3,000,000\nDate 2026-10-19\nRef No 6660001121',
    ],
    ['pending.jpg', 'Payment pending\nTo: GURUDUMU TYRES\nAmount TZS 500,000\nDate 2026-10-12\nRef 5550001113'],
    [
      'customer.jpg',
      'CASH DEPOSIT\nA/C 06619236980 HARBO LOGISTICS\nNarration: HL-0382\nAmount: TZS 3,000,000\nDate 2026-10-19\nRef No 6660001112',
    ],
    [
      'own.jpg',
      'Debit account 06619236980\nCredit account 08206021411\nAmount TZS 8,000,000\nDate 2026-10-19\nRef 6660001113',
    ],
    [
      'changed.jpg',
      'Deal confirmation\nUSD 5,000.00 at 2,590 TZS 12,950,000.00\nDate 2026-10-19\nDebited 03481764389\nCredited 06619236980',
    ],
    ['rent.jpg', 'STAKABADHI YA KODI\nMbezi Beach, 17/10/2026\nJumla: Sh. 2,700,000/='],
    ['agent.jpg', 'SELCOM WAKALA\nNURU PETROLEUM ISAKA\nTotal TZS 1,500,000\nDate 2026-10-17\nRef 4440001112'],
    ['for two.jpg', 'Cash deposit 2026-10-19\nKARANGA OILS\nUSD 3,650.00\nQT-0374: 1,950\nHC-0324: 1,700'],
    [
      'letter.jpg',
      'FUNDI TRUCK SPARES\nTumelipa TZS 900,000 kutoka salio lenu kwenda MKUKI ENERGIES CHALINZE\nTarehe 2026-10-19',
    ],
    [
      'float.jpg',
      'TRANSFER\nFrom 08206021411\nTo NURU PETROLEUM ISAKA\nAmount TZS 700,000\nDate 2026-10-19\nRef 6660001118',
    ],
    ['cash.jpg', 'CASH WITHDRAWAL\nA/C 06619236980\nAmount TZS 500,000\nDate 2026-10-19\nRef 6660001119'],
    [
      'cheque.jpg',
      'Ziwa Commercial Bank\nCheque No. 004418\nPay HARBO LOGISTICS LTD or order\nTZS 3,900,000\nDate 2026-10-19\nNote HL-0382',
    ],
    [
      'dollars of HL-0383.jpg',
      'Credit advice\nOrdering customer: NYOTA FERTILISERS\nAmount USD 4,175.00\nHL-0383\nDate 2026-10-19\nCredited 03481764389',
    ],
    ['of another.jpg', 'Credited 06619236980\nPayer: ZIWA GRAIN MILLERS\nHL-0382\nAmount TZS 900,000\nDate 2026-10-19'],
    [
      'teller.jpg',
      'BENKI YA PWANI\nCASH WITHDRAWAL\nAccount 06619236980\nTZS 650,000\nDate 14/10/2026\nSeq 4471\nHARBO LOGISTICS',
    ],
    [
      'filled wallet.jpg',
      'Umeweka TSh 400,000 kupitia wakala 554120. Salio jipya TSh 412,300.\nUmetuma TSh 350,000 kwa MARIAM SHAYO tarehe 16/10/2026. Salio lako ni TSh 58,700.',
    ],
    ['cover of two.jpg', 'Sent TZS 900,000 to BIMA SALAMA INSURANCE on 2026-10-17. Ref 5550001188'],
    ['later.jpg', 'Sent TZS 90,000 on 2026-10-28. Ref 9990001119'],
    ['masked.jpg', 'CASH DEPOSIT\nA/C 06619****80\nAmount TZS 3,000,000\nDate 2026-10-19\nRef 6660001130'],
    ['hidden.jpg', 'CASH DEPOSIT\nA/C 0661*******\nAmount TZS 3,000,000\nDate 2026-10-19\nRef 6660001131'],
    ['to supplier.jpg', 'CASH DEPOSIT\nGURUDUMU TYRES\nAmount TZS 3,000,000\nDate 2026-10-19\nRef 6660001132'],
    ['with fee.jpg', 'From 08206021411\nTo NURU PETROLEUM ISAKA\nAmount TZS 700,000\nFee 2,360\nDate 2026-10-19'],
    ['goods.jpg', 'DELIVERY NOTE\nDate 2026-10-19\nTruck T 537 DPK\n600 bags'],
  ] as const) {
    // The name is the key, so two rows with the same name would leave just the later text.
    pictures.set(name, text);
  }
});
// The last test switches the reader off for one of its cases. Setting it before each test keeps
// that from leaking into others, whatever order they run in.
beforeEach(() => setReaderAvailable(true));

/**
 * Neither this order nor the route below names an amount or a date, so those in a summary must
 * come from the slips or from words typed separately.
 */
const TO_TYRES = 'topup gurudumu kutoka fuel float';
const ROUTE = 'kutoka Nuru Petroleum Isaka kwenda Gurudumu';

/**
 * Reduces the recorded transfers to receiver, amount and date. Only those whose description starts
 * with "tairi" are kept, so a test that uses this must give its transfer a note beginning with
 * that word; otherwise the result is an empty list.
 */
function booked({ side }: Talk): readonly unknown[] {
  return side.records.balanceTransfers
    .filter(({ description }) => String(description).startsWith('tairi'))
    .map(({ to_supplier_name: to, amount, date }) => [to, amount, date]);
}

test('slips wait for a purpose, past other requests and a restart, and are booked with the sum that was shown', async () => {
  const talk = startTalk('Accountant');
  // Five files cover four outcomes: a.jpg and b.jpg are added, 150,000 + 250,000 = 400,000; the
  // second a.jpg counts once; the dollars stay out of a sum in shillings; and the broken PDF is
  // reported. The short line said for the user still counts five.
  const handed = await talk.handsOver(['a.jpg', 'b.jpg', 'a.jpg', 'dollars.jpg', 'broken.pdf']);
  expect(handed.said).toBe('Uploaded 5 slips · jumla TZS 400,000');
  expect(handed.message).toMatch(
    /^Hatukuweza kufungua: broken\.pdf[\s\S]*mara moja: a\.jpg\.[\s\S]*Jumla: TZS 400,000\n/,
  );
  expect(handed.message).toContain('Hazijajumlishwa: dollars.jpg.');

  // The draft as it stands before the other requests. Each quick prompt that is tried must leave
  // the session with an equal one.
  const waiting = talk.session().slipBatchDraft;
  const options = { token: null, role: '', showAllModules: false };
  // Each example is first tried against an empty session, which tells whether it would open a
  // conversation of its own, independent of the slips waiting in this talk.
  for (const { example } of ASSISTANT_QUICK_PROMPTS) {
    // Orders that record money replace the slips.
    if (isConversationStart(createTurn(example, emptyAssistantSession(), options))) continue;
    // An example that is itself an instruction to the slip batch may change the draft, so it can't
    // serve as an unrelated request.
    if (parseSlipBatchAction(example)) continue;
    await talk.says(example);
    // The example is put on both sides so that a failure shows which prompt disturbed the slips.
    expect([example, talk.session().slipBatchDraft]).toEqual([example, waiting]);
  }
  await talk.says('asante');
  expect((await talk.handsOver(['open.pdf'])).message).toContain('Jumla: TZS 450,000');
  // A no that brings an amount corrects the total instead of cancelling the batch. From here the
  // typed 460,000 stands: to.jpg, worth 100,000, is accepted next and the total doesn't move.
  await talk.says('hapana, kiasi 460000');
  expect((await talk.handsOver(['to.jpg'])).message).toContain('Jumla: TZS 460,000');
  await talk.says('maelezo: tairi za Machi');
  await talk.says('tarehe 2026-03-07');
  // The restart comes after the amount, note and date were typed and before the purpose is given,
  // so the summary that follows proves that these details outlive it.
  talk.restart();
  expect((await talk.says(ROUTE)).message).toMatch(
    /^Sawa — Balance transfer\.[\s\S]*Kwenda: Gurudumu Tyres\nKiasi: TZS 460,000\nTarehe: 2026-03-07\nMaelezo: tairi za Machi\n/,
  );
  await talk.says('ndio');
  // The slips themselves add up to 550,000 with to.jpg. The booking must carry 460,000, the figure
  // the user saw and confirmed, and the typed day instead of a day from a slip.
  expect(booked(talk)).toEqual([['Gurudumu Tyres', 460_000, '2026-03-07']]);
});

// Here the draft exists before the slips: 500,000 typed + 100,000 + 150,000 = 750,000. The date
// was left open, so the slips fill it with 2026-03-04, while the typed note stays. Handing in
// a.jpg again must not raise the sum to 900,000.
test('a slip adds its amount to an open transfer once, and replaces nothing that was typed', async () => {
  const talk = startTalk('Accountant');
  await talk.says(`Fanya transfer ${ROUTE} kiasi 500000 maelezo tairi`);
  const { message } = await talk.handsOver(['to.jpg', 'a.jpg']);
  expect(message).toMatch(
    /zilizoongezwa: TZS 250,000[\s\S]*Kwenda: Gurudumu Tyres\nKiasi: TZS 750,000\nTarehe: 2026-03-04\nMaelezo: tairi\n/,
  );
  expect((await talk.handsOver(['a.jpg'])).message).toMatch(/mara moja: a\.jpg\.[\s\S]*Kiasi: TZS 750,000\n/);
  await talk.says('ndio');
  expect(booked(talk)).toEqual([['Gurudumu Tyres', 750_000, '2026-03-04']]);
});

test('a payment that was photographed twice counts once or twice, as its user says, before anything else', async () => {
  const talk = startTalk('Accountant');
  // The route is given along with the slips, yet the reply is the question whether this is one
  // payment or two. The route has to be remembered, also across the restart, since the answer
  // alone then leads to the transfer summary.
  const { message, suggestions } = await talk.handsOver(['a.jpg', 'a again.jpg'], ROUTE);
  expect(message).toMatch(/zinafanana sana:\n• a\.jpg: .*111222333\n• a again\.jpg: .*1112Z2333\nNi malipo moja/);
  talk.restart();
  expect((await talk.says(suggestions?.[0] ?? '')).message).toMatch(/Kwenda: Gurudumu Tyres\nKiasi: TZS 150,000\n/);
  // The lookalike is held back while the two tolls are added at once, their receipt numbers being
  // different: 150,000 + 10,000 + 10,000 = 170,000. The first suggestion now means that it is a
  // payment of its own, which gives 320,000.
  const again = await talk.handsOver(['a again.jpg', 'toll 1.jpg', 'toll 2.jpg']);
  expect(again.message).toMatch(/Sijaongeza a again\.jpg[\s\S]*Kiasi: TZS 170,000\n/);
  expect((await talk.says(again.suggestions?.[0] ?? '')).message).toContain('Kiasi: TZS 320,000\n');

  await talk.says('ghairi');
  await talk.handsOver(['a.jpg', 'a again.jpg']);
  await talk.says(ROUTE);
  // The question also survives when the purpose comes after it as a separate message. Two payments
  // of 150,000 make 300,000.
  expect((await talk.says('Ni malipo mawili')).message).toMatch(/Kiasi: TZS 300,000\n/);
});

test('two slips on one photo are two', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['two.jpg', 'messages.jpg', 'others.jpg']);
  expect(message).toMatch(/1\. two\.jpg \(1\) — TZS 150,000.*\n2\. two\.jpg \(2\) — TZS 40,000/);
  expect(message).toMatch(/messages\.jpg \(1\) — TZS 60,000.*\n.*messages\.jpg \(2\) — TZS 60,000/);
  expect(message).toMatch(/others\.jpg \(1\) — TZS 75,000.*\n.*others\.jpg \(2\) — TZS 20,000/);
});

test('what came in is never added to what went out', async () => {
  const talk = startTalk('Accountant');
  const { message, suggestions } = await talk.handsOver(['in and out.jpg']);
  expect(message).toMatch(/\(1\): ni pesa iliyoingia[\s\S]*Jumla: TZS 120,000\n/);
  // 420,000 would be the 300,000 received plus the 120,000 sent, a sum that must not even be
  // offered for a tap.
  expect(suggestions).not.toContain('kiasi 420000');
});

test('a failed message speaks only for itself', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['failed.jpg']);
  // The failed 150,000 and the later successful 150,000 are for the same amount on the same day.
  // Only the first is left out, so the total is 150,000 + 30,000 = 180,000.
  expect(message).toMatch(/^failed\.jpg \(1\), TZS 150,000: .*yameshindikana[\s\S]*Jumla: TZS 180,000\n/);
});

// Each row gives the slip, the words beside it and the explanation expected. Most words are valid
// orders, which shows that the state of the payment outweighs the purpose. In the row with the
// number on two lines, page breaks cut through the reference and the amount, and both halves must
// still be matched.
test.each([
  [
    'was taken back',
    'reversed.jpg',
    'topup iringa',
    /^reversed\.jpg \(1\), TZS 180,000.* yamerudishwa.*\nreversed\.jpg \(2\), .* yamerudishwa/,
  ],
  [
    'was taken back, with its number on two lines',
    'reversed across lines.jpg',
    'topup kibaha tyre',
    /\(1\), TZS 1,250,000.* yamerudishwa.*\n.*\(2\), TZS 1,250,000.* yamerudishwa/,
  ],
  ['went to a closed account', 'to closed.jpg', 'mlima wamelipa', /^to closed\.jpg, TZS 3,000,000: .* imefungwa/],
  [
    'still waits',
    'pending.jpg',
    TO_TYRES,
    /^pending\.jpg, TZS 500,000 kwa GURUDUMU TYRES: .* bado hayajafanyika\. Imeandikwa .Payment pending/,
  ],
  ['moved between own accounts', 'own.jpg', 'balance transfer', /operations kwenda .*Fuel float\. .*Cash Transfers\./],
  ['was changed between them', 'changed.jpg', '', /dollars kwenda .*operations\. .*Cash Transfers\./],
  ['is no money at all', 'goods.jpg', '', /hati ya mzigo, .*Route Documents\./],
])('what %s is told, and begins no draft', async (_, name, words, told) => {
  const talk = startTalk('Accountant');
  expect((await talk.handsOver([name], words)).message).toMatch(told);
  // A yes must find nothing to confirm; an open draft left behind by the explanation would be
  // booked here.
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu/);
});

test("a customer's deposit pays the invoice that it names, into the account that it names", async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['customer.jpg'], 'mlima wamelipa');
  expect(message).toMatch(/Invoice: HL-0382 .*\n• Kiasi: TZS 3,000,000\n• Benk: .*operations\n• Tarehe: 2026-10-19\n/);
  await talk.says('ghairi');
  // The same deposit is now used for a topup, which is money going out. The draft stays open, but
  // its summary has to point out that the slip shows money coming in.
  await talk.handsOver(['customer.jpg'], TO_TYRES);
  expect((await talk.says('subiri')).message).toMatch(/iliyoingia kwenye .*operations, hapa unarekodi iliyotoka/);
});

// The first suggestion depends on how much of the account can be recognised. The visible digits of
// masked.jpg fit the operations account 06619236980 at both ends, so an invoice payment comes
// first; hidden.jpg shows just four leading digits, which is not enough for that.
test.each([
  ['masked.jpg', 'Malipo ya invoice'],
  ['hidden.jpg', 'Personal expense'],
  ['to supplier.jpg', 'Supplier topup'],
])('a deposit is proposed as a top-up only where it names a supplier: %s', async (name, first) => {
  expect((await startTalk('Accountant').handsOver([name])).suggestions?.[0]).toBe(first);
});

// The no rejects the kind of record, not the slip: amount and date move to the topup without a new
// upload.
test('a slip that was laid into the wrong draft goes into another one', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['tyres.jpg'], 'personal expense');
  expect((await talk.says('hapana, ni topup ya gurudumu kutoka fuel float')).message).toMatch(
    /Gurudumu Tyres\nKiasi: TZS 750,000\nTarehe: 2026-10-11\n/,
  );
});

// The columns are the slip, the words handed in with it, a later message and the expected reply.
// Names and purposes may come from any of the first three. Where paper and words differ, the row
// shows which wins: for HL-0383 the slip's USD 4,175 beats the spoken 4200, and the insurance of
// 900,000 for two trucks is split into the 450,000 each that was typed.
test.each([
  ['rent.jpg', 'kodi ya esther luhende', '', /Truck owner: Esther Luhende\nKiasi: TZS 2,700,000\nTarehe: 2026-10-17/],
  ['b.jpg', 'za gurudumu', 'topup kutoka fuel float', /Kwenda supplier: Gurudumu Tyres\nKiasi: TZS 250,000/],
  ['agent.jpg', '', 'topup kutoka fuel float', /Kwenda supplier: Nuru Petroleum Isaka\nKiasi: TZS 1,500,000/],
  ['a.jpg', '', 'personal expense ada ya mtoto wa mama Shayo', /Truck owner: Mariam Shayo\nKiasi: TZS 150,000/],
  [
    'letter.jpg',
    '',
    'balance transfer fundi spares kwenda mkuki',
    /Kwenda: Mkuki Energies Chalinze\nKiasi: TZS 900,000/,
  ],
  ['float.jpg', 'tumewawekea nuru isaka pesa kwenye salio lao', '', /supplier topup:\nKutoka benk: .*Fuel float/],
  ['of another.jpg', '', '', /mlipaji ni ZIWA GRAIN MILLERS, na invoice ni HL-0382/],
  ['float.jpg', 'iingie kwenye balance yao', '', /Kutoka benk: .*Fuel float\nKwenda supplier: Nuru Petroleum Isaka/],
  [
    'cash.jpg',
    'nimetoa cash benki kwa ajili ya petty cash ya dar',
    '',
    /Benk: .*HARBO LOGISTICS operations\nKiasi: TZS 500,000/,
  ],
  [
    'cheque.jpg',
    'wamelipa, imeingia HARBO LOGISTICS operations',
    '',
    /HL-0382[\s\S]*Benk: .*HARBO LOGISTICS operations/,
  ],
  ['dollars of HL-0383.jpg', 'wamelipa invoice yao ya 4200', '', /Invoice: HL-0383[\s\S]*USD 4,175\n/],
  ['garage.jpg', 'repair ya T 103 DQC, imelipwa fuel float', '', /Imelipwa kutoka Fuel float: TZS 275,000/],
  ['garage.jpg', '', 'cash withdraw fuel float', /Expenses, si kama cash withdraw/],
  ['escort.jpg', 'bima ya T 748 DUG, imelipwa petty cash', '', /malipo ya monthly expense:\nJina: Truck insurance/],
  [
    'later.jpg',
    'topup gurudumu kutoka fuel float',
    'tarehe leo',
    /Gurudumu Tyres\nKiasi: TZS 90,000\nTarehe: 2026-10-20/,
  ],
  [
    'teller.jpg',
    'Withdrawal, marekebisho ya ofisi (rangi)',
    '',
    /HARBO LOGISTICS operations[\s\S]*Njia: cash\nMaelezo: marekebisho ya ofisi \(rangi\)\n/,
  ],
  [
    'filled wallet.jpg',
    'matumizi binafsi ya Mariam Shayo, pesa ya petty cash Dar',
    '',
    /Sijahesabu pesa iliyoingia[\s\S]*Kiasi: TZS 350,000\n/,
  ],
  [
    'cover of two.jpg',
    'new truck cost: truck insurance for October, T 810 DVD and T 728 DWS, 450k each',
    '',
    /TZS 450,000 kwa kila lori, jumla TZS 900,000/,
  ],
  ['garage.jpg', 'repair ya T 103 DQC, iandikwe kwa QIM', '', /Supplier: QIM/],
  ['for two.jpg', '', '', /Invoice: QT-0374[\s\S]*Baada ya hii: "lipa invoice HC-0324 yote/],
])('who and what is meant stands on %s or beside it: "%s"', async (name, beside, choice, told) => {
  const talk = startTalk('Accountant');
  const handed = await talk.handsOver([name], beside);
  // An empty choice means that the reply to the upload itself is checked. Otherwise only the reply
  // to the later message counts, as with later.jpg, where "tarehe leo" replaces the slip's 28
  // October by 2026-10-20.
  expect((choice ? await talk.says(choice) : handed).message).toMatch(told);
});

// Naming the purpose again must return the identical summary, not a fresh draft that has lost the
// owner.
test('the purpose that a draft of slips has already is no new one', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['rent.jpg'], 'kodi ya esther luhende');
  expect((await talk.says('Personal expense')).message).toBe(message);
});

// The 103 picks out truck T 103 DQC. Read as an amount, it would replace or join the 275,000 of
// the slip, so both ways of giving it are tried: beside the slip and after it.
test('the number of a truck is no amount beside a slip', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.handsOver(['garage.jpg'], 'clutch ya 103')).message).toMatch(
    /T 103 DQC · Spare parts · TZS 275,000/,
  );
  await talk.says('ghairi');
  await talk.handsOver(['garage.jpg']);
  expect((await talk.says('monthly clutch 103')).message).toMatch(/Truck: T 103 DQC\n[\s\S]*Kiasi: TZS 275,000\n/);
});

// The note keeps the user's words without the truck and adds the receipt number. Pieces are taken
// from words such as "tairi 2", and without a count the quantity is 1. For the receipt of ZMW 250
// the typed 27,500 becomes the total.
test.each([
  ['garage.jpg', 'weka hii ya clutch kwenye T 103 DQC pls', { description: 'clutch · Receipt 0418', qty: 1 }],
  [
    'tyre bill.jpg',
    'tairi 2 za T 103 DQC kabla hajaondoka',
    { description: 'tairi 2 kabla hajaondoka · Receipt 10488', qty: 2 },
  ],
  ['zambia.jpg', 'toll ya T 103 DQC, kwa hela yetu ni 27,500', { description: 'toll · Receipt 118842', total: 27_500 }],
])('the cost of a truck on %s has a note, its number of pieces and shillings', async (paper, words, cost) => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver([paper], words);
  expect(message).not.toContain('Sina uhakika');
  expect(talk.session().expenseImport).toMatchObject({ rows: [{ file: cost }] });
});

// The 45,000 on this slip has neither a currency nor a label such as total beside it, so the user
// is asked for the amount instead of being shown a guess.
test('a truck cost whose amount is unsure waits for it', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['unsure.jpg'], 'pancha ya T 103 DQC');
  expect(message).toContain('Andika kiasi kilicholipwa');
  expect((await talk.says('kiasi 45000')).message).toMatch(/T 103 DQC · Tyres · TZS 45,000/);
});

// The first message only picks the kind of record, and the second supplies the names. The note
// typed before both must reach the final summary, so it can't be lost when the batch turns into a
// draft.
test.each([
  ['monthly', 'T 103 DQC Insurance', /Jina: Insurance\n[\s\S]*Maelezo: posho\n/],
  ['Cash withdraw', 'Fuel float TZS', /Maelezo: posho\nRejea: 111222333, 444555666/],
  ['transfer', 'kutoka QIM kwenda Gurudumu', /^Balance transfer[\s\S]*Maelezo: posho\n/m],
  ['expense', 'Esther Swai kutoka supplier QIM', /Truck owner: Esther Swai\n[\s\S]*Maelezo: posho\n/],
])('"%s" chooses what slips were for and names nobody, and their note is kept', async (choice, names, summary) => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['a.jpg', 'b.jpg']);
  await talk.says('maelezo posho');
  expect((await talk.says(choice)).message).toMatch(/^Sawa — /);
  expect((await talk.says(names)).message).toMatch(summary);
});

test('a truck cost is that of the truck on its slip', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.handsOver(['garage.jpg'])).message).toContain('• Lori: T 103 DQC');
  await talk.says('monthly expense');
  expect((await talk.says('Clutch')).message).toMatch(/T 103 DQC/);
});

test('shillings of slips never leave an account in dollars, and dollars do', async () => {
  const dollars = startTalk('Accountant');
  await dollars.handsOver(['dollars.jpg']);
  expect((await dollars.says('cash withdraw QIM TRANSPORT dollars')).message).toContain('Kiasi: USD 900\n');
  const talk = startTalk('Accountant');
  await talk.handsOver(['b.jpg'], 'cash withdraw');
  // An amount of 250,000 shillings must not turn into 250,000 dollars, so the draft asks for a new
  // one. Once 90 is typed, a.jpg with its shillings leaves it unchanged.
  expect((await talk.says('QIM TRANSPORT dollars')).message).toMatch(/ni akaunti ya USD, si TZS/);
  expect((await talk.says('90')).message).toContain('Kiasi: USD 90\n');
  expect((await talk.handsOver(['a.jpg'])).message).toContain('Kiasi: USD 90\n');
});

// These doubts warn but don't block: the summary still asks for a yes. With several days the
// latest one is used, here 2026-03-06, and dayless.jpg is named as having none.
test.each([
  [
    'a bill, also once its amount is given',
    ['bill.jpg'],
    ['kiasi 120000', 'cash withdraw fuel float'],
    /haithibitishi malipo/,
  ],
  ['a slip for somebody else', ['escort.jpg'], [TO_TYRES], /escort\.jpg: mpokeaji ni ULINZI ESCORT, si Guru/],
  [
    'another currency',
    ['kenya.jpg'],
    ['kiasi 7500', 'cash withdraw fuel float', '7500'],
    /inasema KES 7,500, hapa .* TZS/,
  ],
  [
    'no day, where its amount was typed',
    ['blank.jpg'],
    ['kiasi 145000', 'cash withdraw fuel float'],
    /nimeweka ya leo/,
  ],
  [
    'several days, which become one',
    ['a.jpg', 'b.jpg', 'dayless.jpg'],
    ['cash withdraw fuel float'],
    /\(2026-03-04, 2026-03-06\)\. dayless\.jpg haina tarehe .* moja ya 2026-03-06/,
  ],
  ['another amount', ['tyres.jpg'], ['topup gurudumu 570000 kutoka fuel float'], /Slip inasema TZS 750,000/],
])('the summary tells what is unsure of its slips: %s', async (_, [first = '', ...others], said, doubt) => {
  const talk = startTalk('Accountant');
  await talk.handsOver([first, ...others]);
  for (const words of said) await talk.says(words);
  // This word neither confirms nor cancels, so the reply is the current summary with its warnings
  // and nothing is booked.
  const { message } = await talk.says('subiri');
  expect(message).toMatch(doubt);
  expect(message).toMatch(/Thibitisha\? Jibu ndio/);
});

test('an order takes the day and the number of its slip, which is booked a second time only knowingly', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['tyres.jpg']);
  const first = await talk.says(TO_TYRES);
  expect(first.message).toMatch(/Kiasi: TZS 750,000\nTarehe: 2026-10-11\nMaelezo: .*ref 7770001112/);
  expect(first.message).not.toContain('⚠️');
  await talk.says('ndio');
  // The reference was booked by the yes above, so the same slip now brings a warning. The draft is
  // still made, and has to be cancelled before the toll slips can start one of their own.
  expect((await talk.handsOver(['tyres.jpg'], TO_TYRES)).message).toMatch(/7770001112 imerekodiwa tayari/);
  await talk.says('ghairi');
  // Short references aren't unique, so date and amount are compared, too.
  const toll = () => talk.handsOver(['toll.jpg'], 'cash withdraw fuel float');
  expect((await toll()).message).not.toContain('imerekodiwa tayari');
  await talk.says('ndio');
  expect((await toll()).message).toMatch(/1147 imerekodiwa tayari/);
});

// Order first or slip first, the result is 750,000. Adding the slip to an order that already
// states its amount would give 1,500,000.
test.each([
  [
    'of an order that has its amount',
    ['topup gurudumu 750000 kutoka fuel float', ''],
    /Tyres\nKiasi: TZS 750,000\nTarehe: 2026-10-11/,
  ],
  [
    'that an order in any words is for',
    ['', 'toa fuel float'],
    /withdraw:\n.*Fuel float\nKiasi: TZS 750,000\nTarehe: 2026-10-11/,
  ],
])('a slip counts once: one %s', async (_, [before = '', after = ''], summary) => {
  const talk = startTalk('Accountant');
  if (before) await talk.says(before);
  const handed = await talk.handsOver(['tyres.jpg']);
  expect((after ? await talk.says(after) : handed).message).toMatch(summary);
});

// Here the typed 250,000 differs from the slip's 750,000, so the two are added to 1,000,000.
// Typing 250,000 again after the slip sets the whole amount, and the summary then mentions what
// the slip says.
test('an amount that was typed before the slip came is not what the slip says', async () => {
  const talk = startTalk('Accountant');
  await talk.says('topup gurudumu 250000 kutoka fuel float');
  expect((await talk.handsOver(['tyres.jpg'])).message).toContain('Kiasi: TZS 1,000,000\n');
  expect((await talk.says('kiasi 250000')).message).toContain('Slip inasema TZS 750,000.');
});

// The typed 85,000 matches escort.jpg alone, so that slip supplies the day and the note. The other
// slip leaves the draft, and the user is told to upload it again.
test('of two slips, an order may mean the one of its amount', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['tyres.jpg', 'escort.jpg']);
  const { message } = await talk.says('topup ulinzi 85000 kutoka fuel float');
  expect(message).toMatch(/pakia tena: tyres\.jpg\.[\s\S]*TZS 85,000\nTarehe: 2026-10-12\nMaelezo: escort\.jpg.*\n\n/);
});

test('what a bank took for a payment is named once that is booked, and booked by a tap', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['with fee.jpg'], 'top up Nuru Isaka');
  // The yes books the 700,000, and its reply offers the bank's fee as a suggestion. Sending that
  // opens a second draft, which needs a yes of its own; the fee is never added to the topup.
  const { suggestions = [] } = await talk.says('ndio');
  await talk.says(suggestions[0] ?? '');
  await talk.says('ndio');
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { amount: 700_000 },
    { amount: 2360, date: '2026-10-19', notes: 'makato ya benki' },
  ]);
});

test('slips for two suppliers are a topup for each, and never one for the first', async () => {
  const talk = startTalk('Accountant');
  const { message, suggestions = [] } = await talk.handsOver(['nuru tunduma.jpg', 'nuru isaka.jpg'], 'topup');
  expect(message).toMatch(/wapokeaji tofauti/);
  // Suggestions follow the order of the slips, so the second one is Isaka. Its topup holds
  // 3,500,000, not the 5,500,000 of both slips together.
  await talk.says(suggestions[1] ?? '');
  expect((await talk.says('fuel float')).message).toMatch(/Nuru Petroleum Isaka\nKiasi: TZS 3,500,000\n/);
});

// The day comes before the month, so 4/10/26 is 4 October. The new balance in the message is the
// larger figure but must not be taken as the amount.
test('a message that is pasted is a slip', async () => {
  const talk = startTalk('Accountant');
  await talk.says('AB12CD34EF Confirmed. Tsh60,000 sent to JUMA ALLY on 4/10/26. New balance is Tsh1,204,350.');
  expect((await talk.says('cash withdraw fuel float')).message).toMatch(
    /TZS 60,000\nTarehe: 2026-10-04[\s\S]*AB12CD34EF/,
  );
});

test('what the user says beside the slips is what they are for', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['a.jpg', 'b.jpg'], ROUTE);
  expect(message).toMatch(/Kwenda: Gurudumu Tyres\nKiasi: TZS 400,000\n/);
});

// The refused route leaves both slips in the session. Only the cancellation sets the draft to
// null.
test('slips wait on when their user may not record it, and end with a no', async () => {
  const talk = startTalk('Viewer');
  await talk.handsOver(['a.jpg', 'b.jpg']);
  await talk.says(ROUTE);
  expect(talk.session().slipBatchDraft?.items).toHaveLength(2);
  expect((await talk.says('ghairi')).message).toBe('Slip batch imeghairiwa.');
  expect(talk.session().slipBatchDraft).toBeNull();
});

// Both cases keep the slip, so a typed amount can still complete it. Only the sentence differs: no
// text was found, or reading isn't possible at the moment.
test.each([
  [true, 'Sikupata maandishi kwenye picha'],
  [false, 'Kwa sasa siwezi kusoma maandishi kwenye picha'],
])('a picture without text is a slip all the same, reader there: %s', async (isThere, sentence) => {
  setReaderAvailable(isThere);
  const talk = startTalk('Accountant');
  expect((await talk.handsOver(['blank.jpg'])).message).toContain(sentence);
  expect((await talk.says('kiasi 500000')).message).toContain('Jumla: TZS 500,000');
});
