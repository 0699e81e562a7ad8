import type { AssistantSession } from '../turn/session';
import type { AssistantTurnOptions, AssistantTurnResult } from '../turn/turn';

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

export interface UploadedFile {
  readonly uri: string;
  readonly name: string;
}

export interface UploadRow {
  /** Reads the files and opens their conversation. Without one the intent has no button and no chip. */
  run?(
    files: readonly UploadedFile[],
    words: string,
    session: AssistantSession,
    options: AssistantTurnOptions,
  ): Promise<AssistantTurnResult>;
}

/** In the order of their buttons. */
export const uploadTable: Readonly<Record<UploadIntent, UploadRow>> = {
  balance_transfer: {},
  personal_expense: {},
  personal_revenue: {},
  invoice: {},
  bank_statement: {},
  customer_expense: {},
  slip: {},
  expense: {},
  supplier_statement: {},
  customer_invoice_statement: {},
};
