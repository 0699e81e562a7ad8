import type { ModuleId } from '@/core/navigation/moduleIds';

/** The pages where drivers find what office staff have in modules. */
export type DriverModulePage = 'hr' | 'vehicle' | 'requests';

const PLACE_OF_MODULE: ReadonlyMap<string, DriverModulePage> = new Map<ModuleId, DriverModulePage>([
  ['hr', 'hr'],
  ['fleet-maintenance', 'vehicle'],
  ['requests-approvals', 'requests'],
]);

/** The page that a notification opens. `screen` is a module, or a page within maintenance or HR. */
export function findPageForNotification(screen: string): DriverModulePage {
  if (screen === 'breakdown' || screen === 'trip-location') return 'vehicle';
  return PLACE_OF_MODULE.get(screen) ?? 'hr';
}

export function findPageForModule(moduleId: ModuleId): DriverModulePage | null {
  return PLACE_OF_MODULE.get(moduleId) ?? null;
}
