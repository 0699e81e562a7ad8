/*
 * Shows one text value of a paper in an editable field and writes each edit back through the desk.
 * The view keeps no copy of its own: the value comes from the paper's intake, and an edit changes
 * the intake under the paper's key.
 */
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import type { DocumentIntake } from '@/records/documents/documentIntake';
import { printedDay } from '@/records/documents/printedDay';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { Paper, SharedFileDesk } from './sharedFileDesk';

/** What the views of a paper are given. */
export interface PaperProps {
  readonly desk: SharedFileDesk;
  readonly paper: Paper;
}

type TextField = {
  /**
   * Keeps the names of fields that hold text, so a flag such as totalCalculated can't be passed as
   * a field. "-?" keeps undefined out of the resulting union.
   */
  [Name in keyof DocumentIntake]-?: NonNullable<DocumentIntake[Name]> extends string ? Name : never;
}[keyof DocumentIntake];

const NOT_READ = 'Not read';
const NO_DAY = 'Write the day as 31/12/2026.';

interface PaperFieldProps extends PaperProps {
  readonly field: TextField;
  readonly label: string;
  readonly holds?: 'text' | 'amount' | 'day';
  /** For a field that changes more than itself. */
  change?(intake: DocumentIntake, text: string): DocumentIntake;
}

/** What was read in one place of a paper, to be corrected. */
export function PaperField({ desk, paper, field, label, holds = 'text', change }: PaperFieldProps) {
  const styles = useStyles(buildCardPageStyles);
  const value = paper.intake[field] ?? '';
  const isAmount = holds === 'amount';
  // The change starts from the intake that the desk passes in, not from the rendered one. Without
  // a change function, only this field is replaced.
  const put = (text: string) =>
    desk.change(paper.key, (intake) => change?.(intake, text) ?? { ...intake, [field]: text });
  // A day that can't be read shows an error, but the text is still stored. An empty day shows the
  // placeholder and no error.
  return (
    <FormTextField
      label={label}
      placeholder={value.trim() ? undefined : NOT_READ}
      value={isAmount ? formatDecimalAmountTyping(value) : value}
      onChangeText={(text) => put(isAmount ? formatDecimalAmountTyping(text) : text)}
      number={isAmount ? 'amount' : undefined}
      error={holds === 'day' && value.trim() && !printedDay(value.trim()) ? NO_DAY : null}
      containerStyle={holds === 'text' ? styles.field : styles.small}
    />
  );
}
