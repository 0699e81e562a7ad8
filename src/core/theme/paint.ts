/*
 * Maps a fixed colour to a role of the palette, depending on the style property it is used for.
 * premiumPaint first normalises the colour and looks it up in the table of that property. A listed
 * colour is replaced in both schemes. An unlisted one stays as it is in the light scheme, while in
 * the dark scheme darkColour judges it by brightness and hue.
 */
import type { PremiumPalette } from './palette';

/**
 * Screens write their styles with fixed colours of the light theme. This file replaces them with those of the current
 * palette, so that every screen has a dark theme.
 */
type Role = Exclude<keyof PremiumPalette, 'scheme' | 'seatLabel' | 'statusBar'>;
type ColourGroup = ReadonlySet<string>;

/**
 * Entries must be lower case with six digits and one space between them, since lookups use the
 * normalised form.
 */
const group = (colours: string): ColourGroup => new Set(colours.split(' '));

const WHITE_SURFACES = group('#ffffff #fafafa #f7fafc #f8fafc #f8fbff');
const CANVAS_GREYS = group('#f3f6fa #f1f5f9');
const ACCENT_TINTS = group('#e5f6f8 #e6f6f8 #e0e7ff #eef2ff #e0f2fe #c7d2fe');
const ACCENTS = group('#0e7490 #128c7e #0f766e #0b5f78 #1e40af #1d4ed8 #2563eb');
/**
 * Several of these are also in INKS. The property decides: #0f172a becomes ink as text, but navy
 * as a background.
 */
const NAVIES = group('#0b1c33 #0f172a #1e293b #071e36');
const INKS = group('#0f172a #122033 #0b1c33 #1e293b #334155');
const MUTED_GREYS = group('#64748b #475569 #5c6b80 #94a3b8 #9ca3af');
const LINES = group('#cbd5e1 #e2e8f0 #e4ebf3 #d5e0ea #bfdbfe #93c5fd #c7d2fe #a5b4fc #e5e7eb');
const DANGERS = group('#b91c1c #dc2626 #991b1b #b42318 #c62828');
const DANGER_TINTS = group('#fee2e2 #fef2f2 #fca5a5 #fecaca');
const SUCCESSES = group('#15803d #166534 #16a34a #14532d #047857');
const SUCCESS_TINTS = group('#dcfce7 #ecfdf5 #bbf7d0 #86efac');

/** The first group that contains a colour counts, because some colours are in two groups. */
type RoleTable = readonly (readonly [ColourGroup, Role])[];

const TEXT: RoleTable = [
  [INKS, 'ink'],
  [MUTED_GREYS, 'muted'],
  [ACCENTS, 'accent'],
  [DANGERS, 'danger'],
  [SUCCESSES, 'success'],
];
const BACKGROUND: RoleTable = [
  [WHITE_SURFACES, 'card'],
  [CANVAS_GREYS, 'canvas'],
  [ACCENT_TINTS, 'accentSoft'],
  [SUCCESS_TINTS, 'successSoft'],
  [DANGER_TINTS, 'dangerSoft'],
  [ACCENTS, 'accent'],
  [NAVIES, 'navy'],
  [group('#e2e8f0 #cbd5e1'), 'line'],
];
const BORDER: RoleTable = [
  [LINES, 'line'],
  [CANVAS_GREYS, 'line'],
  [ACCENTS, 'accent'],
  [NAVIES, 'navy'],
  [DANGERS, 'danger'],
  [DANGER_TINTS, 'danger'],
  [SUCCESS_TINTS, 'success'],
  [SUCCESSES, 'success'],
];
const OTHER: RoleTable = [
  [NAVIES, 'navy'],
  [group('#000000'), 'navy'],
];

const TABLES: Readonly<Record<string, RoleTable>> = {
  color: TEXT,
  placeholderTextColor: TEXT,
  backgroundColor: BACKGROUND,
  borderColor: BORDER,
  borderBottomColor: BORDER,
};

export function premiumPaint(palette: PremiumPalette, property: string, colour: string): string {
  const plain = normalColour(colour);
  // Properties without a table, such as a shadow colour, match only the navies and black.
  const role = (TABLES[property] ?? OTHER).find(([colours]) => colours.has(plain))?.[1];
  if (role) return palette[role];
  return palette.scheme === 'light' ? colour : darkColour(palette, property, colour, plain);
}

function normalColour(colour: string): string {
  const plain = colour.trim().toLowerCase();
  // Doubles each digit of a short colour, so "#FFF" is found as "#ffffff".
  return /^#[0-9a-f]{3}$/.test(plain) ? plain.replace(/[0-9a-f]/g, '$&$&') : plain;
}

function darkColour(palette: PremiumPalette, property: string, colour: string, plain: string): string {
  // Names, rgba() and colours with an alpha part are returned unchanged.
  if (!/^#[0-9a-f]{6}$/.test(plain)) return colour;
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => Number.parseInt(plain.slice(at, at + 2), 16));
  const luminance = (0.2126 * red + 0.7152 * green + 0.0722 * blue) / 255;
  // The second condition catches yellows whose green is close to their red, such as #ffee00.
  const reddish = (red > green + 30 && red > blue + 30) || (red > blue + 60 && red >= green);
  const greenish = green > red + 20 && green >= blue;
  // For #9a3412 the parts are 154, 52 and 18. It is reddish, and 52 is more than 18 + 30, so as
  // text it becomes the warning colour.
  const amber = reddish && green > blue + 30;

  switch (property) {
    case 'color':
    case 'placeholderTextColor':
      // Text this bright can already be read on a dark surface.
      if (luminance >= 0.6) return colour;
      if (reddish) return amber ? palette.warning : palette.danger;
      if (greenish) return palette.success;
      return property === 'color' ? palette.ink : palette.muted;
    case 'backgroundColor':
      // Only pale backgrounds change; darker ones already suit the dark scheme.
      if (luminance < 0.8) return colour;
      if (greenish) return palette.successSoft;
      if (amber) return palette.warningSoft;
      return reddish ? palette.dangerSoft : palette.card;
    case 'borderColor':
    case 'borderBottomColor':
      // Pale borders would glare on dark surfaces, while stronger ones keep their colour.
      return luminance >= 0.6 ? palette.line : colour;
    default:
      return colour;
  }
}
