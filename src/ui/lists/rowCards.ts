/** The cards on which rows are drawn: by the rows' keys, in the rows' order. */
export type RowCards = ReadonlyMap<string, number>;

/**
 * A row that stays keeps its card, and what the user holds in it. The cards of rows that are gone are used again:
 * to write them anew takes half the time of building new ones. Not for a row above one that stays, which would be
 * pushed from its place in the page, and not while they hold the focus: a press would reach another record.
 */
export function dealCards(before: RowCards, keys: readonly string[], focused: string | undefined): RowCards {
  const staying = new Set(keys.filter((key) => before.has(key)));
  const free = [...before].flatMap(([key, card]) => (staying.has(key) || key === focused ? [] : [card]));
  let built = Math.max(-1, ...before.values());
  const cards = new Map<string, number>();
  for (const key of keys) {
    staying.delete(key);
    const card = before.get(key) ?? (staying.size === 0 ? free.shift() : undefined);
    if (card === undefined) built += 1;
    cards.set(key, card ?? built);
  }
  return cards;
}

/** Remembers which cards were dealt last. */
export function createRowCards() {
  let dealt: RowCards = new Map();
  return {
    deal: (keys: readonly string[], focused: string | undefined) => dealCards(dealt, keys, focused),
    /** Once they are in the page. */
    keep(cards: RowCards): void {
      dealt = cards;
    },
  };
}
