import type { ComponentType } from 'react';

import type { DualAmount } from '@/records/invoices/invoiceBalance';
import type { ListDateFilter } from '@/reports/writers/exportDates';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';
import type { ReferenceName } from '@/resource-list/engine/referenceSources';

import type { CardHeader } from './cardHeader';
import type { ListExport } from './listExport';
import type { ListSource } from './listSource';
import type { OpenList } from './openList';
import type { Row } from './row';

/** Where a kind may add to the list's header, from top to bottom. */
export type HeaderPlace =
  | 'quickActions'
  | 'savedNotice'
  /** The form that takes the whole screen. */
  | 'posting'
  | 'heading'
  | 'belowSearch'
  /** What people come to do: its `CreateButton` is the filled button of the list. */
  | 'createForm'
  | 'filters'
  /** Filters by a record that is picked by name; on a desk they stand beside the search. */
  | 'pickers'
  | 'panels';

export interface RowViewProps {
  readonly row: Row;
  readonly rowId: string;
}

export type RowView = ComponentType<RowViewProps>;

/** What a kind changes on the way from the loaded rows to the visible ones. */
export interface RowStages<I extends object> {
  /** The few values that the functions below read. They run again only when one of these changes. */
  inputs(list: OpenList): I;
  /** Leaves rows out before the search. */
  narrow?(rows: readonly Row[], inputs: I): readonly Row[];
  /** The search of this kind; undefined leaves it to the search in all texts. */
  search?(rows: readonly Row[], text: string, inputs: I): readonly Row[] | undefined;
  /** The rows of the record that the list was opened for. Null shows all, undefined leaves it to the row's id. */
  focus?(focusId: string, inputs: I): ((row: Row) => boolean) | null | undefined;
  order?(rows: readonly Row[], inputs: I): readonly Row[];
  /** Chips. */
  filter?(rows: readonly Row[], inputs: I): readonly Row[];
  /** The last word: what is shown, how it is written, in which order. */
  present?(rows: readonly Row[], inputs: I): readonly Row[];
}

export interface CardPlaces {
  /** What the closed card shows otherwise than a plain row. */
  header?(row: Row, list: OpenList): Partial<CardHeader>;
  /**
   * How many buttons a closed card may have beside the one for its details: on a desk, all cards keep room for them,
   * and have their facts below the title.
   */
  readonly buttons?: number;
  /** Such as a truck that has stood still too long. */
  isUrgent?(row: Row): boolean;
  readonly strip?: RowView;
  readonly note?: RowView;
  /** Below the card's texts and buttons, whether the details are open or not: a form that a button has opened. */
  readonly panel?: RowView;
  readonly details?: RowView;
  readonly workspace?: RowView;
  /**
   * Loads what the details need: when they open, and for open ones when the list is there anew. Never waits,
   * and asks for nothing that it has.
   */
  onOpen?(row: Row, list: OpenList): void;
  /** What a tap on the card does in place of opening its details, if anything. */
  tap?(list: OpenList): ((row: Row) => void) | undefined;
}

/** A form that must not be lost. */
export interface PostingForm {
  isOpen(list: OpenList): boolean;
  hasUnsaved(list: OpenList): boolean;
  /** For a form that takes the whole screen: its title, and the way back, which asks before anything is lost. */
  readonly shell?: { title(list: OpenList): string; leave(list: OpenList): void };
}

/** What the list's date filter means for a kind. */
export interface ListDates {
  /** The day by which a record is found, where it isn't the business day that any money record has. */
  dayOf?(row: Row): string | null;
  /** All rows stay: the server filters them, or the days only go to files and statements. */
  readonly keepsRows?: boolean;
  /** What the user reads about a typed range. */
  readonly help?: string;
  /** What files say of the filter. */
  inWords?(filter: ListDateFilter): string;
}

/** What records come to: above the list, in the column "Amount" of its files, and on a card that names no amount. */
export interface RecordMoney {
  /** Null for a record without an amount. */
  amount(row: Row): DualAmount | null;
  /** What is still unpaid of it, where the amount is all of it: a sum of its own. */
  unpaid?(row: Row): DualAmount;
  /** Their sums name dollars also where there are none. */
  readonly inBothCurrencies?: boolean;
}

/** Places with room for one kind. */
export type SinglePlace = 'details' | 'summary' | 'money' | 'exports' | 'create';

/** A kind in the table of all kinds. Its code is fetched with the first list that it fits. */
export interface KindEntry {
  readonly id: string;
  fits(flags: EndpointFlags): boolean;
  load(): Promise<RecordKind>;
}

/**
 * One kind of record: an object in its feature's folder that fills places of the list. All that fit an
 * endpoint fill it together; where only one can, the first in `src/root/recordKinds.ts` does.
 */
export interface RecordKind {
  /** On these endpoints the place belongs to the next kind that fits. */
  declines?(place: SinglePlace, flags: EndpointFlags): boolean;
  /** Which record a row is, where its `id`, `uuid` or `code` doesn't say it; empty for a row without an id. */
  rowId?(row: Row): string;
  /** Other lists that its filters and cards read all the time; what only a form needs, the form loads. */
  readonly references?: readonly ReferenceName[];
  /** Its effects, once the list is open for a signed-in user; gives back how to stop them. */
  start?(list: OpenList): () => void;
  /** Each time the list comes to the front, with its screen or with its tab. */
  onFocus?(list: OpenList): void;
  /** Where the rows come from, when it isn't a plain GET of the endpoint. */
  source?(flags: EndpointFlags): ListSource | undefined;
  readonly rows?: RowStages<object>;
  /** Null for a kind that brings a search of its own. */
  readonly searchPlaceholder?: string | null;
  dates?(flags: EndpointFlags): ListDates;
  /** Its cards open in their smaller size. */
  opensCompact?(flags: EndpointFlags): boolean;
  /** Its cards have one size only. */
  hasOneSize?(flags: EndpointFlags): boolean;
  /** What the user reads while a large list takes long to open. */
  loadingHint?(flags: EndpointFlags): string | undefined;
  readonly header?: { readonly [Place in HeaderPlace]?: ComponentType };
  /** The lines of count and sums, where the plain ones don't say it; null for a kind that has them elsewhere. */
  readonly summary?: ComponentType | null;
  /** Where it isn't what stands first in any record: what is owed of it, else its amount. */
  readonly money?: RecordMoney;
  /** What stands in the place of the rows while there are none, where the plain words don't say it. */
  emptyText?(list: OpenList): string | undefined;
  /** What the button for the next page says. */
  loadMoreLabel?(list: OpenList): string;
  readonly card?: CardPlaces;
  /** Opens the form that adds a record. */
  create?(list: OpenList): void;
  readonly posting?: PostingForm;
  /** The ways in which the list leaves as a file, in the order of its buttons. */
  readonly exports?: readonly ListExport[];
  /** Stay at the lower edge while rows are selected. */
  readonly bars?: ComponentType;
  /** What is drawn off-screen for pictures. Dialogs open with `list.openDialog`. */
  readonly overlays?: ComponentType;
}
