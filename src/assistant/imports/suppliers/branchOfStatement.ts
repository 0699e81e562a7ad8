import { readList } from '@/assistant/imports/books/books';
import { apiPath } from '@/core/http/apiPath';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { readExpense } from '@/records/expenses/expense';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { supplierDisplayName } from '@/records/matching/suppliers';

/** Fewer deliveries may agree by chance. */
const LEAST_SAME = 2;
const LEAST_LETTERS = 3;

/**
 * "MKUKI ENERGIES LTD" heads the papers of each of its stations, and "IRG" may stand for Iringa Roadside Garage: the one that
 * has made these deliveries is meant.
 */
export async function branchOfStatement(
  token: string,
  suppliers: readonly JsonRecord[],
  lines: readonly ExpenseFileRow[],
  text: string,
): Promise<string> {
  const said = normalizeAssistantText(text).split(/[^\p{L}\d]+/u);
  const isNamed = (supplier: JsonRecord) => {
    const [first = '', ...others] = normalizeAssistantText(supplierDisplayName(supplier)).split(' ');
    const initials = [first, ...others].map(([letter]) => letter).join('');
    return said.includes(first) || (initials.length >= LEAST_LETTERS && said.includes(initials));
  };
  const branches = suppliers.filter(isNamed);
  const delivered = new Set(lines.map(({ expenseDate, total }) => `${expenseDate} ${total}`));
  const counted = await Promise.all(
    branches.map(async (branch) => {
      const expenses = await readList(token, apiPath`/expenses/suppliers/${fieldText(branch.id)}`).catch(() => []);
      const days = expenses.map(readExpense).map(({ day, total }) => `${day} ${Math.round(total ?? 0)}`);
      return { name: supplierDisplayName(branch), same: days.filter((day) => delivered.has(day)).length };
    }),
  );
  const [found, another] = counted.toSorted((a, b) => b.same - a.same);
  return found && found.same >= LEAST_SAME && found.same > 2 * (another?.same ?? 0) ? found.name : '';
}
