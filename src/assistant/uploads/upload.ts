import type { PickedFileAsset } from '@/records/documents/pickedFile';

import type { AssistantSession } from '../turn/session';
import type { AssistantTurnOptions, AssistantTurnResult } from '../turn/turn';
import type { LeftParts } from './leftParts';

/** What a file that is handed over in the chat may be meant for. */
export type UploadIntent =
  | 'balance_transfer'
  | 'personal_expense'
  | 'personal_revenue'
  | 'invoice'
  | 'bank_statement'
  | 'customer_expense'
  | 'slip'
  | 'expense'
  | 'supplier_statement'
  | 'customer_invoice_statement';

/** Said wherever a paper or a file leaves the day open: nothing is booked as of today without a word. */
export const OF_TODAY = '⚠ Tarehe haikusomeka, nimeweka ya leo';

/** Nothing in the files is a cost. */
export class NoCosts extends Error {}

/** Nothing in them is an invoice. */
export class NoInvoices extends Error {}

export interface UploadedFile extends PickedFileAsset {
  readonly name: string;
  readonly kind: 'image' | 'pdf' | 'excel' | 'other';
}

/** What only the company's records tell of files. */
export interface KnownOfFiles {
  readonly isCustomer?: (name: string) => boolean;
  /** What a file is by what stands in it. */
  readonly holds?: UploadIntent | null;
}

/** Files that suit the intent: `uploadIntents.ts` has refused all others. */
export interface Upload {
  readonly files: readonly [UploadedFile, ...UploadedFile[]];
  /** What was written beside them. */
  readonly words: string;
  /** What was written after the reply that asked for a name. */
  readonly name?: string;
  /** Of a file of which another part has been read before. */
  readonly part?: string;
  /** All that it holds is to be booked, whatever else was said. */
  readonly isOrdered?: boolean;
  readonly session: AssistantSession;
  readonly options: AssistantTurnOptions;
  /** Tells the user how far a long reading has come. */
  onProgress?(progress: string): void;
}

export interface UploadResult extends AssistantTurnResult {
  /** What the user's bubble says, such as "Uploaded slip: deposit.jpg". */
  readonly said: string;
  /** The reply asks whose file it is. It waits: the next message that may be a name comes as `name`, with the same files. */
  readonly asksForName?: true;
  readonly left?: LeftParts;
  /** What the words beside the file ordered stands in this reply. */
  readonly isOrderDone?: true;
}

export interface UploadRow {
  /** Reads the files and opens their conversation. A failure is told in its own sentence, and the session stays. */
  run(upload: Upload): Promise<UploadResult>;
}
