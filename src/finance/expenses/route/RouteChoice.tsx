import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { parseExpenseWholeAmount } from '@/core/money/typedAmounts';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import {
  buildExpenseRoutePickOptions,
  buildExpenseTruckPickOptions,
  type RoutePickOption,
  rankExpenseMultiRouteOptions,
} from '@/records/routes/routePickOptions';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FieldError } from '@/ui/inputs/FieldError';
import { ManySelect } from '@/ui/inputs/ManySelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { allocateExpenseAcrossRoutes } from '../expenseSplit';
import { getExpenseRoutes, hasLoadedAllRoutes, loadExpenseRoutes } from './expenseRoutes';
import {
  buildExpenseAllocationChange,
  buildExpenseRouteChange,
  buildSelectedRoutesChange,
  chooseTruck,
  joinRouteChoiceLabel,
} from './routeExpenseDraft';
import { expenseComposerSlice, routeExpenseForms } from './routeExpenseForm';

const ALLOCATIONS = [
  { id: 'single_route', label: 'One route' },
  { id: 'multiple_routes', label: 'Multiple routes' },
] as const;

const NO_OPEN_ROUTE = 'This truck has no open route. Include closed routes to see the others.';

export function RouteChoice() {
  const { draft, form } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  return (
    <>
      {draft.postMode === 'supplier' && (
        <CompactChoiceRow
          label="Routes"
          value={draft.allocation}
          options={ALLOCATIONS}
          onChange={(allocation) => form.updateDraft(buildExpenseAllocationChange(allocation))}
        />
      )}
      <RoutesLoading />
      {draft.allocation === 'multiple_routes' ? <ManyRoutes /> : <OneRoute />}
    </>
  );
}

function RoutesLoading() {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { status, error } = useListState((open) => readReferenceList(open, 'routes'));
  const isEmpty = useListState((open) => getExpenseRoutes(open).length === 0);
  if (status === 'loading') return <Text style={styles.hint}>Loading open and closed routes…</Text>;
  if (!isEmpty && !error) return null;
  return (
    <View style={styles.row}>
      {error && <Text style={[styles.warning, styles.shrinks]}>{error}</Text>}
      <ActionButton label="Load routes" tone="plain" onPress={() => void loadExpenseRoutes(list, true)} />
    </View>
  );
}

function OneRoute() {
  const { draft, errors, form } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const styles = useStyles(buildPaymentStyles);
  const routes = useListState(getExpenseRoutes);
  const isWhole = useListState(hasLoadedAllRoutes);
  const { includeClosedRoutes } = useListState((open) => open.read(expenseComposerSlice));
  const { truck_filter_id, truck_query, route_id, route_query } = draft;
  const ofTruck = buildExpenseRoutePickOptions(routes, truck_filter_id || truck_query);
  const options = rankExpenseMultiRouteOptions(ofTruck, {
    includeClosed: includeClosedRoutes,
    selectedIds: new Set([route_id]),
  });
  return (
    <>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        {...choicePickerProps({ id: truck_filter_id, label: truck_query }, (truck) =>
          form.updateDraft(chooseTruck(draft, truck, routes)),
        )}
        label="Truck"
        placeholder="Search truck"
        options={buildExpenseTruckPickOptions(routes)}
        takesNamed={isWhole}
        maxVisible={30}
        showInitialOnFocus
        error={errors.truck_filter_id}
      />
      <IncludeClosed />
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        {...choicePickerProps({ id: route_id, label: route_query }, (route) =>
          form.updateDraft(buildExpenseRouteChange(draft, route)),
        )}
        onSelect={(option) =>
          form.updateDraft(buildExpenseRouteChange(draft, joinRouteChoiceLabel({ ...option, id: String(option.id) })))
        }
        label="Trip / Route"
        placeholder={
          truck_filter_id || truck_query
            ? 'Chagua route kwa lori hili (open au closed)…'
            : 'Chagua lori juu, au tafuta route…'
        }
        options={options}
        takesNamed={isWhole}
        hint={truck_filter_id && options.length === 0 ? NO_OPEN_ROUTE : undefined}
        maxVisible={30}
        showInitialOnFocus
        error={errors.route_id}
      />
      {route_id !== '' && route_query !== '' && <Text selectable style={styles.hint}>{`Chosen: ${route_query}`}</Text>}
    </>
  );
}

function IncludeClosed() {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { includeClosedRoutes: isOn } = useListState((open) => open.read(expenseComposerSlice));
  return (
    <CheckPressable
      checked={isOn}
      aria-label="Include closed routes"
      onPress={() => list.write(expenseComposerSlice, { includeClosedRoutes: !isOn })}
      style={layout.checkbox}
    >
      <Text style={styles.text}>{`${isOn ? '☑' : '☐'} Include closed routes`}</Text>
    </CheckPressable>
  );
}

function ManyRoutes() {
  const list = useOpenList();
  const { draft, errors, form } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const { routeSearch, includeClosedRoutes } = useListState((open) => open.read(expenseComposerSlice));
  const isLoading = useListState((open) => readReferenceList(open, 'routes').status === 'loading');
  const all = buildExpenseRoutePickOptions(useListState(getExpenseRoutes), '');
  const byId = new Map(all.map((option) => [option.id, option]));
  const selected = draft.routeIds.flatMap((id) => byId.get(id) ?? []);
  const noMatch = isLoading ? 'Loading routes…' : 'No routes loaded yet. Wait a moment or tap Load routes above.';
  return (
    <>
      <IncludeClosed />
      <ManySelect
        label="Open matching-truck routes, newest first."
        placeholder="Search matching truck, e.g. 521…"
        query={routeSearch}
        onQueryChange={(text) => list.write(expenseComposerSlice, { routeSearch: text })}
        options={rankExpenseMultiRouteOptions(all, {
          query: routeSearch,
          includeClosed: includeClosedRoutes,
          selectedIds: new Set(draft.routeIds),
        })}
        selected={selected}
        onToggle={({ id }) => form.updateDraft(buildSelectedRoutesChange(draft, String(id)))}
        hint="Tap a route below to add or remove from selection."
        emptyText={routeSearch ? 'No routes match your search.' : noMatch}
      />
      <FieldError message={errors.route_id} />
      <Allocation selected={selected} />
    </>
  );
}

function Allocation({ selected }: { readonly selected: readonly RoutePickOption[] }) {
  const styles = useStyles(buildPaymentStyles);
  const { draft } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const currency = draft.expense_currency.toUpperCase();
  const amount = parseExpenseWholeAmount(draft.amount);
  const { shares, totalPosted, note } = allocateExpenseAcrossRoutes({
    amount,
    routeCount: selected.length,
    currency,
  });
  if (selected.length === 0) return <Text style={styles.hint}>{note}</Text>;
  const title = `Amount summary (${selected.length} ${selected.length === 1 ? 'route' : 'routes'})`;
  return (
    <View role="group" aria-label={title} style={styles.innerBox}>
      <Text style={styles.section}>{title}</Text>
      <Text style={styles.hint}>{note}</Text>
      {shares.map((share, at) => (
        <Text key={selected[at]?.id} style={styles.text}>
          {`${selected[at]?.label}: ${formatMoneyWhole(share, currency)}`}
        </Text>
      ))}
      <Text style={styles.strong}>
        {totalPosted === null
          ? 'Enter amount to see the split.'
          : `Allocated total: ${formatMoneyWhole(totalPosted, currency)}`}
      </Text>
    </View>
  );
}

const layout = StyleSheet.create({ checkbox: { minHeight: 44, justifyContent: 'center', alignSelf: 'flex-start' } });
