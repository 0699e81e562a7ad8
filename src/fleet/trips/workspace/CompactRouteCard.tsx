import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { SmallButton } from '@/resource-list/frame/CardButton';

import { createPremiumStyles } from '../screen/tripsStyles';
import { readCompactRoute } from './compactRoute';
import { formatScopedMoney, routeExpenseTotal } from './scopedMoney';

interface CompactRouteCardProps {
  readonly route: JsonRecord;
  formatMoney(amount: number): string;
  readonly canAddExpense: boolean;
  readonly canAddInvoice: boolean;
  readonly expenseDisabledReason?: string;
  readonly invoiceDisabledReason?: string;
  /** Without this, the card has no button for expenses. `onAddInvoice` works in the same way. */
  readonly onAddExpense?: () => void;
  readonly onAddInvoice?: () => void;
  readonly onViewInvoice?: () => void;
  readonly onOpen?: () => void;
}

const SERVICE_HINT = 'Service route does not need invoice. Reopen is not required.';

export function CompactRouteCard({ route, formatMoney, onOpen, ...props }: CompactRouteCardProps) {
  const styles = useStyles(createPremiumStyles);
  const { typeLabel, title, status, invoiceCount, takesInvoices } = readCompactRoute(route);
  const { onAddExpense, onAddInvoice, onViewInvoice } = props;
  const hints = [
    onAddExpense && !props.canAddExpense && props.expenseDisabledReason,
    onAddInvoice && invoiceCount === 0 && !takesInvoices && (props.invoiceDisabledReason ?? SERVICE_HINT),
    onAddInvoice && invoiceCount === 0 && takesInvoices && !props.canAddInvoice && props.invoiceDisabledReason,
  ].filter((hint) => typeof hint === 'string');
  return (
    <View style={layout.card}>
      <Pressable
        role={onOpen && 'button'}
        tabIndex={onOpen ? 0 : -1}
        onPress={onOpen}
        style={({ pressed }) => [layout.header, pressed && onOpen && layout.pressed]}
      >
        <View style={layout.title}>
          <View style={[styles.pill, styles.otherPill]}>
            <Text style={styles.pillText}>{typeLabel}</Text>
          </View>
          <Text style={[styles.title, layout.words]}>{title}</Text>
        </View>
        <View style={styles.facts}>
          <Text style={styles.text}>{status}</Text>
          <Text style={[styles.text, styles.figure]}>
            {`Route expenses: ${formatScopedMoney(routeExpenseTotal(route), formatMoney)}`}
          </Text>
        </View>
      </Pressable>
      <View style={styles.buttons}>
        {onAddExpense && (
          <SmallButton
            label="+ Expense"
            aria-label="Add expense"
            disabled={!props.canAddExpense}
            onPress={onAddExpense}
          />
        )}
        {invoiceCount > 0 && onViewInvoice && <SmallButton label="View invoice" onPress={onViewInvoice} />}
        {invoiceCount === 0 && onAddInvoice && (
          <SmallButton
            label="+ Invoice"
            aria-label={takesInvoices ? 'Create invoice' : 'Invoice not required on service routes'}
            disabled={!takesInvoices || !props.canAddInvoice}
            onPress={onAddInvoice}
          />
        )}
      </View>
      {hints.map((hint) => (
        <Text key={hint} style={[styles.text, styles.warning]}>
          {hint}
        </Text>
      ))}
    </View>
  );
}

const layout = StyleSheet.create({
  card: { gap: 2 },
  header: { gap: 2 },
  pressed: { opacity: 0.7 },
  title: { flexDirection: 'row', alignItems: 'flex-start', columnGap: PREMIUM_SPACE.sm },
  words: { flexShrink: 1 },
});
