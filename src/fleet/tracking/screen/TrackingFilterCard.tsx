import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { FilterPicker } from '@/resource-list/frame/FilterPicker';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { SideScroll } from '@/ui/lists/SideScroll';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  confirmLivePositionPosting,
  emailTrackingReport,
  loadLivePositionCounts,
  postLivePositions,
} from './officeActions';
import { ReportEmailsBox } from './ReportEmailsBox';
import {
  TRACKING_REPORT_FILTERS,
  TRACKING_SCREEN_MODES,
  type TrackingReportFilter,
  type TrackingScreenMode,
} from './trackingScreenRules';

export interface TrackingFilterValues {
  readonly mode: TrackingScreenMode;
  readonly reportFilter: TrackingReportFilter;
  /** YYYY-MM-DD, or empty. */
  readonly from: string;
  readonly to: string;
  readonly customer: ListChoice | null;
  readonly customerText: string;
}

interface ChoosingProps {
  readonly choices: TrackingFilterValues;
  onChoose(change: Partial<TrackingFilterValues>): void;
}

interface TrackingFilterCardProps extends ChoosingProps {
  readonly token: string;
  /** The field for choosing a customer. On wide screens, lists show it beside their search field. */
  readonly picker: ReactNode;
  readonly canChange: boolean;
}

export function TrackingFilterCard(props: TrackingFilterCardProps) {
  const { token, choices, onChoose, picker, canChange } = props;
  const { mode, customer, customerText } = choices;
  const { isWide } = useLayoutBreakpoint();
  const [isPicking, setPicking] = useState(false);
  const [showsEmails, setShowsEmails] = useState(false);
  const hasCustomer = mode !== 'daily_km';
  const showsPicker = isWide ? mode === 'live_map' : isPicking || customerText !== '';
  return (
    <View style={layout.card}>
      <View style={isWide && layout.line}>
        <FilterChips
          label="View"
          choices={TRACKING_SCREEN_MODES}
          chosen={mode}
          onChoose={(chosen) => onChoose({ mode: chosen })}
        />
        {hasCustomer && (
          <SideScroll
            label="Actions for all trucks"
            contentStyle={layout.buttons}
            style={isWide ? undefined : layout.scroll}
          >
            {!isWide && (
              // The field for the customer appears only after a press, because the trucks need the room.
              <ActionButton
                label={showsPicker ? 'All customers' : 'Pick a customer'}
                tone="quiet"
                onPress={() => {
                  setPicking(!showsPicker);
                  onChoose({ customer: null, customerText: '' });
                }}
              />
            )}
            {mode === 'open' && canChange && <PostAllButton token={token} />}
            <MailButton token={token} customer={customer} />
            {customer && customer.id !== '' && (
              <ActionButton
                label={showsEmails ? 'Hide report emails' : 'Daily report emails'}
                tone="quiet"
                onPress={() => setShowsEmails(!showsEmails)}
              />
            )}
          </SideScroll>
        )}
        {hasCustomer && showsPicker && picker}
      </View>
      {mode === 'report' && <ReportFilters choices={choices} onChoose={onChoose} />}
      {hasCustomer && showsEmails && customer && customer.id !== '' && (
        <ReportEmailsBox
          key={customer.id}
          token={token}
          customerId={customer.id}
          customerLabel={customer.label}
          canChange={canChange}
        />
      )}
    </View>
  );
}

interface CustomerPickerProps extends ChoosingProps {
  readonly customers: readonly (TypeaheadOption & ListChoice)[];
}

export function CustomerPicker({ choices, onChoose, customers }: CustomerPickerProps) {
  const { mode, customer, customerText } = choices;
  return (
    <FilterPicker
      value={customerText}
      options={customers}
      chosen={customer}
      onChangeText={(text) => onChoose({ customerText: text, customer: null })}
      onSelect={({ id, label }) => onChoose({ customerText: label, customer: { id: String(id), label } })}
      placeholder={mode === 'live_map' ? 'All customers, or pick one…' : 'Customer (optional)…'}
      hint={
        customer
          ? `Selected customer: ${customer.label || customer.id}. PDF, Excel, CSV, and WhatsApp print this name.`
          : undefined
      }
      emptyOptionsHint="No customers loaded yet."
      showInitialOnFocus
      nativePresentation="modal"
      maxVisible={80}
    />
  );
}

function ReportFilters({ choices, onChoose }: ChoosingProps) {
  const { reportFilter, from, to } = choices;
  return (
    <>
      <FilterChips
        label="Routes in the report"
        choices={TRACKING_REPORT_FILTERS}
        chosen={reportFilter}
        onChoose={(chosen) => onChoose({ reportFilter: chosen })}
      />
      <View style={layout.dates}>
        <View style={layout.date}>
          <DatePickField label="From date" allowEmpty value={from} onChange={(day) => onChoose({ from: day })} />
        </View>
        <View style={layout.date}>
          <DatePickField label="To date" allowEmpty value={to} onChange={(day) => onChoose({ to: day })} />
        </View>
        {(from !== '' || to !== '') && (
          <ActionButton label="Clear dates" tone="quiet" onPress={() => onChoose({ from: '', to: '' })} />
        )}
      </View>
    </>
  );
}

function PostAllButton({ token }: Pick<TrackingFilterCardProps, 'token'>) {
  const [guard, busy] = useActionGuard();
  const postAll = async () => {
    const counts = await guard(() => loadLivePositionCounts(token));
    // While the question is open, the button doesn't look busy.
    if (counts && (await confirmLivePositionPosting(counts))) await guard(() => postLivePositions(token));
  };
  return (
    <ActionButton
      label="Post All Live GPS Locations"
      icon="location-outline"
      accessibilityLabel={busy ? 'Checking GPS…' : undefined}
      tone="quiet"
      busy={busy}
      onPress={() => void postAll()}
    />
  );
}

function MailButton({
  token,
  customer,
}: Pick<TrackingFilterCardProps, 'token'> & Pick<TrackingFilterValues, 'customer'>) {
  const [guard, busy] = useActionGuard();
  return (
    <ActionButton
      label={customer ? 'Email this customer Excel' : 'Email Excel per customer'}
      tone="quiet"
      busy={busy}
      onPress={() => void guard(() => emailTrackingReport(token, customer))}
    />
  );
}

const layout = StyleSheet.create({
  card: { paddingTop: PREMIUM_SPACE.xs },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  scroll: { flexGrow: 0 },
  buttons: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.xs },
  dates: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    gap: PREMIUM_SPACE.sm,
    paddingHorizontal: PREMIUM_SPACE.md,
    paddingBottom: PREMIUM_SPACE.xs,
  },
  date: { flexGrow: 1, flexBasis: 140, maxWidth: 220 },
});
