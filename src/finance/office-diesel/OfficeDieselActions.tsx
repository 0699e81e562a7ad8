import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay, emptyIfToday } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { formatDieselQuantities, isDieselRequestApproved } from './dieselRequest';
import { OfficeDieselFuelOrder } from './OfficeDieselFuelOrder';
import { createOfficeDieselViewModel, getDisplayedLitres, type OfficeDieselViewModel } from './officeDieselViewModel';

interface OfficeDieselActionsProps {
  readonly token: string;
  readonly requestId: string;
  /** Called when the diesel request may have changed. */
  onDone(): void;
}

/** Approves, orders and issues litres for a diesel request. Only issued litres are a cost. */
export function OfficeDieselActions(props: OfficeDieselActionsProps) {
  return <DieselWork key={props.requestId} {...props} />;
}

function DieselWork({ token, requestId, onDone }: OfficeDieselActionsProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createOfficeDieselViewModel(token, requestId));
  useAutoReload(viewModel);
  const { request, message } = useStore(viewModel.store);
  const { value } = request;
  return (
    <View role="group" aria-label="Office diesel actions" style={styles.section}>
      <Text style={styles.hint}>
        Requested litres, approved litres, ordered litres and issued litres stay separate. Suggestion, approval and
        order export do not post a route expense.
      </Text>
      {value && <Text style={styles.strong}>{formatDieselQuantities(value)}</Text>}
      <ReadFailure message={request.message} onRetry={viewModel.load} />
      {value?.status === 'requested' && <Decision viewModel={viewModel} onDone={onDone} />}
      {value && isDieselRequestApproved(value) && (
        <>
          <OfficeDieselFuelOrder token={token} request={value} onDone={onDone} />
          <ExpandableDetails label="Issue litres">
            <Issue viewModel={viewModel} onDone={onDone} />
          </ExpandableDetails>
          <ExpandableDetails label="Change the approval">
            <LitreChange viewModel={viewModel} onDone={onDone} />
          </ExpandableDetails>
        </>
      )}
      <Notice message={message} />
    </View>
  );
}

interface WorkProps extends Pick<OfficeDieselActionsProps, 'onDone'> {
  readonly viewModel: OfficeDieselViewModel;
}

/** Properties for buttons: the pressed one shows progress, and all are disabled meanwhile. */
function useSteps({ viewModel, onDone }: WorkProps) {
  const running = useStore(viewModel.store, ({ busy }) => busy.get('step'));
  return (button: string, take: () => Promise<boolean>) => ({
    busy: running === button,
    disabled: running !== undefined,
    onPress: async () => {
      if (await take()) onDone();
    },
  });
}

function Litres({
  viewModel,
  label,
  reasonLabel,
}: Pick<WorkProps, 'viewModel'> & { label: string; reasonLabel: string }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  return (
    <View style={styles.fields}>
      <FormTextField
        label={label}
        number="quantity"
        value={getDisplayedLitres(state)}
        onChangeText={(text) => viewModel.store.setState({ litres: formatDecimalAmountTyping(text, -1) })}
        containerStyle={styles.small}
      />
      <FormTextField
        label={reasonLabel}
        value={state.reason}
        onChangeText={(reason) => viewModel.store.setState({ reason })}
        containerStyle={styles.field}
      />
    </View>
  );
}

function Decision({ viewModel, onDone }: WorkProps) {
  const styles = useStyles(buildCardPageStyles);
  const step = useSteps({ viewModel, onDone });
  return (
    <>
      <Litres viewModel={viewModel} label="Approved litres" reasonLabel="Reason if adjusted or rejected" />
      <View style={styles.row}>
        <ActionButton label="Approve / adjust litres" tone="plain" {...step('approve', viewModel.approve)} />
        <ActionButton label="Reject" tone="danger" {...step('reject', viewModel.reject)} />
      </View>
    </>
  );
}

function LitreChange({ viewModel, onDone }: WorkProps) {
  const styles = useStyles(buildCardPageStyles);
  const step = useSteps({ viewModel, onDone });
  return (
    <View style={styles.section}>
      <Litres viewModel={viewModel} label="Change approved litres" reasonLabel="Reason for litre change" />
      <View style={styles.row}>
        <ActionButton
          label="Record litre change · needs reapproval"
          tone="plain"
          {...step('change', viewModel.changeLitres)}
        />
      </View>
    </View>
  );
}

function Issue({ viewModel, onDone }: WorkProps) {
  const styles = useStyles(buildCardPageStyles);
  const step = useSteps({ viewModel, onDone });
  const { issued, supplier, issuedOn, receipt } = useStore(viewModel.store);
  const today = useCurrentDay(businessDay);
  const { setState } = viewModel.store;
  return (
    <View role="group" aria-label="Litres issued" style={styles.section}>
      <View style={styles.fields}>
        <FormTextField
          label="Actual litres issued"
          number="quantity"
          value={issued}
          onChangeText={(text) => setState({ issued: formatDecimalAmountTyping(text, -1) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Supplier name"
          value={supplier}
          onChangeText={(text) => setState({ supplier: text })}
          containerStyle={styles.field}
        />
        <View style={styles.small}>
          <DatePickField
            proposesToday
            label="Issue date"
            value={issuedOn || today}
            onChange={(day) => setState({ issuedOn: emptyIfToday(day) })}
          />
        </View>
        <FormTextField
          label="Receipt name (optional)"
          value={receipt}
          onChangeText={(text) => setState({ receipt: text })}
          containerStyle={styles.field}
        />
      </View>
      <View style={styles.row}>
        <ActionButton
          label="Confirm litres issued · post actual cost"
          tone="plain"
          {...step('issue', viewModel.confirmIssue)}
        />
      </View>
      <Text style={styles.hint}>
        Partial issue posts only actual litres × unit price. A second issue updates the same route expense. Paying the
        supplier does not create another expense.
      </Text>
    </View>
  );
}
