/*
 * Pins down how fixed colours are painted in both schemes, how the preference outranks the device,
 * and where window widths change the layout. The colour rows run through the real palettes, so a
 * changed palette value fails here too.
 */
import { layoutBreakpointForWidth, premiumContentWidth } from './layout';
import { premiumPaint } from './paint';
import { premiumPalette, resolvePremiumScheme, type ThemePreference } from './palette';

// Case matters in the results: replaced colours have the palette's capitals, and unchanged ones
// keep their own spelling. The variant "ceo" lacks the prefix in "harbo-ceo", so it gets the
// default accent, as "qim" does. The greens #10b981 and #22c55e lie on either side of the
// brightness limit of 0.6, at about 0.57 and 0.61.
it.each([
  ['light', 'ceo', 'color', '#0E7490', '#0E7490'],
  ['light', 'harbo-hr', 'color', '#0E7490', '#0F7A4A'],
  ['light', 'qim', 'backgroundColor', '#f1f5f9', '#F3F6FA'],
  ['light', 'qim', 'color', '#0f172a', '#122033'],
  ['light', 'qim', 'backgroundColor', '#0f172a', '#071E36'],
  ['light', 'qim', 'color', '#9a3412', '#9a3412'],
  ['dark', 'qim', 'backgroundColor', '#fff', '#152033'],
  ['dark', 'qim', 'color', '#ffffff', '#ffffff'],
  ['dark', 'qim', 'color', '#9a3412', '#FBBF24'],
  ['dark', 'qim', 'color', '#c2410c', '#FBBF24'],
  ['dark', 'qim', 'color', '#e11d1d', '#F97066'],
  ['dark', 'qim', 'backgroundColor', '#fff7ed', '#152033'],
  ['dark', 'qim', 'borderColor', '#fdba74', '#2A3A4F'],
  ['dark', 'qim', 'color', '#1a3a6b', '#E8EEF6'],
  ['dark', 'qim', 'color', '#10b981', '#34D399'],
  ['dark', 'qim', 'color', '#22c55e', '#22c55e'],
  ['dark', 'qim', 'color', 'rgba(0,0,0,0.5)', 'rgba(0,0,0,0.5)'],
] as const)('paints in the %s scheme of %s: %s %s as %s', (scheme, variant, property, colour, expected) => {
  expect(premiumPaint(premiumPalette(scheme, variant), property, colour)).toBe(expected);
});

it.each<[ThemePreference, string | null, string]>([
  ['system', 'dark', 'dark'],
  ['system', null, 'light'],
  ['dark', 'light', 'dark'],
  ['light', 'dark', 'light'],
])('resolves %s on a %s device to %s', (preference, device, expected) => {
  expect(resolvePremiumScheme(preference, device)).toBe(expected);
});

it('sizes windows', () => {
  // Zero stands for an unknown width and gives the maximum.
  expect([0, 899, 900, 2560].map(premiumContentWidth)).toEqual([1920, 899, 900, 1920]);
  expect([599, 600, 900].map(layoutBreakpointForWidth)).toEqual(['compact', 'tablet', 'wide']);
});
