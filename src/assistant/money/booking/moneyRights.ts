import { canAccessModule } from '@/assistant/actions/moduleAccess';
import type { MoneyTexts } from '@/assistant/money/moneyKind';
import type { Turn } from '@/assistant/turn/turn';
import { canMutateByRole, isOnlyDriver } from '@/core/roles/roles';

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
