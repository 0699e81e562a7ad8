import { Pressable, StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';

import { createPremiumStyles } from '../screen/tripsStyles';
import { formatScopedMoney, type ScopedMoney } from './scopedMoney';

export interface CompactTripCardProps {
  readonly plate: string;
  readonly tripNumber: string;
  readonly customer: string;
  readonly corridor: string;
  readonly stage: string;
  /** The truck's GPS position; empty if unknown. */
  readonly gps: string;
  readonly warnings: readonly string[];
  readonly expenses: ScopedMoney;
  formatMoney(amount: number): string;
  readonly expanded: boolean;
  onOpen(): void;
}

const MOST_WARNINGS = 3;

/** On wide screens, the facts are in columns, so that users can look through hundreds of trips. */
export function CompactTripCard(props: CompactTripCardProps) {
  const { plate, tripNumber, customer, corridor, stage, expenses, expanded } = props;
  const styles = useStyles(createPremiumStyles);
  const { isWide } = useLayoutBreakpoint();
  const total = formatScopedMoney(expenses, props.formatMoney);
  return (
    <Pressable
      role="button"
      aria-label={`Trip ${tripNumber || plate}. ${stage}. ${total} route expenses.`}
      aria-expanded={expanded}
      onPress={props.onOpen}
      style={({ pressed }) => [layout.card, isWide && layout.columns, pressed && layout.pressed]}
    >
      <View style={isWide && layout.trip}>
        <Text numberOfLines={2} style={styles.title}>
          {joinFilled([plate, tripNumber && `#${tripNumber}`], ' · ')}
        </Text>
        {isWide && <Text style={styles.stage}>{stage}</Text>}
      </View>
      <View style={isWide && layout.journey}>
        {customer !== '' && <Text style={styles.text}>{customer}</Text>}
        {corridor !== '' && <Text style={styles.muted}>{corridor}</Text>}
      </View>
      {!isWide && <Text style={styles.stage}>{stage}</Text>}
      {isWide && <Notes {...props} />}
      <View style={[layout.line, isWide && layout.money]}>
        <Text style={styles.muted}>Route expenses: </Text>
        <Text style={[styles.text, styles.figure, styles.strong]}>{total}</Text>
        {expenses.scope === 'trip_route_linked' && <Text style={styles.muted}> (this trip’s routes)</Text>}
      </View>
      {!isWide && <Notes {...props} />}
      <Text style={[styles.link, isWide && layout.link]}>{expanded ? 'Hide workspace' : 'Open workspace'}</Text>
    </Pressable>
  );
}

function Notes({ warnings, gps }: Pick<CompactTripCardProps, 'warnings' | 'gps'>) {
  const styles = useStyles(createPremiumStyles);
  const { isWide } = useLayoutBreakpoint();
  return (
    <View style={isWide && layout.notes}>
      {warnings.slice(0, MOST_WARNINGS).map((warning) => (
        <Text key={warning} style={[styles.text, styles.warning]}>
          {warning}
        </Text>
      ))}
      {gps !== '' && <Text style={styles.muted}>{gps}</Text>}
    </View>
  );
}

const layout = StyleSheet.create({
  card: { paddingHorizontal: PREMIUM_SPACE.md, paddingVertical: 10 },
  columns: { flexDirection: 'row', alignItems: 'flex-start', columnGap: PREMIUM_SPACE.lg },
  pressed: { opacity: 0.7 },
  line: { flexDirection: 'row', flexWrap: 'wrap' },
  trip: { flexGrow: 2, flexBasis: 0 },
  journey: { flexGrow: 4, flexBasis: 0 },
  notes: { flexGrow: 3, flexBasis: 0 },
  // A fixed width makes the amounts of all trips easy to compare.
  money: { width: 210, justifyContent: 'flex-end' },
  link: { width: 104, lineHeight: 21, textAlign: 'right' },
});
