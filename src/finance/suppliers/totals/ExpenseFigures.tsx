import { StyleSheet, Text } from 'react-native';

import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { accentText } from '@/core/theme/accentText';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { copyText } from '@/platform/clipboard';
import type { ExpenseTotals } from '@/records/expenses/expenseAmounts';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { supplierDepositGap, supplierDepositGapHint, supplierDepositGapLead } from '@/records/suppliers/depositGap';
import type { Row } from '@/resource-list/contract/row';
import { type Figure, FigureCards } from '@/ui/figures/FigureCards';

const AVAILABLE = fieldList('available_amount', 'available_balance');

/** Null where the server doesn't say: unknown funds are not zero. */
export function availableFunds(supplier: Row): number | null {
  const text = firstFilledText(supplier, AVAILABLE);
  return text === '' ? null : parseMoneyDigitsOnly(text);
}

/** A press copies its plain digits. */
export function moneyFigure(label: string, amount: number | null): Figure {
  return { label, text: amount === null ? '—' : formatMoney(amount), copies: amount };
}

interface ExpenseFiguresProps {
  readonly totals: ExpenseTotals;
  /** What has been deposited to pay them. */
  readonly available: number | null;
}

/** What was billed and paid, and what must still be deposited for the rest. */
export function ExpenseFigures({ totals, available }: ExpenseFiguresProps) {
  const styles = useStyles(buildStyles);
  const gap = supplierDepositGap(totals.unpaid, available);
  return (
    <>
      <FigureCards
        figures={[
          moneyFigure('Total expenses', totals.total),
          moneyFigure('Paid', totals.paid),
          moneyFigure('Unpaid (balance)', totals.unpaid),
          moneyFigure('To be deposited', gap),
        ]}
      />
      {gap !== null && (
        <Text style={styles.text}>
          {`${supplierDepositGapLead(gap)} `}
          <Text role="button" style={styles.amount} onPress={() => void copyText(String(gap))}>
            {formatMoney(gap)}
          </Text>
          {` ${supplierDepositGapHint(gap)}`}
        </Text>
      )}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    amount: { fontWeight: '700', color: accentText(palette) },
  });
