import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { NoticeInSight } from '@/ui/pages/Notice';

import { useMaintenanceViewModels } from './maintenanceViewModels';
import { SERVICE_DRAFT_BUSY_KEY } from './serviceDraftActions';
import { SERVICE_STEP_BUSY_KEY } from './serviceFormInternals';
import { calculateServiceTotals, removeEmptyServiceLines } from './serviceLines';

/** What the cost is charged to, and the steps from the draft to the posted expense. */
export function ServiceReview() {
  const styles = useStyles(buildCardPageStyles);
  const { fleet, service } = useMaintenanceViewModels();
  const vehicle = useStore(fleet.store, (state) => state.vehicle);
  const busy = useStore(fleet.store, (state) => state.busy);
  const message = useStore(fleet.store, (state) => state.message);
  const { form, record, routes, decisions } = useStore(service.store);
  const count = removeEmptyServiceLines(form.lines).length;
  const { grand } = calculateServiceTotals(form.lines, form.labour, form.other);
  const way = routes.find(({ id }) => id === form.routeId)?.label ?? form.routeId;
  const review = [
    vehicle?.label ?? 'no vehicle',
    form.chargesRoute ? `route ${way || 'not confirmed'}` : 'truck maintenance',
    `${count} item${count === 1 ? '' : 's'}`,
    formatWhole(grand),
  ];
  return (
    <>
      <View style={styles.card}>
        <Text role="heading" style={styles.heading}>
          Charge to
        </Text>
        <View style={styles.row}>
          <ChoiceChip
            label="Truck maintenance"
            selected={!form.chargesRoute}
            onPress={() => service.change({ chargesRoute: false, routeId: '' })}
          />
          <ChoiceChip
            label="Open route"
            selected={form.chargesRoute}
            onPress={() => service.change({ chargesRoute: true })}
          />
        </View>
        <Text style={styles.hint}>{routeHint(vehicle?.kind, routes.length)}</Text>
        <View style={styles.row}>
          {routes.map(({ id, label }) => (
            <ChoiceChip
              key={id}
              label={label}
              selected={form.chargesRoute && form.routeId === id}
              onPress={() => service.change({ chargesRoute: true, routeId: id })}
            />
          ))}
        </View>
      </View>
      <View style={styles.card}>
        <Text role="heading" style={styles.heading}>
          Review
        </Text>
        <Text style={styles.text}>{review.join(' · ')}</Text>
        <ActionButton
          label="Preview costs without posting"
          tone="plain"
          disabled={busy.has(SERVICE_STEP_BUSY_KEY)}
          onPress={() => void service.previewServiceCosting()}
        />
        {decisions.map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two items may read the same
          <Text key={index} style={styles.text}>
            {line}
          </Text>
        ))}
        <ActionButton
          label={record.id ? 'Update service draft' : 'Save service draft'}
          accessibilityLabel={busy.has(SERVICE_DRAFT_BUSY_KEY) ? 'Saving…' : undefined}
          busy={busy.has(SERVICE_DRAFT_BUSY_KEY)}
          disabled={record.isLocked}
          onPress={() => void service.saveService()}
        />
        {record.id !== '' && <DraftSteps />}
        <NoticeInSight message={{ text: message, isError: false, isWarning: true }} />
      </View>
    </>
  );
}

function routeHint(kind: string | undefined, count: number): string {
  if (kind !== 'truck') return 'Trailer-only work stays off a route until a valid truck or route is confirmed.';
  return count > 0
    ? 'Eligible open routes for this truck. Confirm one. None is chosen automatically.'
    : 'No eligible open route for this truck.';
}

/** Submitting, approving and posting need different rights. None of these steps pays anything. */
function DraftSteps() {
  const styles = useStyles(buildCardPageStyles);
  const { rights, fleet, service } = useMaintenanceViewModels();
  const record = useStore(service.store, (state) => state.record);
  const isStepping = useStore(fleet.store, ({ busy }) => busy.has(SERVICE_STEP_BUSY_KEY));
  return (
    <>
      <Text style={styles.hint}>
        {`Draft ${record.id}. Approval is separate from posting an expense, and posting is separate from payment.`}
      </Text>
      <View style={styles.row}>
        <ActionButton
          label="Submit for approval"
          tone="plain"
          disabled={isStepping}
          onPress={() => void service.takeStep('submit')}
        />
        {rights.canApprove && (
          <>
            <ActionButton
              label="Approve"
              tone="plain"
              disabled={isStepping}
              onPress={() => void service.takeStep('approve')}
            />
            <ActionButton
              label="Reject"
              tone="danger"
              disabled={isStepping}
              onPress={() => void service.takeStep('reject')}
            />
          </>
        )}
        {rights.canPost && (
          <ActionButton
            label="Post expense once"
            disabled={isStepping}
            onPress={() => void service.postServiceExpense()}
          />
        )}
      </View>
      {!rights.canApprove && (
        <Text style={styles.hint}>
          A Maintenance Officer cannot approve or post money. Another authorised Admin or Accountant approves it.
        </Text>
      )}
      {!rights.canPost && (
        <Text style={styles.hint}>Maintenance permission does not post expenses or record payments.</Text>
      )}
      {record.postedIds.map((id) => (
        <Text key={id} style={styles.text}>{`Posted record ${id}`}</Text>
      ))}
    </>
  );
}
