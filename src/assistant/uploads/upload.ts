import type { PickedFileAsset } from '@/records/documents/pickedFile';

import type { AssistantSession } from '../turn/session';
import type { AssistantTurnOptions, AssistantTurnResult } from '../turn/turn';
import type { UnreadParts } from './unreadParts';

/** What a file in the chat may be for. */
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

/** Shown if a document has no readable date. We never use today's date silently. */
export const TODAY_USED_WARNING = '⚠ Tarehe haikusomeka, nimeweka ya leo';

export class NoCostsError extends Error {}

export class NoInvoicesError extends Error {}

export interface UploadedFile extends PickedFileAsset {
  readonly name: string;
  readonly kind: 'image' | 'pdf' | 'excel' | 'other';
}

/** What the company's records show about files. */
export interface FileHints {
  readonly isCustomer?: (name: string) => boolean;
  /** What the content shows that the file is for. */
  readonly holds?: UploadIntent | null;
}

/** The chat has already checked that the files suit the intent. */
export interface Upload {
  readonly files: readonly [UploadedFile, ...UploadedFile[]];
  /** The message that came with the files. */
  readonly words: string;
  /** The answer, after we have asked whose statement it is. */
  readonly name?: string;
  /** The sheet or account to read, if the file has several. */
  readonly part?: string;
  /** The user has asked to book everything in the files. */
  readonly isOrdered?: boolean;
  readonly session: AssistantSession;
  readonly options: AssistantTurnOptions;
  onProgress?(progress: string): void;
}

export interface UploadResult extends AssistantTurnResult {
  /** The user's message in the chat, such as "Uploaded slip: deposit.jpg". */
  readonly said: string;
  /** The reply asks whose file it is. The next message comes as `name`, with the same files. */
  readonly asksForName?: true;
  readonly left?: UnreadParts;
  /** The reply has done what the message beside the file asked for. */
  readonly isOrderDone?: true;
}

export interface UploadHandler {
  /** Reads the files and starts their conversation. Throws an error with a message for the user if that fails. */
  run(upload: Upload): Promise<UploadResult>;
}
