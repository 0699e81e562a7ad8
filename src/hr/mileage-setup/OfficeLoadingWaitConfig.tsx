import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { formatLoadingWaitLocation, formatPayRateTyping } from './driverPayRates';
import { createWaitLocationsViewModel } from './waitLocationsViewModel';

interface OfficeLoadingWaitConfigProps {
  readonly token: string;
  readonly onMessage: ShowHrMessage;
}

/** Sets the daily allowance for drivers who wait to be loaded. */
export function OfficeLoadingWaitConfig({ token, onMessage }: OfficeLoadingWaitConfigProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createWaitLocationsViewModel(token, onMessage));
  useAutoReload(viewModel);
  const { places, draft, busy } = useStore(viewModel.store);
  return (
    <View role="group" aria-label="Loading-wait daily allowance" style={styles.card}>
      <PageHead
        title="Loading-wait daily allowance"
        help="Office rates only. Distinct from overstay. No Dar es Salaam or other production rate is invented. Duplicate calendar days at the same location are blocked."
      />
      <ReadFailure message={places.message} onRetry={viewModel.load} />
      {places.value?.map((place) => (
        <Text key={place.id} style={styles.text}>
          {formatLoadingWaitLocation(place)}
        </Text>
      ))}
      <View style={styles.fields}>
        <FormTextField
          placeholder="Location name"
          value={draft.name}
          onChangeText={(name) => viewModel.change({ name })}
          containerStyle={styles.field}
        />
        <FormTextField
          placeholder="Daily rate TZS"
          number="amount"
          value={draft.rate}
          onChangeText={(text) => viewModel.change({ rate: formatPayRateTyping(text) })}
          containerStyle={styles.small}
        />
        <FormTextField
          placeholder="Effective from YYYY-MM-DD"
          value={draft.from}
          onChangeText={(from) => viewModel.change({ from })}
          containerStyle={styles.small}
        />
      </View>
      <View style={styles.row}>
        <ActionButton
          label="Save loading-wait location"
          busy={busy.has('save')}
          onPress={() => void viewModel.save()}
        />
      </View>
    </View>
  );
}
