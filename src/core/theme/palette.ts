export type ThemePreference = 'light' | 'dark' | 'system';
export type ColourScheme = 'light' | 'dark';
export type PremiumSeatId = 'duzadezoz' | 'hr' | 'ceo';

interface SeatColours {
  readonly accent: string;
  readonly accentSoft: string;
  readonly navy: string;
  readonly label: string;
}

interface BaseColours {
  readonly canvas: string;
  readonly card: string;
  readonly ink: string;
  readonly muted: string;
  readonly line: string;
  /** For the borders of elements that users can press. */
  readonly lineStrong: string;
  readonly danger: string;
  readonly dangerSoft: string;
  /** For things that need attention. `danger` is for deleting, and for failures. */
  readonly warning: string;
  readonly warningSoft: string;
  readonly success: string;
  readonly successSoft: string;
}

export interface PremiumPalette extends BaseColours {
  readonly scheme: ColourScheme;
  readonly accent: string;
  readonly accentSoft: string;
  readonly navy: string;
  readonly seatLabel: string;
  /** The colour of the text and icons in the device's status bar. */
  readonly statusBar: 'light' | 'dark';
}

const SEATS: Readonly<Record<PremiumSeatId, SeatColours>> = {
  duzadezoz: { accent: '#0E7490', accentSoft: '#E6F6F8', navy: '#071E36', label: 'Duzadezoz' },
  hr: { accent: '#0F7A4A', accentSoft: '#E7F6EE', navy: '#0C2418', label: 'HR' },
  ceo: { accent: '#1E4B8A', accentSoft: '#E8EEF8', navy: '#0B1C33', label: 'CEO' },
};

const BASES: Readonly<Record<ColourScheme, BaseColours>> = {
  light: {
    canvas: '#F3F6FA',
    card: '#FFFFFF',
    ink: '#122033',
    muted: '#5C6B80',
    line: '#E4EBF3',
    lineStrong: '#BCCBDA',
    danger: '#B42318',
    dangerSoft: '#FEE2E2',
    warning: '#B45309',
    warningSoft: '#FEF3C7',
    success: '#0F7A4A',
    successSoft: '#E7F6EE',
  },
  dark: {
    canvas: '#0B1220',
    card: '#152033',
    ink: '#E8EEF6',
    muted: '#9AABBF',
    line: '#2A3A4F',
    lineStrong: '#4A5E78',
    danger: '#F97066',
    dangerSoft: '#3F1D1D',
    warning: '#FBBF24',
    warningSoft: '#3A2A0C',
    success: '#34D399',
    successSoft: '#123326',
  },
};

/** Brand colours that are the same in every theme and every build. */
export const PREMIUM_CHROME = {
  navy: '#0B1C33',
  navyMid: '#12304F',
  turquoise: '#0E7490',
  turquoiseDeep: '#0B5F78',
  turquoiseSoft: '#E5F6F8',
  canvas: '#F3F6FA',
  card: '#FFFFFF',
  ink: '#122033',
  muted: '#5C6B80',
  line: '#E4EBF3',
  lineStrong: '#D5E0EA',
  danger: '#B42318',
  success: '#0F7A4A',
  warning: '#B45309',
} as const;

export const PREMIUM_TYPE = { title: 22, section: 16, body: 15, meta: 13, caption: 12 } as const;
export const PREMIUM_SPACE = { xs: 4, sm: 8, md: 12, lg: 16, xl: 24 } as const;
export const PREMIUM_RADIUS = { control: 12, card: 16, pill: 999 } as const;

/** Only the HR and CEO apps have their own colours. All other builds use those of the logistics app. */
export function premiumSeatId(buildVariant: string): PremiumSeatId {
  const variant = buildVariant.trim().toLowerCase();
  if (variant === 'harbo-hr') return 'hr';
  return variant === 'harbo-ceo' ? 'ceo' : 'duzadezoz';
}

export function premiumSeatColors(buildVariant: string): SeatColours {
  return SEATS[premiumSeatId(buildVariant)];
}

const palettes = new Map<string, PremiumPalette>();

/** Returns the same object for the same theme and app, so that style sheets can be cached by it. */
export function premiumPalette(scheme: ColourScheme, buildVariant: string): PremiumPalette {
  const key = `${scheme} ${premiumSeatId(buildVariant)}`;
  const known = palettes.get(key);
  if (known) return known;
  const { accent, accentSoft, navy, label } = premiumSeatColors(buildVariant);
  const palette: PremiumPalette = {
    ...BASES[scheme],
    scheme,
    accent,
    accentSoft: scheme === 'dark' ? navy : accentSoft,
    navy,
    seatLabel: label,
    statusBar: scheme === 'dark' ? 'light' : 'dark',
  };
  palettes.set(key, palette);
  return palette;
}

export function resolvePremiumScheme(
  preference: ThemePreference,
  deviceScheme: string | null | undefined,
): ColourScheme {
  if (preference === 'light' || preference === 'dark') return preference;
  return deviceScheme === 'dark' ? 'dark' : 'light';
}
