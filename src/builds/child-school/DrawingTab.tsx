/*
 * Lets the user colour a square page with a finger. A touch goes from TouchArea through paintCells
 * into the stored data, and the new cells come back as a prop, drawn as one path for each colour.
 * The brush belongs to the parent, so a chosen colour or size goes up and returns as a prop.
 * Erasing is simply painting in white.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { Card } from './Card';
import { BLANK_DRAWING, type Brush, buildColourPaths, DRAWING_COLOURS, paintCells, WHITE } from './drawing';
import { TouchArea } from './TouchArea';
import type { UpdateSchoolData } from './useSchoolData';

/**
 * In points. It also limits the row of colours: six swatches of 34 with gaps of 14 take 274, a
 * seventh would need 322, so there are at most six in a row.
 */
const DRAWING_WIDTH = 304;

const BRUSHES = [
  { size: 1, label: 'Small' },
  { size: 2, label: 'Medium' },
  { size: 3, label: 'Big' },
] as const;

interface DrawingTabProps {
  /**
   * The colour of each cell, used here only for drawing. Painting starts from the cells that
   * `update` passes in.
   */
  readonly cells: readonly string[];
  readonly brush: Brush;
  /**
   * Takes a whole brush, so each caller copies the present one and changes a single part. Choosing
   * a colour thus keeps the size, and the other way round.
   */
  onBrushChange(brush: Brush): void;
  /** True when a touch on the drawing starts, false when it ends. */
  onHold(held: boolean): void;
  readonly update: UpdateSchoolData;
}

export function DrawingTab({ cells, brush, onBrushChange, onHold, update }: DrawingTabProps) {
  const styles = useStyles(buildStyles);

  // Nothing changes until the question is answered. The page is then cleared in the data of that
  // moment, so changes made elsewhere in the meantime are kept.
  const askAndClear = async () => {
    const confirmed = await confirmAction('Clear drawing?', 'This will make the colouring page blank again.', {
      confirmText: 'Clear',
      destructive: true,
    });
    if (confirmed) update((data) => ({ ...data, drawingCells: BLANK_DRAWING }));
  };

  // Touches can follow each other faster than the screen is drawn. `onTouch` therefore paints on
  // `data.drawingCells` and not on `cells`, or a touch could undo the one before it. The `hitSlop`
  // of 7 makes a swatch of 34 points respond over 48, and two neighbours use up exactly the gap of
  // 14 between them; a smaller gap would make their areas overlap.
  return (
    <Card title="Drawing and colouring" hint="Chagua rangi, kisha chora kwa kidole. White ni eraser.">
      <View style={[styles.choices, styles.colours]}>
        {DRAWING_COLOURS.map((colour) => (
          <Pressable
            key={colour}
            role="radio"
            aria-checked={colour === brush.colour}
            aria-label={`Choose colour ${colour}`}
            hitSlop={7}
            onPress={() => onBrushChange({ ...brush, colour })}
            style={[styles.swatch, { backgroundColor: colour }, colour === brush.colour && styles.chosenSwatch]}
          />
        ))}
      </View>
      <View style={styles.choices}>
        {BRUSHES.map(({ size, label }) => (
          <Pressable
            key={size}
            role="radio"
            aria-checked={size === brush.size}
            aria-label={label}
            onPress={() => onBrushChange({ ...brush, size })}
            style={[styles.brush, size === brush.size && styles.chosenBrush]}
          >
            <Text style={[styles.brushLabel, size === brush.size && styles.chosenBrushLabel]}>{label}</Text>
          </Pressable>
        ))}
      </View>
      <View style={styles.frame}>
        <TouchArea
          label="Colouring page"
          onHold={onHold}
          onTouch={(touch) =>
            update((data) => ({ ...data, drawingCells: paintCells(data.drawingCells, touch, brush) }))
          }
        >
          <Svg width="100%" height="100%" viewBox="0 0 32 32">
            {[...buildColourPaths(cells)].map(([colour, outline]) => (
              <Path key={colour} fill={colour} d={outline} />
            ))}
          </Svg>
        </TouchArea>
      </View>
      <View style={styles.buttons}>
        <ActionButton
          tone="plain"
          icon="brush"
          label="Eraser"
          onPress={() => onBrushChange({ ...brush, colour: WHITE })}
          style={styles.button}
        />
        <ActionButton tone="danger" icon="trash" label="Clear page" onPress={askAndClear} style={styles.button} />
      </View>
    </Card>
  );
}

/**
 * `colours` is listed after `choices` on the same view, so its gap of 14 replaces the 10. The
 * frame has to stay square like the 32 by 32 view box, or the page would not fill it. Its border
 * takes 4 points on each side, which leaves 296 of 304, or 9.25 points for each unit of the
 * drawing.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    choices: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 10 },
    colours: { maxWidth: DRAWING_WIDTH, alignSelf: 'center', gap: 14 },
    swatch: { width: 34, height: 34, borderWidth: 1, borderColor: palette.muted, borderRadius: 10 },
    chosenSwatch: { borderWidth: 4, borderColor: palette.ink },
    brush: {
      minHeight: 44,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.lg,
      borderRadius: 22,
      backgroundColor: palette.accentSoft,
    },
    chosenBrush: { backgroundColor: palette.accent },
    brushLabel: { fontSize: 15, fontWeight: '700', color: accentTextColour(palette) },
    chosenBrushLabel: { color: '#FFFFFF' },
    frame: {
      width: DRAWING_WIDTH,
      maxWidth: '100%',
      aspectRatio: 1,
      alignSelf: 'center',
      overflow: 'hidden',
      borderWidth: 4,
      borderColor: palette.accent,
      borderRadius: 20,
      backgroundColor: WHITE,
    },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    button: { flexGrow: 1, flexBasis: 130 },
  });
