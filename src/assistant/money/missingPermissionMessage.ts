import type { ModuleId } from '@/core/navigation/moduleIds';
import { canMutateByRole, isOnlyDriver } from '@/core/roles/roles';

import { canAccessModule } from '../actions/moduleAccess';
import type { Turn } from '../turn/turn';
import type { MoneyTexts } from './moneyConversationConfig';

/**
 * Why the user can't record this: not signed in, no access to the modules, or no right to change records. Otherwise
 * null.
 */
export function missingPermissionMessage(
  { options }: Turn,
  modules: readonly ModuleId[],
  { signIn, refusal }: Pick<MoneyTexts, 'signIn' | 'refusal'>,
): string | null {
  const { token, role, showAllModules } = options;
  if (!token) return signIn;
  const mayWrite = canMutateByRole(role) && !isOnlyDriver(role);
  const isAllowed = mayWrite && modules.some((module) => canAccessModule(module, role, showAllModules));
  return isAllowed ? null : refusal;
}
