import type { OpenList } from './openList';
import type { Row } from './row';

/** A figure between the texts and the buttons of a card. */
export interface CardLine {
  readonly text: string;
  readonly value: string;
  /** `open`: somebody should look at it. */
  readonly tone?: 'good' | 'bad' | 'open';
  readonly strong?: boolean;
  /** Such as a trip number: it needs less room than an amount. */
  readonly isShort?: boolean;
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
  /** Deletes or switches off: it stands last, apart from the others, and in red. */
  readonly destroys?: boolean;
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
  /** `main`: looked for as often as the title. */
  readonly subtitleTone: CardLine['tone'] | 'main' | null;
  readonly amountAfterPrimary: string;
  /** Below the amount, such as what is still owed of it. */
  readonly amountNote: string;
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
  /** Such as for a payment of many. */
  readonly isSelected: boolean;
  /** Behind "More", which is read out as `moreSpoken`. */
  readonly moreActions: readonly CardAction[];
  readonly moreSpoken: string;
}
