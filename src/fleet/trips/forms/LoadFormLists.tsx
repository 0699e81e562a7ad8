import { useCallback, useEffect, useState } from 'react';
import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { FormListName } from '../data/tripsPayload';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { FormButtons } from './FormArea';

/** Loads the lists that a form offers, unless the screen already has them. It shows nothing once they are there. */
export function LoadFormLists({ names }: { readonly names: readonly FormListName[] }) {
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const [state, setState] = useState<'waiting' | 'read' | 'failed'>('waiting');
  const isMissing = useTripsState(({ lists }) => names.some((name) => lists[name].length === 0));
  const isLoading = useTripsState(({ loadPhase }) => loadPhase === 'loading');
  const read = useCallback(async () => {
    setState('waiting');
    setState((await viewModel.readFormLists(names)) ? 'read' : 'failed');
  }, [viewModel, names]);
  useEffect(() => {
    // While the trips screen is loading, it loads these lists itself.
    if (isMissing && !isLoading) void read();
  }, [isMissing, isLoading, read]);
  if (!isMissing || state === 'read') return null;
  return (
    <FormButtons>
      {state === 'waiting' ? (
        <Text style={styles.muted}>Loading the choices for this form…</Text>
      ) : (
        <>
          <Text role="alert" style={[styles.text, styles.warning]}>
            Couldn't load the choices for this form.
          </Text>
          <ActionButton label="Retry" tone="quiet" onPress={() => void read()} />
        </>
      )}
    </FormButtons>
  );
}
