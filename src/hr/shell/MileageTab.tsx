import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { useStyles } from '@/core/theme/useStyles';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { MileageConfigPanel } from './hrPanels';
import { HR_REQUEST_FAILED, type HrShell } from './hrShell';
import { useHrLists, useHrShell } from './hrShellContext';
import { type MileageStage, type MyMileage, mileageConfigurationLines, readMyMileage } from './myMileage';

interface MileageState {
  readonly trip: Loaded<MyMileage>;
}

const NO_TRIP = 'No active trip available for mileage request.';
const SET_UP_HINT =
  'Configure templates below. Do not invent Dar es Salaam, Tunduma or overstay amounts here — supply the live rates, locations, grace/waiting hours, eligible duration and effective dates.';

/** Mileage is the allowance for the stages of a trip. The office sets it up here, and drivers request it. */
export function MileageTab() {
  const { token, rights, onMessage } = useHrShell();
  const { suppliers } = useHrLists();
  return (
    <>
      {rights.requestsMileage && <MyTrip />}
      {(rights.approvesMileage || rights.paysMileage) && <SetUp />}
      {rights.approvesMileage && <MileageConfigPanel token={token} supplierOptions={suppliers} onMessage={onMessage} />}
      {!rights.requestsMileage && <NoTrip />}
    </>
  );
}

function NoTrip() {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.heading}>
        My trip
      </Text>
      <Text style={styles.hint}>{NO_TRIP}</Text>
    </View>
  );
}

function SetUp() {
  const styles = useStyles(buildCardPageStyles);
  const { token } = useHrShell();
  const [viewModel] = useState(() => {
    const first: { readonly lines: Loaded<readonly string[]> } = { lines: LOADING };
    const own = createViewModel(first);
    autoLoadField(own, 'lines', {
      dependsOn: ['/mileage/configuration'],
      load: async () => mileageConfigurationLines(await fetchAuthedResource('/mileage/configuration', token)),
    });
    return own;
  });
  const { lines } = useStore(viewModel.store);
  useAutoReload(viewModel);
  if (!lines.value) return null;
  return (
    <View role="group" aria-label="Mileage and overstay configuration" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Mileage and overstay configuration
      </Text>
      <Text style={styles.hint}>Mileage here is driver trip allowance paid in stages, not vehicle odometer.</Text>
      {lines.value.map((line) => (
        <Text key={line} style={styles.text}>
          {line}
        </Text>
      ))}
      <ExpandableDetails label="How to set it up">
        <Text style={styles.hint}>{SET_UP_HINT}</Text>
      </ExpandableDetails>
    </View>
  );
}

function createMileageViewModel({ token, showInlineMessage }: HrShell): ViewModel<MileageState> {
  const viewModel = createViewModel<MileageState>({ trip: LOADING }, showInlineMessage);
  autoLoadField(viewModel, 'trip', {
    dependsOn: ['/mileage/mine'],
    load: async () => readMyMileage(await fetchAuthedResource('/mileage/mine', token)),
    failure: (error) => parseApiError(error, NO_TRIP),
  });
  return viewModel;
}

/** The driver's own trip, with the stages whose allowance can be requested. */
function MyTrip() {
  const styles = useStyles(buildCardPageStyles);
  const shell = useHrShell();
  const [viewModel] = useState(() => createMileageViewModel(shell));
  const { trip, busy } = useStore(viewModel.store);
  useAutoReload(viewModel);
  const mileage = trip.value;

  const request = (stage: MileageStage) =>
    viewModel.runAction(
      stage.id,
      async () => {
        const end = await sendStepOnce(
          shell.token,
          {
            record: `mileage-stage:${stage.id}`,
            path: apiPath`/mileage/stages/${stage.id}/request`,
            title: `The request for ${stage.title}`,
          },
          async () => readMyMileage(await fetchAuthedResource('/mileage/mine', shell.token)),
        );
        if (end.status === 'taken') return 'Requested the configured stage. It is not paid.';
        const now = end.currentState.stages.find(({ id }) => id === stage.id);
        throw new Error(formatUnconfirmedStep(end, now ? `The stage is now "${now.title}".` : NO_TRIP));
      },
      HR_REQUEST_FAILED,
    );

  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.heading}>
        My trip
      </Text>
      <ReadFailure message={trip.message} onRetry={viewModel.load} />
      {trip.status === 'loading' && <Text style={styles.hint}>Loading…</Text>}
      {mileage?.status === 'ambiguous' && (
        <Text style={styles.message}>
          More than one active trip. An Admin must review this before mileage can be requested.
        </Text>
      )}
      {mileage?.status === 'none' && <Text style={styles.hint}>{NO_TRIP}</Text>}
      {mileage?.status === 'one' && (
        <View style={styles.card}>
          <Text style={styles.strong}>{`Truck ${mileage.truck}`}</Text>
          <Text style={styles.text}>{`Route ${mileage.route}`}</Text>
          <Text style={styles.hint}>Current driver assignment is this login.</Text>
        </View>
      )}
      {mileage?.stages.map((stage) => (
        <View key={stage.id} role="group" aria-label={stage.title} style={styles.card}>
          <Text style={styles.strong}>{stage.title}</Text>
          {stage.lines.map((line) => (
            <Text key={line} style={styles.text}>
              {line}
            </Text>
          ))}
          <ActionButton
            label="Request mileage / Omba mileage"
            disabled={!stage.canRequest}
            busy={busy.has(stage.id)}
            onPress={() => void request(stage)}
            style={styles.send}
          />
          {stage.note !== '' && <Text style={styles.hint}>{stage.note}</Text>}
        </View>
      ))}
    </View>
  );
}
