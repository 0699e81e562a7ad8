import { fieldText } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { joinFilled } from '@/core/json/recordFields';
import { readSupplierId } from '@/records/suppliers/supplierNames';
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

import { buildSupplierDraft, readSupplierName } from './supplierForm';
import { isSupplierAdmin, supplierForms } from './supplierWrites';

const TYPES = [
  { id: 'individual', label: 'Individual' },
  { id: 'company', label: 'Company' },
] as const;
const BOOKS = [
  { id: 'tzs', label: 'TZS only' },
  { id: 'usd', label: 'USD only' },
  { id: 'both', label: 'TZS + USD' },
] as const;
const SWITCH = [
  { id: 'off', label: 'Off' },
  { id: 'on', label: 'On' },
] as const;

export function SupplierFields({ rowId }: Pick<RowViewProps, 'rowId'>) {
  const { draft, form } = useRecordForm(supplierForms, rowId);
  const isAdmin = useListState(isSupplierAdmin);
  const isNew = rowId === NEW_RECORD_ID;
  const field = { forms: supplierForms, rowId };
  return (
    <>
      <SupplierName rowId={rowId} />
      <FieldRow>
        <FormText
          {...field}
          field="phone_number"
          label="Simu / Phone *"
          placeholder="07… (tarakimu 10–13 / 10–13 digits)"
          keyboardType="phone-pad"
        />
        <FormText
          {...field}
          field="email"
          label="Barua pepe / Email (si lazima)"
          placeholder="jina@example.com"
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
        />
        <FormText
          {...field}
          field="location"
          label="Mahali / Location *"
          placeholder="Mji, mtaa, anwani… / City, area, address…"
        />
      </FieldRow>
      <FieldRow>
        <CompactChoiceRow
          label="Aina / Type"
          value={draft.supplier_type}
          options={TYPES}
          onChange={(supplier_type) => form.updateDraft({ supplier_type })}
        />
        <CompactChoiceRow
          label="Salio / Balance books *"
          value={draft.balance_books}
          options={BOOKS}
          onChange={(balance_books) => form.updateDraft({ balance_books })}
        />
        {isAdmin && (
          <CompactChoiceRow
            label="Allow negative balance for expense payments"
            value={draft.allow_negative_expense_payments ? 'on' : 'off'}
            options={SWITCH}
            onChange={(value) => form.updateDraft({ allow_negative_expense_payments: value === 'on' })}
          />
        )}
      </FieldRow>
      <FormHelp
        text={
          isNew
            ? 'Kampuni inahitaji jina na simu ya mhusika / Company needs contact name & phone. Chagua vitabu vya fedha vinavyokubaliwa. USD funding → TZS expense hutumia rate baadaye. / Choose which currency books this supplier may hold.'
            : 'Kampuni inahitaji mhusika / Company needs contact details.'
        }
      />
      {isAdmin && (
        <FormHelp
          text={
            isNew
              ? 'Admin only. Default Off. Expense PAY may leave this supplier negative — not bank/Selcom/BT. / Admin pekee. Chaguo-msingi Off.'
              : 'Admin only. Expense PAY may leave this supplier negative. Does not open bank/Selcom/BT overdraft. / Admin pekee. Malipo ya expense yanaweza kuacha salio negative.'
          }
        />
      )}
      <FieldRow>
        <FormText
          {...field}
          field="contact_person_name"
          label="Mhusika — jina / Contact name"
          placeholder="Jina kamili / Full name"
        />
        <FormText
          {...field}
          field="contact_person_phone"
          label="Mhusika — simu / Contact phone"
          placeholder="07… (kama juu / same as main phone)"
          keyboardType="phone-pad"
        />
      </FieldRow>
    </>
  );
}

/** Suggests existing suppliers, so that nobody adds one twice. */
function SupplierName({ rowId }: Pick<RowViewProps, 'rowId'>) {
  const { draft, errors, form } = useRecordForm(supplierForms, rowId);
  const suppliers = useListState((open) => open.rows('loaded'));
  const isNew = rowId === NEW_RECORD_ID;
  const choose = ({ id, label }: TypeaheadOption) => {
    const supplier = isNew && suppliers.find((row) => readSupplierId(row) === id);
    form.updateDraft(
      supplier ? { ...buildSupplierDraft(supplier), allow_negative_expense_payments: false } : { supplier_name: label },
    );
  };
  return (
    <TypeaheadSelect
      {...FORM_TYPEAHEAD_PROPS}
      label="Jina / Name *"
      value={draft.supplier_name}
      options={nameOptions(suppliers)}
      onChangeText={(supplier_name) => form.updateDraft({ supplier_name })}
      onSelect={choose}
      maxVisible={25}
      takesNew
      placeholder={isNew ? 'Jina la msambazaji / Supplier name' : 'Supplier name — search…'}
      hint={
        isNew
          ? 'Andika jina jipya, au chagua lililopo. / Type a new name, or choose one from the list.'
          : 'Chagua jina sahihi kutoka orodha (huhariri supplier huyu huyu).'
      }
      error={errors.supplier_name}
    />
  );
}

const nameOptions = memoizeByObject((suppliers: readonly Row[]): readonly TypeaheadOption[] =>
  suppliers.flatMap((supplier) => {
    const [id, label] = [readSupplierId(supplier), readSupplierName(supplier)];
    const subtitle = joinFilled([fieldText(supplier.phone_number), fieldText(supplier.email)], ' · ');
    return id && label ? [{ id, label, subtitle }] : [];
  }),
);
