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

/** Places in the list's header that a kind can fill, in their order on a phone. */
export type HeaderSlot =
  | 'quickActions'
  | 'savedNotice'
  /** A form for money records, which may take the whole screen. */
  | 'posting'
  | 'heading'
  /** Hits of the search, or the list's own search. */
  | 'belowSearch'
  /** The main action of the list. Its `CreateButton` is the only filled button. */
  | 'createForm'
  /** Status chips, and what else must stay in sight. Phones fold the places below away to leave room for the rows. */
  | 'filters'
  /** Filters that pick a record by name. On desktop they stand next to the search. */
  | 'pickers'
  /** Further filters, settings for printed files, and panels. */
  | 'panels';

export interface RowViewProps {
  readonly row: Row;
  readonly rowId: string;
}

export type RowView = ComponentType<RowViewProps>;

/** How a kind changes its rows between loading and showing them. */
export interface RowPipeline<I extends object> {
  /** The values that the functions below depend on. They run again only when these or the rows change. */
  getInputs(list: OpenList): I;
  /** Removes rows before the search. */
  narrow?(rows: readonly Row[], inputs: I): readonly Row[];
  /** The kind's own search. Undefined uses the default search in all texts of a row. */
  search?(rows: readonly Row[], text: string, inputs: I): readonly Row[] | undefined;
  /** Finds the record that the list was opened for. Null shows all rows. Undefined compares the row ids. */
  focus?(focusId: string, inputs: I): ((row: Row) => boolean) | null | undefined;
  order?(rows: readonly Row[], inputs: I): readonly Row[];
  /** Applies the filter chips. */
  filter?(rows: readonly Row[], inputs: I): readonly Row[];
  /** Runs last, for final changes to the rows and their order. */
  present?(rows: readonly Row[], inputs: I): readonly Row[];
}

export interface CardDefinition {
  /** The parts of the closed card that differ from the default. */
  header?(row: Row, list: OpenList): Partial<CardHeader>;
  /**
   * The most buttons a closed card can have besides "Details". On desktop every card keeps room for them, and shows its
   * facts below the title.
   */
  readonly buttons?: number;
  /** On desktop, compact cards have two lines of facts instead of one. */
  readonly hasTwoFactLines?: boolean;
  /** Highlights the card, for example if a truck has been standing too long. */
  isUrgent?(row: Row): boolean;
  readonly strip?: RowView;
  readonly note?: RowView;
  /** Shown below the card even if its details are closed, such as a form that a button has opened. */
  readonly panel?: RowView;
  readonly details?: RowView;
  readonly workspace?: RowView;
  /**
   * Loads what the details need. Runs when they open, and for open details after each reload. Must not load again what
   * is already there.
   */
  onOpen?(row: Row, list: OpenList): void;
  /** Returns what a tap on the card does instead of opening the details, if anything. */
  tap?(list: OpenList): ((row: Row) => void) | undefined;
}

/** A form whose input must not be lost by accident. */
export interface PostingForm {
  isOpen(list: OpenList): boolean;
  hasUnsavedChanges(list: OpenList): boolean;
  /**
   * Only for a form that takes the whole screen: its title, and its "Back" button, which asks before it discards input.
   */
  readonly shell?: { title(list: OpenList): string; leave(list: OpenList): void };
}

/** How the list's date filter works for a kind. */
export interface DateFilterRules {
  /** The date to filter by, if it isn't the record's business day. */
  dayOf?(row: Row): string | null;
  /**
   * The date filter hides no rows on this device: the server filters them, or the dates are only for files and
   * statements.
   */
  readonly hidesNoRows?: boolean;
  /** Explanation below a custom date range. */
  readonly help?: string;
  /** Describes the filter in exported files. */
  inWords?(filter: ListDateFilter): string;
}

/**
 * How to read a record's amount, for the sum above the list, the "Amount" column in files, and cards without an amount.
 */
export interface RecordAmountReaders {
  /** Null if the record has no amount. */
  readAmount(row: Row): DualAmount | null;
  /** The unpaid part, if `readAmount` is the full amount. It gets a sum of its own. */
  unpaid?(row: Row): DualAmount;
  /** The sum above the list includes dollars even if there are none. */
  readonly showsBothCurrencies?: boolean;
}

/** Places that only one kind can fill. */
export type SingleKindSlot = 'details' | 'summary' | 'money' | 'exports' | 'create';

/** One entry of `src/root/recordKinds.ts`. The kind's code loads with the first list that it fits. */
export interface RecordKindEntry {
  readonly id: string;
  matchesEndpoint(flags: EndpointFlags): boolean;
  load(): Promise<RecordKind>;
}

/**
 * One kind of record, such as invoices, which fills places of the generic list. All kinds that fit an endpoint fill
 * them together. Where there is room for one, the first in `src/root/recordKinds.ts` wins.
 */
export interface RecordKind {
  /** Lets the next matching kind fill this place for the given endpoints. */
  declines?(place: SingleKindSlot, flags: EndpointFlags): boolean;
  /** The record's id, if it isn't in `id`, `uuid` or `code`. Empty for a row without an id. */
  rowId?(row: Row): string;
  /** Other lists that its filters and cards always need. Forms load their own lists when they open. */
  readonly references?: readonly ReferenceName[];
  /** Starts the kind's effects when the list opens for a signed-in user. Returns the function that stops them. */
  start?(list: OpenList): () => void;
  /** Runs each time the list's screen or tab comes to the front. */
  onFocus?(list: OpenList): void;
  /** Where the rows come from, if not from a plain GET of the endpoint. */
  source?(flags: EndpointFlags): ListSource | undefined;
  readonly rows?: RowPipeline<object>;
  /** Null hides the search field, for a kind with a search of its own. */
  readonly searchPlaceholder?: string | null;
  dates?(flags: EndpointFlags): DateFilterRules;
  /** Cards start in the compact view. */
  opensCompact?(flags: EndpointFlags): boolean;
  /** Cards have only one size, so there is no compact view to switch to. */
  hasOneSize?(flags: EndpointFlags): boolean;
  /** Shown below "Loading …" until the first rows arrive. */
  loadingHint?(flags: EndpointFlags): string | undefined;
  readonly header?: { readonly [Place in HeaderSlot]?: ComponentType };
  /** Names what is chosen in `pickers` and `panels`, because phones fold these places away. Empty for the defaults. */
  activeFilters?(list: OpenList): string;
  /** Replaces the lines with count and sums above the rows. Null removes them. */
  readonly summary?: ComponentType | null;
  /** How to read amounts. By default the unpaid amount counts, or else the total. */
  readonly money?: RecordAmountReaders;
  /** Replaces the default text for an empty list. */
  emptyText?(list: OpenList): string | undefined;
  loadMoreLabel?(list: OpenList): string;
  readonly card?: CardDefinition;
  /** Opens the form for a new record. */
  create?(list: OpenList): void;
  readonly posting?: PostingForm;
  /** The list's exports, in the order of their buttons. */
  readonly exports?: readonly ListExport[];
  /** Bars at the bottom of the screen while rows are selected. */
  readonly bars?: ComponentType;
  /** Drawn off-screen, to make pictures of it. For dialogs, use `list.openDialog`. */
  readonly overlays?: ComponentType;
}
