import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { liveFleetMotion } from '@/records/gps/freshness';
import { liveFleetListStatusDetail, liveFleetSignalLabel } from '@/records/gps/liveLabels';
import { formatPlateForDisplay } from '@/records/trucks/plates';
import { formatRoundedKm } from '@/ui/fleet/buildFleetPins';
import { recordCardStyle } from '@/ui/lists/recordCardStyle';

import type { LiveMapVehicle } from './liveMapVehicle';

interface LiveFleetRowProps {
  readonly vehicle: LiveMapVehicle;
  readonly nowMs: number;
  readonly isActive: boolean;
  onPress(id: number): void;
}

/** A truck in the list beside the map. A press shows it on the map. */
export const LiveFleetRow = memo(function LiveFleetRow({ vehicle, nowMs, isActive, onPress }: LiveFleetRowProps) {
  const styles = useStyles(buildStyles);
  const { id, name, provider_name, speed, mileageCounterKm, status, locationLabel } = vehicle;
  const isMoving = liveFleetMotion(vehicle, nowMs) === 'moving' && speed !== undefined;
  const detail = liveFleetListStatusDetail(vehicle, nowMs);
  return (
    <View style={styles.card}>
      <Pressable
        role="button"
        onPress={() => onPress(id)}
        style={({ pressed }) => [styles.row, (pressed || isActive) && styles.active]}
      >
        <Text numberOfLines={1} style={styles.plate}>
          {joinFilled([formatPlateForDisplay(name), provider_name], ' · ')}
        </Text>
        <Text style={styles.text}>
          {joinFilled(
            [
              liveFleetSignalLabel(vehicle, nowMs),
              isMoving && `${Math.round(speed)} km/h`,
              mileageCounterKm !== undefined && `~${formatRoundedKm(mileageCounterKm)} km (trip meter)`,
            ],
            ' · ',
          )}
        </Text>
        {detail !== '' && (
          <Text numberOfLines={2} style={[styles.text, status === 'offline' && styles.warning]}>
            {detail}
          </Text>
        )}
        {locationLabel?.trim() && (
          <Text numberOfLines={2} style={styles.text}>
            {`Near ${locationLabel.trim()}`}
          </Text>
        )}
      </Pressable>
    </View>
  );
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: { ...recordCardStyle(palette), overflow: 'hidden' },
    row: { paddingHorizontal: PREMIUM_SPACE.md, paddingVertical: PREMIUM_SPACE.sm },
    active: { backgroundColor: selectedStyle(palette).backgroundColor },
    plate: { fontSize: PREMIUM_TYPE.body, lineHeight: 21, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    warning: { color: palette.warning },
  });
