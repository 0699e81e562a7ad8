import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { DraftText } from './DraftText';
import type { EmployeeForm } from './employeeForm';

const METHODS = [
  { id: '', label: 'Not set' },
  { id: 'bank', label: 'Bank' },
  { id: 'mobile_money', label: 'Mobile money' },
  { id: 'cash', label: 'Cash' },
] as const;

interface PayoutMethodFieldsProps {
  readonly form: EmployeeForm;
  readonly method: (typeof METHODS)[number]['id'];
}

/** Details typed for one method stay when the user chooses another, but only the chosen method is saved. */
export function PayoutMethodFields({ form, method }: PayoutMethodFieldsProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={styles.section}>
      <Text style={styles.hint}>
        This is how the employee prefers to receive salary. It is separate from the bank, cash, or supplier that funds
        the payment. Cash needs no account details.
      </Text>
      <CompactChoiceRow
        label="Payout method"
        value={method}
        options={METHODS}
        onChange={(payout_method) => form.type({ payout_method })}
      />
      {method === 'bank' && (
        <View style={styles.fields}>
          <DraftText form={form} field="bank_name" label="Bank name *" placeholder="CRDB" />
          <DraftText
            form={form}
            field="bank_account_holder"
            label="Account holder *"
            placeholder="Name on the account"
          />
          <DraftText form={form} field="bank_account" label="Account number *" placeholder="Account number" />
        </View>
      )}
      {method === 'mobile_money' && (
        <View style={styles.fields}>
          <DraftText
            form={form}
            field="mobile_provider"
            label="Provider *"
            placeholder="M-Pesa, Tigo Pesa, Airtel Money"
          />
          <DraftText
            form={form}
            field="mobile_recipient_name"
            label="Registered recipient name *"
            placeholder="Name registered on the wallet"
          />
          <DraftText
            form={form}
            field="mobile_phone"
            label="Mobile money phone *"
            placeholder="07…"
            keyboardType="phone-pad"
          />
        </View>
      )}
    </View>
  );
}
