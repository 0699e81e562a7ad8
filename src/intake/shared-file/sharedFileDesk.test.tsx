/*
 * Tests the matching of vehicles and the combined total as plain functions, then the desk that
 * reads a shared picture into documents. The desk starts to read when it is created, so the
 * answers to its requests and the text of the picture have to be set before. After a pause for the
 * reading, the tests look at the papers in the store. Most of what a user must be told about a
 * paper is checked through its `amountNote`.
 */
import type { DocumentKind } from '@/records/documents/documentIntake';
import { answerRequests } from '../../../test/platform/httpTransport';
import { pictures } from '../../../test/platform/textRecognition';

import { createSharedFileDesk } from './sharedFileDesk';
import { confirmVehicle, coverCombined, withTypedPlate, withVehicle } from './vehicleMatch';

/**
 * The plates are written with spaces here and without them in the tests, which shows whose
 * spelling a document ends up with.
 */
const VEHICLES = {
  trucks: [
    { id: 't1', plate: 'T 100 AAA' },
    { id: 't2', plate: 'T 200 BBB' },
  ],
  trailers: [{ id: 'r1', plate: 'T 300 CCC' }],
};
const LICENCE = { kind: 'truck_licence', confident: true, label: 'Road licence' } as const;

it('takes the spelling of a vehicle that was read, and asks about one that was typed', () => {
  const read = { ...LICENCE, truckPlate: 'T100AAA' };
  // A plate that was read and differs only in its spaces counts as exact. The document takes the
  // spelling and the id of the vehicle, and `ocrReading` keeps what stood on the paper.
  expect(withVehicle(read, VEHICLES)).toMatchObject({
    truckPlate: 'T 100 AAA',
    matchedTruckId: 't1',
    suggestionExact: true,
    ocrReading: 'T100AAA',
  });
  // Matches the plate that was read, types another one over it, and matches again. The second
  // match starts from an intake that already belongs to t1.
  const typed = withVehicle(withTypedPlate(withVehicle(read, VEHICLES), 'truckPlate', 'T200BBB'), VEHICLES);
  expect(typed).toMatchObject({ truckPlate: 'T200BBB', suggestedPlate: 'T 200 BBB', suggestionExact: false });
  // The id of the first vehicle has to go with its plate. Otherwise the document would show
  // T200BBB and still be recorded for t1.
  expect(typed.matchedTruckId).toBeUndefined();
  // Only the confirmation brings the spelling and the id of t2. The reading stays the one from the
  // paper, not the one that was typed.
  expect(confirmVehicle(typed)).toMatchObject({ truckPlate: 'T 200 BBB', matchedTruckId: 't2', ocrReading: 'T100AAA' });
});

it('adds up cards only when each total is known, in one currency', () => {
  const card = (totalAmount: string, currency = 'TZS') => ({ ...LICENCE, totalAmount, currency });
  // The rows stand for 150,000 + 27,000.50 = 177,000.5, a missing total, two currencies, and a
  // single card, which has nothing to be added to. `map` also passes an index and the array, so
  // `coverCombined` must not get a second parameter with another meaning.
  expect(
    [
      [card('150,000'), card('27000.50')],
      [card('150,000'), card('')],
      [card('150'), card('20', 'USD')],
      [card('150')],
    ].map(coverCombined),
  ).toEqual(['TZS 177,000.5', undefined, undefined, undefined]);
});

it('keeps what was chosen and typed while the file was read', async () => {
  answerRequests(() => ({ data: { success: true, data: [] } }));
  pictures.set('slip', 'PAYMENT SLIP\nAmount: TZS 70,000\nDate: 20/12/2026\nNarration: Diesel');
  const desk = createSharedFileDesk('token', { name: 'slip.jpg', uri: 'slip' });
  // This and the next edit run before anything is awaited, so the reading can't have finished yet.
  desk.chooseKind('personal_expense');
  // While the file is being read, there is already a paper to fill in, and its key is empty.
  desk.change('', (intake) => ({ ...intake, amount: '65,000' }));
  await new Promise((resolve) => setTimeout(resolve, 20));
  // The typed 65,000 wins over the 70,000 on the slip. The date wasn't touched, so it is filled in
  // from the slip, as 2026-12-20.
  expect(desk.store.getState()).toMatchObject({
    isReading: false,
    papers: [{ intake: { kind: 'personal_expense', amount: '65,000', date: '2026-12-20' } }],
  });
});

it('loses nothing with a wrong type', async () => {
  answerRequests(() => ({ data: { success: true, data: [] } }));
  const card = (plate: string) => `COMESA YELLOW CARD\nRegistration No: ${plate}\nPremium 150,000`;
  pictures.set('cover', 'MOTOR COVER NOTE\nTruck: T 103 DQC\nTrailer: T 880 DAB\nPremium TZS 850,000');
  pictures.set('cards', `${card('T 100 AAA')}\n${card('T 200 BBB')}`);
  // Reads a picture, chooses the kinds one after the other, and gives truck plate, trailer plate
  // and premium for each paper. A missing detail leaves its place empty, so a leading space means
  // that there is no truck plate.
  const shows = async (uri: string, ...kinds: readonly DocumentKind[]) => {
    const desk = createSharedFileDesk('token', { name: uri, uri });
    await new Promise((resolve) => setTimeout(resolve, 20));
    for (const kind of kinds) desk.chooseKind(kind);
    return desk.store
      .getState()
      .papers.map(({ intake }) => [intake.truckPlate, intake.trailerPlate, intake.premium].join(' '));
  };
  expect(await shows('cover', 'trailer_document')).toEqual([' T880DAB 850000']);
  // The truck plate comes back after two types that don't show it, so the desk has to keep what it
  // read and not only what the present type uses.
  expect(await shows('cover', 'trailer_document', 'invoice', 'truck_document')).toEqual(['T103DQC  850000']);
  // As an invoice, the two cards become one paper with none of the three details, which leaves
  // just the two spaces between them.
  expect(await shows('cards', 'invoice')).toEqual(['  ']);
  // With a vehicle type again, the file is split into its two cards, each with its own plate and
  // premium.
  expect(await shows('cards', 'invoice', 'truck_insurance')).toEqual(['T100AAA  150000', 'T200BBB  150000']);
});

it('takes the first of two slips on one picture, and tells of the second', async () => {
  answerRequests(() => ({ data: { success: true, data: [] } }));
  const slip = (amount: string, number: string) =>
    `PAYMENT SLIP\nAmount: TZS ${amount}\nDate: 20/12/2026\nRef No: ${number}`;
  pictures.set('two', `${slip('70,000', '7788112')}\n${slip('90,000', '7788299')}`);
  const desk = createSharedFileDesk('token', { name: 'two.jpg', uri: 'two' });
  await new Promise((resolve) => setTimeout(resolve, 20));
  // There is one paper and not two. The second slip appears only in the note, with its amount, day
  // and number, so that the user can tell it apart.
  expect(desk.store.getState().papers).toMatchObject([
    { intake: { amount: '70000', amountNote: expect.stringContaining('TZS 90,000 · 2026-12-20 · ref 7788299') } },
  ]);
});

it('knows two copies of one deposit, also where one has lost its number', async () => {
  answerRequests(() => ({ data: { success: true, data: [] } }));
  // The copies agree in bank, date, account, payer and amount. Only the holder, the invoice and
  // the end vary, so each check depends on one of these.
  const copy = (holder: string, invoice: string, end: string) =>
    `KILIMO BANK ${holder} COPY\nDate: 20/12/2026\nAccount: 06619236980\nPaid in by: NYOTA FERTILISERS\nFor: ${invoice}\nAmount: TZS 420,000${end}`;
  const noteOn = async (...copies: readonly string[]) => {
    pictures.set('copies', copies.join('\f'));
    const desk = createSharedFileDesk('token', { name: 'copies.jpg', uri: 'copies' });
    await new Promise((resolve) => setTimeout(resolve, 20));
    return desk.store.getState().papers[0]?.intake.amountNote;
  };
  const first = copy('CUSTOMER', 'HL-0382', '\nRef No: 7788112');
  // A missing number alone doesn't make another deposit, as long as the invoice is the same.
  expect(await noteOn(first, copy('BANK', 'HL-0382', ''))).not.toContain('Another slip');
  // Here the invoice differs, which is enough for another deposit although amount and day agree.
  expect(await noteOn(first, copy('CUSTOMER', 'HL-0371', ''))).toContain('Another slip');
  // A photo has spoiled a digit of its number.
  const second = copy('BANK', 'HL-0382', '\nRef No: 7788912\n13:46');
  // The numbers 7788112 and 7788912 differ in one digit. The same time, 13:46, makes them one
  // deposit, while 13:52 against 13:46 in the next check makes them two.
  expect(await noteOn(`${first}\n13:46`, second)).not.toContain('Another slip');
  expect(await noteOn(`${first}\n13:52`, second)).toContain('Another slip');
});

it.each([
  [
    'a payment that was taken back',
    'DJJ1T60PLM Confirmed. Tsh180,000 sent to IRINGA GARAGE on 19/10/26 at 12:02.\nDJJ4R09XWB Confirmed. Transaction DJJ1T60PLM of Tsh180,000 has been reversed on 19/10/26 at 12:40.',
    /payment failed/,
  ],
  [
    'a list',
    'NURU PETROLEUM\nCard sales\n17/10 T 381 DZB 618,000\n18/10 T 202 DMW 772,500\n19/10 T 103 DQC 557,100\nTOTAL 1,947,600',
    /no single payment/,
  ],
  ['goods', 'DELIVERY NOTE\nDate 19/10/2026\nTruck T 537 DPK\n600 bags', /about goods/],
  [
    'a deposit',
    'CASH DEPOSIT SLIP\nNMB BANK\nA/C 06619236980\nAmount TZS 90,000\nDate 19/10/2026',
    /customer’s invoice/,
  ],
])('tells what no form here is for: %s', async (name, text, note) => {
  answerRequests(() => ({ data: { success: true, data: [] } }));
  pictures.set(name, text);
  const desk = createSharedFileDesk('token', { name, uri: name });
  await new Promise((resolve) => setTimeout(resolve, 20));
  const [paper] = desk.store.getState().papers;
  expect(paper?.intake.amountNote).toMatch(note);
  // Several of these texts hold more than one amount or message. The reversal, for one, names
  // 180,000 twice and must not be taken for two slips.
  expect(paper?.intake.amountNote).not.toContain('Another slip');
});

it('sends what a customer has paid into an own account to the invoice, and says what a part payment was for', async () => {
  // Two kinds of own account: one in the company's name, which customers pay into, and a float,
  // which the company fills itself.
  const accounts = [
    { account_name: 'HARBO LOGISTICS operations', account_number: '06619236980' },
    { account_name: 'Fuel float', account_number: '08206021411' },
  ];
  answerRequests(({ url }) => ({ data: { success: true, data: url.includes('bank-accounts') ? accounts : [] } }));
  const readAs = async (text: string) => {
    pictures.set('paper', text);
    const desk = createSharedFileDesk('token', { name: 'paper.jpg', uri: 'paper' });
    const pause = () => new Promise((resolve) => setTimeout(resolve, 500));
    // Waits at least once and then until the reading has ended, since a fixed pause could be too
    // short.
    do await pause();
    while (desk.store.getState().isReading);
    // The company's accounts come behind the paper.
    await pause();
    return desk.store.getState().papers[0]?.intake;
  };
  // Both papers print the same account number, so only the names of payer and receiver can tell
  // which way the money went.
  const sent = (from: string, to: string) =>
    `PAYMENT SENT\nTZS 420,000\nFrom: ${from}\nTo: ${to}\nAccount 06619236980\nDate 20/12/2026`;
  expect(await readAs(sent('NYOTA FERTILISERS', 'HARBO LOGISTICS'))).toMatchObject({ kind: 'transaction_receipt' });
  // The company is the payer here, so this stays a payment of its own although the number of its
  // account is printed.
  expect(await readAs(sent('HARBO LOGISTICS', 'NURU PETROLEUM'))).toMatchObject({ kind: 'balance_transfer' });
  const ofWallet = 'Payment successful\nTSh 420,000\nto NURU PETROLEUM ISAKA\nTill number 5582107\nTransaction ID';
  expect(await readAs(`${ofWallet}\nPaid from 0769***530\n20/12/2026`)).toMatchObject({ kind: 'balance_transfer' });
  // The screen of the company's own account: its holder comes first, and the customer is named
  // only as the sender.
  const screen = 'HARBO LOGISTICS operations\n06619236980\n+ 420,000.00\nTZS - Money in\nSender\nNYOTA FERTILISERS';
  expect(await readAs(`${screen}\n20 Dec 2026`)).toMatchObject({ kind: 'transaction_receipt' });
  // A customer's own paper has no payer but its letterhead, and names the trucks that it has paid for.
  const advice = 'NYOTA FERTILISERS\nREMITTANCE ADVICE\nTo: HARBO LOGISTICS, Dar es Salaam\nTruck T 632 DFU';
  expect(await readAs(`${advice}\nTotal 420,000\nPaid to: A/C 06619236980`)).toMatchObject({
    kind: 'transaction_receipt',
  });
  // "DEBITED" speaks of the customer's account and not of the company's. The company's name and
  // the invoice number in the details make it money that came in.
  const ofTheirBank = 'LAKE TRUST BANK: Acct **7716 has been DEBITED USD 1,500.00 on 30-12-2026 10:41.';
  expect(await readAs(`Good morning, we have paid.\n${ofTheirBank} Details: HARBO LOGISTICS HC-0360`)).toMatchObject({
    ...{ kind: 'transaction_receipt', amount: '1500', amountNote: expect.stringContaining('the customer’s invoice') },
  });
  // Both sides are own accounts, so no customer has paid, and the note has to point to Cash
  // Transfers.
  const moved = await readAs('TRANSFER\n420,000\nFrom Fuel float 08206021411\nTo A/C 06619236980\n20/12/2026');
  expect(moved?.amountNote).toMatch(/own accounts.*Cash Transfers/);
  // Of 385,000, 200,000 was paid and 185,000 is still open. The note must name the full cost,
  // because the amount paid doesn't show it.
  const bill = 'CASH BILL 2207\n20/12/2026\nT 632 DFU\nTOTAL 385,000\nPaid 200,000\nBalance 185,000';
  expect((await readAs(bill))?.amountNote).toContain('All of it costs 385,000.');
});
