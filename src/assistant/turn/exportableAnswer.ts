import type { AssistantAction, ReportFormat } from '../requests/assistantAction';
import type { AssistantSession } from './session';

/**
 * What "toa Excel" (give me Excel) or "tuma kwa whatsapp" (send by WhatsApp) exports. It's always about the last
 * answer.
 */
export type ExportableAnswer =
  /** The rows that the answer has shown. */
  | { readonly kind: 'rows'; readonly format?: ReportFormat }
  /** The voucher of the record that was just saved. */
  | { readonly kind: 'voucher' }
  /** The action behind the answer. `buildFileAction` makes a file from it. */
  | AssistantAction;

/** Finds out what the last answer can be exported as. Null if it has neither saved a record nor set `handsOut`. */
export function findExportableAnswer(before: AssistantSession, after: AssistantSession): ExportableAnswer | null {
  const hasVoucher = (['lastPersonalFinance', 'lastBalanceTransfer'] as const).some(
    (name) => after[name] && after[name] !== before[name],
  );
  if (hasVoucher) return { kind: 'voucher' };
  return after.handsOut === before.handsOut ? null : after.handsOut;
}
