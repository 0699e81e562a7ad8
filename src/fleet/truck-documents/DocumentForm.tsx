import { useEffect, useRef } from 'react';
import { Text, View, type ViewInstance } from 'react-native';

import { isSameData } from '@/core/json/isSameData';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { isAdminRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ButtonPressable } from '@/ui/buttons/ButtonPressable';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { ensureFieldVisible } from '@/ui/keyboard/reveal';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS, type TypeaheadOption } from '@/ui/typeahead/types';

import { AttachmentBox } from './AttachmentBox';
import type { TruckDocumentForm } from './documentFields';
import { type DocumentFormMode, getDocumentFieldError, type OpenDocumentForm } from './documentFormInternals';
import { type DocumentMasterEntry, documentTypeOptions } from './documentRules';
import { buildDocumentStyles } from './documentStyles';
import { useDocumentsState, useDocumentViewModels } from './documentViewModels';
import { SubjectFields } from './SubjectFields';
import { SwitchRow } from './SwitchRow';

const NOTE =
  'LATRA uses this same document form as Insurance and COMESA. TIRA/TIRAMIS is not connected. Details are saved only after you review this form.';

const EXPENSE_SWITCH = {
  new: [
    'Expense already recorded on truck',
    'Turn on for an old document or posting copy only — saves the file and dates without creating a new indirect/monthly expense line.',
  ],
  renewal: [
    'Do not post a new expense for this renewal',
    'Renewals stay document-only by default so the previous expense is not duplicated. Turn off only if you need a new monthly expense through the usual unpaid/approval flow.',
  ],
} as const;

export function DocumentForm({ form }: { readonly form: OpenDocumentForm }) {
  const styles = useStyles(buildDocumentStyles);
  const { currentRole, currentRoles } = useAuth();
  const isAdmin = isAdminRole(currentRoles.length > 0 ? currentRoles : currentRole);
  const { form: viewModel, list } = useDocumentViewModels();
  const lists = useDocumentsState(({ trucks, trailers, types, suppliers, providers, brands }) => ({
    trucks,
    trailers,
    types,
    suppliers,
    providers,
    brands,
  }));
  const unread = Object.values(lists).find(({ status, value }) => status === 'failed' && !value);
  const { opening, mode, document, values, banner } = form;
  const isSaving = useDocumentsState(({ busy }) => busy.has(opening));
  useBeforeClose(() => {
    if (isSaving) return refuseCloseWhileSending();
    return (!form.file && isSameData(values, form.opened)) || confirmDiscard('document');
  });
  const isRenewal = mode === 'renew';
  const change = (changes: Partial<TruckDocumentForm>) => viewModel.change({ ...values, ...changes });
  const errorAt = (field: keyof TruckDocumentForm) => getDocumentFieldError(form, field);
  const [expenseLabel, expenseHint] = EXPENSE_SWITCH[isRenewal ? 'renewal' : 'new'];

  const top = useRef<ViewInstance>(null);
  // On a truck's own page, the form opens above the pressed document. Scroll up to it.
  useEffect(() => {
    if (opening && list.truckId) void ensureFieldVisible(top.current, 0, 'focus');
  }, [opening, list]);

  return (
    <View style={[styles.card, { gap: 12 }]}>
      <View ref={top} collapsable={false}>
        <Text role="heading" style={styles.title}>
          {formTitle(mode, values.isTrailer)}
        </Text>
      </View>
      {isRenewal && (
        <Text style={styles.muted}>
          {`Renewing ${document?.typeName || 'Document'} · ${document?.documentNumber || 'previous'}. Enter the new document number, dates, cost, and attachment. The previous file stays in History.`}
        </Text>
      )}
      {mode === 'edit' && values.expiryDate.trim() === '' && (
        <Text style={styles.warning}>
          This document has no expiry date. Set an expiry date here if it was left blank by mistake.
        </Text>
      )}
      <ReadFailure message={unread?.message} onRetry={list.load} />
      <SubjectFields form={form} />
      <View style={styles.fields}>
        {!isRenewal && (
          <Picker
            placeholder="Document type (Insurance, LATRA, COMESA…) *"
            rows={documentTypeOptions(lists.types.value ?? [], values.isTrailer)}
            value={values.type}
            error={errorAt('type')}
            onChange={(type) => change({ type })}
            onAdd={isAdmin ? () => viewModel.openMaster('document-type') : undefined}
            addLabel="+ Add Document Type"
          />
        )}
        <Picker
          placeholder="Supplier *"
          rows={lists.suppliers.value}
          value={values.supplier}
          error={errorAt('supplier')}
          onChange={(supplier) => change({ supplier })}
        />
        <Picker
          placeholder="Permit provider *"
          rows={lists.providers.value}
          value={values.provider}
          error={errorAt('provider')}
          onChange={(provider) => change({ provider })}
          onAdd={isAdmin ? () => viewModel.openMaster('permit-provider') : undefined}
          addLabel="+ Add Permit Provider"
        />
        <Picker
          placeholder="Provider brand *"
          rows={lists.brands.value}
          value={values.brand}
          error={errorAt('brand')}
          onChange={(brand) => change({ brand })}
        />
        <FormTextField
          label="LATRA permit / reference number, or document number"
          value={values.documentNumber}
          onChangeText={(documentNumber) => change({ documentNumber })}
          containerStyle={styles.field}
        />
        <View style={styles.field}>
          <DatePickField
            proposesToday={mode !== 'edit'}
            label="Issued date *"
            value={values.issuedDate}
            error={errorAt('issuedDate')}
            onChange={(issuedDate) => change({ issuedDate })}
          />
        </View>
        <View style={styles.field}>
          <DatePickField
            label="Expiry date"
            emptyLabel="No expiry date"
            allowEmpty
            value={values.expiryDate}
            onChange={(expiryDate) => change({ expiryDate })}
          />
        </View>
        <FormTextField
          label="Amount (TZS) *"
          number="amount"
          value={values.amount}
          error={errorAt('amount')}
          onChangeText={(amount) => change({ amount: formatDecimalAmountTyping(amount) })}
          containerStyle={styles.field}
        />
      </View>
      <SwitchRow
        label={expenseLabel}
        hint={expenseHint}
        value={values.skipsExpense}
        onChange={(skipsExpense) => change({ skipsExpense })}
      />
      {banner !== '' && (
        <Text role="status" style={styles.warning}>
          {banner}
        </Text>
      )}
      <Text style={styles.muted}>{NOTE}</Text>
      <AttachmentBox form={form} />
      <FormTextField label="Notes" multiline value={values.notes} onChangeText={(notes) => change({ notes })} />
      <View style={styles.row}>
        <ActionButton
          label={isRenewal ? 'Save renewal' : 'Save Document'}
          accessibilityLabel={isSaving ? 'Saving…' : undefined}
          busy={isSaving}
          onPress={() => void viewModel.save()}
        />
        <ActionButton label="Cancel" tone="plain" onPress={viewModel.close} />
      </View>
    </View>
  );
}

function formTitle(mode: DocumentFormMode, isTrailer: boolean): string {
  if (mode === 'edit') return 'Edit document';
  if (mode === 'renew') return 'Renew document';
  return isTrailer ? 'Add trailer document' : 'Add truck document';
}

interface PickerProps {
  readonly placeholder: string;
  readonly rows?: readonly TypeaheadOption[];
  readonly value: DocumentMasterEntry;
  readonly error: string | null;
  onChange(value: DocumentMasterEntry): void;
  readonly onAdd?: () => void;
  readonly addLabel?: string;
}

function Picker({ placeholder, rows = [], value, error, onChange, onAdd, addLabel = '' }: PickerProps) {
  const styles = useStyles(buildDocumentStyles);
  return (
    <View style={styles.field}>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        {...choicePickerProps(value, onChange)}
        placeholder={placeholder}
        error={error}
        options={rows}
        footer={
          onAdd && (
            // An `ActionButton` would first drop the typed text, but that becomes the name of the new record.
            <ButtonPressable aria-label={addLabel} onPress={onAdd} style={styles.add}>
              <Text style={styles.addLabel}>{addLabel}</Text>
            </ButtonPressable>
          )
        }
      />
    </View>
  );
}
