import { accentTextColour } from './accentTextColour';
import type { PremiumPalette } from './palette';

/**
 * The colours of a selected chip, tab, tile or row. Only buttons are filled with the accent colour, so that nobody
 * mistakes one for the other.
 */
export function selectedStyle(palette: PremiumPalette): {
  readonly borderColor: string;
  readonly backgroundColor: string;
} {
  // On dark surfaces, a paler colour would look disabled, and a stronger one would make hints unreadable.
  const backgroundColor = palette.scheme === 'dark' ? `${palette.accent}66` : palette.accentSoft;
  return { borderColor: accentTextColour(palette), backgroundColor };
}

/** The colour of the text on a selected element. */
export function selectedTextColour(palette: PremiumPalette): string {
  return palette.scheme === 'dark' ? palette.ink : accentTextColour(palette);
}
