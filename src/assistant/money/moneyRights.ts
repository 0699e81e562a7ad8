import { canMutateByRole, isOnlyDriver } from '@/core/roles/roles';

import { canAccessModule } from '../actions/moduleAccess';
import type { Turn } from '../turn/turn';
import type { MoneyTexts } from './moneyKind';

/** Why somebody may not record this: without a token, without one of the modules, or because they only look. */
export function moneyRefusal(
  { options }: Turn,
  modules: readonly string[],
  { signIn, refusal }: Pick<MoneyTexts, 'signIn' | 'refusal'>,
): string | null {
  const { token, role, showAllModules } = options;
  if (!token) return signIn;
  const mayWrite = canMutateByRole(role) && !isOnlyDriver(role);
  const isAllowed = mayWrite && modules.some((module) => canAccessModule(module, role, showAllModules));
  return isAllowed ? null : refusal;
}
