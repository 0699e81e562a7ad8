import { StyleSheet, Text, View } from 'react-native';

import { formatDecimalAmountTyping, formatWholeAmountTyping } from '@/core/money/amountTyping';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormDate } from '@/resource-list/forms/FormAmount';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { buildRegistrationOptions } from '@/ui/registrations/buildRegistrationOptions';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { InvoiceAmountFields } from '../edit/InvoiceAmountFields';
import { InvoiceSubmissionFields } from '../submission/InvoiceSubmissionFields';
import { invoiceBannerSlice } from './invoiceCreate';
import { invoiceCreateForms } from './invoiceCreateForms';
import { invoiceRoutePickOptions, loadUnbilledRoutes, unbilledRoutesSlice } from './unbilledRoutesSlice';

const FIELD = { forms: invoiceCreateForms, rowId: NEW_RECORD_ID };

export function InvoiceCreateFields() {
  const styles = useStyles(buildStyles);
  const { draft, form } = useRecordForm(invoiceCreateForms, NEW_RECORD_ID);
  const saved = useListState((list) => list.read(invoiceBannerSlice).saved);
  return (
    <>
      {saved !== '' && (
        <Text accessibilityLiveRegion="polite" style={styles.saved}>
          {saved}
        </Text>
      )}
      <RoutePicker />
      <PersonPicker />
      <FieldRow>
        <FormText {...FIELD} field="invoice_number" label="Invoice Number" placeholder="Invoice Number" {...NUMBER} />
        <FormDate {...FIELD} field="invoice_date" label="Invoice date" proposesToday />
      </FieldRow>
      <InvoiceAmountFields forms={invoiceCreateForms} rowId={NEW_RECORD_ID} />
      <FieldRow>
        <FormText
          {...FIELD}
          field="quantity"
          label="Quantity"
          placeholder="Quantity"
          number="whole"
          asTyped={formatWholeAmountTyping}
        />
        <FormText
          {...FIELD}
          field="rate"
          label="Rate (blank unless used)"
          placeholder="Rate (blank unless used)"
          number="quantity"
          asTyped={(text) => formatDecimalAmountTyping(text, 6)}
        />
      </FieldRow>
      <FormHelp text="Number of units and price per unit. You can leave both blank, because the total is the invoice amount. Saving does not record a receipt or payment." />
      <View style={styles.submission}>
        <InvoiceSubmissionFields value={draft} onChange={form.updateDraft} />
      </View>
    </>
  );
}

const NUMBER = { autoCapitalize: 'characters', autoCorrect: false } as const;

function RoutePicker() {
  const list = useOpenList();
  const { draft, errors, form } = useRecordForm(invoiceCreateForms, NEW_RECORD_ID);
  const { routes, isLoading, error } = useListState((open) => open.read(unbilledRoutesSlice));
  const options = invoiceRoutePickOptions(
    routes,
    useListState((open) => open.rows('loaded')),
  );
  const isEmpty = options.length === 0;
  const label = draft.route_text;
  return (
    <>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        label="Route"
        placeholder={
          isLoading && isEmpty ? 'Inapakia routes bila invoice…' : 'Tafuta route kwa namba ya lori (mf. T 123 ABC)…'
        }
        hint={draft.route_id ? undefined : 'Chagua route (bila invoice) — tafuta kwa namba ya lori.'}
        showInitialOnFocus
        showLoadingWhenEmpty={isLoading}
        maxVisible={25}
        allowClear
        value={label}
        options={options}
        chosen={draft.route_id ? { id: draft.route_id, label } : null}
        error={errors.route_id}
        onChangeText={(route_text) => form.updateDraft({ route_text, route_id: '' })}
        onSelect={({ id, label: name, subtitle }) =>
          form.updateDraft({ route_id: String(id), route_text: subtitle ? `${name} — ${subtitle}` : name })
        }
      />
      {!isLoading && isEmpty && !error && <FormHelp text="Hakuna route inayohitaji invoice kwa sasa." />}
      <ReadFailure message={error} onRetry={() => loadUnbilledRoutes(list, true)} />
    </>
  );
}

function PersonPicker() {
  const list = useOpenList();
  const { draft, errors, form } = useRecordForm(invoiceCreateForms, NEW_RECORD_ID);
  const { rows, error } = useListState((open) => readReferenceList(open, 'registrationNames'));
  const { invoice_person, invoice_person_label: label } = draft;
  const failure = rows.length === 0 ? error : null;
  return (
    <>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        label="Issuing Registration Name"
        placeholder="Issuing Registration Name — search the stored name…"
        hint="The company that issues the invoice, not a person. Choosing a route or truck does not replace it."
        emptyOptionsHint={failure ?? undefined}
        maxVisible={25}
        value={label}
        options={buildRegistrationOptions(rows)}
        chosen={invoice_person ? { id: invoice_person, label } : null}
        error={errors.invoice_person}
        onChangeText={(text) => form.updateDraft({ invoice_person_label: text, invoice_person: '' })}
        onSelect={({ id, label: name }) => form.updateDraft({ invoice_person: String(id), invoice_person_label: name })}
      />
      <ReadFailure message={failure} onRetry={() => loadReferenceLists(list, ['registrationNames'])} />
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    saved: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.success },
    submission: { paddingTop: PREMIUM_SPACE.sm, borderTopWidth: 1, borderTopColor: palette.line },
  });
