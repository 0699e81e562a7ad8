import { StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { formatPlateForDisplay } from '@/records/trucks/plates';
import { recordCardStyle } from '@/ui/lists/recordCardStyle';

import { type FleetKmRow, formatKm, known } from './dailyKm';

const COLUMNS = ['Truck', 'Km', 'Type', 'Customer', 'Route', 'Location', 'GPS'];

/** How far one truck drove on a day. If `row` is null, shows the column headings. */
export function DailyKmCard({ row }: { readonly row: FleetKmRow | null }) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  if (!row) {
    return (
      <View style={[styles.line, styles.heading]}>
        {COLUMNS.map((column, place) => (
          <Text key={column} style={[styles.cell, place > 2 && styles.broad, styles.caption]}>
            {column}
          </Text>
        ))}
      </View>
    );
  }
  const plate = formatPlateForDisplay(row.plate) || row.plate;
  const type = (
    <Text style={[styles.type, row.routeType === 'going' ? styles.going : styles.return]}>{row.routeTypeLabel}</Text>
  );
  if (isWide) {
    return (
      <View style={[styles.card, styles.line]}>
        <View style={styles.cell}>
          <Text style={styles.plate}>{plate}</Text>
          <Text style={styles.caption}>{known(row.registrationName)}</Text>
        </View>
        <Text style={[styles.cell, styles.plate]}>{`${formatKm(row.dailyKm)} km`}</Text>
        <View style={styles.cell}>{type}</View>
        {[row.customerName, row.routeLabel, row.place, row.gpsStatus].map((text, place) => (
          <Text key={COLUMNS[place + 3]} style={[styles.cell, styles.broad, styles.text]}>
            {text}
          </Text>
        ))}
      </View>
    );
  }
  return (
    <View style={[styles.card, styles.block]}>
      <View style={styles.top}>
        <Text style={styles.plate}>{plate}</Text>
        <Text style={styles.plate}>{`${formatKm(row.dailyKm)} km`}</Text>
      </View>
      <View style={styles.top}>
        {type}
        <Text numberOfLines={1} style={[styles.text, styles.rest]}>
          {known(row.customerName)}
        </Text>
      </View>
      <Text numberOfLines={2} style={styles.text}>
        {joinFilled([known(row.routeLabel), known(row.registrationName)], ' · ')}
      </Text>
      <Text numberOfLines={3} style={styles.text}>
        {`${row.place} · GPS: ${row.gpsStatus}`}
      </Text>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: recordCardStyle(palette),
    line: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      marginBottom: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
    },
    heading: { marginHorizontal: PREMIUM_SPACE.md },
    block: { gap: 2, padding: PREMIUM_SPACE.md },
    top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: PREMIUM_SPACE.sm },
    rest: { flex: 1 },
    cell: { flexGrow: 2, flexShrink: 1, flexBasis: 0 },
    broad: { flexGrow: 3 },
    plate: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink, fontVariant: ['tabular-nums'] },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.ink },
    caption: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
    type: {
      alignSelf: 'flex-start',
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: 2,
      borderRadius: PREMIUM_RADIUS.pill,
      overflow: 'hidden',
      fontSize: PREMIUM_TYPE.caption,
      fontWeight: '700',
    },
    going: { color: palette.success, backgroundColor: palette.successSoft },
    return: { color: palette.ink, backgroundColor: palette.accentSoft },
  });
