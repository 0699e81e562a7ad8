import { FormAmount } from '@/resource-list/forms/FormAmount';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FieldError } from '@/ui/inputs/FieldError';

import { normalizeBankCode } from './bankAccountForm';
import { bankAccountForms } from './bankAccounts';

const CURRENCIES = [
  { id: 'TZS', label: 'TZS' },
  { id: 'USD', label: 'USD' },
];
const CODE = { autoCapitalize: 'characters', autoCorrect: false } as const;

export function BankAccountFields({ rowId }: { readonly rowId: string }) {
  const { draft, errors, form } = useRecordForm(bankAccountForms, rowId);
  const isNew = rowId === NEW_RECORD_ID;
  const field = { forms: bankAccountForms, rowId };
  return (
    <>
      <FieldRow>
        <FormText {...field} field="bank_name" placeholder="Bank Name" />
        <FormText {...field} field="branch_name" placeholder="Branch Name" />
      </FieldRow>
      <FieldRow>
        <FormText {...field} field="account_name" placeholder="Account Name" />
        <FormText {...field} field="account_number" placeholder="Account Number" />
      </FieldRow>
      <FieldRow>
        <FormText {...field} {...CODE} field="branch_code" placeholder="Branch code (optional)" />
        <FormText
          {...field}
          {...CODE}
          field="swift_bic"
          placeholder="SWIFT/BIC code (optional)"
          asTyped={(text) => normalizeBankCode(text).slice(0, 11)}
        />
        <FormText
          {...field}
          {...CODE}
          field="iban"
          placeholder="IBAN (optional)"
          asTyped={(text) => text.toUpperCase()}
        />
      </FieldRow>
      <FormHelp
        text={
          isNew
            ? 'SWIFT/BIC: 8 or 11 characters. Leave blank if the bank did not give you a SWIFT code. IBAN: Not required for a Tanzanian account number.'
            : 'Optional for local accounts. 8 or 11 characters when provided.'
        }
      />
      <CompactChoiceRow
        label={isNew ? 'Currency *' : 'Currency (TZS/USD)'}
        value={draft.currency.trim().toUpperCase()}
        options={CURRENCIES}
        onChange={(currency) => form.updateDraft({ currency })}
      />
      <FieldError message={errors.currency} />
      {isNew ? (
        <FormAmount {...field} field="initial_balance" placeholder="Initial Balance (optional)" />
      ) : (
        <FormHelp
          text={`Opening balance stays ${draft.initial_balance || 'unchanged'}. Saving SWIFT/BIC does not clear other fields.`}
        />
      )}
    </>
  );
}
