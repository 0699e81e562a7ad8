/*
 * Lists mileage requests of one status, or the single one that a notification points to, and lets
 * the user decide on them and pay them. The tab creates one view model; the cards, the decision
 * fields and the payment panel all work on its store, so a press in one shows in the others. The
 * rights from the shell decide which buttons appear and which status is loaded first. A later
 * notification reaches the view model through an effect, which asks it to follow that request.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';

import { useHrLists, useHrShell, useHrState } from '../hrShellContext';
import { MileagePayment } from './MileagePayment';
import { createMileageApprovalsViewModel, type MileageApprovalsViewModel } from './mileageApprovalsViewModel';
import { MILEAGE_STATUSES, type MileageRequest } from './mileageRequests';

/**
 * The chip shows the status word itself, the same one that goes into the query for the list.
 */
const STATUS_CHIPS = MILEAGE_STATUSES.map((status) => ({ value: status, label: status }));

/** Drivers' requests for the allowance of their trips. The office approves, rejects and pays them here. */
export function MileageApprovalsTab() {
  const styles = useStyles(buildCardPageStyles);
  const { token, rights, showInlineMessage } = useHrShell();
  // Selects the stored notice itself, not a copy, so that the effect below can tell a newly opened
  // notification from a mere re-render by comparing references.
  const notice = useHrState((state) => (state.notice?.screen === 'mileage' ? state.notice : null));
  // The initializer runs once, so later renders keep the same store and whatever the user has
  // typed. Users who approve start with 'requested', others with 'approved', the status whose
  // cards offer a payment preview. A record id that is already there on mount goes in as
  // `noticedId`, which makes the first load ask for that request alone.
  const [viewModel] = useState(() => {
    const status = rights.approvesMileage ? 'requested' : 'approved';
    return createMileageApprovalsViewModel(token, { status, noticedId: notice?.recordId ?? '' }, showInlineMessage);
  });
  const { status, requests, previewed } = useStore(viewModel.store);
  useAutoReload(viewModel);
  // If the previewed request is in the list, its payment is shown beside it, otherwise above the list.
  const isListed = requests.value?.some(({ id }) => id === previewed?.id);
  // Opening the same notification again shows its request again.
  const followed = useRef(notice);
  // The ref starts with the notice from the mount, which the view model already got as
  // `noticedId`, so the first run follows nothing. Afterwards a new notice object triggers
  // `follow` even if its record id is the same as before. The ref is updated on each run, also for
  // a notice that is null or has no record id.
  useEffect(() => {
    if (notice?.recordId && notice !== followed.current) void viewModel.follow(notice.recordId);
    followed.current = notice;
  }, [viewModel, notice]);

  // The payment panel has two places but is shown in one at a time. While the list has no value,
  // `isListed` is undefined and the panel sits above. Choosing another status doesn't clear
  // `previewed`: if an approved request is previewed and the new list lacks it, its panel stays
  // open above that list.
  return (
    <>
      {!rights.approvesMileage && (
        <Text style={styles.hint}>
          Approved mileage can be paid here. Approve, reject, and supplier changes are not available on this login.
        </Text>
      )}
      <View style={styles.row}>
        <View style={own.chips}>
          <FilterChips
            label="Mileage requests"
            wraps
            choices={STATUS_CHIPS}
            chosen={status}
            onChoose={(next) => void viewModel.show(next)}
          />
        </View>
        <ActionButton
          tone="quiet"
          icon="refresh"
          label="Load requests"
          busy={requests.status === 'loading'}
          onPress={() => void viewModel.show(status)}
        />
      </View>
      <Text style={styles.hint}>GPS does not create a payment.</Text>
      <ReadFailure message={requests.message} onRetry={viewModel.load} />
      {previewed && !isListed && <MileagePayment viewModel={viewModel} />}
      {requests.status === 'loading' && <Spinner />}
      {requests.value?.length === 0 && <Text style={styles.hint}>{`No ${status} mileage requests.`}</Text>}
      {requests.value?.map((request) => (
        <View key={request.id} style={styles.halves}>
          <View style={styles.half}>
            <RequestCard viewModel={viewModel} request={request} />
          </View>
          {request.id === previewed?.id && (
            <View style={styles.half}>
              <MileagePayment viewModel={viewModel} />
            </View>
          )}
        </View>
      ))}
    </>
  );
}

interface RequestCardProps {
  readonly viewModel: MileageApprovalsViewModel;
  readonly request: MileageRequest;
}

/**
 * Which buttons appear depends on the rights and the status together. For a user with both rights,
 * a 'requested' card has Approve, Reject and the supplier change, and an 'approved' card has
 * Preview and the supplier change. With any other status, a card has no buttons.
 */
function RequestCard({ viewModel, request }: RequestCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { rights } = useHrShell();
  // `deciding` holds a single id, so at most one card shows decision fields. Starting a decision
  // on another card closes them here.
  const { previewed, deciding, busy } = useStore(viewModel.store);
  const { id, status, stageName, amount, facts } = request;
  const title = `${status} · ${stageName} · ${formatWholeShillings(amount)}`;
  // Decisions run with the request's id as their subject, the same key that is looked up here.
  // Sending one therefore leaves the buttons of the other cards usable.
  const isBusy = busy.has(id);
  const isOpen = status === 'requested' || status === 'approved';
  // The title is also the group's label, so that a screen reader can tell the equally named
  // buttons of different cards apart.
  return (
    <View role="group" aria-label={title} style={[styles.card, id === previewed?.id && styles.chosen]}>
      <View style={own.line}>
        <View style={own.words}>
          <Text style={styles.strong}>{title}</Text>
          <Text style={styles.text}>{facts.join(' · ')}</Text>
        </View>
        {deciding?.id === id && (
          <View style={own.fields}>
            <DecisionFields viewModel={viewModel} on={deciding.on} />
          </View>
        )}
        <View style={[styles.row, own.buttons]}>
          {rights.approvesMileage && status === 'requested' && (
            <>
              <ActionButton
                tone="plain"
                label="Approve"
                busy={isBusy}
                onPress={() => void viewModel.approve(request)}
              />
              <ActionButton
                tone="danger"
                label="Reject"
                disabled={isBusy}
                onPress={() => void viewModel.reject(request)}
              />
            </>
          )}
          {status === 'approved' && (
            <ActionButton
              tone="plain"
              label={`Preview ${stageName}`}
              onPress={() => void viewModel.openPayment(request)}
            />
          )}
          {rights.redirectsSupplier && isOpen && (
            <ActionButton
              tone="quiet"
              label={`Change supplier for ${stageName}`}
              disabled={isBusy}
              onPress={() => void viewModel.changeSupplier(request)}
            />
          )}
        </View>
      </View>
    </View>
  );
}

interface DecisionFieldsProps {
  readonly viewModel: MileageApprovalsViewModel;
  /**
   * Comes from `deciding.on`, so it names the decision whose fields the first press opened.
   */
  readonly on: 'rejection' | 'supplier';
}

/** Fields for the reason of a rejection, or for a new supplier. */
function DecisionFields({ viewModel, on }: DecisionFieldsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { token } = useHrShell();
  const { suppliers } = useHrLists();
  // What the user types is kept in the view model's store, not in local state, because the second
  // press of the card's button reads it from there in `reject` or `changeSupplier`.
  const { rejectReason, supplier, supplierReason, errors } = useStore(viewModel.store);
  // Each edit below also empties `errors` as a whole, not just the entry of its own field. The
  // next press checks the fields again.
  const { setState } = viewModel.store;
  if (on === 'rejection') {
    return (
      <FormTextField
        label="Reject reason"
        value={rejectReason}
        error={errors.rejectReason}
        onChangeText={(text) => setState({ rejectReason: text, errors: {} })}
        autoFocus
      />
    );
  }
  // The fields stand in the order in which `changeSupplier` checks them: with both empty, the
  // first complaint is about the supplier, and the one about the reason follows once a supplier is
  // chosen.
  return (
    <View role="group" aria-label="Change supplier" style={styles.section}>
      <Text style={styles.hint}>You need a reason to change the supplier of this trip.</Text>
      <SupplierTypeaheadSelect
        {...choicePickerProps(supplier, (choice) => setState({ supplier: choice, errors: {} }))}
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
  );
}

/**
 * `words` starts at a width of 300 and grows, so the buttons share its line while there is room
 * and wrap below it on a narrow screen. `fields` takes the full width and so gets a line of its
 * own between them. The `maxWidth` values keep the items from growing wider than the card.
 */
const own = StyleSheet.create({
  // Cancels the padding that rows of chips have.
  chips: { marginLeft: -PREMIUM_SPACE.md },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
  // On a wide screen, the buttons are at the end of this line.
  words: { flexGrow: 1, flexBasis: 300, maxWidth: '100%' },
  fields: { width: '100%' },
  buttons: { maxWidth: '100%' },
});
