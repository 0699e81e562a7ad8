import { Fragment, type PropsWithChildren, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { readIsoDay } from '@/core/time/readIsoDay';
import { showAlert } from '@/platform/dialogs';
import { formatDisplayDateOnly } from '@/records/documentDates';
import { isReversedRange, REVERSED_RANGE_MESSAGE } from '@/resource-list/engine/dateFilter';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { SearchTextField } from '@/ui/inputs/SearchTextField';

import { CreateTrip } from '../creating/CreateTrip';
import { TripsFleetExportBar } from '../exports/TripsFleetExportBar';
import { DETAIL_HIDE_LABEL, DETAIL_VIEW_LABEL } from '../records/lifecycle';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { TripSummaryStrip } from './TripSummaryStrip';
import { type TripFilters, tripStatusFilterHint } from './tripFilters';

const STATUSES = [
  { value: 'all', label: 'All' },
  { value: 'open', label: 'Open' },
  { value: 'closed', label: 'Closed' },
] as const;
const ORDERS = [
  { value: 'newest', label: 'Newest' },
  { value: 'oldest', label: 'Oldest' },
] as const;
const RANGES = [
  { value: 'all', label: 'All Dates' },
  { value: 'today', label: 'Today' },
  { value: 'month', label: 'This Month' },
  { value: 'custom', label: 'Custom' },
] as const;

const MOST_OPENED = 40;
const TOO_MANY =
  'View details for 40 trips at a time so the page stays responsive. Use Search or the Open/Closed filter first.';
const HELP =
  'View details only opens this trip. Start Trip and Complete Trip change the journey. Routes stay nested inside the trip.';

interface TripFilterCardProps {
  /** For devices where the user can't pull the list down to reload it. */
  readonly hasRefresh: boolean;
}

export function TripFilterCard({ hasRefresh }: TripFilterCardProps) {
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const { isCompact } = useLayoutBreakpoint();
  const Choices = isCompact ? FoldedChoices : Fragment;
  const filters = useTripsState((state) => state.filters);
  // Until the trips have loaded, we show no number instead of 0.
  const isKnown = useTripsState(({ lists, tripsComplete }) => tripsComplete || lists.trips.length > 0);
  return (
    <View style={layout.card}>
      <View style={[layout.padded, isCompact && layout.search]}>
        <SearchTextField
          value={filters.searchText}
          onChangeText={(searchText) => viewModel.filter({ searchText })}
          placeholder="Search trip by customer, truck, name, or status"
          autoCapitalize="none"
          autoCorrect={false}
          skipEnsureVisible
        />
      </View>
      {isCompact && <CreateTrip />}
      <Choices>
        <View style={!isCompact && layout.groups}>
          <FilterChips
            label="Trip status"
            icon="map-outline"
            choices={STATUSES}
            chosen={filters.statusFilter}
            onChoose={(statusFilter) => viewModel.filter({ statusFilter })}
          />
          <FilterChips
            label="Date range"
            icon="calendar-outline"
            choices={RANGES}
            chosen={filters.dateRange}
            onChoose={(dateRange) => viewModel.filter({ dateRange })}
          />
          <FilterChips
            label="Sort"
            icon="swap-vertical-outline"
            choices={ORDERS}
            chosen={filters.sortOrder}
            onChoose={(sortOrder) => viewModel.filter({ sortOrder })}
          />
        </View>
        {filters.dateRange === 'custom' && <CustomDays />}
        <View style={layout.line}>
          {isKnown && (
            <View style={[layout.padded, layout.tools, styles.buttons]}>
              <Counts />
              {hasRefresh && <RefreshButton />}
              <DetailButtons />
              <TripsFleetExportBar />
            </View>
          )}
          {!isCompact && <CreateTrip />}
        </View>
        {isKnown && (
          <View style={layout.padded}>
            <FoldedHelp text={HELP}>
              <TripSummaryStrip />
            </FoldedHelp>
          </View>
        )}
      </Choices>
    </View>
  );
}

/** On phones, one line sums up the filters, which leaves more room for the trips. */
function FoldedChoices({ children }: PropsWithChildren) {
  const filters = useTripsState((state) => state.filters);
  return (
    <View style={layout.folded}>
      <ExpandableDetails label={chosenFilters(filters)}>
        <View style={layout.unfolded}>{children}</View>
      </ExpandableDetails>
    </View>
  );
}

/** For example "Open · This Month · Newest". */
function chosenFilters({ statusFilter, dateRange, dateFrom, dateTo, sortOrder }: TripFilters): string {
  const days = [dateFrom && `from ${formatDisplayDateOnly(dateFrom)}`, dateTo && `to ${formatDisplayDateOnly(dateTo)}`];
  return [
    labelOf(STATUSES, statusFilter),
    (dateRange === 'custom' && joinFilled(days, ' ')) || labelOf(RANGES, dateRange),
    labelOf(ORDERS, sortOrder),
  ].join(' · ');
}

function labelOf(choices: readonly { readonly value: string; readonly label: string }[], chosen: string): string {
  return choices.find(({ value }) => value === chosen)?.label ?? '';
}

/** Only complete dates filter the trips, and only if they are in the right order. */
function CustomDays() {
  const viewModel = useTripsViewModel();
  const [typed, setTyped] = useState(() => viewModel.read().filters);
  const type = (change: Partial<Record<'dateFrom' | 'dateTo', string>>) => {
    const next = { ...typed, ...change };
    setTyped(next);
    viewModel.filter(
      isReversed(next)
        ? { dateFrom: '', dateTo: '' }
        : { dateFrom: readIsoDay(next.dateFrom), dateTo: readIsoDay(next.dateTo) },
    );
  };
  return (
    <View style={[layout.padded, layout.days]}>
      {(['dateFrom', 'dateTo'] as const).map((name) => (
        <View key={name} style={layout.day}>
          <DatePickField
            label={name === 'dateFrom' ? 'From' : 'To'}
            value={typed[name]}
            onChange={(day) => type({ [name]: day })}
            allowEmpty
            emptyLabel="Optional"
          />
        </View>
      ))}
      {isReversed(typed) && <FieldError message={REVERSED_RANGE_MESSAGE} />}
    </View>
  );
}

function isReversed({ dateFrom, dateTo }: Pick<TripFilters, 'dateFrom' | 'dateTo'>): boolean {
  return isReversedRange({ mode: 'range', from: dateFrom, to: dateTo });
}

function Counts() {
  const styles = useStyles(createPremiumStyles);
  const status = useTripsState(({ filters }) => filters.statusFilter);
  const { shown, total } = useTripsState((state, { derived }) => {
    const found = derived.found(state);
    return state.tripsComplete ? { shown: found.trips.length, total: found.total } : { shown: '—', total: '—' };
  });
  return (
    <Text style={[styles.text, layout.counts]}>
      <Text style={styles.strong}>{`Showing: ${tripStatusFilterHint(status, shown)}`}</Text>
      <Text style={styles.muted}>{` · Showing ${shown} of ${total} trips`}</Text>
    </Text>
  );
}

function RefreshButton() {
  const viewModel = useTripsViewModel();
  const isBusy = useTripsState((state) => state.refreshing);
  return (
    <ActionButton
      label="Refresh"
      tone="quiet"
      busy={isBusy}
      onPress={() => void viewModel.load('refresh')}
      style={layout.button}
    />
  );
}

function DetailButtons() {
  const viewModel = useTripsViewModel();
  const openAll = () => {
    const { trips } = viewModel.derived.found(viewModel.read());
    if (trips.length > MOST_OPENED) void showAlert('Trips', TOO_MANY);
    else viewModel.openOnly(trips);
  };
  return (
    <>
      <ActionButton label={DETAIL_VIEW_LABEL} tone="quiet" onPress={openAll} style={layout.button} />
      <ActionButton
        label={DETAIL_HIDE_LABEL}
        tone="quiet"
        onPress={() => viewModel.openOnly([])}
        style={layout.button}
      />
    </>
  );
}

const layout = StyleSheet.create({
  card: { paddingBottom: PREMIUM_SPACE.sm },
  padded: { paddingHorizontal: PREMIUM_SPACE.md, paddingTop: PREMIUM_SPACE.sm },
  search: { paddingBottom: PREMIUM_SPACE.sm },
  folded: { paddingHorizontal: PREMIUM_SPACE.md },
  unfolded: { marginHorizontal: -PREMIUM_SPACE.md },
  groups: { flexDirection: 'row', flexWrap: 'wrap' },
  days: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
  day: { flexGrow: 1, flexBasis: 150, maxWidth: 320 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  // These buttons wrap onto a second line, so that "Create Trip" can stay beside them.
  tools: { flexGrow: 1, flexBasis: 300, maxWidth: '100%' },
  // With `flexShrink`, phones would leave this text only the few points beside the buttons.
  counts: { flexGrow: 1 },
  button: { minHeight: 44, paddingHorizontal: PREMIUM_SPACE.sm },
});
