import type { LineOrder } from '@/assistant/uploads/which-line/eachClause';
import type { CustomerExpenseDraft } from './expenseDraft';

/** What each line of the list waits for. */
function unheardOfEach({ unheard, next = [], place = 1 }: CustomerExpenseDraft) {
  const others = next.map((fill, at) => ({ line: fill.place ?? place + at + 1, said: fill.unheard }));
  return [{ line: place, said: unheard }, ...others];
}

/** The list with what each line waits for, as `unheardOf` has it. */
function withEach(draft: CustomerExpenseDraft, unheardOf: (line: number, said?: string) => string | undefined) {
  const [shown, ...others] = unheardOfEach(draft).map(({ line, said }) => unheardOf(line, said));
  return { ...draft, unheard: shown, next: (draft.next ?? []).map((fill, at) => ({ ...fill, unheard: others[at] })) };
}

/** What nobody has understood: each line that it may be about waits until that is cleared up. */
export const withUnheard = (words: string, lines: readonly number[], draft: CustomerExpenseDraft) =>
  withEach(draft, (line, said) => (lines.includes(line) ? words : said));

/** What was said of several lines is cleared up with the one that was meant. */
export function clearedUp(orders: readonly LineOrder[], draft: CustomerExpenseDraft) {
  const isOrdered = (line: number) => orders.some((order) => order.line === line);
  const settled = unheardOfEach(draft).flatMap(({ line, said }) => (isOrdered(line) ? said : []));
  return withEach(draft, (_, said) => (settled.includes(said) ? undefined : said));
}

/** What a line waits for together with others. */
export function saidOfSeveral(line: number, draft: CustomerExpenseDraft): string | undefined {
  const each = unheardOfEach(draft);
  const own = each.find((other) => other.line === line)?.said;
  return each.filter(({ said }) => said === own).length > 1 ? own : undefined;
}

/** Does a line wait by itself for what was said of it? */
export const isAnyUnheard = (draft: CustomerExpenseDraft) => unheardOfEach(draft).some(({ said }) => said);
