import { useDeferredValue, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useVisitState } from '@/core/navigation/newVisit';
import { useAutoReloadLifecycle } from '@/core/server-calls/useAutoLoad';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import {
  groupOrdersByRegistrationName,
  type RegistrationOrderGroup,
  readStockOrderId,
} from '@/records/orders/stockOrders';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { RowList } from '@/ui/lists/RowList';

import { LongDueFilters } from './LongDueFilters';
import { LongDueOrderCard } from './LongDueOrderCard';
import { type DueFilters, filterDueOrders, joinSupplierNames, NO_DUE_FILTERS, sumUnpaid } from './longDueOrders';
import { canPay, createLongDueViewModel } from './longDueViewModel';
import { payDueOrders } from './payDueOrders';

type DueRow =
  | { readonly type: 'group'; readonly group: RegistrationOrderGroup }
  | { readonly type: 'order'; readonly order: JsonRecord };

/** The unpaid orders of all suppliers, by registration name. */
export function LongDueOrdersScreen() {
  const { token } = useAuth();
  return <LongDueOrders key={token} token={token} />;
}

function LongDueOrders({ token }: { readonly token: string | null }) {
  const styles = useStyles(buildStyles);
  const [viewModel] = useState(() => createLongDueViewModel(token));
  const state = useStore(viewModel.store);
  const [filters, setFilters] = useVisitState(NO_DUE_FILTERS);
  const { orders, isLoading, isLoaded, selection, details, isPaying } = state;
  const { groups, shown } = dueGroups(orders, useDeferredValue(filters));
  const selected = shown.filter((order) => selection.has(readStockOrderId(order)));
  const rows = groups.flatMap((group): readonly DueRow[] => [
    { type: 'group', group },
    ...group.orders.map((order) => ({ type: 'order', order }) as const),
  ]);

  useEffect(() => void viewModel.load(), [viewModel]);
  useAutoReloadLifecycle(viewModel.followed);
  return (
    <View style={styles.screen}>
      <RowList
        items={rows}
        keyOf={(row, index) =>
          row.type === 'group' ? `name ${row.group.name}` : readStockOrderId(row.order) || String(index)
        }
        renderItem={(row) =>
          row.type === 'group' ? (
            <GroupHeading
              group={row.group}
              canPay={canPay(state)}
              onPay={() => void payDueOrders(viewModel, row.group.orders)}
            />
          ) : (
            <LongDueOrderCard
              order={row.order}
              isSelected={selection.has(readStockOrderId(row.order))}
              details={details.get(readStockOrderId(row.order))}
              onToggle={viewModel.toggle}
              onToggleDetails={viewModel.toggleDetails}
            />
          )
        }
        header={
          <LongDueFilters
            viewModel={viewModel}
            state={state}
            shown={shown}
            sections={groups.length}
            filters={filters}
            onFilter={(change) => setFilters((before) => ({ ...before, ...change }))}
          />
        }
        empty={
          isLoading ? (
            <Spinner size="large" style={styles.empty} />
          ) : isLoaded ? (
            <Text style={[styles.text, styles.empty]}>No unpaid orders match this filter.</Text>
          ) : undefined
        }
        refreshing={isLoading && orders.length > 0}
        onRefresh={() => void (isPaying || viewModel.load())}
        bottomSpace={PREMIUM_SPACE.xl}
      />
      <View style={styles.bar}>
        <Text style={styles.sum}>
          {`Selected to pay: ${formatMoneyWhole(sumUnpaid(selected))} (${selected.length})`}
        </Text>
        <ActionButton
          label={payLabel(isPaying, selected)}
          disabled={selected.length === 0 || !canPay(state)}
          onPress={() => void payDueOrders(viewModel, selected)}
        />
      </View>
    </View>
  );
}

function dueGroups(orders: readonly JsonRecord[], filters: DueFilters) {
  const groups = groupOrdersByRegistrationName(filterDueOrders(orders, filters));
  return { groups, shown: groups.flatMap((group) => group.orders) };
}

function payLabel(isPaying: boolean, selected: readonly JsonRecord[]): string {
  if (isPaying) return 'Paying…';
  const facts = selected.length > 0 ? ` (${selected.length}) · ${formatMoneyWhole(sumUnpaid(selected))}` : '';
  return `Pay selected orders${facts}`;
}

interface GroupHeadingProps {
  readonly group: RegistrationOrderGroup;
  readonly canPay: boolean;
  onPay(): void;
}

function GroupHeading({ group, canPay: mayPay, onPay }: GroupHeadingProps) {
  const styles = useStyles(buildStyles);
  const { name, orders, payableCount, unpaidTotal } = group;
  return (
    <View style={styles.group}>
      <View style={styles.groupFacts}>
        <Text role="heading" style={styles.name}>
          {name}
        </Text>
        <Text style={styles.text}>{`Supplier: ${joinSupplierNames(orders)}`}</Text>
        <Text style={styles.text}>{`${payableCount} unpaid · ${formatMoneyWhole(unpaidTotal)}`}</Text>
      </View>
      <ActionButton
        label={`Pay ${name} · ${formatMoneyWhole(unpaidTotal)}`}
        tone="plain"
        disabled={!mayPay || payableCount === 0}
        onPress={onPay}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    empty: { padding: PREMIUM_SPACE.xl, textAlign: 'center' },
    group: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingTop: PREMIUM_SPACE.lg,
      paddingBottom: PREMIUM_SPACE.sm,
    },
    groupFacts: { flexShrink: 1 },
    name: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    bar: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderTopWidth: 1,
      borderColor: palette.line,
      backgroundColor: palette.card,
    },
    sum: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
  });
