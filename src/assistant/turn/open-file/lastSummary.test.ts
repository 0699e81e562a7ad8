/*
 * Checks which messages count as the yes to a summary of fuel lines, and which book nothing. A
 * talk gets a sheet and a first order, which only sums it up; what is said next decides what is
 * booked. The outcome is read back from the expense records as litres, not from the wording of
 * replies.
 */
import { startTalk, type Talk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/**
 * The litres tell the two lines apart in the expectations, so they must stay distinct.
 */
const LITRES = [671, 672];

/** Hands over a sheet of fuel for a trip that is over, and has it summed up. */
async function sumUp(talk: Talk): Promise<void> {
  const trip = talk.side.records.routes.find(({ status }) => status === 'closed');
  const lines = LITRES.map((litres) => [trip?.start_date, trip?.truck_registration_number, litres, 3000].join());
  await talk.handsOver(
    [new File([['DATE,TRUCK,LITRE,RATE', ...lines].join('\n')], 'Diesel, Fuel float.csv')],
    '',
    'expense',
  );
  // This first order brings up the summary and books nothing yet, as the cases that expect an
  // empty list rely on.
  await talk.says('post zote');
}

/**
 * 670 is looked for too, because some cases correct 672 to it. Expenses with other litres are left
 * out, and sorting makes the order of booking irrelevant. The default sort compares text, which
 * suits these figures as all have three digits.
 */
const booked = ({ side }: Talk) =>
  side.records.expenses
    .flatMap(({ item_number: litres }) => ([670, ...LITRES].includes(litres) ? litres : []))
    .toSorted();

test.each([
  ['post zilizobaki', LITRES],
  ['weka zote kwenye gari lake', LITRES],
  ['post za magari kwanza', LITRES],
  // A bare yes is for the reply right above it.
  ['ndio', []],
  ['usipost bado', []],
  ['weka zote kwenye gari hiyo', []],
  // What it leaves out itself is summed up first, unless that is said apart.
  ['ya lita 672 iache, nitauliza. zingine zote post', [671]],
  ['post zote, ila ya lita 672 iache', []],
])('below the answer to a question, "%s" books %j of what was summed up before', async (order, litres) => {
  const talk = startTalk('Accountant');
  await sumUp(talk);
  // The answer to this question now stands between the summary and the order, which is why a bare
  // yes books nothing here.
  await talk.says('petty cash Dar ina kiasi gani?');
  await talk.says(order);
  expect(booked(talk)).toEqual(litres);
});

test.each([
  [['zote'], LITRES],
  [['going for lunch, back in 20 min', 'ok post everything else'], LITRES],
  // All that is new was said with the order.
  [['ya lita 672 ni lita 670 sio 672, post zote'], [670, 671]],
  // That may mean the line alone.
  [['ya lita 672 ni lita 670 sio 672, weka'], []],
  // Nobody has said its new price.
  [['ya lita 672 bei ipunguzwe kidogo, post zote'], []],
])('right below the summary, %j books %j', async (messages, litres) => {
  const talk = startTalk('Accountant');
  await sumUp(talk);
  // Sent one after another, since a later message is heard in the session that the earlier one
  // left.
  for (const message of messages) await talk.says(message);
  expect(booked(talk)).toEqual(litres);
});

test('of what two tills have paid, the lines of one are booked first, and the others wait for their own order', async () => {
  const talk = startTalk('Accountant');
  const trip = talk.side.records.routes.find(({ status }) => status === 'closed');
  // The index pairs 671 with the Dar till and 672 with Tunduma, so [671] after the first order
  // proves that Tunduma's line still waits.
  const paid = ['Petty cash Dar es Salaam', 'Petty cash Tunduma'].map((till, at) =>
    [trip?.start_date, trip?.truck_registration_number, LITRES[at], 1000, till].join(),
  );
  await talk.handsOver(
    [new File([['DATE,TRUCK,LITRE,RATE,PAID FROM', ...paid].join('\n')], 'Diesel.csv')],
    '',
    'expense',
  );
  await talk.says('post zote');
  await talk.says('weka za dar kwanza');
  expect(booked(talk)).toEqual([671]);
  await talk.says('sawa post na za tunduma zilizobaki');
  expect(booked(talk)).toEqual(LITRES);
});

test('while a line waits, the order to book the others is the yes to what was shown of them', async () => {
  const talk = startTalk('Accountant');
  await sumUp(talk);
  // Doubt about 672 holds back that line alone, so the next order books just 671.
  await talk.says('ya lita 672 sina uhakika nayo');
  await talk.says('post zingine');
  expect(booked(talk)).toEqual([671]);
});

test('a file that is handed over again is summed up again before an order books it', async () => {
  const talk = startTalk('Accountant');
  await sumUp(talk);
  // The second round ends in the same order to post. If the first summary still counted, that
  // order would book these identical lines.
  await sumUp(talk);
  expect(booked(talk)).toEqual([]);
});

test('what is asked behind a correction is answered above the summary, which has it', async () => {
  const talk = startTalk('Accountant');
  await sumUp(talk);
  const { message } = await talk.says('ya lita 672 ni lita 670 sio 672. petty cash Dar ina kiasi gani?');
  // The anchor puts the balance at the very start of the reply, and the corrected 670L has to
  // follow somewhere below it.
  expect(message).toMatch(/^Salio la benki — Petty cash Dar es Salaam[\s\S]*670L/);
  await talk.says('post zote');
  expect(booked(talk)).toEqual([670, 671]);
});
