import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { applyPositionStatus, hasPositionStatus, POSITION_STATUSES } from './positionStatus';

interface TrackingPositionComposerProps {
  readonly place: string;
  /** YYYY-MM-DD, or empty for today. */
  readonly date: string;
  onPlace(place: string): void;
  onDate(date: string): void;
  onSubmit(): void;
  /** Something is being saved. */
  readonly busy?: boolean;
  onPlaceFocus?(): void;
  /** The GPS tracker has a recent position of the truck. */
  readonly gpsAvailable?: boolean;
  onPostGps?(): void;
}

/** The form in which staff enter where a truck is. */
export function TrackingPositionComposer({
  place,
  date,
  onPlace,
  onDate,
  onSubmit,
  busy = false,
  onPlaceFocus,
  gpsAvailable = false,
  onPostGps,
}: TrackingPositionComposerProps) {
  const styles = useStyles(buildStyles);
  const today = useCurrentDay(businessDay);
  return (
    <View style={styles.form}>
      <Text role="heading" style={styles.title}>
        Post position
      </Text>
      <FormTextField
        placeholder="Town or place, e.g. Tunduma"
        value={place}
        onChangeText={onPlace}
        onFocus={onPlaceFocus}
        autoCapitalize="characters"
        editable={!busy}
      />
      <View role="group" aria-label="What the truck is doing" style={styles.statuses}>
        {POSITION_STATUSES.map((word) => (
          <FilterChip
            key={word}
            label={word}
            selected={hasPositionStatus(place, word)}
            onPress={() => !busy && onPlace(applyPositionStatus(place, word))}
          />
        ))}
      </View>
      <DatePickField label="Date" value={date || today} onChange={onDate} disabled={busy} />
      <View style={styles.buttons}>
        <ActionButton
          isPressedByEnter
          label="Post position"
          accessibilityLabel={busy ? 'Posting…' : undefined}
          busy={busy}
          onPress={onSubmit}
        />
        {gpsAvailable && onPostGps && (
          <ActionButton
            label="Post Current GPS Location"
            icon="location-outline"
            tone="plain"
            disabled={busy}
            onPress={onPostGps}
          />
        )}
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    form: { gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    statuses: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  });
