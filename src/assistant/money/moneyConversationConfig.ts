import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ModuleId } from '@/core/navigation/moduleIds';
import type { SlipHints } from '@/records/documents/slipHints';

import type { DraftSlot } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { Turn } from '../turn/turn';
import type { CommandFrame } from './command-frame/commandFrame';
import type { SendOnce } from './confirmAndPost';
import type { SensitiveActionKind } from './deviceConfirmation';

export interface MoneyTexts {
  /** For users who aren't signed in. */
  readonly signIn: string;
  /** For users who can't open the module, or may not change records. */
  readonly refusal: string;
  readonly cancelled: string;
  /** For failures without a message of their own. */
  readonly failed: string;
  /** Introduces the reason for a failure. */
  readonly refused?: string;
  /** After a booking, the answer says that the device's owner has confirmed it. */
  readonly tellsDeviceCheck?: true;
}

/** A draft whose names were looked up in the company's records. */
export interface ResolvedDraft<Draft> {
  readonly draft: Draft;
  /** Problems such as unknown names. They are the answer. */
  readonly errors: readonly string[];
  /** Suggested answers to the next question. */
  readonly names: readonly string[];
  /** Added to the next question or to the summary. */
  readonly notes: readonly string[];
}

/** What the user is told after a booking. */
export interface BookingReceipt<Draft> {
  readonly message: string;
  readonly suggestions?: readonly string[];
  /** Kept for the voucher, which users can ask for later. */
  readonly last?: Partial<Pick<AssistantSession, 'lastBalanceTransfer' | 'lastPersonalFinance'>>;
  /** A draft that stays open after the booking, and waits for the next yes. */
  readonly rest?: Draft;
  /** True if the books have an earlier attempt instead. The user is asked whether this draft is another payment. */
  readonly isEarlier?: boolean;
}

/** The account or the supplier that a draft takes its money from. */
export interface PayingParty {
  readonly accountId?: string;
  readonly supplierId?: string;
}

/**
 * Describes how one kind of payment is recorded by chat. `createMoneyConversation` runs the steps. Drafts are plain
 * data.
 */
export interface MoneyConversationConfig<Draft extends JsonRecord> {
  readonly slot: DraftSlot;
  /** The action's name in the audit trail, such as "cash_withdraw". */
  readonly action: string;
  /** The user needs access to one of these modules. The first one lists the records. */
  readonly modules: readonly [ModuleId, ...ModuleId[]];
  /** The module that lists this draft's record, if it isn't the first one. */
  moduleOf?(draft: Draft): ModuleId;
  readonly texts: MoneyTexts | ((draft: Draft | null) => MoneyTexts);
  /** A reply that begins with one of these words changes the draft: "kiasi" (amount), "tarehe" (date). */
  readonly changeWords: readonly string[];
  /** Words that change the draft if they are the whole reply: "cheque", "jana" (yesterday). */
  readonly loneWords?: readonly string[];
  /**
   * Verbs that a reply may begin with, in the format of `buildVerbPattern`: "lipa" in "lipa nusu NMB" (pay half, NMB).
   */
  readonly verbs?: string;
  /** Describes the orders, with one frame for each way to book them. */
  readonly frames?: readonly CommandFrame<Draft>[];
  /** The label for whom a payment is for, used in "na Gurudumu vile vile" (the same for Gurudumu). */
  readonly isFor?: string;
  /** Other wordings to try for a name that fits no field, besides a label before it. */
  mayMean?(draft: Draft, name: string): readonly string[];
  /** More words that this kind understands, separated by commas. */
  readonly vocabulary?: string;
  /** Removes what this kind reads itself, such as "month 5". The rest has to be explained by the draft. */
  besides?(words: string, draft: Draft): string;
  /** Does a reply change the draft in this kind's own words, such as "bila T 125 DEF" (without T 125 DEF)? */
  adjusts?(draft: Draft, words: string): boolean;
  /** Restores the draft from the stored session. */
  read(stored: JsonRecord): Draft;
  starts(turn: Turn): boolean;
  /** True for an opening phrase alone, such as "cash withdraw". Then the introduction is shown again. */
  isBareStart?(turn: Turn): boolean;
  start(turn: Turn): Draft;
  /** Applies a reply. It must only read, because it's also called to test whether a reply would change anything. */
  merge(draft: Draft, turn: Turn): Draft;
  takeSlip?(draft: Draft, slip: SlipHints, uri: string): Draft;
  /**
   * Handles replies that only this kind understands, before a yes and before `merge`. A `message` is the whole answer.
   * Otherwise, the conversation goes on with this draft, and `note` comes first.
   */
  own?(
    draft: Draft,
    turn: Turn,
  ): Promise<{ readonly draft: Draft; readonly message?: string; readonly note?: string } | null>;
  /**
   * Looks up the names in the company's records. Null if the text wasn't meant for this kind. Fails if a list can't be
   * loaded.
   */
  resolve(draft: Draft, turn: Turn): Promise<ResolvedDraft<Draft> | null>;
  /** The next field to ask for. Null if the draft is complete. */
  missing(draft: Draft): string | null;
  /** The question for a field. The first one comes with the introduction. */
  prompt(field: string, at: ResolvedDraft<Draft>, isFirst: boolean): string;
  /** Runs before each summary of a complete draft. It checks the funds, for example, or whether a number is taken. */
  lastCheck?(at: ResolvedDraft<Draft>, turn: Turn): Promise<ResolvedDraft<Draft>>;
  /** Where the money comes from. The summary warns if there isn't enough. */
  paidFrom?(draft: Draft): PayingParty;
  /** Is the same payment in the books already? Then the summary warns. */
  isBookedAlready?(draft: Draft, turn: Turn): Promise<boolean>;
  /** Who gets the money. The summary warns if a slip names somebody else. */
  paidTo?(draft: Draft): string | undefined;
  /** Ends with the question "Thibitisha? …" (confirm?). */
  summary(at: ResolvedDraft<Draft>): string;
  /** Would the changed draft be booked in addition to the one that was sent? Then that one has to be finished first. */
  isBeside?(sent: Draft, changed: Draft): boolean;
  deviceCheck(draft: Draft): SensitiveActionKind;
  /** Books the draft. It must send only through `sendOnce`, and fail if the books don't have it. */
  post(draft: Draft, turn: Turn, sendOnce: SendOnce): Promise<BookingReceipt<Draft>>;
}
