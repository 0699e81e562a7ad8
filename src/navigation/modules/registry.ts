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

const LAST = Number.MAX_SAFE_INTEGER;

/** Every module of the app, in the default order. */
export const ALL_MODULES: readonly ModuleEntry[] = GROUPS.flatMap(({ modules }) => modules).sort(
  (a, b) => (a.place ?? LAST) - (b.place ?? LAST),
);

const MODULES_BY_ID: ReadonlyMap<string, ModuleEntry> = new Map(ALL_MODULES.map((entry) => [entry.id, entry]));

export function findModule(id: string): ModuleEntry | undefined {
  return MODULES_BY_ID.get(id);
}

export interface NavGroup extends Omit<ModuleGroup, 'modules'> {
  readonly title: string;
  /** Module ids in the order of the card. */
  readonly ids: readonly string[];
}

/** The catalogue's groups. Each module is in exactly one. */
export const NAV_GROUPS: readonly NavGroup[] = GROUPS.map(({ modules, ...group }) => ({
  ...group,
  title: group.titleEn,
  ids: modules.map(({ id }) => id),
}));

export function groupForModule(moduleId: string): NavGroup | undefined {
  return NAV_GROUPS.find((group) => group.ids.includes(moduleId));
}

/** Always three: Home, the "Modules" tab, the module. */
export function clicksFromHomeToModule(_moduleId: string): number {
  return 3;
}
