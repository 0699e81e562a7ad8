/*
 * Checks how words beside a picture pick one of its payments, and when they pick none.
 */
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import { onlyMarked, withoutOthersLeft } from './markedOnPicture';

/**
 * Both rows need this doubt: names are weighed only where every row has it.
 */
const listed = ['ULINZI ESCORT SERVICES', 'Airtime purchase'].map(
  (description) => ({ description, doubt: 'one of several' }) as ExpenseFileRow,
);

it.each([
  ['hiyo ya Ulinzi tu, nyingine achana nazo', 'hiyo ya Ulinzi tu'],
  ['only Ulinzi and leave the others', 'only Ulinzi'],
])('%j means one of those that a screen lists', (words, rest) => {
  expect(onlyMarked(listed, words)).toMatchObject([{ description: 'ULINZI ESCORT SERVICES' }]);
  expect(withoutOthersLeft(words)).toBe(rest);
});

it('leaves all of them where one is left out', () => {
  // The same array comes back, since "isipokuwa" stops the choice before names count.
  expect(onlyMarked(listed, 'zote isipokuwa Ulinzi')).toBe(listed);
});
