/** The number of each row's card, by the row's key and in the order of the rows. */
export type CardNumbersByRow = ReadonlyMap<string, number>;

export interface RowOnCard {
  readonly key: string;
  readonly card: number;
  /** The row is gone. Its card is hidden, because removing cards is slow. */
  readonly isSpare: boolean;
}

/**
 * Decides which card shows which row. A row that stays keeps its card. The cards of rows that are gone are reused,
 * because new ones take twice as long. They aren't reused above a row that stays, which would have to move, or while
 * they have the focus, because the next key would reach another record.
 */
export function assignCardsToRows(
  page: readonly RowOnCard[],
  keys: readonly string[],
  focused: string | undefined,
): CardNumbersByRow {
  const before = new Map(page.filter(({ isSpare }) => !isSpare).map(({ key, card }) => [key, card]));
  const staying = new Set(keys.filter((key) => before.has(key)));
  const free = page.filter(({ key, isSpare }) => isSpare || !(staying.has(key) || key === focused));
  let built = Math.max(-1, ...page.map(({ card }) => card));
  const cards = new Map<string, number>();
  for (const key of keys) {
    staying.delete(key);
    const card = before.get(key) ?? (staying.size === 0 ? free.shift()?.card : undefined);
    if (card === undefined) built += 1;
    cards.set(key, card ?? built);
  }
  return cards;
}

/** Remembers which cards are on the page. */
export function createRowCardTracker<Row extends RowOnCard>() {
  let page: readonly Row[] = [];
  return {
    deal: (keys: readonly string[], focused: string | undefined) => assignCardsToRows(page, keys, focused),
    /** The cards that no row needs now. One that has the focus is left out, so that it loses the focus. */
    spare(dealt: CardNumbersByRow, focused: string | undefined): readonly Row[] {
      const used = new Set(dealt.values());
      return page
        .filter(({ key, card, isSpare }) => !used.has(card) && (isSpare || key !== focused))
        .map((row) => ({ ...row, isSpare: true }));
    },
    /** Call this once the rows are drawn. */
    keep(rows: readonly Row[]): void {
      page = rows;
    },
  };
}
