import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

/** "Hiyo niliyozungushia tu", "niliyoweka tiki", "only the circled one" */
const IS_MARKED =
  /(?<!\p{L})(?:\p{L}*zungushi\p{L}*|\p{L}*(?:wek|pig|chor)\p{L}*\s+(?:alama|tiki|duara|mstari)|circled|ticked|highlighted|underlined)(?!\p{L})/iu;
/** What was crossed out may be left out as well. */
const LEAVES_OUT =
  /(?<!\p{L})(?:usi\p{L}+|acha|ruka|isipokuwa|kasoro|bila|si|not|except|skip|leave|without)(?!\p{L})/iu;

const MARK_UNSEEN =
  '⚠️ Kwenye picha kuna malipo zaidi ya moja, na alama ya kalamu siioni. Andika kiasi cha uliyoweka alama.';

/**
 * No reader sees what a pen has circled: of several payments on a picture, its user tells what that one came to. A circle
 * makes its amount unreadable, so where that is one alone, it is the one.
 */
export function onlyMarked(rows: readonly ExpenseFileRow[], words: string): readonly ExpenseFileRow[] {
  if (rows.length < 2 || !IS_MARKED.test(words) || LEAVES_OUT.test(words)) return rows;
  const [unread, another] = rows.filter(({ total }) => total === 0);
  if (unread && !another) return [unread];
  const [expenseDate = '', otherDay] = new Set(rows.map((row) => row.expenseDate));
  return [
    {
      ...{ rowIndex: 0, expenseDate, description: 'Receipt', expenseTypeName: 'Expense' },
      ...{ qty: 1, unitPrice: 0, total: 0, doubt: 'amount', amounts: [] },
      ...{ routeHint: '', truckHint: '', supplierName: '' },
      ...(otherDay && { isUndated: true as const }),
    },
  ];
}

export function tellMarked(read: readonly ExpenseFileRow[], [only, another]: readonly ExpenseFileRow[]): string {
  return read.length > 1 && !another && only?.doubt === 'amount' ? MARK_UNSEEN : '';
}
