import { answerRequests } from '../../../test/platform/httpTransport';
import { pictures } from '../../../test/platform/textRecognition';
import { createSharedFileDesk } from './sharedFileDesk';
import { confirmVehicle, coverCombined, withTypedPlate, withVehicle } from './vehicleMatch';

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
  expect(withVehicle(read, VEHICLES)).toMatchObject({
    truckPlate: 'T 100 AAA',
    matchedTruckId: 't1',
    suggestionExact: true,
    ocrReading: 'T100AAA',
  });
  const typed = withVehicle(withTypedPlate(withVehicle(read, VEHICLES), 'truckPlate', 'T200BBB'), VEHICLES);
  expect(typed).toMatchObject({ truckPlate: 'T200BBB', suggestedPlate: 'T 200 BBB', suggestionExact: false });
  expect(typed.matchedTruckId).toBeUndefined();
  expect(confirmVehicle(typed)).toMatchObject({ truckPlate: 'T 200 BBB', matchedTruckId: 't2', ocrReading: 'T100AAA' });
});

it('adds up cards only when each total is known, in one currency', () => {
  const card = (totalAmount: string, currency = 'TZS') => ({ ...LICENCE, totalAmount, currency });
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
  desk.chooseKind('personal_expense');
  desk.change('', (intake) => ({ ...intake, amount: '65,000' }));
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(desk.store.getState()).toMatchObject({
    isReading: false,
    papers: [{ intake: { kind: 'personal_expense', amount: '65,000', date: '2026-12-20' } }],
  });
});
