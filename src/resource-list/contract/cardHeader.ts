import type { OpenList } from './openList';
import type { Row } from './row';

/** A labelled figure between a card's texts and its buttons. */
export interface CardLine {
  readonly label: string;
  readonly value: string;
  /** `open`: needs attention. */
  readonly tone?: 'good' | 'bad' | 'open';
  readonly strong?: boolean;
  /** For short values such as trip numbers, which need a narrower column than amounts. */
  readonly isShort?: boolean;
}

/** Reloads what a write has changed. Never throws. */
export type ReloadHandler = () => Promise<void>;

/**
 * What a card button does with its record. An action works in every list that shows the record, so the caller passes
 * `reload`. It reloads what the action may change: the list, or the expenses in a supplier's details.
 */
export type RowAction = (list: OpenList, row: Row, reload: ReloadHandler) => void;

export interface CardAction {
  /** Identifies the action on its card, because the label may change. */
  readonly name: string;
  /** Define it once, outside `header()`: a card is drawn again whenever it gets a new function. */
  readonly run: RowAction;
  readonly label: string;
  /** For screen readers, if the label alone isn't clear. */
  readonly spoken?: string;
  readonly disabled?: boolean;
  /** Deletes or deactivates the record. The button comes last, apart from the others, and in red. */
  readonly destroys?: boolean;
  /** Pressing the button must not also open or close the card. */
  readonly keepsCardState?: boolean;
}

/** What a closed card shows. Plain values only: the card is drawn again only when one of them differs. */
export interface CardHeader {
  readonly primary: string;
  readonly subtitleAfterPrimary: string;
  /** `main`: as prominent as the title. */
  readonly subtitleTone: CardLine['tone'] | 'main' | null;
  readonly amountAfterPrimary: string;
  /** Small text below the amount, such as what is still unpaid. */
  readonly amountNote: string;
  readonly secondary: string;
  readonly meta: string;
  /** Shows `meta` in the compact view too. */
  readonly alwaysShowMeta: boolean;
  /** Decides the colours of the status chip. `status` is its text. */
  readonly rawStatus: string;
  readonly status: string;
  /** A button next to the status. */
  readonly titleAction: CardAction | null;
  /** The same captions in all rows of a list: on desktop, they stand only once, above the rows. */
  readonly lines: readonly CardLine[];
  /** Label of the button that opens the details. */
  readonly detailsLabel: string;
  readonly actions: readonly CardAction[];
  /** Selected together with other rows, for example to pay them at once. */
  readonly isSelected: boolean;
  /** Hidden behind a "More" button, which screen readers call `moreAccessibilityLabel`. */
  readonly moreActions: readonly CardAction[];
  readonly moreAccessibilityLabel: string;
}
