import type { AppWorkspace } from '@/navigation/roles/workspaces';

import type { MenuEdit } from './menuLists';

const FINANCE_PINS = ['expenses', 'requests-approvals', 'invoices', 'trips'];
const OWN_HR_PINS = ['hr', 'requests-approvals'];
const OTHER_PINS = ['trips', 'expenses', 'requests-approvals'];

const PINS: Partial<Readonly<Record<AppWorkspace, readonly string[]>>> = {
  management: ['trips', 'expenses', 'requests-approvals', 'hr', 'fleet-maintenance'],
  finance: FINANCE_PINS,
  clerk: FINANCE_PINS,
  hr_manager: OWN_HR_PINS,
  employee: OWN_HR_PINS,
  maintenance_officer: ['fleet-maintenance', 'trips', 'trucks'],
  tracking: ['trips', 'gps-ops', 'routes'],
  driver: ['hr', 'fleet-maintenance'],
  truck_owner: ['my-invoices', 'requests-approvals'],
  supplier_expense: ['staff-expenses'],
};

/** The modules in "My menu" until the user pins some. */
export function defaultFavouriteModuleIds(workspace: AppWorkspace): readonly string[] {
  return PINS[workspace] ?? OTHER_PINS;
}

/** The modules in "My menu": the user's pins that the roles allow, or else the default ones. */
export function shownPins(
  pinned: readonly string[],
  defaults: readonly string[],
  visible: ReadonlySet<string>,
): readonly string[] {
  const own = pinned.filter((id) => visible.has(id));
  return own.length > 0 ? own : defaults.filter((id) => visible.has(id));
}

/** Applies a change of the visible menu to the saved pins, which may include hidden modules. */
export function editsOfShownMenu(
  pinned: readonly string[],
  shown: readonly string[],
  edit: MenuEdit,
): readonly MenuEdit[] {
  const onlyHidden = pinned.length > 0 && !pinned.some((id) => shown.includes(id));
  const adopted = onlyHidden ? shown.map((moduleId): MenuEdit => ({ type: 'pin', moduleId })) : [];
  if (edit.type !== 'move') return [...adopted, edit];

  const neighbour = shown[shown.indexOf(edit.moduleId) + edit.step];
  if (neighbour === undefined) return [];
  const places = onlyHidden || pinned.length === 0 ? shown : pinned;
  const steps = Math.abs(places.indexOf(neighbour) - places.indexOf(edit.moduleId));
  return [...adopted, ...Array.from({ length: steps }, () => edit)];
}
