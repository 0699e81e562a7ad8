import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { codeWords } from '@/core/text/codeWords';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import type { AskedRecords } from '../../../requests/assistantAction';
import { sumOf, tzs } from '../../reading/answerTexts';
import { leave, loans, staffPapers } from '../hrLists';
import type { TellRecords } from '../recordsAnswer';
import { payRequests } from '../requests';
import { type OwnRecords, ownOf } from './ownList';

async function readMyHr(token: string): Promise<JsonRecord> {
  const reply = await fetchAuthedResource('/hr/me/workspace', token, { priority: true });
  return isJsonRecord(reply) ? reply : {};
}

function whoIn(hr: JsonRecord) {
  const { id, full_name, job_title } = nestedRecord(hr, 'employee') ?? {};
  return { id: fieldText(id), name: fieldText(full_name), job: fieldText(job_title), department: '' };
}

const isThisMonth = ({ period }: AskedRecords) => !period || period.from.slice(0, 7) === businessDay().slice(0, 7);

/** Employees can see their own pay, but only for the current month. */
const tellOwnPay: TellRecords = async (token, asked) => {
  const hr = await readMyHr(token);
  const person = whoIn(hr);
  const isOfOthers = asked.names.some(({ name }) => name.toLowerCase() !== person.name.toLowerCase());
  if (isOfOthers) return { message: 'Naweza kukuambia mshahara wako tu.' };
  if (!isThisMonth(asked)) return { message: 'Hapa naona mshahara wako wa mwezi huu tu. Kwa miezi mingine, uliza HR.' };
  const slip = nestedRecord(hr, 'payslip');
  const title = `Mshahara wako — ${businessDay().slice(0, 7)}`;
  if (!slip) return { message: `${title}: bado haujaandaliwa.` };
  const amountOf = (field: string) => tzs(readableAmount(slip[field]));
  const parts = recordsIn(slip.payments).map(
    ({ label, amount, paid, remaining }) =>
      `• ${fieldText(label)}: ${tzs(readableAmount(amount))} · imelipwa ${tzs(readableAmount(paid))} · bado ${tzs(readableAmount(remaining))}`,
  );
  return {
    message: [
      `${title}: ${amountOf('net')} · imelipwa ${amountOf('paid')} · bado ${amountOf('remaining')}`,
      ...parts,
      `• Kabla ya makato: ${amountOf('gross')} · makato: ${amountOf('employeeDeductions')}`,
    ].join('\n'),
  };
};

/** Deductions from this month's salary, and how much of a loan is deducted each month. */
const tellOwnDeductions: TellRecords = async (token) => {
  const hr = await readMyHr(token);
  const slip = nestedRecord(hr, 'payslip');
  const ofLoans = recordsIn(hr.loans).map((loan) => readableAmount(nestedRecord(loan, 'statement')?.plannedFuture));
  const monthly = sumOf(ofLoans, (amount) => amount);
  return {
    message: [
      `Makato yako ya mwezi huu: ${slip ? tzs(readableAmount(slip.employeeDeductions)) : 'bado hayajaandaliwa'}`,
      ...(monthly > 0 ? [`• Mkopo: ${tzs(monthly)} kila mwezi`] : []),
    ].join('\n'),
  };
};

/** Only people who approve or pay requests see those of their colleagues. */
export const ownRequests = ownOf(payRequests, 'Maombi yako', async (token, asked) =>
  (await payRequests.read(token, asked)).filter(({ requester_id }) => requester_id === asked.asker),
);
/** What employees are told about themselves. */
export const OF_STAFF: OwnRecords = {
  salaries: tellOwnPay,
  loans: ownOf(loans, 'Mkopo wako', async (token) => {
    const hr = await readMyHr(token);
    return recordsIn(hr.loans).map(({ statement }) => {
      const loan = isJsonRecord(statement) ? statement : {};
      return {
        person: whoIn(hr),
        day: fieldText(loan.datedOn),
        principal: readableAmount(loan.approvedAmount),
        owed: readableAmount(loan.remaining),
        monthly: readableAmount(loan.plannedFuture),
        ...(!loan.disbursedOn && { waits: true }),
      };
    });
  }),
  deductions: tellOwnDeductions,
  leave: ownOf(leave, 'Likizo yako', async (token) => {
    const hr = await readMyHr(token);
    return recordsIn(hr.leave).map((row) => {
      const [from, days] = [fieldText(row.from), readableAmount(row.days)];
      return { person: whoIn(hr), from, days, back: addCalendarDays(from, days), status: fieldText(row.status) };
    });
  }),
  staffPapers: ownOf(staffPapers, 'Hati zako', async (token) => {
    const hr = await readMyHr(token);
    return recordsIn(hr.documents).map(({ document_type, expiry_date }) => ({
      person: whoIn(hr),
      type: codeWords(fieldText(document_type)),
      expires: fieldText(expiry_date).slice(0, 10),
    }));
  }),
};
