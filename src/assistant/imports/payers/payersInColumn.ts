import type { Payer } from '@/assistant/imports/importTypes';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { IS_DEBT, JOINS, payerNamed, payerPlacesIn, saysAllOfIt } from './linePayer';

type Files = readonly Pick<ExpenseFileRow, 'paidFrom'>[];

const SAME = [/^(?:ma)?(?:dereva|drivers?|dreva)$/i];

/** "Dereva", where the column has "driver" */
function isCalledSo(name: string, paidFrom: string): boolean {
  const same = SAME.find((names) => names.test(name));
  return paidFrom
    .split(/[^\p{L}\d]+/u)
    .some((word) => (same ? same.test(word) : word.toLowerCase() === name.toLowerCase()));
}

/** What else stands in the clauses that name an account: "za cash zimetoka petty cash Dar" */
function wordsBesidePayers(words: string, payers: readonly Payer[]): readonly string[] {
  return clausesOf(words).flatMap((clause) => {
    const places = payerPlacesIn(clause, payers);
    const rest = places.reduceRight((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, clause);
    return places.length > 0 ? (rest.match(/\p{L}{3,}/gu) ?? []).filter((word) => !JOINS.has(word.toLowerCase())) : [];
  });
}

/**
 * Of which lines words tell who has paid, where a column of the file tells it, too: "zilizolipwa na driver …" and "za cash …" are
 * said of no others, and what is said in general of none that has an account of its own, where they differ.
 */
export function paidAsColumnSays(words: string, files: Files, payers: readonly Payer[]) {
  const columns = files.map(({ paidFrom = '' }) => paidFrom);
  const differ = new Set(columns.filter(Boolean)).size > 1 && !saysAllOfIt(words);
  const name = saysAllOfIt(words)
    ? undefined
    : wordsBesidePayers(words, payers).find((each) => {
        const isSo = columns.map((paidFrom) => isCalledSo(each, paidFrom));
        return isSo.includes(true) && isSo.includes(false) && payerNamed(payers, each) === undefined;
      });
  if (name) return ({ paidFrom = '' }: Files[number]) => isCalledSo(name, paidFrom);
  // "Tulicholipa ni petty cash Dar", where some were paid
  const areOpen = !saysAllOfIt(words) && !columns.every((paidFrom) => IS_DEBT.test(paidFrom));
  return ({ paidFrom = '' }: Files[number]) =>
    !(areOpen && IS_DEBT.test(paidFrom)) && (!differ || payerNamed(payers, paidFrom) === undefined);
}
