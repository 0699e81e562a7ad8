import type { PremiumPalette } from './palette';

/** The accent colour for text and thin lines, lighter on dark surfaces so that it can be read. */
export function accentTextColour({ accent, scheme }: PremiumPalette): string {
  return scheme === 'dark' ? halfwayToWhite(accent) : accent;
}

function halfwayToWhite(colour: string): string {
  return colour.replace(/[0-9a-f]{2}/gi, (part) =>
    Math.round((Number.parseInt(part, 16) + 255) / 2)
      .toString(16)
      .padStart(2, '0'),
  );
}
