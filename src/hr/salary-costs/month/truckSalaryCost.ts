/*
 * Converts a reply about one truck's salary cost into headings and sentences that can be shown as
 * they are. Top-level amounts remain numbers or null for the caller to format, while amounts
 * within rows and employees are already turned into text here.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatShillingsOrDash } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';

/** A truck's salary cost on one day, with the employees. */
export interface TruckSalaryCost {
  readonly note: string;
  readonly counted: number | null;
  readonly paymentDate: string;
  readonly allocated: number | null;
  readonly rows: readonly {
    readonly heading: string;
    readonly employees: readonly { readonly name: string; readonly facts: readonly string[] }[];
  }[];
}

/**
 * A reply that isn't a record is read as an empty one, so callers get the full shape and not null.
 * The `facts` have a fixed order and number, because an amount without a value still gets its
 * sentence.
 */
export function readTruckSalaryCost(reply: unknown): TruckSalaryCost {
  const record = isJsonRecord(reply) ? reply : {};
  return {
    note: fieldText(record.note),
    counted: amountOrNull(record.countedInTruckTotal),
    paymentDate: fieldText(record.paymentDate),
    allocated: amountOrNull(record.allocatedCost),
    rows: readRecords(record.rows).map((row) => ({
      heading: joinFilled([fieldText(row.title), money(row, 'amount')], ' · '),
      employees: readRecords(row.lines).map((line) => ({
        name: joinFilled([line.employeeName, line.employeeCode, line.jobTitle].map(fieldText), ' · '),
        facts: [
          `Method ${codeToWords(fieldText(line.method))}. This truck ${money(line, 'truckShare')}. Original total ${money(line, 'originalTotal')}.`,
          `Gross salary ${money(line, 'grossSalary')}. Allowances inside gross ${money(line, 'allowances')}. Employer statutory ${money(line, 'employerStatutory')}.`,
          `Allocated cost ${money(line, 'allocatedCost')}`,
          `Salary payment recorded ${money(line, 'salaryPaymentRecorded')}`,
          `Outstanding salary payment ${money(line, 'salaryOutstanding')}`,
        ],
      })),
    })),
  };
}

/**
 * Passes null on to the formatter, not 0, so that an unknown amount isn't presented as a real
 * zero.
 */
function money(row: JsonRecord, name: string): string {
  return formatShillingsOrDash(amountOrNull(row[name]));
}
