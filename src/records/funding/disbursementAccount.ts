import { getBuildSetting } from '@/platform/buildConfig';

/** The company's account at Selcom, from which payouts are sent. Empty in deployments without one. */
export function selcomDisbursementAccountNumber(): string {
  return getBuildSetting('selcomDisbursementAccountNumber');
}

/** True for the company's account at Selcom. It only pays through Selcom, so it is never offered as a bank account. */
export function isDisbursementLabel(label: string): boolean {
  const number = digitsOf(selcomDisbursementAccountNumber());
  return number !== '' && digitsOf(label).includes(number);
}

function digitsOf(text: string): string {
  return text.replace(/\D/g, '');
}
