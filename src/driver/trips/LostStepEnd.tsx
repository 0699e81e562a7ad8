import { useEffect } from 'react';
import { Text } from 'react-native';
import { useStore } from 'zustand';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';

import { buildDriverStyles } from '../driverStyles';
import { unconfirmedTripStepMessage } from './tripStep';
import type { TripsViewModel } from './tripsViewModel';

const LOOK_AGAIN_MS = 30_000;

/** Says what became of a trip step whose answer was lost, even after a restart of the app. */
export function LostStepEnd({ viewModel }: { readonly viewModel: TripsViewModel }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { lostStep } = useStore(viewModel.store);
  const isUnknown = lostStep?.end === 'unknown';
  useEffect(() => {
    if (!isUnknown) return;
    const timer = setInterval(viewModel.load, LOOK_AGAIN_MS);
    return () => clearInterval(timer);
  }, [isUnknown, viewModel]);
  if (!lostStep) return null;
  return (
    <Text role="status" style={lostStep.end === 'taken' ? styles.strong : styles.warning}>
      {unconfirmedTripStepMessage(lostStep, t)}
    </Text>
  );
}
