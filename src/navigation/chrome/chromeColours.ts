import { accentTextColour } from '@/core/theme/accentTextColour';
import type { PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';

/** Colours of the office frame, and of matching toolbars, chips and buttons. */
export const CHROME_ON_ACCENT = '#FFFFFF';

function byScheme({ scheme }: PremiumPalette, light: string, dark: string): string {
  return scheme === 'dark' ? dark : light;
}

export function chromeSurface(palette: PremiumPalette): string {
  return byScheme(palette, '#FFFFFF', palette.card);
}

export function chromeInk(palette: PremiumPalette): string {
  return byScheme(palette, '#122033', palette.ink);
}

export function chromeMuted(palette: PremiumPalette): string {
  return byScheme(palette, '#5C6B80', palette.muted);
}

export function chromeHoverFill(palette: PremiumPalette): string {
  return byScheme(palette, 'rgba(30, 75, 138, 0.10)', 'rgba(232, 238, 246, 0.08)');
}

export function chromeFocusRing(palette: PremiumPalette): string {
  return accentTextColour(palette);
}

export function chromeNavIcon(palette: PremiumPalette): string {
  return byScheme(palette, palette.accent, palette.ink);
}

export function controlChipText(palette: PremiumPalette, active: boolean): string {
  return active ? selectedTextColour(palette) : chromeInk(palette);
}

export function controlChipBg(palette: PremiumPalette, active: boolean): string {
  return active ? selectedStyle(palette).backgroundColor : byScheme(palette, '#FFFFFF', 'rgba(232, 238, 246, 0.06)');
}

export function controlChipBorder(palette: PremiumPalette, active: boolean): string {
  return active ? selectedStyle(palette).borderColor : palette.line;
}

export function primaryActionBg({ accent }: PremiumPalette): string {
  return accent;
}

export function primaryActionText(): string {
  return CHROME_ON_ACCENT;
}
