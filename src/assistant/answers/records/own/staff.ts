/*
 * Answers employees' questions about their own pay, deductions, loans, leave, documents and
 * requests. All but the requests are cut from one HR workspace reply, which is fetched again for
 * each question. Pay and deductions are written out as messages, while the others become rows in
 * the shape of the company lists, so that those lists can filter and print them.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { codeToWords } from '@/core/text/codeToWords';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import type { RecordQuestionDetails } from '../../../requests/assistantAction';
import { sumOf, tzs } from '../../reading/answerTexts';
import { leave, loans, staffPapers } from '../hrLists';
import type { RecordQuestionHandler } from '../recordsAnswer';
import { payRequests } from '../requests';
import { createOwnQuestionHandler, type OwnQuestionHandlers } from './createOwnQuestionHandler';

async function readMyHr(token: string): Promise<JsonRecord> {
  const reply = await fetchAuthedResource('/hr/me/workspace', token, { priority: true });
  // Any reply that isn't an object becomes an empty record, which leads to "not prepared yet" or
  // an empty list instead of an error.
  return isJsonRecord(reply) ? reply : {};
}

function whoIn(hr: JsonRecord) {
  // Without an employee in the reply, the empty fallback keeps this line from throwing.
  const { id, full_name, job_title } = nestedRecord(hr, 'employee') ?? {};
  return { id: fieldText(id), name: fieldText(full_name), job: fieldText(job_title), department: '' };
}

/**
 * Looks at the start of the period alone. On 2024-05-15, a period from 2024-05-01 passes and one
 * from 2024-04-28 doesn't, even if it runs into May.
 */
const isThisMonth = ({ period }: RecordQuestionDetails) =>
  !period || period.from.slice(0, 7) === businessDay().slice(0, 7);

/** Employees can see their own pay, but only for the current month. */
const tellOwnPay: RecordQuestionHandler = async (token, asked) => {
  // Read first, because the next check compares the names in the question with the employee's own.
  const hr = await readMyHr(token);
  const person = whoIn(hr);
  // Upper and lower case don't matter, but the whole name must be the same. One other name refuses
  // the whole question.
  const isOfOthers = asked.names.some(({ name }) => name.toLowerCase() !== person.name.toLowerCase());
  if (isOfOthers) return { message: 'Naweza kukuambia mshahara wako tu.' };
  if (!isThisMonth(asked)) return { message: 'Hapa naona mshahara wako wa mwezi huu tu. Kwa miezi mingine, uliza HR.' };
  const slip = nestedRecord(hr, 'payslip');
  const title = `Mshahara wako — ${businessDay().slice(0, 7)}`;
  if (!slip) return { message: `${title}: bado haujaandaliwa.` };
  // Stands after the check for a missing payslip, so it can read the fields directly.
  const amountOf = (field: string) => tzs(amountOrZero(slip[field]));
  const parts = readRecords(slip.payments).map(
    ({ label, amount, paid, remaining }) =>
      `• ${fieldText(label)}: ${tzs(amountOrZero(amount))} · imelipwa ${tzs(amountOrZero(paid))} · bado ${tzs(amountOrZero(remaining))}`,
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
const tellOwnDeductions: RecordQuestionHandler = async (token) => {
  const hr = await readMyHr(token);
  const slip = nestedRecord(hr, 'payslip');
  // A loan without a statement still takes part in the sum, since the optional access passes on a
  // missing value instead of throwing.
  const ofLoans = readRecords(hr.loans).map((loan) => amountOrZero(nestedRecord(loan, 'statement')?.plannedFuture));
  // Adds up the instalments of all loans: 50,000 and 30,000 give one line with 80,000.
  const monthly = sumOf(ofLoans, (amount) => amount);
  // The two lines don't depend on each other. Without a payslip the first says that the deductions
  // aren't prepared, and the loans can still be told. The loan line is left out when the sum is 0.
  return {
    message: [
      `Makato yako ya mwezi huu: ${slip ? tzs(amountOrZero(slip.employeeDeductions)) : 'bado hayajaandaliwa'}`,
      ...(monthly > 0 ? [`• Mkopo: ${tzs(monthly)} kila mwezi`] : []),
    ].join('\n'),
  };
};

/** Only people who approve or pay requests see those of their colleagues. */
export const answerOwnRequestsQuestion = createOwnQuestionHandler(payRequests, 'Maombi yako', async (token, asked) =>
  (await payRequests.read(token, asked)).filter(({ requester_id }) => requester_id === asked.asker),
);
/** What employees are told about themselves. */
export const STAFF_QUESTION_HANDLERS: OwnQuestionHandlers = {
  salaries: tellOwnPay,
  loans: createOwnQuestionHandler(loans, 'Mkopo wako', async (token) => {
    const hr = await readMyHr(token);
    return readRecords(hr.loans).map(({ statement }) => {
      // Keeps a row for each loan, even if its statement can't be read.
      const loan = isJsonRecord(statement) ? statement : {};
      // The waits key is set only while there is no disbursement day, because spreading false adds
      // nothing.
      return {
        person: whoIn(hr),
        day: fieldText(loan.datedOn),
        principal: amountOrZero(loan.approvedAmount),
        owed: amountOrZero(loan.remaining),
        monthly: amountOrZero(loan.plannedFuture),
        ...(!loan.disbursedOn && { waits: true }),
      };
    });
  }),
  deductions: tellOwnDeductions,
  leave: createOwnQuestionHandler(leave, 'Likizo yako', async (token) => {
    const hr = await readMyHr(token);
    return readRecords(hr.leave).map((row) => {
      // Both values are used twice, for the row itself and for the day of return. Leave of five
      // days from the 4th leads back on the 9th.
      const [from, days] = [fieldText(row.from), amountOrZero(row.days)];
      return { person: whoIn(hr), from, days, back: addCalendarDays(from, days), status: fieldText(row.status) };
    });
  }),
  staffPapers: createOwnQuestionHandler(staffPapers, 'Hati zako', async (token) => {
    const hr = await readMyHr(token);
    // Cuts the expiry to its first ten characters, enough for the date without a time.
    return readRecords(hr.documents).map(({ document_type, expiry_date }) => ({
      person: whoIn(hr),
      type: codeToWords(fieldText(document_type)),
      expires: fieldText(expiry_date).slice(0, 10),
    }));
  }),
};
