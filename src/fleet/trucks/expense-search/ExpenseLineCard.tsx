import { StyleSheet, Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { RouteExpenseReviewCard } from '@/fleet/trips/expenses/RouteExpenseReviewCard';
import { createPremiumStyles } from '@/fleet/trips/screen/tripsStyles';
import { formatDisplayDateOnly } from '@/records/documentDates';
import {
  readExpenseRowPayeeLabel,
  readExpenseRowPostedBy,
  readExpenseRowTypeName,
} from '@/records/expenses/expenseNames';
import { monthlyIndirectAmount, readMonthlyExpenseDate } from '@/records/expenses/monthly/monthlyExpenses';
import { isClosedDuzadezozStatus } from '@/records/routes/routeStatus';
import { SmallButton } from '@/resource-list/frame/CardButton';

import type { ExpenseExportFormat } from './expenseSearchFiles';
import { formatWholeTzs, readExpenseLineRoute, type TruckExpenseKind } from './truckExpenseLine';

export type ExportExpenseLine = (expense: JsonRecord, kind: TruckExpenseKind, format: ExpenseExportFormat) => void;

interface ExpenseLineCardProps {
  readonly expense: JsonRecord;
  readonly kind: TruckExpenseKind;
  readonly place: number;
  readonly isExporting: boolean;
  readonly onExport: ExportExpenseLine;
}

const ROUTE_STATUS = fieldList('route_status', 'trip_status');
const NAME = fieldList('expense_name', 'expenseName', 'name', 'description', 'narration');
const NARRATION = fieldList('narration', 'narrative', 'description');
const FORMATS: readonly (readonly [format: ExpenseExportFormat, label: string])[] = [
  ['xlsx', 'Excel'],
  ['pdf', 'PDF'],
  ['picture', 'Picture'],
];

export function ExpenseLineCard(props: ExpenseLineCardProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.place}>{props.kind === 'route' ? <RouteLine {...props} /> : <MonthLine {...props} />}</View>
  );
}

function RouteLine(props: ExpenseLineCardProps) {
  const styles = useStyles(buildStyles);
  const { expense, place } = props;
  const { from, to, trip } = readExpenseLineRoute(expense);
  const route = `Route: ${from || '—'} → ${to || '—'}${trip && ` · Trip ${trip}`}`;
  return (
    <RouteExpenseReviewCard
      expense={expense}
      index={place}
      closedRecord={isClosedDuzadezozStatus(firstFilledText(expense, ROUTE_STATUS))}
      allowView={false}
      footer={
        <View style={styles.footer}>
          <Text style={styles.text}>{(from || to || trip) && route}</Text>
          <ExportButtons {...props} />
        </View>
      }
    />
  );
}

function MonthLine(props: ExpenseLineCardProps) {
  const styles = useStyles(buildStyles);
  const card = useStyles(createPremiumStyles);
  const { expense, place } = props;
  const name = firstFilledText(expense, NAME) || `Indirect ${place + 1}`;
  const type = readExpenseRowTypeName(expense);
  const date = readMonthlyExpenseDate(expense);
  const narration = firstFilledText(expense, NARRATION);
  const facts = [
    type && `Type: ${type}`,
    readExpenseRowPayeeLabel(expense),
    `Date: ${date ? formatDisplayDateOnly(date) : 'Not recorded'}`,
    `Posted by: ${readExpenseRowPostedBy(expense) || 'Not recorded'}`,
    narration && `Narration: ${narration}`,
  ];
  return (
    <View role="group" aria-label={`Expense ${name}`} style={card.innerCard}>
      <Text style={card.title}>{`${name} · ${formatWholeTzs(monthlyIndirectAmount(expense))}`}</Text>
      <Text style={styles.text}>{joinFilled(facts, '\n')}</Text>
      <ExportButtons {...props} />
    </View>
  );
}

function ExportButtons({ expense, kind, isExporting, onExport }: ExpenseLineCardProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.buttons}>
      {FORMATS.map(([format, label]) => (
        <SmallButton
          key={format}
          label={isExporting ? '…' : label}
          aria-label={label}
          disabled={isExporting}
          onPress={() => onExport(expense, kind, format)}
        />
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    place: { paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
    footer: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    buttons: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
  });
