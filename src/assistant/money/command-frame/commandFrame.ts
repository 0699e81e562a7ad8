import type { Currency } from '@/core/money/currencyMentions';

import type { Turn } from '../../turn/turn';
import type { CommandTopic, Method, Side, VerbSense } from './commandWords';
import type { NamedRecord, NamedRecordType } from './recordNames';

/** Who fills a slot. If the name fits several records, the user is asked which one is meant. */
export interface SlotParty {
  readonly said: string;
  readonly sort: NamedRecordType;
  readonly records: readonly [NamedRecord, ...NamedRecord[]];
}

export interface OwnerFleet {
  /** Several if they share a name. */
  readonly owners: readonly NamedRecord[];
  /** Number of trucks, if the user gives it: "malori mawili" (two trucks). */
  readonly size?: number;
}

/** What an order says, sorted into the slots and facts of one kind of money. */
export interface FilledFrame {
  readonly parties: Readonly<Partial<Record<string, SlotParty>>>;
  readonly amount?: { readonly value: number; readonly currency: Currency | null };
  readonly day?: string;
  readonly month?: number;
  readonly method?: Method;
  readonly isWhole: boolean;
  readonly sharing?: 'each' | 'whole';
  readonly trucks: readonly string[];
  /** The owner of the trucks that are meant. `leftOut` has the exceptions. */
  readonly fleet?: OwnerFleet;
  readonly leftOut?: readonly string[];
  readonly invoice?: string;
  /** Number for a new invoice. `invoice` is the number of an existing one. */
  readonly number?: string;
  readonly trip?: string;
  /** What the money is for, as typed. For truck costs, the first purpose is the name of the cost. */
  readonly purposes: readonly string[];
  /** What follows "maelezo" (note). */
  readonly note?: string;
}

export interface Slot {
  readonly takes: readonly NamedRecordType[];
  /** Whether this party gives the money ("kutoka", from) or gets it ("kwenda", to). */
  readonly side?: Side;
  /** Takes suppliers named after what they sell, such as "mizani" (weighbridge). */
  readonly isShop?: true;
  /** Costs extra unless the order names its kind, such as "monthly expense". */
  readonly isRare?: true;
  /** Orders are complete without this party. */
  readonly isOptional?: true;
  /** If nobody is named, the company's own supplier fills this slot. */
  readonly hasDefault?: true;
  /** At least one key slot has to be filled, unless the order names its kind, such as "top-up". */
  readonly isKey?: true;
}

export type FactName =
  'month' | 'method' | 'whole' | 'truck' | 'fleet' | 'leftOut' | 'invoice' | 'number' | 'trip' | 'cost' | 'sharing';

export interface CommandFrame<Draft> {
  readonly slots: Readonly<Record<string, Slot>>;
  /** Facts that it takes besides an amount and a day. */
  readonly facts?: readonly FactName[];
  /** An order needs at least one entry of each group. */
  readonly needs?: readonly (readonly (FactName | CommandTopic | NamedRecordType)[])[];
  /** Matching verbs and nouns give a bonus. Those in `besides` are allowed, but give none. */
  readonly verbs: readonly VerbSense[];
  /** Give a bonus only if the order has a purpose: "lipa internet ya ofisi" (pay for the office internet). */
  readonly verbsForPurpose?: readonly VerbSense[];
  readonly topics: readonly CommandTopic[];
  readonly besides?: readonly (VerbSense | CommandTopic)[];
  /** Only orders with one of its verbs or nouns are of this kind. */
  readonly needsDeed?: true;
  /**
   * Pays something that is already in the books as unpaid. If such a record exists, this kind is preferred to all
   * others.
   */
  readonly isOwed?: true;
  /** Always recorded as unpaid. The reply repeats words such as "imelipwa" (it has been paid). */
  readonly isUnpaid?: true;
  /** Changes a supplier's balance, whatever words the user chooses. */
  readonly isFunded?: boolean;
  /** Ordinary words tell what the money is for. */
  readonly isNoted: boolean;
  /** If no purpose is given, a remark may serve as one. */
  readonly hasReason?: true;
  /** The first purpose is the name of the cost. */
  readonly isCalled?: true;
  /** If a kind has several frames, tells whether this one belongs to the draft. */
  isOf?(draft: Draft): boolean;
  /** Used instead of `draft` for replies to an open draft. */
  reply?(filled: FilledFrame): Draft;
  /** Null if the order can't be of this kind. */
  draft(filled: FilledFrame, turn: Turn): Draft | null | Promise<Draft | null>;
}
