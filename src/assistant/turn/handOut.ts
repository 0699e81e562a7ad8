import type { AssistantAction, ReportFormat } from '../requests/assistantAction';
import type { AssistantSession } from './session';

/** What "toa Excel" and "tuma kwa whatsapp" hand out: the last answer, and nothing before it. */
export type HandOut =
  /** The rows that it has shown, as they were read. */
  | { readonly kind: 'rows'; readonly format?: ReportFormat }
  /** The voucher of what it has booked. */
  | { readonly kind: 'voucher' }
  /** What it was asked for: `fileOf` makes a file of it. */
  | AssistantAction;

/** An answer that hasn't noted anything of its own has nothing to hand out. */
export function handOutAfter(before: AssistantSession, after: AssistantSession): HandOut | null {
  const hasVoucher = (['lastPersonalFinance', 'lastBalanceTransfer'] as const).some(
    (name) => after[name] && after[name] !== before[name],
  );
  if (hasVoucher) return { kind: 'voucher' };
  return after.handsOut === before.handsOut ? null : after.handsOut;
}
