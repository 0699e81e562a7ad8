import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';

import type { LiveFleetState } from './liveFleetFeed';

interface NoTrucksProps {
  readonly state: LiveFleetState;
  readonly scope: {
    readonly customerId?: string;
    readonly customerLabel?: string;
    readonly assignedTrucksOnly?: boolean;
  };
  onRetry(): void;
  onClear(): void;
}

/** Replaces the map when there are no trucks to show, and says why. */
export function NoTrucks({ state, scope, onRetry, onClear }: NoTrucksProps) {
  const styles = useStyles(buildStyles);
  const { fleet, error, loading } = state;
  if (!fleet && loading) {
    return (
      <View style={styles.none}>
        <Spinner size="large" aria-hidden />
        <Text style={styles.hint}>Loading positions…</Text>
      </View>
    );
  }
  const [title, text] = fleet ? emptyTexts(fleet, scope) : ['Couldn’t load the map', error];
  return (
    <View style={styles.none}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <Text style={[styles.hint]}>{text}</Text>
      {!fleet && <ActionButton label="Retry" tone="plain" onPress={onRetry} />}
      {fleet && fleet.vehicles.length > 0 && <ActionButton label="Clear search" tone="quiet" onPress={onClear} />}
    </View>
  );
}

function emptyTexts(
  { vehicles, knownCount }: NonNullable<LiveFleetState['fleet']>,
  { customerId, customerLabel, assignedTrucksOnly }: NoTrucksProps['scope'],
): readonly [title: string, text: string] {
  if (vehicles.length > 0) {
    return [
      'No matches',
      'Try another truck number, or clear the search. You can type with or without spaces (e.g. T123ABC or T 123 ABC).',
    ];
  }
  if (knownCount > 0) {
    const why = customerLabel
      ? `No live positions for trucks tied to open routes under ${customerLabel} — or there are no open routes for this customer in Tracking.`
      : 'No matching live units: check Tracking for open routes for this customer, and that plates match the GPS provider.';
    const advice = assignedTrucksOnly
      ? 'Only trucks assigned to you on open routes are shown.'
      : 'Clear the customer filter to see the full fleet, or check the truck’s registration and its GPS device.';
    return ['No trucks for this customer on the map', `${why}\n${advice}`];
  }
  if (assignedTrucksOnly) {
    return ['No trucks to show', 'None of your trucks on open routes have a live position right now.'];
  }
  return [
    'No trucks to show',
    customerId
      ? 'Live tracking returned no vehicles right now. Try again later, or clear the customer filter if you expect a wider fleet.\nTrucks are included when they appear on an open route for this customer in Tracking.'
      : 'We didn’t get any trucks back from tracking. If this surprises you, try again later or ask support to check the connection.',
  ];
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    none: { flexGrow: 1, alignItems: 'center', gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.xl },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    hint: { maxWidth: 560, fontSize: PREMIUM_TYPE.meta, lineHeight: 18, textAlign: 'center', color: palette.muted },
  });
