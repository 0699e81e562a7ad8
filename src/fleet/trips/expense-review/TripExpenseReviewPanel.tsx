/*
 * Shows suggestions about missing costs and low diesel for one trip route. The panel takes the
 * trip's routes, its money and the comparable routes from the trips state, computes the review
 * while rendering, and passes it down to the list of findings. That inner component also asks the
 * view model to read the fleet's expenses, which can end in a failure message with a retry button.
 * Nothing computed here is written back to the state.
 */
import { useEffect } from 'react';
import { Text, View } from 'react-native';

import { isReady } from '@/core/actions/loaded';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import type { RouteRecordProps } from '../cards/tripRecordProps';
import { lookupTripExpenses } from '../data/groupedFinanceRows';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { MIN_COMPARABLE_ROUTES, reviewTripExpenses, type TripExpenseReview } from './expenseReview';

/** Suggests which costs of a trip may not have been recorded yet. It changes nothing. */
export function TripExpenseReviewPanel({ trip, tripId, route }: RouteRecordProps) {
  const { routes, money, comparable } = useTripsState((state, { derived }) => ({
    routes: derived.routesOf(state, trip),
    money: derived.moneyOf(state, trip),
    comparable: derived.comparableRoutes(state),
  }));
  // The review stays null until both the comparison routes and the trip's money are there. The
  // expenses are looked up for the whole trip, so a cost recorded on another of its routes isn't
  // reported as missing.
  const review =
    comparable && isReady(money)
      ? reviewTripExpenses({ route, expenses: lookupTripExpenses(money.value.expenses, tripId, routes) }, comparable)
      : null;
  const count = review?.findings.length ?? 0;
  const label = `Trip expense checks${count > 0 ? ` · ${count} to review` : ''}`;
  return (
    <ExpandableDetails label={label}>
      <Findings review={review} />
    </ExpandableDetails>
  );
}

function Findings({ review }: { readonly review: TripExpenseReview | null }) {
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const failure = useTripsState(({ fleetExpenses }) => fleetExpenses?.message);
  useEffect(() => {
    void viewModel.readFleetExpenses();
  }, [viewModel]);
  // Failure is tested before the missing review. Otherwise a failed read would leave the user with
  // the waiting text and no way to retry.
  if (failure) {
    return (
      <View role="alert" style={styles.buttons}>
        <Text style={[styles.text, styles.warning]}>{failure}</Text>
        <ActionButton label="Retry" tone="quiet" onPress={() => void viewModel.readFleetExpenses()} />
      </View>
    );
  }
  if (!review) {
    return <Text style={styles.muted}>Waiting for complete expense history before comparing this route.</Text>;
  }
  const { peerCount, findings } = review;
  // Too few routes also gives an empty list of findings, so this test must come first. Without it,
  // a trip with 3 comparable routes would be told that nothing was flagged.
  if (peerCount < MIN_COMPARABLE_ROUTES) {
    return (
      <Text style={styles.muted}>
        {`Only ${peerCount} comparable completed routes are available. At least ${MIN_COMPARABLE_ROUTES} are needed for suggestions.`}
      </Text>
    );
  }
  return (
    <>
      <Text style={styles.muted}>
        {`Compared with ${peerCount} similar completed routes across all trucks. Review suggestions against the load and journey stage before posting.`}
      </Text>
      {findings.length === 0 && (
        <Text style={styles.text}>No common missing cost or low diesel quantity was flagged in this sample.</Text>
      )}
      {findings.map(({ title, detail }) => (
        <View key={title}>
          <Text style={[styles.text, styles.strong]}>{title}</Text>
          <Text style={styles.text}>{detail}</Text>
        </View>
      ))}
    </>
  );
}
