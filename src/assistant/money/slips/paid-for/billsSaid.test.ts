/*
 * Runs short Swahili and English messages through the matcher and compares the bill numbers it
 * picks, by number, plate or amount.
 */
import { type Bill, billsSaid } from './billsSaid';

const bill = (number: string, truck: string, day: string, owed: number): Bill => ({
  ...{ number, truck, day, owed, total: owed },
  party: 'Mlima Steel & Pipes',
  currency: 'TZS',
});
const theirs = [
  bill('HL-0382', 'T 379 DMG', '2026-12-28', 3_900_000),
  bill('HC-0232', 'T 550 DMW', '2026-11-21', 3_900_000),
  bill('HC-0236', 'T 636 DEX', '2026-11-22', 2_200_000),
];
/**
 * Shares the digits 382 with HL-0382 but isn't among the likely bills, so only its letters reach
 * it.
 */
const others = [bill('QT-0382', 'T 103 DQC', '2026-12-01', 500_000)];

test.each([
  ['ya 0382', ['HL-0382']],
  ['its for hl0382, the 28/12/2026 one', ['HL-0382']],
  ['QT 382', ['QT-0382']],
  ['ya T 550 DMW, sio ya T 379 DMG', ['HC-0232']],
  ['ni HC-0236 na 232', ['HC-0236', 'HC-0232']],
  ['ile ya 2.2m', ['HC-0236']],
  // Which of the two isn't said, and 382 is money here.
  ['ile ya 3.9m', ['HL-0382', 'HC-0232']],
  ['wametuma 382k', []],
  ['asante', []],
])('"%s" means %j', (words, numbers) => {
  // Order counts: numbered bills come as the text names them, 0236 before 0232.
  expect(billsSaid(words, [...theirs, ...others], theirs).bills.map(({ number }) => number)).toEqual(numbers);
});
