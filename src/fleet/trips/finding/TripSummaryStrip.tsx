/*
 * Shows the key figures of the trips in view, from texts that the figure builders derive out of
 * the shared trips state. Each selector reads that state by itself, so the strip takes no props
 * and holds no data of its own. The layout breakpoint then decides whether the money stands beside
 * the counts or inside a fold. Figures that aren't known yet arrive as ready texts, so nothing
 * here checks for them.
 */
import { Text, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState } from '../screen/useTripsState';
import { buildTripSummaryFigures, formatMissingInvoiceCount, formatOverheadNote } from './tripSummaryFigures';

/** The first three figures count trips and routes. All others are about money. */
const COUNTS = 3;

export function TripSummaryStrip() {
  const styles = useStyles(createPremiumStyles);
  const figures = useTripsState((state, { derived }) => buildTripSummaryFigures(state, derived));
  const note = useTripsState(formatOverheadNote);
  const missing = useTripsState((state, { derived }) => formatMissingInvoiceCount(state, derived));
  const isLoading = useTripsState((state) => state.expensesInvoicesLoading);
  const { isCompact } = useLayoutBreakpoint();
  // The order of the keys in the figures is the order on screen, and the phone layout cuts this
  // list at COUNTS. A new count must therefore stand before the money in buildTripSummaryFigures,
  // and COUNTS must grow with it.
  const all = Object.entries(figures).map(([label, value]) => <Figure key={label} label={label} value={value} />);
  const missingFigure = <Figure label="Missing GO/RETURN Invoices (active routes): " value={missing} />;
  // Compares with '' so that an empty note becomes false. The empty string itself would end up
  // outside a Text, where React Native doesn't accept text.
  const overhead = note !== '' && <Text style={styles.muted}>{note}</Text>;
  return (
    <>
      {isCompact ? (
        // On phones, the money is folded away, because it would push the trips off the screen.
        <>
          <View style={styles.facts}>
            {all.slice(0, COUNTS)}
            {missingFigure}
          </View>
          <ExpandableDetails label="Expenses & invoices">
            {all.slice(COUNTS)}
            {overhead}
          </ExpandableDetails>
        </>
      ) : (
        <>
          <View style={styles.facts}>
            {all}
            {missingFigure}
          </View>
          {overhead}
        </>
      )}
      {isLoading && <Text style={styles.muted}>Loading expenses & invoices… (amounts update as data arrives)</Text>}
    </>
  );
}

function Figure({ label, value }: { readonly label: string; readonly value: string }) {
  const styles = useStyles(createPremiumStyles);
  return (
    <Text style={[styles.text, styles.figure]}>
      <Text style={styles.muted}>{label}</Text>
      <Text style={styles.strong}>{value}</Text>
    </Text>
  );
}
