/*
 * Plays whole conversations with the assistant about a list of costs: each test starts its own
 * talk, hands over a small CSV as a File, says something in Swahili or English and matches the
 * reply. The order matters, since what is said applies to the list that is open at that moment.
 * Where a line needs a trip, its day and truck come from the closed routes of the talk's records,
 * so they follow those records. Totals are matched as printed, with their thousands separators.
 */
import { startTalk } from '../../../../test/talk';

// Fake timers stay on for the whole file, so anything that waits on a real timeout would hang
// unless the clock is advanced.
beforeAll(() => jest.useFakeTimers());

test('truck, money, rate and account of a whole list are told in one breath, and a till that was just asked about is "there"', async () => {
  const talk = startTalk('Accountant');
  const [{ start_date, truck_registration_number: truck } = { start_date: '', truck_registration_number: '' }] =
    talk.side.records.routes.filter(({ status }) => status === 'closed');
  const handOver = async () => {
    const rows = ['Date,Item,Amount', `${start_date},Toll,150`, `${start_date},Parking,50`];
    await talk.handsOver([new File([rows.join('\n')], 'road.csv')], '', 'expense');
  };
  await handOver();
  const { message } = await talk.says(
    `matumizi ya ${truck} zambia, ni kwacha, piga rate 110. imetoka petty cash tunduma`,
  );
  // At 110 the two lines of 150 and 50 kwacha make 200 × 110 = 22,000, and the toll alone 150 ×
  // 110 = 16,500.
  expect(message).toMatch(/kutoka Petty cash Tunduma: TZS 22,000[\s\S]*TZS 16,500 \(ZMW 150\)/);
  await talk.says('ghairi');
  await talk.says('ghairi');
  await handOver();
  // The till is asked about while the list is open. The next message says only "humo", so the name
  // in its reply can only come from this question.
  await talk.says('petty cash dar ina shilingi ngapi?');
  expect((await talk.says(`${truck}, zitoke humo`)).message).toContain('Petty cash Dar es Salaam');
});

test.each([
  ['hizi zilizoidhinishwa tu, petty cash dar', /kuchapishwa: 1 [\s\S]*haitachapishwa: 2\./],
  ['only the confirmed ones, petty cash dar', /Ulisema "only the confirmed ones", na sikuelewa/],
])('"%s" books no line that it may not mean', async (words, told) => {
  const talk = startTalk('Accountant');
  const [trip] = talk.side.records.routes.filter(({ status }) => status === 'closed');
  const cost = `${trip?.start_date},${trip?.truck_registration_number}`;
  const rows = ['Date,Truck,Item,Amount,Status', `${cost},Toll,25000,approved`, `${cost},Parking,15000,pending`];
  await talk.handsOver([new File([rows.join('\n')], 'requests.csv')], '', 'expense');
  expect((await talk.says(words)).message).toMatch(told);
  await talk.says('ndio');
  // Checked after the "ndio", because the reply alone doesn't show what was booked. The whole body
  // is searched, wherever the amount stands in it.
  expect(talk.side.bookings.filter(({ body }) => JSON.stringify(body).includes('15000'))).toEqual([]);
});

// Five plates for 30,000 are 6,000 each, so four make 24,000. Were "tu" taken as a limit on the
// list, the second line would lose its 18,000.
test('how much somebody got only is no limit to his line', async () => {
  const talk = startTalk('Accountant');
  const [one, two] = talk.side.records.routes.filter(({ status }) => status === 'closed');
  const rows = [
    'Date,Driver,Truck,Plates,Amount',
    `${one?.start_date},Frank Mbilinyi,${one?.truck_registration_number},5,30000`,
    `${two?.start_date},Salum Kapinga,${two?.truck_registration_number},3,18000`,
  ];
  await talk.handsOver([new File([rows.join('\n')], 'canteen.csv')], '', 'expense');
  const { message } = await talk.says('Frank Mbilinyi alikula sahani 4 tu, kwa hiyo 24,000');
  expect(message).toMatch(/ 1\. .*TZS 24,000[\s\S]* 2\. .*TZS 18,000/);
});

test('the town of a station, said of its own list, is no till that has paid it', async () => {
  const talk = startTalk('Accountant');
  const rows = [
    'NURU PETROLEUM TUNDUMA',
    'Date,Truck,Qty,Amount',
    '26/12/2026,T 381 DZB,200,618000',
    '27/12/2026,T 202 DMW,250,772500',
  ];
  await talk.handsOver([new File([rows.join('\n')], 'nuru tunduma.csv')], '', 'supplier_statement');
  const left = await talk.says('T 202 DMW iondoe, haikupita Tunduma');
  expect(left.message).toMatch(/deni: TZS 618,000[\s\S]*haitachapishwa: 2\./);
  // Tunduma stands in the heading of this list, so here it must lead to the balance with the
  // supplier and not to the petty cash of that town.
  const { message } = await talk.says('diesel za card Tunduma. zitoke kwenye balance yetu');
  expect(message).toContain('kutoka salio letu kwa Nuru Petroleum Tunduma');
});

test.each([
  [
    'zote isipokuwa posho zimetoka petty cash dar, posho petty cash tunduma',
    /Dar es Salaam: TZS 45,000 [\s\S]*Tunduma: TZS 60,000 /,
  ],
  ['weka zote isipokuwa posho kutoka petty cash dar', /Dar es Salaam: TZS 45,000 [\s\S]*haitachapishwa: 3\./],
  ['tumelipa posho tu, petty cash dar. zingine deni', /deni: TZS 45,000 [\s\S]*Dar es Salaam: TZS 60,000 /],
  ['wametuma list yao, weka zinazokosekana tu. ni deni bado', /kuchapishwa: 3 [\s\S]*deni: TZS 105,000 /],
  ['petty cash dar isipokuwa posho', /Dar es Salaam: TZS 45,000 [\s\S]*Mstari 3: imelipwa kutoka akaunti gani/],
])('"%s" sorts its lines', async (words, told) => {
  const talk = startTalk('Accountant');
  const [trip] = talk.side.records.routes.filter(({ status }) => status === 'closed');
  const cost = `${trip?.start_date},${trip?.truck_registration_number}`;
  const rows = ['Date,Truck,Item,Amount', `${cost},Toll,25000`, `${cost},Parking,20000`, `${cost},Posho,60000`];
  await talk.handsOver([new File([rows.join('\n')], 'road.csv')], '', 'expense');
  expect((await talk.says(words)).message).toMatch(told);
});

// The 14th is also the day of the first line. Read as naming that line, it would give 25,000
// instead of 25,000 + 10,000 = 35,000 over both.
test('a week is called by its first day, and none of its lines', async () => {
  const talk = startTalk('Accountant');
  const rows = ['14/12/2026,T 790 DAW,Pancha,25000', '17/12/2026,T 793 DJN,Parking,10000'];
  await talk.handsOver([new File([['Tarehe,Gari,Maelezo,Kiasi', ...rows].join('\n')], 'wiki.csv')], '', 'expense');
  const { message } = await talk.says('matumizi ya wiki ya tar 14, petty cash Dar');
  expect(message).toContain('Petty cash Dar es Salaam: TZS 35,000 · mistari 2');
});
