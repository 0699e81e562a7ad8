/*
 * Sets the diary's colours for the light and dark schemes. Each palette starts from the shared
 * premium one and replaces some of its colours, so the spread must come first.
 */
import { type ColourScheme, type PremiumPalette, premiumPalette } from '@/core/theme/palette';

/** The school diary's own colours, under the names that our buttons and fields use. */
export const SCHOOL_PALETTES: Readonly<Record<ColourScheme, PremiumPalette>> = {
  light: {
    ...premiumPalette('light', ''),
    canvas: '#FFF0F7',
    card: '#FFFFFF',
    ink: '#33204D',
    muted: '#6F5C86',
    line: '#E9D8F5',
    accent: '#7C3AED',
    accentSoft: '#F1E8FF',
    navy: '#4C1D95',
  },
  dark: {
    ...premiumPalette('dark', ''),
    canvas: '#1A1126',
    card: '#281B3A',
    ink: '#F4ECFB',
    muted: '#BBA9D0',
    line: '#45325F',
    accent: '#7C3AED',
    accentSoft: '#3C2563',
    navy: '#4C1D95',
  },
};

/**
 * Pink and blue are the same in both schemes and lie behind white text, so they must stay dark
 * enough to read it.
 */
export const PINK = '#DB2777';
export const BLUE = '#2563EB';

export function mintBackground({ scheme }: PremiumPalette): string {
  return scheme === 'dark' ? '#143535' : '#E0F7F3';
}
