import type { OpenList } from './openList';
import type { Row } from './row';

/** A figure between the texts and the buttons of a card. */
export interface CardLine {
  readonly text: string;
  readonly value: string;
  readonly tone?: 'good' | 'bad';
  readonly strong?: boolean;
}

/** Reads again what a write has changed. Never fails. */
export type ReadAgain = () => Promise<void>;

/**
 * What a button does with its record, in whichever list the record is shown. Whoever offers the button says
 * what is read again once something was written: a list its rows, a supplier's details the expenses in them.
 */
export type RowAction = (list: OpenList, row: Row, readAgain: ReadAgain) => void;

export interface CardAction {
  /** Tells it apart from the others of its card, whatever its label says just now. */
  readonly name: string;
  /** Defined once, outside of what makes the card: a card is drawn anew for another function. */
  readonly run: RowAction;
  readonly label: string;
  /** Read out where the label alone doesn't say enough. */
  readonly spoken?: string;
  readonly disabled?: boolean;
  /** A tap on a card that comes with the press does nothing. */
  readonly keepsCard?: boolean;
}

/**
 * What a row shows while it is closed. Plain values only: a card is drawn again when one of them
 * differs, and not before.
 */
export interface CardHeader {
  readonly primary: string;
  readonly subtitleAfterPrimary: string;
  readonly amountAfterPrimary: string;
  readonly secondary: string;
  readonly meta: string;
  /** In the compact view too. */
  readonly alwaysShowMeta: boolean;
  /** The status as the record has it: it gives the chip its colours. */
  readonly rawStatus: string;
  readonly status: string;
  /** Beside the status. */
  readonly titleAction: CardAction | null;
  readonly lines: readonly CardLine[];
  /** What the button says that opens the details. */
  readonly detailsLabel: string;
  readonly actions: readonly CardAction[];
  /** Behind "More". */
  readonly moreActions: readonly CardAction[];
}
