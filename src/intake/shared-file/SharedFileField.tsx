/*
 * Shows one text detail of a document and sends each edit to the view model under the key of the
 * paper. The field holds no state of its own, so the new text appears when the paper comes back
 * through the props. What it holds decides about the formatting of amounts, the check of days and
 * the width.
 */
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import type { DocumentIntake } from '@/records/documents/documentIntake';
import { readPrintedDate } from '@/records/documents/readPrintedDate';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { SharedFileDocument, SharedFileViewModel } from './sharedFileViewModel';

/** The props of all components that show a document. */
export interface SharedFileDocumentProps {
  readonly viewModel: SharedFileViewModel;
  readonly paper: SharedFileDocument;
}

/**
 * Names the details whose value is a string, so a flag or a number can't be passed as `field`. The
 * `-?` keeps undefined out of the union for optional details.
 */
type TextField = {
  [Name in keyof DocumentIntake]-?: NonNullable<DocumentIntake[Name]> extends string ? Name : never;
}[keyof DocumentIntake];

const NOT_READ = 'Not read';
const NO_DAY = 'Write the date as 31/12/2026.';

interface SharedFileFieldProps extends SharedFileDocumentProps {
  readonly field: TextField;
  readonly label: string;
  readonly holds?: 'text' | 'amount' | 'day';
  /** For a field that also changes other fields. */
  change?(intake: DocumentIntake, text: string): DocumentIntake;
}

/** A detail that was read from the document. The user can correct it. */
export function SharedFileField({ viewModel, paper, field, label, holds = 'text', change }: SharedFileFieldProps) {
  const styles = useStyles(buildCardPageStyles);
  const value = paper.intake[field] ?? '';
  const isAmount = holds === 'amount';
  // The update starts from the intake that the view model passes in, not from `paper`, to which a
  // card may have added a suggested vehicle. Without `change`, only this one detail is replaced.
  const put = (text: string) =>
    viewModel.change(paper.key, (intake) => change?.(intake, text) ?? { ...intake, [field]: text });
  // An empty or blank day shows no error. A day that can't be read does, but its text is still
  // passed on, so the user can go on typing.
  return (
    <FormTextField
      label={label}
      placeholder={value.trim() ? undefined : NOT_READ}
      value={isAmount ? formatDecimalAmountTyping(value) : value}
      onChangeText={(text) => put(isAmount ? formatDecimalAmountTyping(text) : text)}
      number={isAmount ? 'amount' : undefined}
      error={holds === 'day' && value.trim() && !readPrintedDate(value.trim()) ? NO_DAY : null}
      containerStyle={holds === 'text' ? styles.field : styles.small}
    />
  );
}
