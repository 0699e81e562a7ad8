import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { ChoicePick } from '@/ui/typeahead/ChoicePick';

import { createNewDieselViewModel } from './newDieselViewModel';

interface OfficeDieselCreatePanelProps {
  readonly token: string;
  /** Called after a request was created. */
  onDone(): void;
}

export function OfficeDieselCreatePanel({ token, onDone }: OfficeDieselCreatePanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createNewDieselViewModel(token));
  const { routes, route, litres, reason, message, busy } = useStore(viewModel.store);
  const { setState } = viewModel.store;
  const chosenRoute = routes.value?.find(({ id }) => id === route.id);
  useAutoReload(viewModel);
  const title = 'Office fuel request / Ombi la ofisi';
  const create = async () => {
    if (await viewModel.create()) onDone();
  };
  return (
    <View role="group" aria-label={title} style={styles.card}>
      <Text role="heading" style={styles.heading}>
        {title}
      </Text>
      <Text style={styles.hint}>
        No Driver suggestion is required. Who created it is recorded. Approval still does not post a route expense.
      </Text>
      <Notice message={message} />
      <ReadFailure message={routes.message} onRetry={viewModel.load} />
      <View style={styles.fields}>
        <View style={styles.field}>
          <ChoicePick label="Route" value={route} options={routes} onChange={(chosen) => setState({ route: chosen })} />
          {/* The field shows only the truck's plate, and the truck has many routes. */}
          {chosenRoute && <Text style={styles.hint}>{`Chosen: ${chosenRoute.subtitle}`}</Text>}
        </View>
        <FormTextField
          label="Litres"
          number="quantity"
          value={litres}
          onChangeText={(text) => setState({ litres: formatDecimalAmountTyping(text, -1) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Reason"
          value={reason}
          onChangeText={(text) => setState({ reason: text })}
          containerStyle={styles.field}
        />
      </View>
      <ActionButton
        label="Create office fuel request"
        tone="plain"
        sendsForm
        busy={busy.has('create')}
        onPress={() => void create()}
        style={styles.send}
      />
    </View>
  );
}
