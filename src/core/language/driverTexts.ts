export type DriverLang = 'en' | 'sw';

/** Returns the text in the driver's language. The Swahili text comes first. */
export type DriverText = (sw: string, en: string) => string;

/** One text in both languages. */
export type TextPair = readonly [sw: string, en: string];

interface Label {
  readonly sw: string;
  readonly en: string;
}

export const DRIVER_TABS = {
  home: { sw: 'Nyumbani', en: 'Home' },
  trip: { sw: 'Safari', en: 'Trip' },
  mileage: { sw: 'Mileage', en: 'Mileage' },
  more: { sw: 'Zaidi', en: 'More' },
} as const satisfies Readonly<Record<string, Label>>;

const NOT_REQUESTED: Label = { sw: 'Haijaombwa', en: 'Not requested' };
const AWAITING: Label = { sw: 'Inasubiri idhini', en: 'Awaiting approval' };
const APPROVED: Label = { sw: 'Imeidhinishwa', en: 'Approved' };
const REJECTED: Label = { sw: 'Imekataliwa', en: 'Rejected' };
const PAID: Label = { sw: 'Imelipwa', en: 'Paid' };

const MILEAGE_STATUSES: ReadonlyMap<string, Label> = new Map([
  ['draft', { sw: 'Rasimu', en: 'Draft' }],
  ['sending', { sw: 'Inatuma', en: 'Sending' }],
  ['sent', { sw: 'Imetumwa', en: 'Sent' }],
  ['failed', { sw: 'Imeshindwa', en: 'Failed' }],
  ['requested', AWAITING],
  ['pending', AWAITING],
  ['submitted', AWAITING],
  ['approved', APPROVED],
  ['authorised', APPROVED],
  ['authorized', APPROVED],
  ['rejected', REJECTED],
  ['declined', REJECTED],
  ['refused', REJECTED],
  ['paid', PAID],
  ['issued', PAID],
  ['recorded', PAID],
]);

export function driverText(lang: DriverLang, sw: string, en: string): string {
  return lang === 'en' ? en : sw;
}

export function parseDriverLang(value: unknown): DriverLang {
  return String(value ?? '')
    .trim()
    .toLowerCase()
    .startsWith('sw')
    ? 'sw'
    : 'en';
}

/** The label for the status of any request. An unknown status is shown as the server sent it. */
export function driverRequestStatusLabel(status: string): Label {
  return MILEAGE_STATUSES.get(status.toLowerCase()) ?? { sw: status || 'Hali', en: status || 'Unknown' };
}

/** The label for the status of a mileage request. `label` is the text in the given language. */
export function mileageStatusCopy(
  status: string | null | undefined,
  lang: DriverLang = 'en',
): Label & { readonly label: string } {
  const words = MILEAGE_STATUSES.get((status ?? '').toLowerCase()) ?? NOT_REQUESTED;
  return { ...words, label: driverText(lang, words.sw, words.en) };
}
