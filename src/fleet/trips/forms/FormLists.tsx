import { useCallback, useEffect, useState } from 'react';
import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { FormList } from '../data/tripsPayload';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTrips, useTripsDesk } from '../screen/useTrips';
import { FormButtons } from './FormArea';

/** Brings the lists that a form offers, where no load of the screen has. Shows nothing once they are there. */
export function FormLists({ names }: { readonly names: readonly FormList[] }) {
  const desk = useTripsDesk();
  const styles = useStyles(createPremiumStyles);
  const [state, setState] = useState<'waiting' | 'read' | 'failed'>('waiting');
  const isMissing = useTrips(({ lists }) => names.some((name) => lists[name].length === 0));
  const isLoading = useTrips(({ loadPhase }) => loadPhase === 'loading');
  const read = useCallback(async () => {
    setState('waiting');
    setState((await desk.readFormLists(names)) ? 'read' : 'failed');
  }, [desk, names]);
  useEffect(() => {
    // A load that is under way brings them itself.
    if (isMissing && !isLoading) void read();
  }, [isMissing, isLoading, read]);
  if (!isMissing || state === 'read') return null;
  return (
    <FormButtons>
      {state === 'waiting' ? (
        <Text style={styles.muted}>Loading the lists of this form…</Text>
      ) : (
        <>
          <Text role="alert" style={[styles.text, styles.warning]}>
            The lists of this form could not be loaded.
          </Text>
          <ActionButton label="Retry" tone="quiet" onPress={() => void read()} />
        </>
      )}
    </FormButtons>
  );
}
