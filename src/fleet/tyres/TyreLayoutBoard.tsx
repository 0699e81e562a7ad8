import { Pressable, StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { defaultTyreLayout, type TyreLayout, type TyrePosition, tyreLayout, tyreLayoutLabel } from './tyreLayout';

interface TyreLayoutBoardProps {
  readonly vehicleKind: 'truck' | 'trailer';
  readonly layoutKind?: TyreLayout;
  /** The fitted tyres, by the id of their position. */
  readonly occupied: ReadonlyMap<string, string>;
  readonly selectedId?: string;
  /** The vehicle's saved layout, to which its tyres are fitted. */
  readonly storedLayoutKind?: TyreLayout | null;
  readonly previewOnly?: boolean;
  onPressPosition(position: TyrePosition): void;
  onChangeLayout?(layout: TyreLayout): void;
}

const TRAILER_LAYOUTS = [
  { id: 'trailer_super_single_6', label: '6 super-single' },
  { id: 'trailer_dual_12', label: '12 dual' },
] as const;

/** Shows the wheels of a truck or trailer from above, axle by axle. */
export function TyreLayoutBoard({
  vehicleKind,
  layoutKind = defaultTyreLayout(vehicleKind),
  occupied,
  selectedId,
  storedLayoutKind,
  previewOnly = false,
  onPressPosition,
  onChangeLayout,
}: TyreLayoutBoardProps) {
  const styles = useStyles(buildStyles);
  const positions = tyreLayout(layoutKind);
  const axles = [...new Set(positions.map(({ axle }) => axle))];
  const tile = (position: TyrePosition) => (
    <Tile
      key={position.id}
      position={position}
      isOccupied={Boolean(occupied.get(position.id))}
      isSelected={position.id === selectedId}
      onPress={() => onPressPosition(position)}
    />
  );
  return (
    <View style={styles.board}>
      <Text style={styles.title}>{`Tyre positions · ${tyreLayoutLabel(layoutKind)}`}</Text>
      {vehicleKind === 'trailer' && onChangeLayout && (
        <CompactChoiceRow<TyreLayout>
          label="Trailer layout"
          value={layoutKind}
          options={TRAILER_LAYOUTS}
          onChange={onChangeLayout}
        />
      )}
      {previewOnly && storedLayoutKind && storedLayoutKind !== layoutKind && (
        <Text style={styles.hint}>
          {`Preview only. Fitted positions stay on the stored ${tyreLayoutLabel(storedLayoutKind)} layout.`}
        </Text>
      )}
      {axles.map((axle) => {
        // The outer wheel comes before the inner one, on both sides.
        const side = (name: TyrePosition['side']) =>
          positions
            .filter((position) => position.axle === axle && position.side === name)
            .sort((a, b) => Number(a.slot === 'inner') - Number(b.slot === 'inner'));
        return (
          <View key={axle} style={styles.axle}>
            <Text style={styles.caption}>{axle === 0 ? 'Front' : `Axle ${axle}`}</Text>
            <View style={styles.row}>
              {side('left').map(tile)}
              <View style={styles.bar} />
              {side('right').map(tile)}
            </View>
          </View>
        );
      })}
      <Text style={styles.hint}>
        Empty: tap to fit. Occupied: tap for history. Movement does not create a purchase.
      </Text>
    </View>
  );
}

interface TileProps {
  readonly position: TyrePosition;
  readonly isOccupied: boolean;
  readonly isSelected: boolean;
  onPress(): void;
}

function Tile({ position, isOccupied, isSelected, onPress }: TileProps) {
  const styles = useStyles(buildStyles);
  const state = isOccupied ? 'On vehicle' : 'Empty';
  return (
    <Pressable
      role="button"
      aria-label={`${position.label}: ${state}`}
      {...selectedAriaProps(isSelected)}
      onPress={onPress}
      style={({ pressed }) => [
        styles.tile,
        isOccupied && styles.occupied,
        isSelected && styles.selected,
        pressed && styles.pressed,
      ]}
    >
      <Text style={styles.position}>{position.id}</Text>
      <Text style={styles.caption}>{state}</Text>
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    board: { gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    axle: { gap: 4 },
    row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    bar: { width: 24, height: 8, borderRadius: 4, backgroundColor: palette.muted },
    tile: {
      flexShrink: 1,
      minWidth: 64,
      minHeight: 48,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    occupied: { borderColor: palette.ink, backgroundColor: palette.accentSoft },
    selected: { borderWidth: 2, borderColor: accentTextColour(palette) },
    pressed: { opacity: 0.7 },
    position: { fontSize: 14, fontWeight: '800', color: palette.ink },
    caption: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
  });
