import { IS_BALANCE, parseMoney } from './statementCells';

const CREDIT_FIRST = /\b(?:credit|deposits?|money in|paid in)\b.*\b(?:debit|withdrawals?|money out|paid out)\b/i;

const SIGNS_UNKNOWN =
  'Sikuweza kujua pesa iliyoingia na iliyotoka kwenye statement hii: safu zake hazijatenganishwa, na salio halionyeshi. ' +
  'Pakia statement ya Excel yenye safu za Debit na Credit.';

/** As a bank prints it: the amount, and mostly the balance after it. */
export interface Entry {
  readonly date: string;
  readonly narration: string;
  readonly amounts: readonly string[];
}

type Signed<Line> = Line & {
  /** Below 0 for money that left the account. */
  readonly amount: number;
  readonly balance?: number;
};

/**
 * Money in and money out. The columns tell them apart where all three are filled, else the sign beside the amount, else
 * the change of the balance.
 */
export function signAmounts<Line extends Entry>(
  entries: readonly Line[],
  opening: number | null,
  head: string,
): readonly Signed<Line>[] {
  const balances = entries.map(({ amounts, narration }) =>
    amounts.length > 1 || IS_BALANCE.test(narration) ? parseMoney(amounts.at(-1)) : null,
  );
  const step = isNewestFirst(entries, balances) ? 1 : -1;
  return entries.flatMap((entry, index) => {
    const { amounts, narration } = entry;
    const [text = ''] = amounts;
    const balance = balances[index] ?? undefined;
    if (IS_BALANCE.test(narration)) return [];
    if (amounts.length === 3) {
      const [first, second] = [Math.abs(parseMoney(text)), Math.abs(parseMoney(amounts[1]))];
      return { ...entry, amount: CREDIT_FIRST.test(head) ? first - second : second - first, balance };
    }
    if (/[-(]|\b(?:CR|DR)\b/i.test(text)) return { ...entry, amount: parseMoney(text), balance };
    const before = index + step in balances ? balances[index + step] : opening;
    const change = (balance ?? Number.NaN) - (before ?? Number.NaN);
    if (!isSameAmount(Math.abs(change), parseMoney(text))) throw new Error(SIGNS_UNKNOWN);
    return { ...entry, amount: Math.sign(change) * parseMoney(text), balance };
  });
}

function isSameAmount(one: number, other: number): boolean {
  return Math.abs(one - other) < 0.011;
}

function isNewestFirst(entries: readonly Entry[], balances: readonly (number | null)[]): boolean {
  const [first, second] = entries;
  const [day, lastDay] = [first?.date ?? '', entries.at(-1)?.date ?? ''];
  if (day !== lastDay || !first || !second) return day > lastDay;
  // Within one day the balances tell.
  const change = Math.abs((balances[0] ?? Number.NaN) - (balances[1] ?? Number.NaN));
  return isSameAmount(change, parseMoney(first.amounts[0])) && !isSameAmount(change, parseMoney(second.amounts[0]));
}
