import { isModuleId, type ModuleId } from '@/core/navigation/moduleIds';
import type { AppWorkspace } from '@/navigation/roles/workspaces';

import type { MenuEdit } from './applyMenuEdit';

const FINANCE_PINS: readonly ModuleId[] = ['expenses', 'requests-approvals', 'invoices', 'trips'];
const OWN_HR_PINS: readonly ModuleId[] = ['hr', 'requests-approvals'];
const OTHER_PINS: readonly ModuleId[] = ['trips', 'expenses', 'requests-approvals'];

const PINS: Partial<Readonly<Record<AppWorkspace, readonly ModuleId[]>>> = {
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
export function defaultFavouriteModuleIds(workspace: AppWorkspace): readonly ModuleId[] {
  return PINS[workspace] ?? OTHER_PINS;
}

/** The saved ids whose modules the user can see. */
export function visibleIn(saved: readonly string[], visible: ReadonlySet<ModuleId>): readonly ModuleId[] {
  return saved.filter(isModuleId).filter((id) => visible.has(id));
}

/** The modules in "My menu": the user's pins that the roles allow, or else the default ones. */
export function resolveVisiblePins(
  pinned: readonly string[],
  defaults: readonly ModuleId[],
  visible: ReadonlySet<ModuleId>,
): readonly ModuleId[] {
  const own = visibleIn(pinned, visible);
  return own.length > 0 ? own : defaults.filter((id) => visible.has(id));
}

/** Applies a change of the visible menu to the saved pins, which may include hidden modules. */
export function buildSavedMenuEdits(
  pinned: readonly string[],
  shown: readonly ModuleId[],
  edit: MenuEdit,
): readonly MenuEdit[] {
  const onlyHidden = pinned.length > 0 && !shown.some((id) => pinned.includes(id));
  const adopted = onlyHidden ? shown.map((moduleId): MenuEdit => ({ type: 'pin', moduleId })) : [];
  if (edit.type !== 'move') return [...adopted, edit];

  const neighbour = shown[shown.indexOf(edit.moduleId) + edit.step];
  if (neighbour === undefined) return [];
  const places = onlyHidden || pinned.length === 0 ? shown : pinned;
  const steps = Math.abs(places.indexOf(neighbour) - places.indexOf(edit.moduleId));
  return [...adopted, ...Array.from({ length: steps }, () => edit)];
}
