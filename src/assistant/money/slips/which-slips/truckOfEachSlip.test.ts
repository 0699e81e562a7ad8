import { truckOfEachSlip } from './truckOfEachSlip';

const SLIPS = [
  { label: 'first', uri: '', hints: { amount: 120_000, rawText: 'Umetuma TSH 120,000 kwenda CHARLES TARIMO' } },
  { label: 'second', uri: '', hints: { amount: 150_000, rawText: 'Umetuma TSH 150,000 kwenda AGNES NDUNGURU' } },
];
const EACH = ['T 919 DBP', 'T 879 DTL'];

test.each([
  ['ya kwanza T 919 DBP, ya pili T 879 DTL', EACH],
  ['posho. the second is T 879 DTL and the first T 919 DBP', EACH],
  ['1. T 919 DBP 2. T 879 DTL', EACH],
  ['120,000 ni ya T 919 DBP na 150,000 ni ya T 879 DTL', EACH],
  ['Charles yupo T 919 DBP na Agnes yupo T 879 DTL', EACH],
  ['T 919 DBP na T 879 DTL', []],
  ['zote ni za T 919 DBP', []],
])('the trucks of two slips: "%s"', (words, trucks) => {
  expect(truckOfEachSlip(words, SLIPS).trucks).toEqual(trucks);
});
