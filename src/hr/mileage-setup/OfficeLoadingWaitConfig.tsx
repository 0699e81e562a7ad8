import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useDesk } from '@/core/desks/useDesk';
import { useStyles } from '@/core/theme/useStyles';
import type { HrMessage } from '@/hr/shell/hrShell';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { createLoadingWaitDesk } from './loadingWaitDesk';
import { loadingPlaceWords, rateTyping } from './waitingPay';

interface OfficeLoadingWaitConfigProps {
  readonly token: string;
  readonly onMessage: HrMessage;
}

/** Sets the daily allowance for drivers who wait to be loaded. */
export function OfficeLoadingWaitConfig({ token, onMessage }: OfficeLoadingWaitConfigProps) {
  const styles = useStyles(buildCardPageStyles);
  const [desk] = useState(() => createLoadingWaitDesk(token, onMessage));
  useDesk(desk);
  const { places, draft, busy } = useStore(desk.store);
  return (
    <View role="group" aria-label="Loading-wait daily allowance" style={styles.card}>
      <PageHead
        title="Loading-wait daily allowance"
        help="Office rates only. Distinct from overstay. No Dar es Salaam or other production rate is invented. Duplicate calendar days at the same location are blocked."
      />
      <ReadFailure message={places.message} onRetry={desk.load} />
      {places.value?.map((place) => (
        <Text key={place.id} style={styles.text}>
          {loadingPlaceWords(place)}
        </Text>
      ))}
      <View style={styles.fields}>
        <FormTextField
          placeholder="Location name"
          value={draft.name}
          onChangeText={(name) => desk.change({ name })}
          containerStyle={styles.field}
        />
        <FormTextField
          placeholder="Daily rate TZS"
          number="amount"
          value={draft.rate}
          onChangeText={(text) => desk.change({ rate: rateTyping(text) })}
          containerStyle={styles.small}
        />
        <FormTextField
          placeholder="Effective from YYYY-MM-DD"
          value={draft.from}
          onChangeText={(from) => desk.change({ from })}
          containerStyle={styles.small}
        />
      </View>
      <View style={styles.row}>
        <ActionButton label="Save loading-wait location" busy={busy.has('save')} onPress={() => void desk.save()} />
      </View>
    </View>
  );
}
