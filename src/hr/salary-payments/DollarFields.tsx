import { Text, View } from 'react-native';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { DollarPaymentDraft } from './fundingIssues';

interface DollarFieldsProps {
  readonly hint: string;
  readonly dollars: DollarPaymentDraft;
  onChange(dollars: DollarPaymentDraft): void;
}

/** Dollar amount and exchange rate, for paying salaries in shillings from a dollar account. */
export function DollarFields({ hint, dollars, onChange }: DollarFieldsProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={styles.section}>
      <Text style={styles.hint}>{hint}</Text>
      <View style={styles.fields}>
        <FormTextField
          label="USD source amount"
          number="amount"
          value={dollars.amount}
          onChangeText={(text) => onChange({ ...dollars, amount: formatDecimalAmountTyping(text) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Exchange rate (TZS per 1 USD)"
          number="quantity"
          value={dollars.rate}
          onChangeText={(text) => onChange({ ...dollars, rate: formatDecimalAmountTyping(text, -1) })}
          containerStyle={styles.small}
        />
      </View>
    </View>
  );
}
