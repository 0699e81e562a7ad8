import type { Payer } from '@/assistant/imports/importTypes';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { payerNamed, saysAllOfIt } from './linePayer';

type Files = readonly Pick<ExpenseFileRow, 'paidFrom'>[];

/** "Zilizolipwa na driver", "alizolipa dereva", "those paid by the driver", "what the driver paid" */
const GROUPS = [
  /(?<!\p{L})\p{L}{1,3}li(?:zo|yo|cho)?lip(?:w|iw)?a\s+(?:na\s+)?(\p{L}+)/iu,
  /(?<!\p{L})(?:paid (?:for )?by|covered by)\s+(?:(?:the|our|a)\s+)?(\p{L}+)/iu,
  /(?<!\p{L})(?:what|those|ones|costs|whatever)\s+(?:that\s+)?(?:the\s+)?(\p{L}+)\s+(?:has\s+)?paid(?!\p{L})/iu,
];
const SAME = [/^(?:ma)?(?:dereva|drivers?|dreva)$/i];

/** "Dereva", where the column has "driver" */
function isCalledSo(name: string, paidFrom: string): boolean {
  const same = SAME.find((names) => names.test(name));
  return paidFrom
    .split(/[^\p{L}\d]+/u)
    .some((word) => (same ? same.test(word) : word.toLowerCase() === name.toLowerCase()));
}

/**
 * Of which lines words tell who has paid, where a column of the file tells it, too: "zilizolipwa na driver …" is said of no
 * others, and what is said in general of none that has an account of its own, where they differ.
 */
export function paidAsColumnSays(words: string, files: Files, payers: readonly Payer[]) {
  const columns = files.flatMap(({ paidFrom }) => paidFrom || []);
  const name = GROUPS.flatMap((group) => group.exec(words)?.[1] ?? []).find((each) =>
    columns.some((paidFrom) => isCalledSo(each, paidFrom)),
  );
  const isAccount = name !== undefined && payerNamed(payers, name) !== undefined;
  if (name && !isAccount) return ({ paidFrom = '' }: Files[number]) => isCalledSo(name, paidFrom);
  const differ = new Set(columns).size > 1 && !saysAllOfIt(words);
  return ({ paidFrom = '' }: Files[number]) => !differ || payerNamed(payers, paidFrom) === undefined;
}
