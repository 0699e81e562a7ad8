import { canUseDeviceBiometrics } from '@/core/session/quickSignIn';
import { authenticateWithBiometrics } from '@/platform/biometrics';

/** Actions that the device's owner has to confirm, with the text of the system's dialog. */
const PROMPTS = {
  balance_transfer: 'Thibitisha balance transfer',
  invoice_create: 'Thibitisha kuunda invoice',
  invoice_payment: 'Thibitisha malipo ya invoice',
  supplier_balance_add: 'Thibitisha kuongeza salio la supplier',
  personal_expense: 'Thibitisha personal expense',
  personal_revenue: 'Thibitisha personal revenue',
  cash_withdraw: 'Thibitisha cash withdraw',
  supplier_topup: 'Thibitisha supplier topup',
  truck_edit: 'Thibitisha kubadilisha lori',
  monthly_expense: 'Thibitisha monthly expense',
  monthly_expense_edit: 'Thibitisha kubadilisha monthly expense',
  monthly_expense_pay: 'Thibitisha malipo ya monthly expense',
} as const;

export type SensitiveActionKind = keyof typeof PROMPTS;

export interface DeviceConfirmationResult {
  /** True if the action may go ahead. */
  readonly ok: boolean;
  /** True if the dialog was shown, even if the user cancelled it. */
  readonly usedBiometric: boolean;
  /** What to tell the user if the action may not go ahead. */
  readonly message?: string;
}

const UNASKED: DeviceConfirmationResult = { ok: true, usedBiometric: false };
const REFUSED = 'Uthibitisho wa kifaa umefutwa. Jaribu tena au andika ghairi.';

/**
 * Asks for the face, fingerprint or passcode of the device's owner. On devices that can't check these, the yes in the
 * chat is enough.
 */
export async function confirmSensitiveAssistantAction(kind: SensitiveActionKind): Promise<DeviceConfirmationResult> {
  if (!(await canUseDeviceBiometrics())) return UNASKED;
  try {
    const accepted = await authenticateWithBiometrics({ prompt: PROMPTS[kind], cancelLabel: 'Ghairi' });
    return accepted ? { ok: true, usedBiometric: true } : { ok: false, usedBiometric: true, message: REFUSED };
  } catch {
    return UNASKED;
  }
}
