import { accentText } from './accentText';
import type { PremiumPalette } from './palette';

/**
 * How the chosen one of several things looks: the same for chips, tabs, tiles and rows, and never like a button, which
 * is filled.
 */
export function chosenLook(palette: PremiumPalette): {
  readonly borderColor: string;
  readonly backgroundColor: string;
} {
  // On dark surfaces a tint as pale as the light scheme's would read as switched off; on a stronger one than this, hints
  // can't be read.
  const backgroundColor = palette.scheme === 'dark' ? `${palette.accent}66` : palette.accentSoft;
  return { borderColor: accentText(palette), backgroundColor };
}

/** The words on it. */
export function chosenText(palette: PremiumPalette): string {
  return palette.scheme === 'dark' ? palette.ink : accentText(palette);
}
