import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { hasLoadedAllRoutes } from '@/finance/expenses/route/expenseRoutes';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { buildExpenseTruckPickOptions } from '@/records/routes/routePickOptions';
import { readRouteFromToCorridor } from '@/records/tracking/trackingFacts';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import {
  addExpenseBatchLine,
  areRoutesAndTripsLoaded,
  changeExpenseBatchLine,
  removeExpenseBatchLine,
  selectBatchLineTruck,
} from './batchViewModel';
import {
  type RoutesAndTrips,
  readBatchLineTruck,
  resolveRouteForBatchExpenseLine,
  type SupplierExpenseBatchLine,
} from './expenseBatchLines';
import { getSupplierExpenseForm } from './supplierComposer';
import { useRoutesAndTrips } from './useSupplierExpenseForm';

interface BatchLinesProps {
  readonly supplier: Row;
}

/** The lines of a bill for several trucks, each with its date. */
export function BatchLines({ supplier }: BatchLinesProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const lines = useListState((open) => getSupplierExpenseForm(open, supplier).state.draft.lines);
  const disabled = useListState(isSending);
  return (
    <>
      <View style={styles.lines}>
        {lines.map((line, at) => (
          <BatchLine key={line.lineId} supplier={supplier} line={line} number={at + 1} isOnly={lines.length === 1} />
        ))}
      </View>
      <ActionButton
        label="+ Add truck line"
        tone="plain"
        disabled={disabled}
        onPress={() => addExpenseBatchLine(list, supplier)}
        style={styles.add}
      />
    </>
  );
}

interface BatchLineProps extends BatchLinesProps {
  readonly line: SupplierExpenseBatchLine;
  readonly number: number;
  readonly isOnly: boolean;
}

/** A line with a truck is folded, until the user presses "Change" or the line couldn't be posted. */
function BatchLine({ supplier, line, number, isOnly }: BatchLineProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const [isChanging, setIsChanging] = useState(line.truck_filter_id === '');
  const ways = useRoutesAndTrips();
  const isKnown = useListState(areRoutesAndTripsLoaded);
  const disabled = useListState(isSending);
  const { isWide } = useLayoutBreakpoint();
  // Keep the fields open after the first change, although that change clears `problem`.
  if (line.problem && !isChanging) setIsChanging(true);
  const truck = isChanging ? '' : ` · ${line.truck_query}`;
  return (
    <View role="group" aria-label={`Line ${number}`} style={[styles.line, line.problem !== '' && styles.refused]}>
      <View style={styles.head}>
        <Text style={styles.title}>
          {keepFactsTogether(`Line ${number}${truck}${routeOfLine(line, ways, isKnown)}`)}
        </Text>
        {!isChanging && (
          <SmallButton
            label="Change"
            aria-label={`Change line ${number}`}
            disabled={disabled}
            onPress={() => setIsChanging(true)}
          />
        )}
        {!isOnly && (isChanging || isWide) && (
          <SmallButton
            label="Remove line"
            destroys
            aria-label={`Remove line ${number}`}
            disabled={disabled}
            onPress={() => removeExpenseBatchLine(list, supplier, line.lineId)}
          />
        )}
      </View>
      {isChanging && <LineFields supplier={supplier} line={line} />}
      <FieldError message={line.problem} />
    </View>
  );
}

function LineFields({ supplier, line }: Pick<BatchLineProps, 'supplier' | 'line'>) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { routes } = useRoutesAndTrips();
  const isWhole = useListState(hasLoadedAllRoutes);
  const [pickedId, setPickedId] = useState(line.truck_filter_id);
  const change = (part: Partial<SupplierExpenseBatchLine>) => changeExpenseBatchLine(list, supplier, line.lineId, part);
  const pick = (truck: ListChoice) => {
    // If the user only chooses the same truck again, keep the date that they entered.
    if (truck.id === pickedId) return change({ truck_filter_id: truck.id, truck_query: truck.label });
    setPickedId(truck.id);
    selectBatchLineTruck(list, supplier, line.lineId, truck);
  };
  return (
    <View style={styles.fields}>
      <View style={styles.field}>
        <TypeaheadSelect
          {...FORM_TYPEAHEAD_PROPS}
          {...choicePickerProps(readBatchLineTruck(line), ({ id, label }) =>
            change({ truck_filter_id: id, truck_query: label }),
          )}
          onSelect={({ id, label }) => pick({ id: String(id), label })}
          label="Truck"
          placeholder="Chagua lori…"
          options={buildExpenseTruckPickOptions(routes)}
          takesNamed={isWhole}
          maxVisible={30}
          showInitialOnFocus
        />
      </View>
      <View style={styles.field}>
        <DatePickField
          label="Expense date (auto = route start)"
          value={line.expense_date}
          onChange={(expense_date) => change({ expense_date })}
        />
      </View>
    </View>
  );
}

function routeOfLine(line: SupplierExpenseBatchLine, ways: RoutesAndTrips, isKnown: boolean): string {
  if (!line.truck_filter_id || !line.expense_date) return '';
  const found = resolveRouteForBatchExpenseLine(line, ways);
  if (!found) return isKnown ? ' · No route for this date' : '';
  return ` · Route: ${readRouteFromToCorridor(found.route) || 'matched'} · ${line.expense_date}`;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    lines: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    line: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 380,
      gap: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingBottom: PREMIUM_SPACE.xs,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
    },
    refused: { borderColor: palette.danger },
    head: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.xs },
    title: { flex: 1, fontSize: PREMIUM_TYPE.meta, lineHeight: 18, fontWeight: '600', color: palette.ink },
    fields: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm, paddingBottom: PREMIUM_SPACE.xs },
    field: { flexGrow: 1, flexShrink: 1, flexBasis: 160 },
    add: { alignSelf: 'flex-start' },
  });
