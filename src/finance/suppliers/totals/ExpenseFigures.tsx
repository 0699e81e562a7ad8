import { StyleSheet, Text } from 'react-native';

import { formatMoney } from '@/core/money/moneyText';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { copyToClipboard } from '@/platform/clipboard';
import type { ExpenseTotals } from '@/records/expenses/expenseAmounts';
import { supplierDepositGapHint, supplierDepositGapLead } from '@/records/suppliers/depositGap';
import { type FigureCardData, FigureCards } from '@/ui/figures/FigureCards';

/** Pressing the card copies the plain digits. */
export function buildMoneyFigure(label: string, amount: number | null): FigureCardData {
  return { label, text: amount === null ? '—' : formatMoney(amount), copies: amount };
}

interface ExpenseFiguresProps {
  readonly totals: ExpenseTotals;
  /** What must still be deposited to pay the unpaid bills. Null if unknown. */
  readonly gap: number | null;
  /** Money deposited with suppliers who need less. It can't pay other suppliers' bills. */
  readonly tooMuch?: number;
}

export function ExpenseFigures({ totals, gap, tooMuch = 0 }: ExpenseFiguresProps) {
  const styles = useStyles(buildStyles);
  return (
    <>
      <FigureCards
        figures={[
          buildMoneyFigure('Total expenses', totals.total),
          buildMoneyFigure('Paid', totals.paid),
          buildMoneyFigure('Unpaid (balance)', totals.unpaid),
          buildMoneyFigure('To be deposited', gap),
        ]}
      />
      {gap !== null && (
        <Text style={styles.text}>
          {`${supplierDepositGapLead(gap)} `}
          <CopiedAmount amount={gap} />
          {` ${supplierDepositGapHint(gap)}`}
          {tooMuch > 0 && (
            <>
              {'. Other suppliers have '}
              <CopiedAmount amount={tooMuch} />
              {' more than their unpaid expenses.'}
            </>
          )}
        </Text>
      )}
    </>
  );
}

function CopiedAmount({ amount }: { readonly amount: number }) {
  const styles = useStyles(buildStyles);
  return (
    <Text role="button" style={styles.amount} onPress={() => void copyToClipboard(String(amount))}>
      {formatMoney(amount)}
    </Text>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    amount: { fontWeight: '700', color: accentTextColour(palette) },
  });
