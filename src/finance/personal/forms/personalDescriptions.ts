import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { personalExpenseCardMeta } from '@/records/expenses/personal/personalLabels';
import type { Row } from '@/resource-list/contract/row';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { personalRecordId } from './personalForms';

const DESCRIPTION = fieldList('description', 'name', 'title', 'expense_name', 'revenue_name');

export const personalDescriptionOptions = memoizeByObject((records: readonly Row[]): readonly TypeaheadOption[] =>
  records.flatMap((record) => {
    const [id, label] = [personalRecordId(record), firstFilledText(record, DESCRIPTION)];
    return id && label ? [{ id, label, subtitle: personalExpenseCardMeta(record, formatMoney) }] : [];
  }),
);
