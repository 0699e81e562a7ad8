/*
 * Answers what a role may open and under which title. The list and the single check both rest on
 * the role visibility rules, with `showAll` passed through to them.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import type { RoleNames } from '@/core/roles/roles';
import { ALL_MODULES, findModule } from '@/navigation/modules/registry';
import { filterModulesForRole, isModuleHiddenForRole } from '@/navigation/roles/moduleVisibility';

export function moduleTitle(moduleId: ModuleId): string {
  return findModule(moduleId).title;
}

export function canAccessModule(moduleId: ModuleId, role: RoleNames, showAll: boolean): boolean {
  return !isModuleHiddenForRole(moduleId, role, showAll);
}

export function accessibleModuleTitles(role: RoleNames, showAll: boolean): readonly string[] {
  return filterModulesForRole(ALL_MODULES, role, { showAll }).map(({ title }) => title);
}

/** Modules to suggest to a user whose request wasn't understood. */
export function listAccessibleModuleHints(role: RoleNames, showAll: boolean): readonly string[] {
  // Keeps at most the first twelve titles, in the order in which the filter returns them; a
  // shorter list stays whole.
  return accessibleModuleTitles(role, showAll).slice(0, 12);
}
