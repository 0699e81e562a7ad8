/*
 * Runs paidAsOthers on small made-up sessions and checks who ends up paying the last line. Each
 * case gives lines as a letterhead, either the id of a booked cost or a description, and perhaps a
 * supplier. The last line is the open one, so its paidBy shows whether the till of the booked
 * lines was carried over.
 */
import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { paidAsOthers } from './paidAsOthers';

const payers = ['Dar es Salaam', 'Tunduma'].map((town) => ({
  ...{ id: town, label: `Petty cash ${town}`, isCash: true, words: [], balance: 50_000 },
}));
/**
 * The index becomes the id, so costs 0 and 1 came from Tunduma and cost 2 from Dar es Salaam:
 * lines matched to 0 and 2 disagree, and no till is told.
 */
const systemExpenses = ['Tunduma', 'Tunduma', 'Dar es Salaam'].map((accountId, id) => ({ id: `${id}`, accountId }));

/** A line of a sheet, and the cost of the books that it is; or what it is, and nobody knows who has paid it. */
const lineOf = ([letterhead, is, supplierId]: readonly [string, string, string?]) => ({
  file: { letterhead, total: 20_000, description: is },
  ...(/\d/.test(is) && { matchedExpenseId: is }),
  ...(supplierId && { supplierId }),
});

test.each([
  [
    'of the same sheet',
    [
      ['Wiki', '0'],
      ['Wiki', '1'],
      ['Wiki', 'Parking'],
    ],
    'Tunduma',
  ],
  [
    'but not what is owed to somebody',
    [
      ['Wiki', '0'],
      ['Wiki', '1'],
      ['Wiki', 'Diesel', 'Nuru'],
    ],
    undefined,
  ],
  [
    'but not where two tills have paid',
    [
      ['Wiki', '0'],
      ['Wiki', '2'],
      ['Wiki', 'Parking'],
    ],
    undefined,
  ],
  [
    'also below another head',
    [
      ['Magari', '0'],
      ['Magari', '1'],
      ['Magari', 'Parking'],
      ['Ofisi', 'LUKU'],
    ],
    'Tunduma',
  ],
  [
    'but not in another town',
    [
      ['Magari', '0'],
      ['Magari', '1'],
      ['Magari', 'Parking'],
      ['Dar', 'LUKU'],
    ],
    undefined,
  ],
] as const)('costs that the books have as paid from a till tell what has paid those %s', (_, lines, till) => {
  // The cast is needed because the session holds just the few fields that these cases use.
  const open = { rows: lines.map(lineOf), systemExpenses, payers } as unknown as ExpenseImportSession;
  const last: ExpenseImportRow | undefined = paidAsOthers(open).rows.at(-1);
  expect(last?.paidBy?.id).toBe(till);
});
