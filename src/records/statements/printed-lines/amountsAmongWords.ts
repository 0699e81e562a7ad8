import { BETWEEN_WORDS, figuresIn, sizeOf, type Tail } from './printedAmounts';
import type { Text } from './textRows';

/** "… Juma - 399,696,000.00": the dash is none of its amounts. */
function loneIn({ tail }: Text): string | undefined {
  const [only, another] = tail.filter((figure) => sizeOf(figure) > 0);
  return another ? undefined : only;
}

/**
 * "300,000.00 - Salary advance 399,700,000.00": where what stands between the words leads from one last figure to the next,
 * these are balances, and the others belong beside them.
 */
export function withAmountsBeside(texts: readonly Text[], { each }: Tail, leastSteps: number): readonly Text[] {
  const lone = texts.map(loneIn);
  /** Null where no last figures stand alone. */
  const steps = texts.map((text, at) => {
    const [balance, before] = [sizeOf(lone[at]), sizeOf(lone[at - 1])];
    const change = Math.abs(balance - before);
    const moved = [text, texts[at - 1]].flatMap((one) => figuresIn(one?.narration ?? ''));
    return balance && before ? moved.some((size) => Math.abs(size - change) < 0.011) : null;
  });
  const known = steps.filter((step) => step !== null);
  if (known.length < leastSteps || known.filter(Boolean).length * 2 <= known.length) return texts;
  return texts.map((text, at) => {
    // "10 transactions Out 1,861,000.00 In 20,650,000.00" has no day, and leads on from nothing.
    const isLine = text.day || steps[at] || steps[at + 1];
    const [balance, [amounts] = []] = [lone[at], BETWEEN_WORDS.exec(text.narration) ?? []];
    if (!isLine || !balance || !amounts) return text;
    const narration = text.narration.replace(amounts, ' ').replace(/\s+/g, ' ').trim();
    return { ...text, narration, tail: [...(amounts.match(each) ?? []), balance] };
  });
}

const SMALL_AT_END = /(?:^|\s)([1-9]\d{0,2})$/;

/** "Name lookup charge 500 38,450,000": a number without groups is the amount where the balance moved by just that. */
export function withSmallAmounts(texts: readonly Text[], above: readonly number[]): readonly Text[] {
  const haveBalances = texts.filter(({ tail }) => tail.length > 1).length * 2 >= texts.length;
  if (!haveBalances) return texts;
  const balances = texts.map(({ tail }) => sizeOf(tail.at(-1)));
  return texts.map((text, at) => {
    const small = loneIn(text) && SMALL_AT_END.exec(text.narration)?.[1];
    const beside = [...(at === 0 ? above : [balances[at - 1]]), balances[at + 1]];
    const moved = beside.map((balance) => balance && Math.abs(balance - (balances[at] ?? 0)));
    if (!small || !moved.includes(Number(small))) return text;
    const narration = text.narration.replace(SMALL_AT_END, '').trim();
    return { ...text, narration, tail: [small, ...text.tail] };
  });
}
