import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { createPremiumStyles } from './tripsStyles';
import { getVisibleTrips } from './tripsViewModel';
import { useTripsState, useTripsViewModel } from './useTripsState';

export function TripsNotice() {
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const message = useTripsState((state) => state.loadError);
  const isFailure = useTripsState((state) => state.loadPhase === 'error');
  const isLoading = useTripsState((state) => state.loadPhase === 'loading');
  const isWaiting = useTripsState(({ tripsComplete }, open) => !tripsComplete && getVisibleTrips(open).length === 0);
  if (isWaiting && isLoading) {
    return (
      <View role="status" style={[styles.innerCard, layout.notice]}>
        <Spinner aria-hidden />
        <Text style={[styles.text, layout.words]}>
          Loading trips… Existing records stay on this page after they arrive.
        </Text>
      </View>
    );
  }
  if (!message) return null;
  // The first paragraph has the main message in both languages. The rest is folded away, so that the trips stay in
  // view.
  const [summary, ...rest] = message.split('\n\n');
  return (
    <View role="alert" style={[styles.innerCard, layout.notice, isFailure && styles.failure]}>
      <View style={layout.words}>
        <Text style={[styles.text, isFailure && styles.failureText]}>{summary}</Text>
        {rest.length > 0 && (
          <ExpandableDetails label="Zaidi / More">
            <Text style={styles.text}>{rest.join('\n')}</Text>
          </ExpandableDetails>
        )}
      </View>
      <ActionButton label="Retry" tone="plain" busy={isLoading} onPress={() => void viewModel.load('refresh')} />
    </View>
  );
}

const layout = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: PREMIUM_SPACE.md,
    marginTop: PREMIUM_SPACE.sm,
    columnGap: PREMIUM_SPACE.md,
  },
  words: { flex: 1 },
});
