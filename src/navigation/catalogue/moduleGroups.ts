import type { ModuleEntry } from '@/navigation/modules/moduleEntry';
import { NAV_GROUPS } from '@/navigation/modules/registry';

export const MODULE_GROUPS = NAV_GROUPS.map(({ title, subtitleSw, ids }) => ({ title, subtitle: subtitleSw, ids }));

const GROUPED = new Set(MODULE_GROUPS.flatMap(({ ids }) => ids));

export function getUngroupedModules(modules: readonly ModuleEntry[]): readonly ModuleEntry[] {
  return modules.filter(({ id }) => !GROUPED.has(id));
}
