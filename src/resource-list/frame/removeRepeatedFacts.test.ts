import { removeRepeatedFacts } from './removeRepeatedFacts';

it.each([
  ['Owner: Asas | Truck: T 1', ['Customer: Asas', 'T 1'], 'Owner: Asas'],
  ['Asas · Diesel', ['Customer: Asas'], 'Diesel'],
  ['Paid: TZS 5 | Unpaid: 3', ['Total: TZS 5 | Balance: 3'], 'Paid: TZS 5'],
])('of "%s" below %j, "%s" is new', (line, above, rest) => {
  expect(removeRepeatedFacts(line, above)).toBe(rest);
});
