import type { Currency } from '@/core/money/namedCurrency';

import type { Turn } from '../../turn/turn';
import type { Method, Sense, Side, Topic } from './orderWords';
import type { NamedRecord, Sort } from './recordNames';

/** Whom a slot has got: one record, or those that a name may mean, to be asked about. */
export interface Party {
  /** The words by which it goes. */
  readonly said: string;
  readonly sort: Sort;
  readonly records: readonly [NamedRecord, ...NamedRecord[]];
}

export interface Fleet {
  /** Several where they are called alike. */
  readonly owners: readonly NamedRecord[];
  /** "Malori mawili" */
  readonly size?: number;
}

/** What an order says, laid into the slots of a kind. */
export interface Filled {
  readonly parties: Readonly<Partial<Record<string, Party>>>;
  readonly amount?: { readonly value: number; readonly currency: Currency | null };
  readonly day?: string;
  readonly month?: number;
  readonly method?: Method;
  readonly isWhole: boolean;
  readonly sharing?: 'each' | 'whole';
  readonly trucks: readonly string[];
  /** Whose trucks are meant, all but those that are left out. */
  readonly fleet?: Fleet;
  readonly leftOut?: readonly string[];
  readonly invoice?: string;
  /** Of a new invoice. */
  readonly number?: string;
  readonly trip?: string;
  /** What the money is for, as typed; of a cost of trucks, first what it is called. */
  readonly purposes: readonly string[];
  /** "Maelezo …" */
  readonly note?: string;
}

export interface Slot {
  readonly takes: readonly Sort[];
  /** Where a party stands: "kutoka", "kwenda". */
  readonly side?: Side;
  /** Whoever stands there sells what he is called by: "mizani", "ulinzi". */
  readonly isShop?: true;
  /** Nobody is named there without the noun of the kind: "vibali vya T 881" out of an account are bought. */
  readonly isRare?: true;
  /** It goes without saying, or isn't always there. */
  readonly isOptional?: true;
  /** Where nobody is named, the company's own supplier gives it. */
  readonly hasDefault?: true;
  /** Without one of these, only a noun of its own makes an order of the kind. */
  readonly isKey?: true;
}

export type FactName =
  'month' | 'method' | 'whole' | 'truck' | 'fleet' | 'leftOut' | 'invoice' | 'number' | 'trip' | 'cost' | 'sharing';

/** What orders of one kind are made of. */
export interface OrderFrame<Draft> {
  readonly slots: Readonly<Record<string, Slot>>;
  /** Besides an amount and a day. */
  readonly facts?: readonly FactName[];
  /** Without one of each group it is no such order. */
  readonly needs?: readonly (readonly (FactName | Topic | Sort)[])[];
  /** Verbs and nouns that speak for it, and others that it may stand beside. */
  readonly verbs: readonly Sense[];
  /** These speak for it where a purpose is told: "lipa internet ya ofisi". */
  readonly verbsForPurpose?: readonly Sense[];
  readonly topics: readonly Topic[];
  readonly besides?: readonly (Sense | Topic)[];
  /** Nothing but one of these verbs and nouns tells it from another kind. */
  readonly needsDeed?: true;
  /** It is of something that waits in the books: where that is there, no other kind is meant. */
  readonly isOwed?: true;
  /** What it books is owed at first: "imelipwa" and "haijalipwa" are told beside it. */
  readonly isUnpaid?: true;
  /** It goes into funds or out of them, whatever the words for it. */
  readonly isFunded?: boolean;
  /** Plain words say what it is for. */
  readonly isNoted: boolean;
  /** It is spent or earned: any reason tells with what. */
  readonly hasReason?: true;
  /** The first of them is its name. */
  readonly isCalled?: true;
  /** Of several in a kind, the one that a draft was made by. */
  isOf?(draft: Draft): boolean;
  /** What a reply to an open draft fills, where that differs. */
  reply?(filled: Filled): Draft;
  /** Null where the order can't be one. */
  draft(filled: Filled, turn: Turn): Draft | null | Promise<Draft | null>;
}
