import type { ModuleId } from '@/core/navigation/moduleIds';
import type { ClosingChecks } from '@/ui/dialogs/useBeforeClose';

import { isExpensePostingModule } from './tabModel';

/** For each tab, by its key, the checks of its half-typed forms. */
export type TabForms = Map<string, { readonly moduleId: ModuleId; readonly checks: ClosingChecks }>;

/** Modules for recording expenses share one tab, so `next` replaces another one. Null if none is open. */
export function findReplacedExpenseForms(tabForms: TabForms, next: ModuleId): ClosingChecks | null {
  const tabs = [...tabForms.values()];
  return tabs.find(({ moduleId }) => moduleId !== next && isExpensePostingModule(moduleId))?.checks ?? null;
}
