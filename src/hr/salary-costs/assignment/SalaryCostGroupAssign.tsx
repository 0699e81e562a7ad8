/*
 * Lets the user find a truck cost group, open it and put the employee in it with two presses. The
 * search text, opened group, share, date and fixed amounts live in the view model's store, and
 * both the pending membership and the change summary are derived from that state on each render.
 * The first press shows the summary and stores it as reviewed; a press while the stored text still
 * equals the current summary saves. A group with the method 'fixed' also needs an amount for each
 * of its trucks before the button is enabled.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { mapLoaded } from '@/core/actions/loaded';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { countWithNoun } from '@/core/text/countWithNoun';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { SalaryCostGroupAssignProps } from '@/hr/shell/hrPanelProps';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import {
  buildPendingGroupMembership,
  createGroupMembershipViewModel,
  type GroupMembershipState,
  type GroupMembershipViewModel,
  hasAllAmounts,
  INVALID_EMPLOYEE_SHARE_MESSAGE,
  isValidShare,
  membershipChangeSummary,
} from './groupMembershipViewModel';
import { useReportPendingChanges } from './useReportPendingChanges';

const HELP =
  'Search for an existing named group. Any employee can use a Truck Cost Group, including a Driver or Helper. Adding the employee does not create an expense, record a salary payment, or change a trip driver. Creating a group is separate from confirming this employee’s membership.';

/** Adds an employee to a truck cost group. The key gives each employee a new editor. */
export function SalaryCostGroupAssign(props: SalaryCostGroupAssignProps) {
  // A group opened or a share typed for one employee would otherwise carry over to the next one.
  return <MembershipEditor key={props.employeeId ?? ''} {...props} />;
}

function MembershipEditor(props: SalaryCostGroupAssignProps) {
  const { token, employeeId = '', onPending, onMessage, onSaved, onCreateGroup, selectGroupId = '' } = props;
  const styles = useStyles(buildCardPageStyles);
  // The initial share and date only seed the first state. Later edits stay in the store and go
  // back to the parent through onDraftChange. A blank date becomes the start of the current month.
  const [viewModel] = useState(() =>
    createGroupMembershipViewModel(
      token,
      employeeId,
      { share: props.initialShare ?? '', effectiveOn: props.initialEffectiveOn ?? '' },
      onMessage,
    ),
  );
  useAutoReload(viewModel);
  const state = useStore(viewModel.store);
  const { search, groups, group, effectiveOn, share, reviewed, busy } = state;
  // Opens the group that the parent names, and runs again when that id changes. The blank default
  // means that there is none to open. The promise can be left alone, since open reports a failed
  // load itself.
  useEffect(() => {
    if (selectGroupId) void viewModel.open(selectGroupId, 'Could not open the group you just saved.');
  }, [viewModel, selectGroupId]);
  // An effect event calls the latest onDraftChange without making it a dependency. If it were one,
  // a parent that passes a new function on each render would start the effect again each time, and
  // could loop if it stores the draft in its own state.
  const tellDraft = useEffectEvent((draft: { share: string; effectiveOn: string }) => props.onDraftChange?.(draft));
  // Also runs on mount, so the parent learns the starting date before the user edits anything.
  useEffect(() => tellDraft({ share, effectiveOn }), [share, effectiveOn]);
  // The pending membership is reported whether or not it was reviewed. The two-press review
  // belongs to this panel's own button, which is left out with isInForm.
  useReportPendingChanges(buildPendingGroupMembership(state), onPending);

  const summary = membershipChangeSummary(state);
  // Compares whole texts, so another group name, share or date turns the button from Confirm back
  // to Review.
  const isReviewed = reviewed === summary;
  const press = async () => {
    // The button is drawn only with an open group and is disabled while fixed amounts are missing,
    // so what can still fail here is the share. That is why the share message fits.
    if (!buildPendingGroupMembership(state)) return onMessage(INVALID_EMPLOYEE_SHARE_MESSAGE);
    if (!isReviewed) {
      // Goes straight to the store, because viewModel.change would blank the reviewed text again.
      viewModel.store.setState({ reviewed: summary });
      return onMessage(summary, 'ok');
    }
    // A failed save leaves the reviewed text in place, so the next press tries again without a
    // second review.
    if (!(await viewModel.save())) return;
    onPending(null);
    onSaved?.();
  };
  return (
    <View role="group" aria-label="Assign to a Truck Cost Group" style={styles.section}>
      <PageHead title="Assign to a Truck Cost Group" help={HELP} />
      <ReadFailure message={groups.message} onRetry={viewModel.load} />
      <TypeaheadSelect
        label="Allocation group"
        placeholder="Search group name"
        value={search}
        options={mapLoaded(groups, (all) => all.map(({ id, name, method }) => ({ id, label: name, subtitle: method })))}
        chosen={group && { id: group.id, label: group.name }}
        showInitialOnFocus
        nativePresentation="inline"
        onChangeText={viewModel.find}
        onSelect={({ id }) => void viewModel.open(String(id))}
      />
      {onCreateGroup && (
        <View style={styles.links}>
          <ActionButton tone="quiet" label="Create new group" onPress={onCreateGroup} />
        </View>
      )}
      <View style={styles.fields}>
        <View style={styles.field}>
          <DatePickField
            label="Membership effective date"
            value={effectiveOn}
            onChange={(day) => viewModel.change({ effectiveOn: day })}
          />
        </View>
        <FormTextField
          label="Employee share % (required when this person is already in another group)"
          placeholder="For example 40"
          number="quantity"
          value={share}
          onChangeText={(text) => viewModel.change({ share: text })}
          error={isValidShare(share) ? null : INVALID_EMPLOYEE_SHARE_MESSAGE}
          containerStyle={styles.field}
        />
      </View>
      {group && (
        <>
          <Text style={styles.text}>
            {`${group.name}: ${group.method ?? 'split not stored'} across ${countWithNoun(group.trucks.length, 'truck')}. The employee share is separate from that truck split.`}
          </Text>
          {group.method === 'fixed' && <Amounts viewModel={viewModel} state={state} />}
          {reviewed !== '' && <Text style={styles.hint}>{reviewed}</Text>}
          {!props.isInForm && (
            <ActionButton
              style={styles.send}
              label={isReviewed ? 'Confirm group assignment' : 'Review group assignment'}
              busy={busy.size > 0}
              disabled={!hasAllAmounts(state)}
              onPress={() => void press()}
            />
          )}
        </>
      )}
    </View>
  );
}

/**
 * The parent passes its state down, so these fields and the button's disabled check read the same
 * amounts.
 */
interface AmountsProps {
  readonly viewModel: GroupMembershipViewModel;
  readonly state: GroupMembershipState;
}

/**
 * Draws one field for each truck of the group. A change copies the whole map and replaces one
 * truck's text, because the store swaps amounts as a whole: with texts for trucks a and b, typing
 * in b must send a's text along or it would be lost. A truck with no entry shows as blank and
 * counts as missing, while a typed 0 counts as filled.
 */
function Amounts({ viewModel, state: { group, amounts } }: AmountsProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={styles.fields}>
      {group?.trucks.map(({ truckId, registration }) => (
        <FormTextField
          key={truckId}
          label={registration || truckId}
          placeholder="Fixed amount for this employee"
          number="whole"
          value={amounts[truckId] ?? ''}
          onChangeText={(text) =>
            viewModel.change({ amounts: { ...amounts, [truckId]: formatWholeAmountTyping(text) } })
          }
          containerStyle={styles.field}
        />
      ))}
    </View>
  );
}
