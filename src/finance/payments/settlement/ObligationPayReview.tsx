import { Text, View } from 'react-native';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole, formatShillingsOrDash } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import type { FundingSource } from '@/records/funding/fundingSources';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { useCloseIfAllowed } from '@/ui/dialogs/useBeforeClose';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { OpenSubmissions } from '@/ui/submissions/OpenSubmissions';

import { buildPaymentStyles } from '../paymentStyles';
import { SettlementSource } from './SettlementSource';
import { type ObligationPayProps, useObligationPay } from './useObligationPay';

interface ObligationPayReviewProps extends ObligationPayProps {
  readonly cashAccounts: readonly FundingSource[];
  readonly bankAccounts: readonly FundingSource[];
}

/** Pays what the company owes one creditor, in a single payment. */
export function ObligationPayReview(props: ObligationPayReviewProps) {
  const { token, lines, creditorName, supplierAvailable, cashAccounts, bankAccounts } = props;
  const styles = useStyles(buildPaymentStyles);
  const pay = useObligationPay(props);
  const close = useCloseIfAllowed(pay.close);
  const { form, principal, preview, error, busy, isComplete, change } = pay;
  if (pay.open.length > 0 && !busy) {
    return (
      <View role="group" aria-label={`Pay ${creditorName}`} style={styles.box}>
        <OpenSubmissions token={token} open={pay.open} onSettled={pay.settled} />
        <SheetFooter>
          <ActionButton tone="plain" label="Close" onPress={close} />
        </SheetFooter>
      </View>
    );
  }
  return (
    <View role="group" aria-label={`Pay ${creditorName}`} style={styles.box}>
      <Text role="heading" style={styles.title}>{`Pay ${creditorName}`}</Text>
      <Text style={styles.hint}>{`Pay to ${creditorName}`}</Text>
      {lines.map(({ id, label, outstanding }) => (
        <AmountFieldWithCalculator
          key={id}
          label={`${label} · outstanding ${formatMoneyWhole(outstanding)}`}
          placeholder="Amount this payment"
          value={form.amounts[id] ?? ''}
          onChangeText={(text) => change({ amounts: { ...form.amounts, [id]: formatWholeAmountTyping(text) } })}
        />
      ))}
      <Text style={styles.strong}>{`Principal this payment ${formatShillingsOrDash(principal)}`}</Text>
      <SettlementSource
        token={token}
        form={form}
        change={change}
        principal={principal}
        supplierAvailable={supplierAvailable}
        accounts={[...cashAccounts, ...bankAccounts]}
      />
      <DatePickField
        proposesToday
        label="Payment date"
        value={form.paymentDate}
        onChange={(paymentDate) => change({ paymentDate })}
      />
      <ExpandableDetails label="Preview before confirm">
        <View style={styles.rows}>
          <ActionButton tone="plain" label="Refresh preview" busy={busy} onPress={pay.runPreview} />
          {preview && (
            <Text accessibilityLiveRegion="polite" style={styles.text}>
              {preview.text}
            </Text>
          )}
        </View>
      </ExpandableDetails>
      <FieldError message={error} />
      <SheetFooter>
        <ActionButton label="Confirm payment" busy={busy} disabled={!isComplete} onPress={pay.confirm} />
        <ActionButton tone="plain" label="Close" onPress={close} />
        {!isComplete && <Text style={styles.hint}>Choose Pay from, Pay to and a quoted amount before confirming.</Text>}
      </SheetFooter>
    </View>
  );
}
