import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { INVOICE_SUBMISSION_METHODS, type InvoiceSubmissionDraft } from './invoiceSubmission';

interface SubmissionInputsProps {
  readonly value: InvoiceSubmissionDraft;
  /** Receives only the changed field. */
  onChange(change: Partial<InvoiceSubmissionDraft>): void;
  readonly readOnly?: boolean;
}

/** The part of the form for a new invoice that says how it was delivered to the customer. */
export function InvoiceSubmissionFields(props: Omit<SubmissionInputsProps, 'readOnly'>) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.block}>
      <Text role="heading" style={styles.title}>
        Submission
      </Text>
      <Text style={styles.hint}>
        Leave these blank until the invoice or documents are actually delivered. This does not change the invoice date
        or the payment due date.
      </Text>
      <SubmissionInputs {...props} />
    </View>
  );
}

export function SubmissionInputs({ value, onChange, readOnly = false }: SubmissionInputsProps) {
  const styles = useStyles(buildStyles);
  const text = { editable: !readOnly, containerStyle: styles.field };
  return (
    <View style={styles.fields}>
      <View style={styles.field}>
        <DatePickField
          label="Invoice submitted date"
          value={value.invoice_submitted_on}
          onChange={(invoice_submitted_on) => onChange({ invoice_submitted_on })}
          allowEmpty
          disabled={readOnly}
        />
      </View>
      <View style={styles.field}>
        <DatePickField
          label="Documents submitted date"
          value={value.documents_submitted_on}
          onChange={(documents_submitted_on) => onChange({ documents_submitted_on })}
          allowEmpty
          disabled={readOnly}
        />
      </View>
      <FormTextField
        {...text}
        label="Recipient"
        value={value.recipient}
        onChangeText={(recipient) => onChange({ recipient })}
      />
      <View style={styles.whole}>
        <FilterChipRow label="Delivery method" wraps>
          {INVOICE_SUBMISSION_METHODS.map(({ id, label }) => (
            <FilterChip
              key={id}
              label={label}
              selected={value.method === id}
              onPress={() => !readOnly && onChange({ method: value.method === id ? '' : id })}
            />
          ))}
        </FilterChipRow>
      </View>
      <FormTextField
        {...text}
        label="Acknowledgement or reference"
        value={value.reference}
        onChangeText={(reference) => onChange({ reference })}
      />
      <FormTextField
        {...text}
        label="Attachment name or link (optional)"
        value={value.attachment_name}
        onChangeText={(attachment_name) => onChange({ attachment_name })}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    block: { gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.md, rowGap: PREMIUM_SPACE.sm },
    field: { flexGrow: 1, flexShrink: 1, flexBasis: 200 },
    whole: { width: '100%', marginHorizontal: -PREMIUM_SPACE.md },
  });
