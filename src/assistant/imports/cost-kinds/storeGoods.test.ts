/*
 * Takes a talk from a supplier's invoice to a booked stock order, then hands over a later list of
 * the same goods. The invoice mixes a truck's tyre with two truckless lines of one bill, so it
 * shows what goes into the order and what stays out. The second list has to find that order by
 * supplier, day and amount.
 */
import { businessDay } from '@/core/time/businessTime';

import { startTalk, type Talk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

const handsOver = (talk: Talk, rows: readonly string[], words: string) =>
  talk.handsOver([new File([rows.join('\n')], 'invoice.csv')], words, 'supplier_statement');

test('goods for the store are one order for each bill, under the company that is named', async () => {
  const talk = startTalk('Accountant');
  const today = businessDay();
  const { trucks, stockOrders } = talk.side.records;
  const plate = trucks[0]?.registration_number;
  const lines = [
    'Gurudumu Tyres',
    'Date,Invoice,For,Item,Qty,Price,Amount',
    `${today},GT-1,${plate},Tyre 12.00 R20,1,640000,640000`,
    `${today},GT-2,,Tyre 315/80 R22.5,4,720000,2880000`,
    `${today},GT-2,,Brake pads,2,145000,290000`,
  ];
  await handsOver(talk, lines, 'invoice ya Gurudumu Tyres');
  expect((await talk.says('zisizo na gari ni za stoo')).suggestions).toContain('mstari 2 ni ya store ya QIM TRANSPORT');
  await talk.says('mstari 2 ni ya store ya QIM TRANSPORT');
  await talk.says('ndio');
  const [order, before] = stockOrders;
  // Only the lines of GT-2 count: 4 × 720,000 + 2 × 145,000 = 3,170,000. The 640,000 of GT-1
  // stands beside a plate and stays out.
  expect(order).toMatchObject({
    registration_name: 'QIM TRANSPORT',
    total_order_price: 3_170_000,
    unpaid_amount: 3_170_000,
  });
  expect(order?.ordered_items).toHaveLength(2);
  // Had each line, or a repeat, booked the bill again, the entry after the new order would show
  // it.
  expect(before?.total_order_price).not.toBe(3_170_000);

  // Their next list has it again, with no word of the order's number.
  const listed = ['Gurudumu Tyres', 'Date,Invoice,Item,Amount', `${today},GT-2,Tyres and pads,3170000`];
  await talk.says('ghairi');
  expect((await handsOver(talk, listed, 'statement ya Gurudumu Tyres')).message).toMatch(/posted OK: 1/);
});
