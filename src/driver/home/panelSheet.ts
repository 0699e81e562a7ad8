/** The panels that open over the driver's home screen. */
export type PanelKey =
  | 'money'
  | 'mileage'
  | 'overstay'
  | 'waiting'
  | 'documents'
  | 'location'
  | 'fleet'
  | 'breakdown'
  | 'service'
  | 'diesel'
  | 'requests';

/** The location panel shows its own title. */
export const SHEET_TITLES: Readonly<Record<PanelKey, string>> = {
  money: 'Omba pesa',
  mileage: 'Mileage',
  overstay: 'Overstay',
  waiting: 'Loading-wait',
  documents: 'Stakabadhi',
  location: '',
  fleet: 'Service',
  breakdown: 'Hitilafu',
  service: 'Orodha ya service',
  diesel: 'Omba diesel',
  requests: 'Maombi yangu',
};

const CHOICES = {
  money: [
    { key: 'mileage', label: 'Mileage' },
    { key: 'overstay', label: 'Overstay' },
    { key: 'waiting', label: 'Loading-wait' },
  ],
  fleet: [
    { key: 'service', label: 'Orodha ya service' },
    { key: 'breakdown', label: 'Hitilafu' },
  ],
} as const satisfies Partial<Record<PanelKey, readonly { readonly key: PanelKey; readonly label: string }[]>>;

/** The panels to choose from, or undefined if `key` is a panel itself. */
export function choicesAt(key: PanelKey): readonly { readonly key: PanelKey; readonly label: string }[] | undefined {
  return key === 'money' || key === 'fleet' ? CHOICES[key] : undefined;
}

/** Panels that need the driver's truck or trip. */
const TRIP_PANELS: readonly PanelKey[] = ['documents', 'location', 'breakdown', 'service', 'diesel'];

export function needsTrip(key: PanelKey): boolean {
  return TRIP_PANELS.includes(key);
}

/** Where "Back" leads: to the list that the panel was chosen from, or out of the sheet (null). */
export function panelBefore(key: PanelKey): PanelKey | null {
  if (CHOICES.money.some((choice) => choice.key === key)) return 'money';
  return CHOICES.fleet.some((choice) => choice.key === key) ? 'fleet' : null;
}
