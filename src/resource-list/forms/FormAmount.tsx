import { formatDecimalAmountTyping, formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { useDefaultDateRefresh } from '@/ui/inputs/useDefaultDateRefresh';

import { proposeNextDay } from './datedForms';
import type { RecordForms, TextFieldName } from './recordForms';

interface FormFieldProps<Draft extends object> {
  readonly forms: RecordForms<Draft>;
  readonly rowId: string;
  readonly field: TextFieldName<Draft>;
}

interface FormAmountProps<Draft extends object> extends FormFieldProps<Draft> {
  readonly label?: string;
  readonly placeholder?: string;
  readonly calculatorTitle?: string;
  readonly autoFocus?: boolean;
  /** By default, only whole amounts can be typed. */
  readonly maxDecimals?: number;
}

export function FormAmount<Draft extends object>({
  forms,
  rowId,
  field,
  maxDecimals = 0,
  ...input
}: FormAmountProps<Draft>) {
  const list = useOpenList();
  const text = useListState((open) => String(forms.getForm(open, rowId).state.draft[field] ?? ''));
  const error = useListState((open) => forms.getForm(open, rowId).state.errors[field]);
  const live = (typed: string) =>
    maxDecimals === 0 ? formatWholeAmountTyping(typed) : formatDecimalAmountTyping(typed, maxDecimals);
  return (
    <AmountFieldWithCalculator
      {...input}
      amountFormat={maxDecimals === 0 ? 'whole' : 'decimal'}
      maxDecimals={maxDecimals}
      value={text}
      error={error}
      onChangeText={(typed) => forms.getForm(list, rowId).updateText(field, live(typed))}
    />
  );
}

interface FormDateProps<Draft extends object> extends FormFieldProps<Draft> {
  readonly label: string;
  readonly proposesToday?: boolean;
}

export function FormDate<Draft extends object>({
  forms,
  rowId,
  field,
  proposesToday = false,
  ...input
}: FormDateProps<Draft>) {
  const list = useOpenList();
  const day = useListState((open) => String(forms.getForm(open, rowId).state.draft[field] ?? ''));
  const error = useListState((open) => forms.getForm(open, rowId).state.errors[field]);
  useDefaultDateRefresh(proposesToday, day, (today) => proposeNextDay(forms.getForm(list, rowId), field, today));
  return (
    <DatePickField
      {...input}
      value={day}
      error={error}
      onChange={(picked) => forms.getForm(list, rowId).updateText(field, picked)}
    />
  );
}
