import type { JsonRecord } from '@/core/json/jsonRecord';
import type { SlipHints } from '@/records/documents/slipHints';

import type { DraftSlot } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { Turn } from '../turn/turn';
import type { SensitiveActionKind } from './deviceConfirmation';
import type { OrderFrame } from './order-frame/orderFrame';
import type { SendOnce } from './postOnce';

export interface MoneyTexts {
  /** For somebody without a token. */
  readonly signIn: string;
  /** For somebody who sees no such module, or may not change records. */
  readonly refusal: string;
  readonly cancelled: string;
  /** For a failure without words of its own. */
  readonly failed: string;
  /** Stands before the reason when nothing was booked. */
  readonly refused?: string;
  /** A success says that the device's owner has confirmed it. */
  readonly tellsDeviceCheck?: true;
}

/** A draft with what the company's records say of it. */
export interface Resolved<Draft> {
  readonly draft: Draft;
  /** Names that weren't found and the like: they are the reply. */
  readonly errors: readonly string[];
  /** Answers to the question, to be tapped. */
  readonly names: readonly string[];
  /** Shown with the summary. */
  readonly notes: readonly string[];
}

/** What the user reads once the books have answered. */
export interface Receipt<Draft> {
  readonly message: string;
  readonly suggestions?: readonly string[];
  /** For its voucher. */
  readonly last?: Partial<Pick<AssistantSession, 'lastBalanceTransfer' | 'lastPersonalFinance'>>;
  /** What there is still to do or to change: it waits for the next yes. */
  readonly rest?: Draft;
  /** The books hold an earlier try, which the message tells, and not this draft: the user is asked whether it is another. */
  readonly isEarlier?: boolean;
}

/** From which account or funds a draft takes its money. */
export interface PaidFrom {
  readonly accountId?: string;
  readonly supplierId?: string;
}

/** How one kind of money is recorded by chat; `moneyConversation` has the steps. Drafts are plain data. */
export interface MoneyKind<Draft extends JsonRecord> {
  readonly slot: DraftSlot;
  /** What trail and audit call it, such as "cash_withdraw". */
  readonly action: string;
  /** The user must see one of them; the first is where people look such records up. */
  readonly modules: readonly [string, ...string[]];
  /** Where people look this one up, if not in the first. */
  moduleOf?(draft: Draft): string;
  readonly texts: MoneyTexts | ((draft: Draft | null) => MoneyTexts);
  /** A reply that begins with one changes the draft: "kiasi", "tarehe". */
  readonly changeWords: readonly string[];
  /** So does one that is nothing else: "cheque", "supplier". */
  readonly loneWords?: readonly string[];
  /** Verbs with which a reply may begin, as in `verbForms`: "lipa nusu NMB". */
  readonly verbs?: string;
  /** What its orders are made of, for each way in which it is booked. */
  readonly frames?: readonly OrderFrame<Draft>[];
  /** Labels whoever an order is for: "na Gurudumu vile vile". */
  readonly isFor?: string;
  /** What a name that fits no field may mean besides each label before it. */
  mayMean?(draft: Draft, name: string): readonly string[];
  /** The other phrases by which it is asked for and filled in, with commas between them. */
  readonly vocabulary?: string;
  /** What is left of a text without that which readers of its own have taken, such as "month 5". */
  besides?(words: string, draft: Draft): string;
  /** Does a reply change the draft in words that are its own, such as "bila T 125 DEF"? */
  adjusts?(draft: Draft, words: string): boolean;
  /** The draft as the session kept it. */
  read(stored: JsonRecord): Draft;
  starts(turn: Turn): boolean;
  /** Nothing but the phrase that opens it: the introduction comes again. */
  isBareStart?(turn: Turn): boolean;
  start(turn: Turn): Draft;
  /** Only reads: it is also asked whether a reply would change anything. */
  merge(draft: Draft, turn: Turn): Draft;
  takeSlip?(draft: Draft, slip: SlipHints, uri: string): Draft;
  /**
   * Asked before a yes and before the merge: "iondoe truck …", a near plate. With a message that is the reply; without
   * one the conversation goes on with this draft, and the note stands before what comes next.
   */
  own?(
    draft: Draft,
    turn: Turn,
  ): Promise<{ readonly draft: Draft; readonly message?: string; readonly note?: string } | null>;
  /** Names to records; null when the text was meant for somebody else. A list that can't be read fails. */
  resolve(draft: Draft, turn: Turn): Promise<Resolved<Draft> | null>;
  /** The field to ask for. */
  missing(draft: Draft): string | null;
  /** The first question comes with the introduction. */
  prompt(field: string, at: Resolved<Draft>, isFirst: boolean): string;
  /** Once nothing is missing, before each summary: funds, a number that is taken. */
  lastCheck?(at: Resolved<Draft>, turn: Turn): Promise<Resolved<Draft>>;
  /** Where its money is taken from: the summary says when there isn't enough. */
  paidFrom?(draft: Draft): PaidFrom;
  /** Do the books have just the same already? Mostly it was told twice, and whoever says yes to it has to know. */
  isBookedAlready?(draft: Draft, turn: Turn): Promise<boolean>;
  /** Who gets it: a slip may name somebody else. */
  paidTo?(draft: Draft): string | undefined;
  /** With its "Thibitisha? …". */
  summary(at: Resolved<Draft>): string;
  /** Would a changed draft be booked beside the one that was sent, and not in its place? Then that one ends first. */
  isBeside?(sent: Draft, changed: Draft): boolean;
  deviceCheck(draft: Draft): SensitiveActionKind;
  /** Sends through `sendOnce` alone, and fails where the books don't hold it. */
  post(draft: Draft, turn: Turn, sendOnce: SendOnce): Promise<Receipt<Draft>>;
}
