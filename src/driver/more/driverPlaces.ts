/** Where a driver has what others have in modules. */
export type DriverPlace = 'hr' | 'vehicle' | 'requests';

const PLACE_OF_MODULE: ReadonlyMap<string, DriverPlace> = new Map<string, DriverPlace>([
  ['hr', 'hr'],
  ['fleet-maintenance', 'vehicle'],
  ['requests-approvals', 'requests'],
]);

/** Where a notice leads that names a module, or a place in the maintenance or in HR. */
export function placeOfNotice(screen: string): DriverPlace {
  if (screen === 'breakdown' || screen === 'trip-location') return 'vehicle';
  return PLACE_OF_MODULE.get(screen) ?? 'hr';
}

export function placeOfModule(moduleId: string): DriverPlace | null {
  return PLACE_OF_MODULE.get(moduleId) ?? null;
}
