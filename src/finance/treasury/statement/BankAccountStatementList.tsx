import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { normalizeStatementCurrency } from '@/records/treasury/accountCurrency';
import { buildBankStatementDisplayRows } from '@/reports/bank/statementDisplayRows';
import { useListState } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { Spinner } from '@/ui/icons/Spinner';

import { BankStatementLine } from './BankStatementLine';

interface BankAccountStatementListProps {
  readonly accountId: string;
  readonly lines: readonly JsonRecord[];
  readonly currency: string;
  /** The server's totals for these lines, or null. */
  readonly summary: JsonRecord | null;
}

/** The transactions of an account, oldest first, with the balance after each. Users can edit and delete them here. */
export function BankAccountStatementList({ accountId, lines, currency, summary }: BankAccountStatementListProps) {
  const styles = useStyles(buildStyles);
  const { height } = useWindowDimensions();
  const { canMutate } = useListState((list) => list.getSetup().rights);
  const isWriting = useListState(isSending);
  const rows = buildBankStatementDisplayRows(lines, currency, amountOrZero(summary?.opening_balance));
  const total = (name: string) =>
    formatMoney(amountOrZero(summary?.[name]), normalizeStatementCurrency(summary?.currency ?? currency));
  const totals = summary && (
    <Text style={styles.totals}>
      {`Opening ${total('opening_balance')} · Receipts ${total('receipts')} · Payments ${total('payments')} · Closing ${total('closing_balance')}`}
    </Text>
  );
  if (rows.length === 0) {
    return (
      <>
        {totals}
        <Text style={styles.note}>Hakuna mstari wa ledger katika kipindi hiki.</Text>
      </>
    );
  }
  return (
    <>
      {totals}
      <View style={styles.legend}>
        <View style={[styles.dot, styles.credit]} />
        <Text style={styles.note}>IN — pesa imeingia</Text>
        <View style={[styles.dot, styles.debit]} />
        <Text style={styles.note}>OUT — pesa imetoka</Text>
      </View>
      <Text style={styles.columns}># · TAREHE · AINA · KIASI · SALIO</Text>
      <ScrollView
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        style={{ maxHeight: Math.min(560, Math.max(320, Math.round(height * 0.45))) }}
        contentContainerStyle={styles.lines}
      >
        {rows.map((line, index) => (
          <BankStatementLine
            key={line.key}
            accountId={accountId}
            currency={currency}
            line={line}
            position={index + 1}
          />
        ))}
        {isWriting && <Spinner aria-label="Saving…" />}
      </ScrollView>
      <Text style={styles.note}>{`${rows.length} transaction(s) · zamani → sasa (salio linakokotwa)`}</Text>
      {canMutate && rows.some(({ mutate }) => !mutate) && (
        <Text style={styles.note}>Mistari isiyo na vitufe: Angalia tu — fungua moduli husika kubadilisha.</Text>
      )}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    totals: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, fontWeight: '700', color: palette.ink },
    note: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.muted },
    legend: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    dot: { width: 10, height: 10, borderRadius: 5 },
    credit: { backgroundColor: palette.success },
    debit: { backgroundColor: palette.danger },
    columns: { fontSize: PREMIUM_TYPE.caption, fontWeight: '700', color: palette.muted },
    lines: { paddingVertical: PREMIUM_SPACE.xs },
  });
