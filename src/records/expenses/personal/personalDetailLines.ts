import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { extractPayrollMonthFromPersonalItem, formatPayrollMonthLabel } from './payrollMonthLabel';
import {
  type MoneyFormatter,
  personalAmountLabel,
  personalDateLabel,
  personalExpenseDisplayName,
} from './personalLabels';

export interface DetailLine {
  readonly label: string;
  readonly value: string;
}

/** Texts that aren't in the record itself. Unknown ones are empty or "—". */
export interface PersonalDetailNames {
  readonly ownerName: string;
  readonly supplierLabel: string;
  readonly accountLabel: string;
  readonly formatMoney: MoneyFormatter;
}

const RECORD_ID = fieldList('id', 'uuid');
const PAYROLL_IDENTITY = /\bpayroll-cost:\S+/i;

/** The details of a personal expense or revenue that all its readers may see. */
export function personalExpenseHumanDetailLines(
  record: JsonRecord,
  { ownerName, supplierLabel, accountLabel, formatMoney }: PersonalDetailNames,
): readonly DetailLine[] {
  return filledLines({
    Expense: personalExpenseDisplayName(record),
    'Payroll month': formatPayrollMonthLabel(extractPayrollMonthFromPersonalItem(record)),
    Person: ownerName,
    Amount: personalAmountLabel(record, formatMoney),
    'Expense date': personalDateLabel(record),
    Supplier: supplierLabel,
    Account: accountLabel,
    Status: fieldText(record.status),
  });
}

/** The reference by which audit or support find the record. */
export function personalExpenseReference(record: JsonRecord): string {
  return PAYROLL_IDENTITY.exec(fieldText(record.description))?.[0] ?? firstFilledText(record, RECORD_ID);
}

function filledLines(values: Readonly<Record<string, string>>): readonly DetailLine[] {
  return Object.entries(values)
    .filter(([, value]) => value !== '' && value !== '—')
    .map(([label, value]) => ({ label, value }));
}
