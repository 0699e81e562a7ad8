/*
 * Shows the amount and monthly deduction inputs of a new loan, fully controlled by its caller.
 * Each edit sends a complete LoanTerms object through onChange, and the account decides whether
 * the deduction is optional.
 */
import { View } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { type EmployeeLoanAccount, needsMonthlyDeduction } from './loanAccount';
import type { LoanTerms } from './loanTerms';

interface NewLoanFieldsProps {
  readonly terms: LoanTerms;
  /**
   * Passed with its loading status, because an account that is unknown and one without a deduction
   * lead to different fields.
   */
  readonly account: Loaded<EmployeeLoanAccount>;
  readonly principal: { readonly label: string; readonly placeholder?: string };
  readonly deduction: { readonly label: string; readonly placeholder?: string };
  onChange(terms: LoanTerms): void;
}

export function NewLoanFields({ terms, account, principal, deduction, onChange }: NewLoanFieldsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { changesDeduction, errors } = terms;
  // When true, there is no current deduction to keep, so the chip disappears and the amount is
  // asked for directly.
  const mustSay = needsMonthlyDeduction(account);
  // Any edit clears the errors of both fields, since they were found for the earlier input. The
  // caller's terms object is copied, not changed.
  const type = (typed: Partial<LoanTerms>) => onChange({ ...terms, ...typed, errors: {} });
  // While the account loads, the deduction input stays hidden even if the chip is selected.
  return (
    <>
      <FormTextField
        {...principal}
        number="whole"
        value={terms.principal}
        error={errors.principal}
        onChangeText={(text) => type({ principal: formatWholeAmountTyping(text) })}
      />
      {!mustSay && (
        <View style={styles.row}>
          <ChoiceChip
            label={changesDeduction ? 'Monthly deduction will change' : 'Keep the current monthly deduction'}
            selected={changesDeduction}
            onPress={() => type({ changesDeduction: !changesDeduction })}
          />
        </View>
      )}
      {(mustSay || changesDeduction) && account.status !== 'loading' && (
        <FormTextField
          {...deduction}
          number="whole"
          value={terms.deduction}
          error={errors.installment_amount}
          // A typed deduction counts, even if the account gets one of its own in the meantime.
          onChangeText={(text) => type({ deduction: formatWholeAmountTyping(text), changesDeduction: true })}
        />
      )}
    </>
  );
}
