/*
 * Lists the monthly costs of offices and yards, fetched one month at a time, and answers questions
 * about them. The list first rewrites the words of a question, so that asking whether something is
 * paid doesn't hide what is unpaid. `tellBills` then runs the list for the current month and,
 * where no period was asked for, once more for the six months before, to add what is still owed.
 */
import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import type { Period } from '@/assistant/language/periods/calendarPeriods';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { codeWords } from '@/core/text/codeWords';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { tzs } from '../../reading/answerTexts';
import { inShillings, type RecordList } from '../recordList';
import type { TellRecords } from '../recordsAnswer';

/**
 * Each month is a request of its own, so a longer period is cut to its first twelve months.
 */
const MOST_MONTHS = 12;

/** The months that some days touch. */
function monthsIn({ from, to }: Period): readonly string[] {
  const months: string[] = [];
  // Days are compared as text, which works because the year comes first and the parts have fixed
  // widths.
  let first = `${from.slice(0, 7)}-01`;
  while (first <= to && months.length < MOST_MONTHS) {
    months.push(first.slice(0, 7));
    // From the first of a month, 31 days on always falls in the next one: 2024-02-01 gives
    // 2024-03-03, which is cut back to 2024-03-01.
    first = `${addCalendarDays(first, 31).slice(0, 7)}-01`;
  }
  return months;
}

const nameOf = ({ name }: JsonRecord) => fieldText(name);

/** What offices and yards cost each month: rent, power, guards. */
export const bills: RecordList<JsonRecord> = {
  // "Ililipwa lini?", "rent ya yard imelipwa?": each line tells how it stands.
  meant(typed) {
    // "Bili za ofisi ambazo hatujalipa"
    const asked = { ...typed, says: typed.says.map((said) => (said === 'owing' ? 'unpaid' : said)) };
    // "Paid" stays a filter only when the question picks or counts bills and doesn't ask when.
    // Otherwise it is dropped, so that an unpaid bill is still shown with its status.
    const choosesPaid = ['which', 'count', 'amount', 'file'].some((word) => asked.says.some((said) => said === word));
    const asksHow = asked.says.includes('when') || !choosesPaid;
    return asksHow ? { ...asked, says: asked.says.filter((word) => word !== 'paid') } : asked;
  },
  title: 'Gharama za ofisi na yard',
  moduleId: 'hr',
  async read(token, { period }) {
    const months = period ? monthsIn(period) : [businessDay().slice(0, 7)];
    const read = months.map(async (month) => {
      const reply = await fetchAuthedResource(`/hr/payroll/hr-monthly-expenses?month=${month}`, token, {
        priority: true,
      });
      // A reply that isn't a record counts as a month without bills, and the other months are
      // still told.
      return isJsonRecord(reply) ? recordsIn(reply.rows) : [];
    });
    return (await Promise.all(read)).flat();
  },
  state: ({ period }) => (period ? '' : 'za mwezi huu'),
  only: [
    // "Kodi ya ofisi" is one of them.
    {
      office: ['', (row, says) => !says.includes('rent') || /office|ofisi/i.test(nameOf(row))],
      yard: ['', (row) => /yard/i.test(nameOf(row))],
    },
    {
      rent: ['za kodi', (row) => /rent|kodi/i.test(`${nameOf(row)} ${fieldText(row.category)}`)],
    },
    {
      unpaid: ['ambazo hazijalipwa', ({ outstanding }) => readableAmount(outstanding) > 0],
      paid: ['zilizolipwa', ({ paymentStatus }) => fieldText(paymentStatus) === 'paid'],
    },
  ],
  of: { kind: (row) => [nameOf(row)] },
  // A bill has a month and no day, so it is dated the first of that month.
  dayOf: ({ month }) => `${fieldText(month)}-01`,
  // For a bill of 500000 with 200000 outstanding, a question about unpaid bills sums 200000, and
  // other questions 500000.
  moneyOf: ({ amount, outstanding }, says) =>
    inShillings(readableAmount(says.includes('unpaid') ? outstanding : amount)),
  sums: ({ says, search = [] }) => (search.length > 0 || says.includes('rent') ? [] : ['kind']),
  lineOf: (row) =>
    `${fieldText(row.month)} · ${nameOf(row)} · ${tzs(readableAmount(row.amount))} · ${codeWords(fieldText(row.paymentStatus))}`,
  cellsOf: (row) => ({
    month: row.month,
    name: row.name,
    category: row.category,
    amount: row.amount,
    paid_amount: row.paidAmount,
    outstanding: row.outstanding,
  }),
};

/** Half a year. */
const DAYS_BACK = 160;

/**
 * With more earlier rows than this, just the first line of their answer is added.
 */
const MOST_EARLIER = 6;

/** "Rent ya yard tumelipa?": what is still unpaid of the months before is told with this month's. */
export const tellBills: TellRecords = async (token, asked) => {
  const told = await tellList(bills)(token, asked);
  // A question with its own period gets no earlier months, nor does one about paid bills that
  // found some.
  if (asked.period || asked.periods || (told.behind && asked.says.includes('paid'))) return told;
  const to = addCalendarDays(`${businessDay().slice(0, 7)}-01`, -1);
  // On 2024-07-10 `to` is 2024-06-30; 160 days before that is 2024-01-22, so `from` becomes
  // 2024-01-01. Five months in a row have 150 to 153 days, so this always reaches into the sixth
  // month back, and no further.
  const from = `${addCalendarDays(to, -DAYS_BACK).slice(0, 7)}-01`;
  const says = [...asked.says.filter((said) => said !== 'paid'), 'unpaid' as const];
  const earlier = await tellList(bills)(token, { ...asked, says, period: { from, to, name: 'miezi 6 iliyopita' } });
  const isLong = (earlier.behind?.rows.length ?? 0) > MOST_EARLIER;
  const message = isLong ? earlier.message.split('\n', 1)[0] : earlier.message;
  return earlier.behind ? { ...told, message: `${told.message}\n\n${message}` } : told;
};
