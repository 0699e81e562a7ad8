import { Pressable, StyleSheet, Text, View } from 'react-native';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { truckPlateLabel } from '@/records/trucks/plates';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { ButtonPressable } from '@/ui/buttons/ButtonPressable';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { SideScroll } from '@/ui/lists/SideScroll';

import { NO_OPEN_TRUCKS, type OpenTrucks, removeOpenTruck, type TruckTab, type TruckTabsStore } from './openTrucks';

interface OpenTruckChipsProps {
  readonly open: OpenTrucks;
  readonly tabs: TruckTabsStore;
  /** Null while the list of all trucks is visible. */
  readonly shownId: string | null;
  onShow(truckId: string): void;
  onShowList(): void;
}

/** Buttons to switch between the open trucks, and to return to the list of all trucks. */
export function OpenTruckChips({ open, tabs, shownId, onShow, onShowList }: OpenTruckChipsProps) {
  const styles = useStyles(buildStyles);
  return (
    <SideScroll label="Malori yaliyofunguliwa" style={styles.bar} contentStyle={styles.chips}>
      {shownId !== null && <SmallButton label="‹ Orodha" aria-label="Orodha ya malori" onPress={onShowList} />}
      {open.tabs.map((tab) => (
        <Chip
          key={tab.truckId}
          label={labelOf(tab)}
          isShown={tab.truckId === shownId}
          onPress={() => onShow(tab.truckId)}
          onClose={() => tabs.change((now) => removeOpenTruck(now, tab.truckId))}
        />
      ))}
      {shownId !== null && <SmallButton label="+ Lori" aria-label="Ongeza lori nyingine" onPress={onShowList} />}
      {open.tabs.length > 1 && (
        <SmallButton
          label="Clear all"
          aria-label="Funga malori yote yaliyofunguliwa"
          onPress={() => tabs.change(() => NO_OPEN_TRUCKS)}
        />
      )}
    </SideScroll>
  );
}

function labelOf({ truckId, truckSummary }: TruckTab): string {
  return truckPlateLabel(truckSummary ?? {}) || truckId.slice(0, 8);
}

interface ChipProps {
  readonly label: string;
  readonly isShown: boolean;
  onPress(): void;
  onClose(): void;
}

function Chip({ label, isShown, onPress, onClose }: ChipProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={[styles.chip, isShown && styles.shown]}>
      <Pressable role="button" aria-label={label} {...selectedAriaProps(isShown)} onPress={onPress} style={styles.name}>
        <Text style={[styles.text, isShown && styles.shownText]}>{label}</Text>
      </Pressable>
      <ButtonPressable aria-label={`Funga ${label}`} onPress={onClose} style={styles.cross}>
        <Text style={[styles.text, isShown && styles.shownText]}>×</Text>
      </ButtonPressable>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    bar: { flexGrow: 0, backgroundColor: palette.canvas },
    chips: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
    },
    chip: {
      flexDirection: 'row',
      alignItems: 'center',
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.pill,
      backgroundColor: palette.card,
    },
    shown: selectedStyle(palette),
    name: { minHeight: 42, justifyContent: 'center', paddingLeft: PREMIUM_SPACE.md },
    cross: { minWidth: 36, minHeight: 42, alignItems: 'center', justifyContent: 'center' },
    text: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    shownText: { color: selectedTextColour(palette) },
  });
