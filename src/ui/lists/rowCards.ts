/** The cards on which rows are drawn: by the rows' keys, in the rows' order. */
export type RowCards = ReadonlyMap<string, number>;

/** A row as it stands in the page. */
export interface RowOnCard {
  readonly key: string;
  readonly card: number;
  /** The row is gone. Its card stays, hidden: to throw cards away takes as long as to write some anew. */
  readonly isSpare: boolean;
}

/**
 * A row that stays keeps its card, and what the user holds in it. The cards of rows that are gone are used again:
 * to write them anew takes half the time of building new ones. Not for a row above one that stays, which would be
 * pushed from its place in the page, and not while they hold the focus: a press would reach another record.
 */
export function dealCards(page: readonly RowOnCard[], keys: readonly string[], focused: string | undefined): RowCards {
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

/** Remembers what stands in the page. */
export function createRowCards<Row extends RowOnCard>() {
  let page: readonly Row[] = [];
  return {
    deal: (keys: readonly string[], focused: string | undefined) => dealCards(page, keys, focused),
    /** What no row needs now. A card that holds the focus goes, and the focus with it. */
    spare(dealt: RowCards, focused: string | undefined): readonly Row[] {
      const used = new Set(dealt.values());
      return page
        .filter(({ key, card, isSpare }) => !used.has(card) && (isSpare || key !== focused))
        .map((row) => ({ ...row, isSpare: true }));
    },
    /** Once it is drawn. */
    keep(rows: readonly Row[]): void {
      page = rows;
    },
  };
}
