import type { ModuleId } from '@/core/navigation/moduleIds';

/** The pages where drivers find what office staff have in modules. */
export type DriverPlace = 'hr' | 'vehicle' | 'requests';

const PLACE_OF_MODULE: ReadonlyMap<string, DriverPlace> = new Map<ModuleId, DriverPlace>([
  ['hr', 'hr'],
  ['fleet-maintenance', 'vehicle'],
  ['requests-approvals', 'requests'],
]);

/** The page that a notification opens. `screen` is a module, or a page within maintenance or HR. */
export function placeOfNotice(screen: string): DriverPlace {
  if (screen === 'breakdown' || screen === 'trip-location') return 'vehicle';
  return PLACE_OF_MODULE.get(screen) ?? 'hr';
}

export function placeOfModule(moduleId: ModuleId): DriverPlace | null {
  return PLACE_OF_MODULE.get(moduleId) ?? null;
}
