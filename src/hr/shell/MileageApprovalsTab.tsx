import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useDesk } from '@/core/desks/useDesk';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { wholeShillings } from '@/hr/self-service/wholeShillings';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { pickedChoice } from '@/ui/typeahead/pickedChoice';

import { useHrLists, useHrShell, useHrState } from './hrShellContext';
import { MileagePayment } from './MileagePayment';
import { createMileageApprovalsDesk, type MileageApprovalsDesk } from './mileageApprovalsDesk';
import { MILEAGE_STATUSES, type MileageRequest } from './mileageRequests';

const STATUS_CHIPS = MILEAGE_STATUSES.map((status) => ({ value: status, label: status }));

/** What drivers ask for the stages of their trips: approved here, and paid in full or in part. */
export function MileageApprovalsTab() {
  const styles = useStyles(buildCardPageStyles);
  const { token, rights, tellInLine } = useHrShell();
  const noticedId = useHrState(({ notice }) => (notice?.screen === 'mileage' ? notice.recordId : ''));
  const [desk] = useState(() => {
    const status = rights.approvesMileage ? 'requested' : 'approved';
    return createMileageApprovalsDesk(token, { status, noticedId }, tellInLine);
  });
  const { status, requests, previewed } = useStore(desk.store);
  const { isCompact } = useLayoutBreakpoint();
  useDesk(desk);
  const followed = useRef(noticedId);
  useEffect(() => {
    if (noticedId && noticedId !== followed.current) void desk.follow(noticedId);
    followed.current = noticedId;
  }, [desk, noticedId]);

  return (
    <>
      {!rights.approvesMileage && (
        <Text style={styles.hint}>
          Approved mileage can be paid here. Approve, reject, and supplier changes are not available on this login.
        </Text>
      )}
      <View style={styles.row}>
        <FilterChips
          label="Mileage requests"
          wraps
          choices={STATUS_CHIPS}
          chosen={status}
          onChoose={(next) => void desk.show(next)}
        />
        <ActionButton
          tone="quiet"
          icon="refresh"
          label="Load requests"
          busy={requests.status === 'loading'}
          onPress={() => void desk.show(status)}
        />
      </View>
      <ReadFailure message={requests.message} onRetry={desk.load} />
      <View style={styles.halves}>
        <View style={styles.half}>
          {requests.status === 'loading' && <ActivityIndicator />}
          {requests.value?.length === 0 && <Text style={styles.hint}>{`No ${status} mileage requests.`}</Text>}
          {requests.value?.map((request) => (
            <View key={request.id} style={styles.section}>
              <RequestCard desk={desk} request={request} />
              {isCompact && request.id === previewed?.id && <MileagePayment desk={desk} />}
            </View>
          ))}
        </View>
        <View style={styles.half}>
          {(!isCompact || !requests.value?.some(({ id }) => id === previewed?.id)) && <MileagePayment desk={desk} />}
          <DecisionFields desk={desk} />
        </View>
      </View>
    </>
  );
}

interface RequestCardProps {
  readonly desk: MileageApprovalsDesk;
  readonly request: MileageRequest;
}

function RequestCard({ desk, request }: RequestCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { rights } = useHrShell();
  const { previewed, busy } = useStore(desk.store);
  const { id, status, stageName, amount, facts } = request;
  const title = `${status} · ${stageName} · ${wholeShillings(amount)}`;
  const isBusy = busy.has(id);
  const isOpen = status === 'requested' || status === 'approved';
  return (
    <View role="group" aria-label={title} style={[styles.card, id === previewed?.id && styles.chosen]}>
      <Text style={styles.strong}>{title}</Text>
      <Text style={styles.text}>{facts.join('\n')}</Text>
      <Text style={styles.hint}>GPS does not create a payment.</Text>
      <View style={styles.row}>
        {rights.approvesMileage && status === 'requested' && (
          <>
            <ActionButton label="Approve" busy={isBusy} onPress={() => void desk.approve(request)} />
            <ActionButton tone="danger" label="Reject" disabled={isBusy} onPress={() => void desk.reject(request)} />
          </>
        )}
        {status === 'approved' && (
          <ActionButton tone="plain" label={`Preview ${stageName}`} onPress={() => void desk.openPayment(request)} />
        )}
        {rights.redirectsSupplier && isOpen && (
          <ActionButton
            tone="quiet"
            label={`Change supplier for ${stageName}`}
            disabled={isBusy}
            onPress={() => void desk.changeSupplier(request)}
          />
        )}
      </View>
    </View>
  );
}

/** What a decision needs besides its button. */
function DecisionFields({ desk }: { readonly desk: MileageApprovalsDesk }) {
  const styles = useStyles(buildCardPageStyles);
  const { token, rights } = useHrShell();
  const { suppliers } = useHrLists();
  const { rejectReason, supplier, supplierReason, errors } = useStore(desk.store);
  const { setState } = desk.store;
  return (
    <>
      {rights.approvesMileage && (
        <View style={styles.card}>
          <FormTextField
            label="Reject reason"
            value={rejectReason}
            error={errors.rejectReason}
            onChangeText={(text) => setState({ rejectReason: text, errors: {} })}
          />
        </View>
      )}
      {rights.redirectsSupplier && (
        <View role="group" aria-label="Change supplier" style={styles.card}>
          <Text role="heading" style={styles.heading}>
            Change supplier
          </Text>
          <Text style={styles.hint}>The trip keeps its snapshotted supplier unless you record a reason.</Text>
          <SupplierTypeaheadSelect
            {...pickedChoice(supplier, (choice) => setState({ supplier: choice, errors: {} }))}
            token={token}
            extraOptions={suppliers}
            label="New supplier"
            placeholder="Search supplier"
            error={errors.supplier}
          />
          <FormTextField
            label="Reason for the supplier change"
            value={supplierReason}
            error={errors.supplierReason}
            onChangeText={(text) => setState({ supplierReason: text, errors: {} })}
          />
        </View>
      )}
    </>
  );
}
