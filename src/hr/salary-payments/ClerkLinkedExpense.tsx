import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { payrollMoney } from '@/records/payroll/payrollAmounts';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { LEAST_LETTERS } from './clerkDesk';
import type { ClerkView } from './clerkView';

/** For salaries whose money the books have as spent already. */
export function ClerkLinkedExpense({ view: { desk, state } }: { readonly view: ClerkView }) {
  const styles = useStyles(buildCardPageStyles);
  const { form, search, hits } = state;
  return (
    <ExpandableDetails label="Find an existing expense payment">
      <View style={styles.section}>
        <FormTextField label="Find an existing expense payment" value={search} onChangeText={desk.search} />
        <ReadFailure message={hits.message} onRetry={() => desk.search(search)} />
        {hits.value?.length === 0 && search.trim().length >= LEAST_LETTERS && (
          <Text style={styles.hint}>No expense payment has these words.</Text>
        )}
        <View style={styles.row}>
          {hits.value?.map(({ id, name, amount, date }) => (
            <ChoiceChip
              key={id}
              label={joinFilled([name, payrollMoney(amount), date], ' · ')}
              selected={id === form.linkedId}
              onPress={() => desk.change({ linkedId: id })}
            />
          ))}
        </View>
        <FormTextField
          label="Existing expense payment id (optional)"
          value={form.linkedId}
          onChangeText={(linkedId) => desk.change({ linkedId })}
        />
        <Text style={styles.hint}>
          Leave this blank to record a new expense payment once. If this payment already exists, linking it does not
          reduce the source again.
        </Text>
      </View>
    </ExpandableDetails>
  );
}
