/** The panels that open over the driver's home screen. */
export type HomePanelKey =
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

interface Panel {
  /** Empty if the panel shows its own title. */
  readonly title: string;
  /** True if the panel needs the driver's truck or trip. */
  readonly needsTrip: boolean;
}

export const HOME_PANELS: Readonly<Record<HomePanelKey, Panel>> = {
  money: { title: 'Omba pesa', needsTrip: false },
  mileage: { title: 'Mileage', needsTrip: false },
  overstay: { title: 'Overstay', needsTrip: false },
  waiting: { title: 'Loading-wait', needsTrip: false },
  documents: { title: 'Stakabadhi', needsTrip: true },
  location: { title: '', needsTrip: true },
  fleet: { title: 'Service', needsTrip: false },
  breakdown: { title: 'Hitilafu', needsTrip: true },
  service: { title: 'Orodha ya service', needsTrip: true },
  diesel: { title: 'Omba diesel', needsTrip: true },
  requests: { title: 'Maombi yangu', needsTrip: false },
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
} as const satisfies Partial<Record<HomePanelKey, readonly { readonly key: HomePanelKey; readonly label: string }[]>>;

/** The panels to choose from, or undefined if `key` is a panel itself. */
export function findPanelChoices(
  key: HomePanelKey,
): readonly { readonly key: HomePanelKey; readonly label: string }[] | undefined {
  return key === 'money' || key === 'fleet' ? CHOICES[key] : undefined;
}

/** Where "Back" leads: to the list that the panel was chosen from, or out of the sheet (null). */
export function findParentPanel(key: HomePanelKey): HomePanelKey | null {
  if (CHOICES.money.some((choice) => choice.key === key)) return 'money';
  return CHOICES.fleet.some((choice) => choice.key === key) ? 'fleet' : null;
}
