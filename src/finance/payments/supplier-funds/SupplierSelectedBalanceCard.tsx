import { StyleSheet, Text, View } from 'react-native';

import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { formatShortDateTime } from '@/core/time/businessTime';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';

import { buildPaymentStyles } from '../paymentStyles';
import type { SupplierSelectedBalance } from './supplierSelectedBalance';

const SIDE_WORDS = { supplier: 'Supplier', from: 'From', to: 'To' } as const;

interface SupplierSelectedBalanceCardProps {
  readonly balance: SupplierSelectedBalance | null;
  /** "from" and "to" are the two sides of a transfer. Outside a transfer, use "supplier". */
  readonly side?: keyof typeof SIDE_WORDS;
  onRefresh?(): void;
  readonly testID?: string;
}

/** The funds of the supplier chosen in a form. Hidden if none is chosen. */
export function SupplierSelectedBalanceCard({
  balance,
  side = 'supplier',
  onRefresh,
  testID,
}: SupplierSelectedBalanceCardProps) {
  const styles = useStyles(buildPaymentStyles);
  const card = useStyles(buildCardStyles);
  if (!balance?.supplierId.trim()) return null;

  const { status, error } = balance;
  const isLoading = status === 'loading';
  const name = balance.name.trim() || 'Selected supplier';
  // If a refresh fails, the old figures stay, with the time at which they were loaded.
  const hasBooks = status === 'ready' || isLoading || (status === 'error' && balance.fetchedAtMs !== null);
  return (
    <View
      role="group"
      aria-label={`${SIDE_WORDS[side]} supplier balance`}
      testID={testID}
      style={[styles.innerBox, card.card]}
    >
      <View style={styles.head}>
        <Text numberOfLines={2} style={[styles.strong, styles.headText]}>
          {`${SIDE_WORDS[side]}: ${name}`}
        </Text>
        {onRefresh && status !== 'error' && (
          <ActionButton
            tone="quiet"
            label="Refresh"
            accessibilityLabel={`Refresh ${name} balance`}
            busy={isLoading}
            onPress={onRefresh}
          />
        )}
      </View>
      {isLoading && (
        <View style={styles.row}>
          <Spinner aria-hidden />
          <Text style={styles.hint}>Loading balance…</Text>
        </View>
      )}
      {status === 'error' && <FieldError message={error || 'Could not load balance.'} />}
      {status === 'error' && onRefresh && <ActionButton tone="plain" label="Retry" onPress={onRefresh} />}
      {status === 'unavailable' && <Text style={styles.warning}>{error || 'Balance not available.'}</Text>}
      {hasBooks && <Books balance={balance} />}
      <Text style={styles.hint}>{`Balance as of ${asOf(balance.fetchedAtMs)}`}</Text>
      {side === 'to' && (
        <Text style={styles.hint}>
          Receiving account: supplier available balance (TZS book unless conversion is selected)
        </Text>
      )}
    </View>
  );
}

function Books({ balance }: { readonly balance: SupplierSelectedBalance }) {
  const styles = useStyles(buildPaymentStyles);
  const { tzs, usd, status } = balance;
  const figure = (amount: number | null, currency: string) => {
    if (status === 'loading') return 'Loading…';
    return amount === null ? 'Not available' : formatMoney(amount, currency);
  };
  return (
    <View style={columns.sections}>
      <View style={columns.section}>
        <Text style={styles.section}>Spendable available (by currency)</Text>
        <Text style={styles.text}>{`TZS available: ${figure(tzs.available, 'TZS')}`}</Text>
        <Text style={styles.text}>{`USD available: ${figure(usd.available, 'USD')}`}</Text>
      </View>
      <View style={columns.section}>
        <Text style={styles.section}>Total deposited to date</Text>
        <Text style={styles.hint}>Lifetime of deposits over time — not the amount you can spend now.</Text>
        <Text style={styles.text}>{`TZS total deposited to date: ${figure(tzs.deposited, 'TZS')}`}</Text>
        <Text style={styles.text}>{`USD total deposited to date: ${figure(usd.deposited, 'USD')}`}</Text>
      </View>
      <View style={columns.section}>
        <Text style={styles.section}>Outstanding unpaid debt</Text>
        <Text style={styles.text}>{`Unpaid expenses: ${unpaidDebt(balance)}`}</Text>
      </View>
    </View>
  );
}

function unpaidDebt({ unpaidDebtStatus, unpaidDebtTzs }: SupplierSelectedBalance): string {
  if (unpaidDebtStatus === 'loading') return 'Loading…';
  if (unpaidDebtStatus === 'error') return 'Error';
  if (unpaidDebtStatus === 'unavailable' || unpaidDebtTzs === null) return 'Not available';
  return `${formatMoney(unpaidDebtTzs)} (separate from available funds)`;
}

function asOf(time: number | null): string {
  return time === null ? '—' : formatShortDateTime(time);
}

const columns = StyleSheet.create({
  sections: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg, rowGap: PREMIUM_SPACE.sm },
  section: { flexGrow: 1, flexBasis: 200 },
});

const buildCardStyles = (palette: PremiumPalette) =>
  StyleSheet.create({ card: { borderWidth: 1, borderColor: palette.line, backgroundColor: palette.card } });
