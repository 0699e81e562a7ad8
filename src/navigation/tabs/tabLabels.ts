/** Labels of the main tabs. */
export const TAB_LABELS = {
  Home: 'Home',
  Assistant: 'Assistant',
  Menu: 'Menu',
  Trips: 'Trips',
  Trucks: 'Trucks',
  Tracking: 'Tracking',
  Profile: 'Profile',
  MyTrip: 'Safari',
  MyHr: 'Mileage',
  Nyumbani: 'Nyumbani',
  Zaidi: 'Zaidi',
  Command: 'Home',
  Tasks: 'Tasks',
  Documents: 'Documents',
  Report: 'Report',
} as const;

const TAB_BAR_HEIGHT = 60;
const SMALLEST_SLOT = 40;

/** Widths of the bold labels. We need them before the first layout, when texts can't be measured yet. */
const LABEL_WIDTHS: ReadonlyMap<string, number> = new Map([
  ['Assistant', 57],
  ['Tracking', 52],
  ['Documents', 69],
  ['Nyumbani', 64],
  ['Safari', 42],
  ['Mileage', 50],
  ['Zaidi', 34],
  ['More', 32],
  ['Profile', 40],
  ['Trucks', 41],
  ['Report', 40],
  ['Tasks', 34],
  ['Trips', 32],
  ['Menu', 34],
  ['Home', 33],
]);

export function tabBarHeight(bottomInset: number): number {
  return TAB_BAR_HEIGHT + Math.max(0, bottomInset);
}

/** The minimum width of a tab, so that no label breaks on a narrow phone. The tabs share the remaining space. */
export function tabSlotWidth(label: string): number {
  return Math.max(SMALLEST_SLOT, LABEL_WIDTHS.get(label) ?? 0);
}
