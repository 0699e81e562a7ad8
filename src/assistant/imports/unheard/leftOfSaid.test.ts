import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/** What is booked of a driver's list below a remark, as amounts. */
async function bookedBelow(words: string): Promise<readonly number[]> {
  const talk = startTalk();
  const [route, other] = talk.side.records.routes.filter(({ status }) => status !== 'closed');
  if (!route || !other) throw new Error('Too few trips are under way.');
  const { truck_registration_number: truck, start_date: day } = route;
  const rows = [
    ['Date', 'Truck', 'Details', 'Amount'],
    [day, truck, 'parking', 15_300],
    [day, truck, 'fundi waya taa', 45_300],
    [day, truck, 'vocha', 5300],
    [other.start_date, other.truck_registration_number, 'diesel 100 L', 310_300],
  ];
  const file = new File([rows.map((row) => row.join(',')).join('\n')], 'matumizi.csv');
  await talk.handsOver([file], 'petty cash Tunduma', 'expense');
  const before = new Set(talk.side.records.expenses.map(({ id }) => id));
  for (const said of [words, 'post zote', 'ndio']) await talk.says(said);
  const booked = talk.side.records.expenses.filter(({ id }) => !before.has(id));
  return booked.map(({ total_amount }) => total_amount).sort((one, other) => one - other);
}

const [PARKING, REPAIR, DIESEL] = [15_300, 45_300, 310_300];

test.each([
  ['fundi na vocha ziwe mstari mmoja', [PARKING, 50_600, DIESEL]],
  ['mstari 2 na 3 ziwe mstari mmoja wa parking', [PARKING, 50_600, DIESEL]],
  ['parking + vocha = driver allowance, one line', [20_600, REPAIR, DIESEL]],
  // These are of two trucks.
  ['parking na diesel ziwe mstari mmoja', [REPAIR]],
  // Only its own line waits for what isn't understood.
  ['fundi tumempa nusu, iliyobaki bado', [PARKING, DIESEL]],
  ['fundi alikuwa wa Iringa Roadside Garage, nusu', [PARKING, DIESEL]],
  ['parking ni ya T 999 ZZZ, iwe 16,300', [REPAIR, DIESEL]],
  // Nobody knows which one shall be left out.
  ['hiyo iache, sijaridhika nayo', []],
])('below "%s", these are booked: %s', async (words, booked) => {
  expect(await bookedBelow(words)).toEqual(booked);
});
