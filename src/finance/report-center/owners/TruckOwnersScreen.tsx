/*
 * Shows the owner section in a scrolling page, fixed to the default period, with that period's
 * label above it.
 */
import { StyleSheet, Text } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useDay } from '@/core/time/useDay';
import { ownerPeriodLabel } from '@/records/owners/ownerReportDates';
import { defaultTruckOwnerPeriod, truckOwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import { OwnerSection } from './OwnerSection';

/**
 * Built once for the module, so each render passes the same period object to the section.
 */
const ALL_TIME = defaultTruckOwnerPeriod();

/** The truck owners by themselves, with their balances of all time. */
export function TruckOwnersScreen() {
  const styles = useStyles(buildStyles);
  // Made from the same query dates that the balances and the export use, so the label can't name
  // another period than the figures.
  const label = useDay(() => ownerPeriodLabel(truckOwnerQueryDates(ALL_TIME)));
  return (
    <FormScrollView contentContainerStyle={styles.content}>
      <Text style={styles.period}>{label}</Text>
      <OwnerSection period={ALL_TIME} />
    </FormScrollView>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    content: { gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md },
    period: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
  });
