/*
 * Finds which of several similarly named suppliers a statement belongs to, by comparing its lines
 * with what is already booked under each candidate. Candidates are suppliers whose first name word
 * occurs in the text. The one with clearly the most matching deliveries wins, and an empty string
 * means that none stands out.
 */
import { apiPath } from '@/core/http/apiPath';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { readExpense } from '@/records/expenses/expense';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { supplierDisplayName } from '@/records/matching/suppliers';

import { readList } from './books';

/** Fewer deliveries may agree by chance. */
const LEAST_SAME = 2;

/** "MKUKI ENERGIES LTD" heads the papers of each of its stations: the one that has made these deliveries is meant. */
export async function branchOfStatement(
  token: string,
  suppliers: readonly JsonRecord[],
  lines: readonly ExpenseFileRow[],
  text: string,
): Promise<string> {
  const said = normalizeAssistantText(text).split(/[^\p{L}\d]+/u);
  const beginningOf = (supplier: JsonRecord) =>
    normalizeAssistantText(supplierDisplayName(supplier)).split(' ')[0] ?? '';
  const branches = suppliers.filter((supplier) => said.includes(beginningOf(supplier)));
  // A delivery is recognised by day and total together, as in "2026-04-20 135000".
  const delivered = new Set(lines.map(({ expenseDate, total }) => `${expenseDate} ${total}`));
  const counted = await Promise.all(
    branches.map(async (branch) => {
      // A list that can't be read counts as no deliveries, so one failure doesn't end the search.
      const expenses = await readList(token, apiPath`/expenses/suppliers/${fieldText(branch.id)}`).catch(() => []);
      const days = expenses.map(readExpense).map(({ day, total }) => `${day} ${Math.round(total ?? 0)}`);
      return { name: supplierDisplayName(branch), same: days.filter((day) => delivered.has(day)).length };
    }),
  );
  const [found, another] = counted.toSorted((a, b) => b.same - a.same);
  // The winner needs more than twice the matches of the runner-up: 5 against 2 is enough, 4
  // against 2 is not.
  return found && found.same >= LEAST_SAME && found.same > 2 * (another?.same ?? 0) ? found.name : '';
}
