import { rateSaid } from './rateSaid';

const SHILLINGS = { paymentDate: '2026-12-29', typedAmount: 1_000_000, amount: 1_000_000, amountUsd: 385 };

test.each([
  ['ankara ni ya dola lakini wamelipa kwa shilingi, tumia 2,500', 2500],
  ['kwa 2,500', 2500],
  ['sio 2,600, ni 2,550', 2550],
  ['ni sawa na dola 400', 2500],
  ['kiasi 2,500', null],
  ['900,000', null],
  ['tumia 2,500 ya QT-0373', null],
  ['rate ni 2,500?', null],
])('"%s" tells the rate %s of shillings that pay dollars', (words, rate) => {
  expect(rateSaid(words, { ...SHILLINGS, typedCurrency: 'tzs' })).toBe(rate);
  expect(rateSaid(words, { ...SHILLINGS, typedCurrency: 'usd' })).toBeNull();
});
