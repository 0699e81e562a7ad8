import type { ReactElement, Ref } from 'react';

export interface RowListHandle {
  scrollToTop(): void;
  /** Scrolls until the row is near the upper edge. */
  scrollToRow(index: number): void;
}

export interface RowListProps<Item> {
  readonly ref?: Ref<RowListHandle>;
  readonly items: readonly Item[];
  keyOf(item: Item, index: number): string;
  /**
   * Draws a row of any height. New rows reuse the components of rows that have left the screen. So keep a row's state
   * outside of it, or in a component with the row's id as its `key`.
   */
  readonly renderItem: (item: Item, index: number) => ReactElement | null;
  /** Scrolls with the rows, above them. It may contain a form. */
  readonly header?: ReactElement;
  /**
   * The captions of the rows' columns. In browsers, they stay in sight while the rows scroll. Phones never show them.
   */
  readonly columnHead?: ReactElement;
  readonly footer?: ReactElement | null;
  /** Shown instead of the rows if there are none. */
  readonly empty?: ReactElement;
  readonly bottomSpace?: number;
  /** On phones, users pull the list down to reload it. */
  readonly refreshing?: boolean;
  onRefresh?(): void;
}
