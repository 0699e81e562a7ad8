import { fieldText } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { joinFilled } from '@/core/json/recordFields';
import { readCustomerName } from '@/reports/customers/customerSheets';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS, type TypeaheadOption } from '@/ui/typeahead/types';

import { buildCustomerDraft, readCustomerId } from './customerForm';
import { customerForms } from './customers';

const TYPES = [
  { id: 'individual', label: 'Personal / Individual' },
  { id: 'company', label: 'Company' },
];

export function CustomerFields({ rowId }: Pick<RowViewProps, 'rowId'>) {
  const { draft, form } = useRecordForm(customerForms, rowId);
  const isNew = rowId === NEW_RECORD_ID;
  const field = { forms: customerForms, rowId };
  return (
    <>
      <CustomerName rowId={rowId} />
      <FieldRow>
        <FormText {...field} field="phone_number" placeholder="Phone Number" keyboardType="phone-pad" />
        <FormText
          {...field}
          field="email"
          placeholder="Email"
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
        />
      </FieldRow>
      <FormText {...field} field="location" label="Location / Address" />
      <CompactChoiceRow
        label="Customer type"
        value={draft.customer_type}
        options={TYPES}
        onChange={(customer_type) => form.updateDraft({ customer_type })}
      />
      {isNew && <FormHelp text="Company requires contact person name and phone." />}
      <FieldRow>
        <FormText
          {...field}
          field="contact_person_name"
          placeholder={isNew ? 'Contact person name (company)' : 'Contact person name'}
        />
        <FormText
          {...field}
          field="contact_person_phone"
          placeholder={isNew ? 'Contact person phone (company)' : 'Contact person phone'}
          keyboardType="phone-pad"
        />
      </FieldRow>
      <FieldRow>
        <FormText {...field} field="tin" placeholder={isNew ? 'TIN number (optional)' : 'TIN number'} />
        <FormText {...field} field="vrn" placeholder={isNew ? 'VRN number (optional)' : 'VRN number'} />
      </FieldRow>
    </>
  );
}

/** Suggests existing customers while the user types, so that nobody is added twice under two spellings. */
function CustomerName({ rowId }: Pick<RowViewProps, 'rowId'>) {
  const { draft, errors, form } = useRecordForm(customerForms, rowId);
  const customers = useListState((open) => open.rows('loaded'));
  const isNew = rowId === NEW_RECORD_ID;
  const choose = ({ id, label }: TypeaheadOption) => {
    const customer = isNew && customers.find((row) => readCustomerId(row) === id);
    form.updateDraft(customer ? buildCustomerDraft(customer) : { customer_name: label });
  };
  return (
    <TypeaheadSelect
      {...FORM_TYPEAHEAD_PROPS}
      value={draft.customer_name}
      options={nameOptions(customers)}
      onChangeText={(customer_name) => form.updateDraft({ customer_name })}
      onSelect={choose}
      maxVisible={25}
      takesNew
      placeholder={isNew ? 'Customer name' : 'Customer name — search…'}
      hint={
        isNew
          ? 'Andika jina jipya, au chagua lililopo. / Type a new name, or choose one from the list.'
          : 'Chagua jina kutoka kwenye orodha.'
      }
      error={errors.customer_name}
    />
  );
}

const nameOptions = memoizeByObject((customers: readonly Row[]): readonly TypeaheadOption[] =>
  customers.flatMap((customer) => {
    const [id, label] = [readCustomerId(customer), readCustomerName(customer)];
    const subtitle = joinFilled([fieldText(customer.phone_number), fieldText(customer.email)], ' · ');
    return id && label ? [{ id, label, subtitle }] : [];
  }),
);
