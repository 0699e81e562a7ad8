import type { PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping, formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { buildRegistrationOptions } from '@/ui/registrations/buildRegistrationOptions';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { CurrencyChoice } from './CurrencyChoice';
import { findInvoicePersonForLeg } from './invoicePersonLoader';
import { useInvoicingViewModel } from './invoicingViewModel';

export function LegInvoiceForm({ leg }: { readonly leg: UnbilledLeg }) {
  const styles = useStyles(buildStyles);
  const { token } = useAuth();
  const { single } = useInvoicingViewModel();
  const { draft, errors, notice, isSaving } = useStore(single.store);
  const { change } = single;
  const { isWide } = useLayoutBreakpoint();
  const isUsd = draft.invoice_type === 'usd';
  const currency = isUsd ? 'USD' : 'TZS';
  const save = () => token && void single.save(token);
  return (
    <View style={styles.form}>
      <View style={styles.top}>
        <Text role="heading" style={styles.title}>
          Add invoice for this route
        </Text>
        <Text style={styles.text}>{`Route name: ${leg.name} · Start: ${leg.start} · End: ${leg.end}`}</Text>
      </View>
      {notice?.kind === 'error' && (
        <Text role="alert" style={styles.failure}>
          {notice.message}
        </Text>
      )}
      <View style={styles.fields}>
        <Field wide>
          <InvoicePerson />
        </Field>
        <Field>
          <FormTextField
            label="Invoice number"
            placeholder="Invoice number"
            value={draft.invoice_number}
            error={errors.invoice_number}
            autoCapitalize="characters"
            autoCorrect={false}
            autoFocus={isWide}
            onChangeText={(invoice_number) => change({ invoice_number })}
          />
        </Field>
        <Field>
          <CurrencyChoice />
        </Field>
        <Field>
          <AmountFieldWithCalculator
            label={`Amount (${currency})`}
            placeholder={`Amount ${currency}`}
            calculatorTitle={`Invoice amount (${currency})`}
            value={draft.amount}
            error={errors.amount}
            onChangeText={(text) => change({ amount: formatWholeAmountTyping(text) })}
          />
        </Field>
        {isUsd && (
          <Field>
            <AmountFieldWithCalculator
              label="Amount (TZS) *"
              placeholder="Amount TZS is required for USD invoice"
              calculatorTitle="Invoice amount (TZS)"
              value={draft.amount_tzs}
              error={errors.amount_tzs}
              onChangeText={(text) => change({ amount_tzs: formatWholeAmountTyping(text) })}
            />
          </Field>
        )}
        <Field>
          <DatePickField
            proposesToday
            label="Invoice date"
            value={draft.invoice_date}
            onChange={(invoice_date) => change({ invoice_date })}
          />
          <FieldError message={errors.invoice_date} />
        </Field>
        <Field>
          <FormTextField
            label="Quantity"
            value={draft.quantity}
            error={errors.quantity}
            number="whole"
            onChangeText={(text) => change({ quantity: formatWholeAmountTyping(text) })}
          />
        </Field>
        <Field>
          <FormTextField
            label="Rate"
            value={draft.rate}
            error={errors.rate}
            number="quantity"
            onChangeText={(text) => change({ rate: formatDecimalAmountTyping(text, 6) })}
          />
        </Field>
        <ActionButton
          label="Save Invoice"
          accessibilityLabel={isSaving ? 'Saving invoice...' : undefined}
          busy={isSaving}
          onPress={save}
          style={styles.save}
        />
      </View>
    </View>
  );
}

function Field({ wide = false, children }: PropsWithChildren<{ readonly wide?: boolean }>) {
  return <View style={[fieldPlace.field, wide && fieldPlace.wide]}>{children}</View>;
}

/** The truck determines who issues the invoice. If that is unknown, the user chooses. */
function InvoicePerson() {
  const field = useStyles(buildFieldStyles);
  const { token } = useAuth();
  const { single } = useInvoicingViewModel();
  const { leg, draft, errors, persons } = useStore(single.store);
  if (!persons.value) {
    return persons.status === 'failed' ? (
      <ReadFailure message={persons.message} onRetry={() => token && single.findPerson(token)} />
    ) : (
      <Text style={field.hint}>Loading registration name…</Text>
    );
  }
  const { invoice_person: id, invoice_person_label: label } = draft;
  if (leg && findInvoicePersonForLeg(leg.row, persons.value).invoice_person) {
    return (
      <View style={field.field}>
        <Text style={field.caption}>Invoice person (auto from truck)</Text>
        <Text style={[field.text, fieldPlace.person]}>{label || id}</Text>
      </View>
    );
  }
  return (
    <>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        {...choicePickerProps({ id, label }, (person) =>
          single.change({ invoice_person: person.id, invoice_person_label: person.label }),
        )}
        label="Invoice person"
        placeholder="Search registration name…"
        hint={id ? undefined : 'Hakupatikana kiotomatiki — chagua kutoka orodha.'}
        showInitialOnFocus
        options={buildRegistrationOptions(persons.value)}
      />
      <FieldError message={errors.invoice_person} />
    </>
  );
}

const fieldPlace = StyleSheet.create({
  field: { flexGrow: 1, flexShrink: 1, flexBasis: 150, maxWidth: '100%' },
  wide: { flexBasis: 240 },
  person: { paddingHorizontal: 0, fontWeight: '700' },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    form: {
      gap: PREMIUM_SPACE.sm,
      margin: PREMIUM_SPACE.sm,
      marginTop: 0,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: PREMIUM_SPACE.md },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    failure: {
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 19,
      color: palette.danger,
      backgroundColor: palette.dangerSoft,
    },
    fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.md, rowGap: PREMIUM_SPACE.sm },
    save: { flexGrow: 1, alignSelf: 'flex-end' },
  });
