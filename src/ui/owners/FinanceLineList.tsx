import { StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { formatWithCents } from '@/core/money/moneyText';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { OwnerFinanceKind, OwnerFinanceLine } from '@/records/owners/financeLines';
import { DataTable, type TableColumn } from '@/ui/lists/DataTable';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface FinanceLineListProps {
  readonly kind: OwnerFinanceKind;
  readonly lines: readonly OwnerFinanceLine[];
}

const COLUMNS: readonly TableColumn<OwnerFinanceLine>[] = [
  { label: 'Date', width: 88, textOf: ({ date }) => date },
  { label: 'Description', width: 160, textOf: ({ description }) => description },
  { label: 'Category', width: 110, textOf: ({ category }) => category },
  { label: 'Truck', width: 92, textOf: ({ truck }) => truck },
  { label: 'Amount', width: 100, isAmount: true, textOf: ({ amount }) => formatWithCents(amount) },
  { label: 'Trip / route', width: 120, textOf: ({ tripRoute }) => tripRoute },
  { label: 'Payment status', width: 92, textOf: ({ paymentStatus }) => paymentStatus },
  { label: 'Reference', width: 92, textOf: ({ reference }) => reference },
];
const ALLOCATION: readonly TableColumn<OwnerFinanceLine>[] = [
  { label: 'Allocation month', width: 92, textOf: ({ allocationMonth }) => allocationMonth },
  { label: 'Method', width: 100, textOf: ({ method }) => method },
  { label: 'Truck share', width: 100, isAmount: true, textOf: ({ truckShare }) => formatWithCents(truckShare ?? 0) },
];

/** A table on wide screens, cards on phones. */
export function FinanceLineList({ kind, lines }: FinanceLineListProps) {
  const { isWide } = useLayoutBreakpoint();
  const isAllocated = kind === 'indirect_cost';
  if (!isWide) {
    return <ShownInParts items={lines} renderItem={(line) => <LineCard key={line.id} {...{ line, isAllocated }} />} />;
  }
  return (
    <DataTable
      label="Finance lines"
      columns={isAllocated ? [...COLUMNS, ...ALLOCATION] : COLUMNS}
      rows={lines}
      keyOf={({ id }) => id}
    />
  );
}

interface LineCardProps {
  readonly line: OwnerFinanceLine;
  readonly isAllocated: boolean;
}

function LineCard({ line, isAllocated }: LineCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { category, truck, tripRoute, paymentStatus, reference, allocationMonth, method, truckShare } = line;
  const facts = [
    joinFilled([tripRoute && `Trip / route: ${tripRoute}`, paymentStatus && `Payment: ${paymentStatus}`], ' · '),
    reference && `Reference: ${reference}`,
    isAllocated &&
      `Allocation month: ${allocationMonth || '—'} · Method: ${method || '—'} · Truck share: ${formatWithCents(truckShare ?? 0)}`,
  ];
  return (
    <View style={styles.card}>
      <View style={layout.head}>
        <Text style={[styles.strong, layout.words]}>{joinFilled([line.date || '—', line.description], ' · ')}</Text>
        <Text style={styles.strong}>{formatWithCents(line.amount)}</Text>
      </View>
      <Text style={styles.text}>{joinFilled([category, truck], ' · ')}</Text>
      <Text style={styles.hint}>{joinFilled(facts, '\n')}</Text>
    </View>
  );
}

const layout = StyleSheet.create({
  head: { flexDirection: 'row', justifyContent: 'space-between', gap: PREMIUM_SPACE.sm },
  words: { flexShrink: 1 },
});
