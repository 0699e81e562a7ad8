import { usePremiumTheme } from './PremiumTheme';
import type { PremiumPalette } from './palette';

type BuildStyles<S> = (palette: PremiumPalette) => S;

const sheets = new WeakMap<BuildStyles<unknown>, WeakMap<PremiumPalette, unknown>>();

/**
 * The styles of a component in the current colours. Define `build` at module level. Its style sheet is created once for
 * each palette and shared by all components that use it:
 *
 *   const buildStyles = (palette: PremiumPalette) => StyleSheet.create({ card: { backgroundColor: palette.card } });
 */
export function useStyles<S>(build: BuildStyles<S>): S {
  return stylesFor(build, usePremiumTheme().palette);
}

function stylesFor<S>(build: BuildStyles<S>, palette: PremiumPalette): S {
  let byPalette = sheets.get(build) as WeakMap<PremiumPalette, S> | undefined;
  if (!byPalette) {
    byPalette = new WeakMap();
    sheets.set(build, byPalette);
  }
  let sheet = byPalette.get(palette);
  if (!sheet) {
    sheet = build(palette);
    byPalette.set(palette, sheet);
  }
  return sheet;
}
