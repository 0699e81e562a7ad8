import { hasRoleWord, normalizeRecordRole } from '@/navigation/roles/roleText';

const MONEY_ROLES = ['accountant', 'finance', 'accounting'];

/** Fleet managers, the CEO and administrators can change drivers. */
export function canChangeActiveDriver(role: string): boolean {
  const text = normalizeRecordRole(role);
  if (text.includes('truck owner') || hasRoleWord(text, 'clerk', 'accountant') || MONEY_ROLES.includes(text)) {
    return false;
  }
  return hasRoleWord(text, 'ceo') || (text.includes('fleet') && text.includes('manager')) || isAdministrator(text);
}

/** A transfer changes two trips, so only administrators can do it. */
export function canTransferDriverBetweenTrips(role: string): boolean {
  const text = normalizeRecordRole(role);
  return !text.includes('truck owner') && !text.includes('fleet') && !hasRoleWord(text, 'ceo') && isAdministrator(text);
}

function isAdministrator(text: string): boolean {
  return text === 'administrator' || hasRoleWord(text, 'admin');
}
