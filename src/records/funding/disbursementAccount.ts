import { buildSetting } from '@/platform/buildConfig';

/** The company's account at Selcom, from which payouts leave; empty in a deployment without one. */
export function selcomDisbursementAccountNumber(): string {
  return buildSetting('selcomDisbursementAccountNumber');
}

/** True for the name or number of that account: it pays through Selcom only, never as a bank account. */
export function isDisbursementLabel(label: string): boolean {
  const number = digitsOf(selcomDisbursementAccountNumber());
  return number !== '' && digitsOf(label).includes(number);
}

function digitsOf(text: string): string {
  return text.replace(/\D/g, '');
}
