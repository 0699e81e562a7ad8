import { rateApart, rateSaid } from './rateSaid';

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

test.each([
  ['nimeitoa nikaiweka petty cash Dar. rate 2600', 2600, 'nimeitoa nikaiweka petty cash Dar'],
  ['kwa 2,550, petty cash Dar', 2550, 'petty cash Dar'],
  ['petty cash Dar at 2600', 2600, 'petty cash Dar'],
  ['petty cash Dar, kiasi 2,600', undefined, undefined],
  ['petty cash Dar, 900,000', undefined, undefined],
  ['rate 2600, QT-0373', undefined, undefined],
])('"%s" has the rate %s beside "%s"', (words, rate, rest) => {
  const said = rateApart(words, { ...SHILLINGS, typedCurrency: 'tzs' });
  expect([said?.rate, said?.rest]).toEqual([rate, rest]);
});
