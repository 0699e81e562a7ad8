/*
 * Checks how a shared picture becomes documents that the user can correct. Some tests call the
 * vehicle functions directly with small intakes. The others store text under a picture's uri,
 * create a view model and look at its store. Creating the view model starts the reading and gives
 * no promise to await, so pictures and request answers must be set up first, and these tests wait
 * 20 ms before they look at the result.
 */
import type { DocumentKind } from '@/records/documents/documentIntake';
import { answerRequests } from '../../../test/platform/httpTransport';
import { pictures } from '../../../test/platform/textRecognition';

import { createSharedFileViewModel } from './sharedFileViewModel';
import { confirmVehicle, coverCombined, withSuggestedVehicle, withTypedPlate } from './vehicleMatch';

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
  // No ocrReading exists yet, so the exact match t1 may replace the plate, and the raw text moves
  // to ocrReading.
  expect(withSuggestedVehicle(read, VEHICLES)).toMatchObject({
    truckPlate: 'T 100 AAA',
    matchedTruckId: 't1',
    suggestionExact: true,
    ocrReading: 'T100AAA',
  });
  // The inner call sets ocrReading to T100AAA and withTypedPlate keeps it. Because of that earlier
  // reading, the outer call only suggests t2 and sets no matchedTruckId.
  const typed = withSuggestedVehicle(
    withTypedPlate(withSuggestedVehicle(read, VEHICLES), 'truckPlate', 'T200BBB'),
    VEHICLES,
  );
  expect(typed).toMatchObject({ truckPlate: 'T200BBB', suggestedPlate: 'T 200 BBB', suggestionExact: false });
  expect(typed.matchedTruckId).toBeUndefined();
  expect(confirmVehicle(typed)).toMatchObject({ truckPlate: 'T 200 BBB', matchedTruckId: 't2', ocrReading: 'T100AAA' });
});

it('adds up cards only when each total is known, in one currency', () => {
  const card = (totalAmount: string, currency = 'TZS') => ({ ...LICENCE, totalAmount, currency });
  // 150,000 + 27,000.50 gives 177,000.5. A blank total becomes NaN, which fails the check for a
  // sum above zero. Two currencies or a single card also give undefined.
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
  const viewModel = createSharedFileViewModel('token', { name: 'slip.jpg', uri: 'slip' });
  viewModel.chooseKind('personal_expense');
  // The blank document has the key ''. The file is still being read, so the amount is remembered
  // and later replaces the 70,000 from the slip, while the date comes from the slip.
  viewModel.change('', (intake) => ({ ...intake, amount: '65,000' }));
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(viewModel.store.getState()).toMatchObject({
    isReading: false,
    papers: [{ intake: { kind: 'personal_expense', amount: '65,000', date: '2026-12-20' } }],
  });
});

it('loses nothing with a wrong type', async () => {
  answerRequests(() => ({ data: { success: true, data: [] } }));
  const card = (plate: string) => `COMESA YELLOW CARD\nRegistration No: ${plate}\nPremium 150,000`;
  pictures.set('cover', 'MOTOR COVER NOTE\nTruck: T 103 DQC\nTrailer: T 880 DAB\nPremium TZS 850,000');
  pictures.set('cards', `${card('T 100 AAA')}\n${card('T 200 BBB')}`);
  const shows = async (uri: string, ...kinds: readonly DocumentKind[]) => {
    const viewModel = createSharedFileViewModel('token', { name: uri, uri });
    await new Promise((resolve) => setTimeout(resolve, 20));
    for (const kind of kinds) viewModel.chooseKind(kind);
    return viewModel.store
      .getState()
      .papers.map(({ intake }) => [intake.truckPlate, intake.trailerPlate, intake.premium].join(' '));
  };
  expect(await shows('cover', 'trailer_document')).toEqual([' T880DAB 850000']);
  // Both plates were read, so no change of type overwrites them in known, and the truck plate
  // comes back after two other types.
  expect(await shows('cover', 'trailer_document', 'invoice', 'truck_document')).toEqual(['T103DQC  850000']);
  expect(await shows('cards', 'invoice')).toEqual(['  ']);
  // The invoice puts both cards aside and shows one blank document, hence the two spaces above. A
  // vehicle type then brings the cards back with their plates and premiums.
  expect(await shows('cards', 'invoice', 'truck_insurance')).toEqual(['T100AAA  150000', 'T200BBB  150000']);
});

it('takes the first of two slips on one picture, and tells of the second', async () => {
  answerRequests(() => ({ data: { success: true, data: [] } }));
  const slip = (amount: string, number: string) =>
    `PAYMENT SLIP\nAmount: TZS ${amount}\nDate: 20/12/2026\nRef No: ${number}`;
  pictures.set('two', `${slip('70,000', '7788112')}\n${slip('90,000', '7788299')}`);
  const viewModel = createSharedFileViewModel('token', { name: 'two.jpg', uri: 'two' });
  await new Promise((resolve) => setTimeout(resolve, 20));
  // The second slip differs from the first, so it counts as a further payment and not as another
  // copy. Its facts go into the note.
  expect(viewModel.store.getState().papers).toMatchObject([
    { intake: { amount: '70000', amountNote: expect.stringContaining('TZS 90,000 · 2026-12-20 · ref 7788299') } },
  ]);
});

it.each([
  [
    'a payment that was taken back',
    'DJJ1T60PLM Confirmed. Tsh180,000 sent to IRINGA GARAGE on 19/10/26 at 12:02.\nDJJ4R09XWB Confirmed. Transaction DJJ1T60PLM of Tsh180,000 has been reversed on 19/10/26 at 12:40.',
    /payment failed/,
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
  const viewModel = createSharedFileViewModel('token', { name, uri: name });
  await new Promise((resolve) => setTimeout(resolve, 20));
  const [paper] = viewModel.store.getState().papers;
  expect(paper?.intake.amountNote).toMatch(note);
  // A reversal and the payment it cancels must not look like two payments to record.
  expect(paper?.intake.amountNote).not.toContain('another slip');
});
