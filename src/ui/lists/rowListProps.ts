import type { ReactElement, Ref } from 'react';

export interface RowListHandle {
  scrollToTop(): void;
  /** Brings a row near the upper edge. */
  scrollToRow(index: number): void;
}

export interface RowListProps<Item> {
  readonly ref?: Ref<RowListHandle>;
  readonly items: readonly Item[];
  keyOf(item: Item, index: number): string;
  /**
   * Draws a row of any height. Rows that come into sight are drawn on the cards of those that have left it: what a row
   * has to remember lies outside of its card, or in a part that has the row's id as its key.
   */
  readonly renderItem: (item: Item, index: number) => ReactElement | null;
  /** Scrolls with the rows, above them. May hold a form. */
  readonly header?: ReactElement;
  readonly footer?: ReactElement | null;
  /** In the place of the rows when there are none. */
  readonly empty?: ReactElement;
  readonly bottomSpace?: number;
  /** On phones the user pulls the list down for it. */
  readonly refreshing?: boolean;
  onRefresh?(): void;
}
