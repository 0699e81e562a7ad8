import { Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip, FilterChipRow, FilterChips } from '@/ui/buttons/FilterChips';
import { FieldError } from '@/ui/inputs/FieldError';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { StaysInSight } from '@/ui/lists/StaysInSight';

import { buildPaymentStyles } from '../payments/paymentStyles';
import { APPROVAL_CENTER_CATEGORIES, FINANCIAL_STEPS, PERSONAL_RENT_FILTERS } from './approvalCenter';
import { countRequestsInCategory, groupByRequester } from './approvalInbox';
import { buildApprovalStyles } from './approvalStyles';
import { isApprovalsModuleUnavailable, visibleApprovalItems } from './approvalsState';
import { BulkResultWindow, BulkReview } from './BulkReview';
import {
  filterSelectableItems,
  filterSelectedItems,
  formatAwaitingApprovalSummary,
  isBulkApprovalAvailable,
  toggleRequestSelection,
} from './bulkSelection';
import { RequesterCard } from './RequesterCard';
import { approvalEmptySelectionCopy } from './statusBuckets';
import { useApprovalsWithState } from './useApprovalsContext';

const OfficeDieselCreatePanel = createLazyComponent(
  async () => (await import('@/finance/office-diesel/OfficeDieselCreatePanel')).OfficeDieselCreatePanel,
);

const HELP = [
  FINANCIAL_STEPS.join(' → '),
  'Select an existing unpaid obligation or create the permitted request. This does not post a second expense.',
  'You can only select requests that are awaiting approval and that you are allowed to approve. You cannot approve your own request.',
];

const NOT_READ = { loading: 'Loading the requests…', ready: '', failed: "Couldn't load the requests." } as const;

export function InboxView({ token }: { readonly token: string }) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildApprovalStyles);
  const { viewModel, state } = useApprovalsWithState();
  const [read, isReading] = useActionGuard();
  const { inbox, category, kindFilter, includeQa, search, selection, isReviewOpen, bulkResult } = state;
  const items = visibleApprovalItems(state);
  const selected = filterSelectedItems(items, selection);
  const isBulk = isBulkApprovalAvailable(category, selected);
  const isOff = isApprovalsModuleUnavailable(state);
  const advances = inbox.value?.counts.get('salary_advance') ?? 0;
  const guide = fieldText(inbox.value?.postingGuide[category]);
  const summary = inbox.value
    ? formatAwaitingApprovalSummary(items.filter(({ isEligible }) => isEligible))
    : NOT_READ[inbox.status];
  const { requester, adminHr } = inbox.value?.navigation ?? {};
  const help = [...HELP, guide, requester, adminHr].filter(Boolean).join('\n');
  return (
    <>
      <FilterChipRow withoutMargin label="Categories">
        {APPROVAL_CENTER_CATEGORIES.map(({ id, label }) => (
          <FilterChip
            key={id}
            label={label}
            count={inbox.value && countRequestsInCategory(inbox.value, id)}
            selected={id === category}
            onPress={() => viewModel.choose(id)}
          />
        ))}
      </FilterChipRow>
      <View style={styles.tools}>
        <SearchTextField
          placeholder="Filter by requester, purpose, truck, supplier, or status"
          value={search}
          onChangeText={(next) => viewModel.store.setState({ search: next })}
          containerStyle={styles.search}
        />
        <FilterChips
          label="Kinds"
          choices={PERSONAL_RENT_FILTERS.map(({ id, label }) => ({ value: id, label }))}
          chosen={kindFilter}
          onChoose={(next) => viewModel.store.setState({ kindFilter: next })}
        />
      </View>
      <FoldedHelp text={help}>
        <Text style={text.strong}>{summary}</Text>
      </FoldedHelp>
      <Hints advances={advances} />
      <View style={text.row}>
        <ActionButton
          tone="plain"
          label="Refresh"
          busy={isReading || inbox.status === 'loading'}
          onPress={() => void read(viewModel.refresh)}
        />
        {isBulk && filterSelectableItems(items).length > 0 && (
          <ActionButton
            tone="plain"
            label="Select all awaiting approval"
            onPress={() =>
              viewModel.store.setState({ selection: toggleRequestSelection(selection, filterSelectableItems(items)) })
            }
          />
        )}
        <ActionButton
          tone="quiet"
          accessibilityLabel="Include test records"
          label={includeQa ? 'Showing test records' : 'Include test records'}
          disabled={isReading}
          onPress={() => void read(() => viewModel.showQa(!includeQa))}
        />
      </View>
      {isBulk && filterSelectableItems(items).length === 0 && inbox.value && (
        <Text style={text.hint}>{approvalEmptySelectionCopy(items)}</Text>
      )}
      {isOff && (
        <FieldError message="You can't approve, reject or pay requests at the moment. You can still download or copy a request summary." />
      )}
      {inbox.value && items.length === 0 && <Text style={text.text}>No requests in this category.</Text>}
      {category === 'diesel_fuel' && <OfficeDieselCreatePanel token={token} onDone={viewModel.load} />}
      <ShownInParts
        key={category}
        items={groupByRequester(items)}
        renderItem={(group) => <RequesterCard key={group.key} token={token} group={group} isBulk={isBulk} />}
      />
      {selected.length > 0 && (
        <StaysInSight>
          <View style={styles.chosen}>
            <Text style={text.strong}>{`Selected ${formatAwaitingApprovalSummary(selected)}`}</Text>
            <ActionButton
              label="Review selected requests"
              disabled={!isBulk || isOff}
              onPress={() => viewModel.store.setState({ isReviewOpen: true, bulkResult: null })}
            />
          </View>
        </StaysInSight>
      )}
      {isReviewOpen && <BulkReview items={selected} />}
      {bulkResult && <BulkResultWindow result={bulkResult} />}
    </>
  );
}

function Hints({ advances }: { readonly advances: number }) {
  const text = useStyles(buildPaymentStyles);
  const { state } = useApprovalsWithState();
  const { category, includeQa } = state;
  const isAdvances = category === 'salary_advance';
  const hints = [
    !isAdvances &&
      advances > 0 &&
      'A salary advance is awaiting approval. Open Salary advances. Approval records the decision only and does not pay money.',
    includeQa && "Showing test records. The totals on the home screen don't include them.",
    isAdvances &&
      !includeQa &&
      'Salary advances of training drivers are hidden until you include test records. Approval is not a payment.',
  ].filter((hint) => hint !== false);
  return hints.map((hint) => (
    <Text key={hint} style={text.hint}>
      {hint}
    </Text>
  ));
}
