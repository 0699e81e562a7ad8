/*
 * Runs whole conversations against picture texts registered by file name: slips are handed over, a
 * reply says what they were for, and the summary is checked. In the table test, "ndio" then
 * confirms, and the bookings are compared. The clock is fixed first, because a slip dated after
 * the current day makes the assistant ask for the payment date.
 */
import { pictures } from '../../../../test/platform/textRecognition';
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  // Later than the dates on the slips.
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
  pictures.set('a.jpg', 'Diesel\nAmount: TZS 150,000\nDate 2026-03-04\nRef No 111222333');
  pictures.set('b.jpg', 'Tairi\nAmount: TZS 250,000\nDate 2026-03-06\nRef No 444555666');
  pictures.set('deposit.jpg', 'CASH DEPOSIT SLIP\nAmount: TZS 90,000\nPaid to: Gurudumu Tyres\nDate 2026-03-04');
});

// Both slips must become exactly one booking of 150,000 + 250,000 = 400,000. Where a row expects a
// date, it is the later one, 2026-03-06. "Abdallah Athumani tyre" contains no purpose phrase from
// slipFlows.
test.each([
  ['personal expense kwa Mariam Shayo kutoka supplier QIM', { expense_date: '2026-03-06' }],
  ['Abdallah Athumani tyre', { expense_date: '2026-03-06' }],
  ['revenue kwa Mariam Shayo kutoka supplier QIM', { revenue_date: '2026-03-06' }],
  ['cash withdraw Fuel float TZS', { method: 'bank', notes: '111222333, 444555666' }],
  ['supplier topup kutoka Fuel float TZS kwenda Gurudumu', { date: '2026-03-06' }],
  ['monthly expense truck T 103 DQC Insurance', { expense_name: 'Insurance' }],
])('slips were for: %s', async (words, body) => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['a.jpg', 'b.jpg']);
  expect((await talk.says(words)).message).toContain('Kiasi: TZS 400,000\n');
  await talk.says('ndio');
  expect(talk.side.bookings.map((booking) => booking.body)).toEqual([
    expect.objectContaining({ ...body, amount: 400_000 }),
  ]);
});

// The second slip arrives before any confirmation, so the open draft grows from 90,000 to 240,000.
test('what a deposit was likely for is proposed first, and another slip adds to it', async () => {
  const talk = startTalk('Accountant');
  const { suggestions = [] } = await talk.handsOver(['deposit.jpg']);
  await talk.says(suggestions[0] ?? '');
  await talk.says('Fuel float TZS');
  expect((await talk.handsOver(['a.jpg'])).message).toMatch(/Kwenda supplier: Gurudumu Tyres\nKiasi: TZS 240,000\n/);
});
