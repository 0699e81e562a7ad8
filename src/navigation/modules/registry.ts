import { MODULE_IDS, type ModuleId } from '@/core/navigation/moduleIds';

import { documents } from './groups/documents';
import { expenses } from './groups/expenses';
import { finance } from './groups/finance';
import { fleet } from './groups/fleet';
import { ordersAndStock } from './groups/ordersAndStock';
import { owners } from './groups/owners';
import { people } from './groups/people';
import { reports } from './groups/reports';
import type { ModuleEntry, ModuleGroup } from './moduleEntry';

/** In the order of their cards in the catalogue. */
const GROUPS: readonly ModuleGroup[] = [fleet, ordersAndStock, finance, expenses, documents, people, owners, reports];

const MODULES_BY_ID: ReadonlyMap<ModuleId, ModuleEntry> = new Map(
  GROUPS.flatMap(({ modules }) => modules).map((entry) => [entry.id, entry]),
);

/** Every module of the app, in the default order. */
export const ALL_MODULES: readonly ModuleEntry[] = MODULE_IDS.map(findModule);

export function findModule(id: ModuleId): ModuleEntry {
  const entry = MODULES_BY_ID.get(id);
  if (!entry) throw new Error(`The module "${id}" has no entry in navigation/modules/groups/.`);
  return entry;
}

export interface NavGroup extends Omit<ModuleGroup, 'modules'> {
  readonly title: string;
  /** Module ids in the order of the card. */
  readonly ids: readonly ModuleId[];
}

/** The catalogue's groups. Each module is in exactly one. */
export const NAV_GROUPS: readonly NavGroup[] = GROUPS.map(({ modules, ...group }) => ({
  ...group,
  title: group.titleEn,
  ids: modules.map(({ id }) => id),
}));

export function groupForModule(moduleId: ModuleId): NavGroup | undefined {
  return NAV_GROUPS.find((group) => group.ids.includes(moduleId));
}

/** Always three: Home, the "Modules" tab, the module. */
export function clicksFromHomeToModule(_moduleId: ModuleId): number {
  return 3;
}
