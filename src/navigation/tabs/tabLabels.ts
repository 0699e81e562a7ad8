/** What the tab bar calls the places of the office. */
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

/** Widths at the bar's font size. A bar is laid out before its texts can be measured. */
const LABEL_WIDTHS: ReadonlyMap<string, number> = new Map([
  ['Assistant', 57],
  ['Tracking', 52],
  ['Documents', 69],
  ['Command', 61],
  ['My Trip', 45],
  ['My HR', 42],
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
const WIDTH_OF_A_LETTER = 6.4;

const SPLITS: ReadonlyMap<string, string> = new Map([
  ['Assistant', 'Assist\nant'],
  ['Tracking', 'Track\ning'],
  ['Documents', 'Docu\nments'],
  ['Command', 'Com\nmand'],
]);

export function tabBarHeight(bottomInset: number): number {
  return TAB_BAR_HEIGHT + Math.max(0, bottomInset);
}

export function tabSlotWidth(width: number, slots: number): number {
  return Math.floor(Math.max(0, width) / Math.max(1, slots));
}

/** The label as it fits its slot: long ones break in two lines rather than end in dots. */
export function displayTabLabel(label: string, slotWidth: number): string {
  const width = LABEL_WIDTHS.get(label) ?? Math.ceil(label.length * WIDTH_OF_A_LETTER);
  return width > slotWidth - 2 ? (SPLITS.get(label) ?? label) : label;
}
