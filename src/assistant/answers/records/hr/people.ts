/*
 * Answers who works for the company and what they are paid. Both lists first rewrite the question
 * in `meant`, because the same word can be a filter, a field to tell or a sum. Salaries join three
 * sources for one month: the payroll summary for what is due and paid, the plan for gross pay, and
 * the staff list for the person. `tellSalaries` sends questions about people, limits or several
 * periods to the salaries list, and answers the rest from the summary itself.
 */
import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { isToday } from '@/assistant/answers/reading/days';
import { type Employee, IN_HR, loadStaff } from '@/assistant/answers/reading/staffList';
import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import { inShillings, type RecordList } from '@/assistant/answers/records/recordList';
import type { TellRecords } from '@/assistant/answers/records/recordsAnswer';
import { nextSuch, type Period } from '@/assistant/language/periods/calendarPeriods';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { codeWords } from '@/core/text/codeWords';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { loadPlan, monthOf, type OfStaff, ofStaff, personOf, STAFF_KINDS, SUSPENDED, staffCells } from './staffRows';

const isDriver = ({ job }: Employee) => /driver|dereva/i.test(job);

/** "Turn boy na madereva, nani wengi?" is about both. */
function withDrivers(asked: AskedRecords): AskedRecords {
  const { says, names } = asked;
  // "Drivers" would otherwise be a filter beside the named job. Turned into a second job name it
  // makes two names, and `sums` then groups by job, which gives the comparison asked for.
  const isOfJobs = says.includes('drivers') && names.some(({ kind }) => kind === 'job');
  if (!isOfJobs) return asked;
  return {
    ...asked,
    says: says.filter((word) => !['drivers', 'most', 'who'].includes(word)),
    names: [...names, { kind: 'job', name: 'Driver', id: '' }],
  };
}

/** "Leo tuna madereva wangapi?" counts all who work here, and not those who joined today. */
const ofNow = (asked: AskedRecords) =>
  isToday(asked.period) && !asked.says.includes('joined') ? { ...asked, period: undefined } : asked;

const isSuspended = ({ status }: Employee) => status === 'suspended';
const TERMS = ['permanent', 'onContract', 'casual'];
/**
 * One of these words makes `staff` pass `IN_HR` to `loadStaff`; without them nothing is passed.
 */
const ONLY_IN_HR = ['suspended', 'departments', 'office', 'joined', 'kinds', ...TERMS];

/** "Halima ni wa mkataba au wa kudumu?" asks on which terms she works, whichever were named. */
function withTermsTold(asked: AskedRecords): AskedRecords {
  const isOfOne = asked.names.some(({ kind }) => kind === 'employee');
  // Taking the terms out keeps them from filtering: asked whether a casual worker is permanent,
  // the list would come back empty. `kinds` tells the terms instead. The length shows whether any
  // term was said.
  const says = asked.says.filter((word) => !TERMS.includes(word));
  return isOfOne && says.length < asked.says.length ? { ...asked, says: [...says, 'kinds'] } : asked;
}

/** Who works for the company. */
export const staff: RecordList<Employee> = {
  // The three steps change different parts of the question, and each returns it untouched when it
  // doesn't apply.
  meant: (asked) => withTermsTold(withDrivers(ofNow(asked))),
  title: 'Wafanyakazi',
  fields: {
    jobTitle: { called: 'kazi', of: ({ job }) => job },
    departments: { called: 'idara', of: ({ department }) => department },
    contact: { called: 'simu', of: ({ phone }) => phone },
    email: { called: 'email', of: ({ email }) => email },
    joined: { called: 'tangu', of: ({ joined }) => joined },
    kinds: { called: 'ajira', of: ({ terms }) => codeWords(terms) },
  },
  moduleId: 'employees',
  read: (token, { says }) => loadStaff(token, ONLY_IN_HR.some((word) => says.includes(word)) ? IN_HR : undefined),
  only: [
    {
      permanent: ['wa kudumu', ({ terms }) => terms === 'permanent'],
      onContract: ['wa mkataba', ({ terms }) => terms === 'contract'],
      casual: ['wa muda', ({ terms }) => terms === 'casual'],
    },
    { joined: ['walioajiriwa', ({ joined }) => joined !== ''] },
    { suspended: ['waliosimamishwa', isSuspended], isOpen: ['walio kazini', (person) => !isSuspended(person)] },
    { noPhone: ['bila simu', ({ phone }) => !phone] },
    { drivers: ['madereva', isDriver] },
    { office: ['wa ofisi', ({ department }) => /office|ofisi/i.test(department)] },
  ],
  of: {
    // The id is matched as well, so a person already identified is found whatever the spelling of
    // the name.
    employee: ({ name, id }) => [name, id],
    job: ({ job }) => [job],
    department: ({ department }) => [department],
  },
  dayOf: ({ joined }) => joined,
  // Groups by job when several names are given, or when nothing but staff, a count or the office
  // is asked about. A question with no words at all passes `every` and is grouped too.
  sums: ({ says, names }) =>
    names.length > 1 || (names.length === 0 && says.every((said) => ['staff', 'count', 'office'].includes(said)))
      ? ['job']
      : [],
  // Name, job and phone are always offered; code, email, terms and joining day only when the
  // question has their word. A suspension is told unasked, so that nobody suspended passes for
  // working.
  lineOf(person, says) {
    const { name, code, job, phone, joined, email, terms } = person;
    const state = isSuspended(person) && 'amesimamishwa';
    return joinFilled(
      [
        name,
        job,
        says.includes('who') && code,
        phone,
        says.includes('contact') && email,
        says.includes('kinds') && codeWords(terms),
        says.includes('joined') && joined && `tangu ${joined}`,
        state,
      ],
      ' · ',
    );
  },
  cellsOf: ({ name, job, department, terms, joined, phone }) => ({
    name,
    job_title: job,
    department,
    employment_type: terms,
    joined_on: joined,
    phone,
  }),
};

/**
 * The server's own label for the first instalment; `installmentsOf` compares with it exactly.
 */
const FIRST_HALF = '15th';
const INSTALLMENTS: Readonly<Record<string, string>> = {
  [FIRST_HALF]: 'Tarehe 15',
  'Month end': 'Mwisho wa mwezi',
  Monthly: 'Kwa mwezi',
};

interface Dues {
  readonly due: number;
  readonly paid: number;
  readonly remaining: number;
}

/**
 * One person's month with its instalments added up, where `due` is what is to be paid after
 * deductions.
 */
interface Salary extends Dues, OfStaff {
  /** What somebody earns, before anything is taken off. */
  readonly gross: number;
  readonly state: string;
}

/**
 * Sums rows of any level that have these three fields: one person's instalments, or whole
 * instalments of the company.
 */
const duesOf = (rows: readonly JsonRecord[]): Dues => ({
  due: sumOf(rows, (row) => readableAmount(row.due)),
  paid: sumOf(rows, (row) => readableAmount(row.paid)),
  remaining: sumOf(rows, (row) => readableAmount(row.remaining)),
});
const duesText = ({ due, paid, remaining }: Dues) => `${tzs(due)} · imelipwa ${tzs(paid)} · bado ${tzs(remaining)}`;

/** "Mshahara wa tarehe 15" is the first of a month's two. */
const installmentsOf = (summary: JsonRecord, { period }: AskedRecords) => {
  // Only a single day counts, as from 2024-05-15 to 2024-05-15; a range that ends on the 15th
  // means the whole month. Where the month has no instalment with that label, all of them are
  // used.
  const isOfFirst = period !== undefined && period.from === period.to && period.from.endsWith('-15');
  const all = recordsIn(summary.installments);
  const first = all.filter(({ label }) => fieldText(label) === FIRST_HALF);
  return isOfFirst && first.length > 0 ? first : all;
};

/** Is the month's payroll approved? What is paid was. */
const stateOf = ({ periodStatus }: JsonRecord) =>
  ['calculated', 'reviewed'].includes(fieldText(periodStatus)) ? 'haijaidhinishwa' : 'imeidhinishwa';

async function readMonth(token: string, { period }: AskedRecords): Promise<JsonRecord> {
  // Payroll is kept by month, so just the month in which the period starts is read.
  const month = (period?.from ?? businessDay()).slice(0, 7);
  const reply = await fetchAuthedResource(`/hr/payroll/summary?period_start=${month}-01`, token, { priority: true });
  const summary = isJsonRecord(reply) ? reply : {};
  // The month itself, as 2024-05, serves as label when the summary has none or the reply can't be
  // read, so that a title can still be made.
  return { ...summary, label: fieldText(summary.label) || month };
}

const UNPAID = ['ambayo haijalipwa', ({ remaining }: Salary) => remaining > 0] as const;

/** What each is to be paid for a month. */
export const salaries: RecordList<Salary> = {
  title: 'Mishahara',
  fields: {
    amount: {
      called: '',
      by: ['count', 'gross'],
      of: ({ gross, due }) => `${tzs(gross)} kwa mwezi, ${tzs(due)} baada ya makato`,
    },
    paid: { called: '', by: ['unpaid', 'owing', 'balance'], of: duesText },
    approved: { called: '', by: ['unapproved'], of: ({ state }) => state },
  },
  moduleId: 'hr',
  // Somebody paid twice a month appears in two instalments. The rows are collected by employee id
  // before they are summed, so 300000 on the 15th and 400000 at month end become one salary of
  // 700000 due.
  async read(token, asked) {
    const people = new Map<string, JsonRecord[]>();
    const [known, plan] = await Promise.all([loadStaff(token), loadPlan(token, monthOf(asked))]);
    // A null salary, or somebody missing from the plan, gives a gross of 0 and doesn't drop the
    // row.
    const earned = new Map(plan.map(({ employeeId, configuredSalary }) => [employeeId, configuredSalary ?? 0]));
    const month = await readMonth(token, asked);
    const parts = installmentsOf(month, asked);
    for (const row of parts.flatMap((part) => recordsIn(part.employees))) {
      const id = fieldText(row.employeeId);
      people.set(id, [...(people.get(id) ?? []), row]);
    }
    return [...people].map(([id, rows]) => ({
      person: personOf(known, id, fieldText(rows[0]?.employeeName)),
      ...duesOf(rows),
      gross: earned.get(id) ?? 0,
      state: stateOf(month),
    }));
  },
  // "Nani analipwa mshahara mkubwa?" asks what people earn, and not who has got it; "imelipwa ngapi?" how much of all is
  // paid, and not who has got all of his.
  meant(asked) {
    const { says } = asked;
    // "Wangapi wamelipwa?" counts people, and "kiasi gani" their money.
    const people = says.includes('amount') ? [] : ['staff', 'drivers'];
    // "How many are paid" with staff or drivers named asks about people, so "paid" goes on
    // filtering; with "amount" it asks about money. `isOfSum` below depends on this being settled
    // first.
    const isOfSome = ['who', 'which', 'file', ...people].some((word) => says.includes(word));
    const isOfSum = ['count', 'amount'].some((word) => says.includes(word)) && !isOfSome;
    const isOfEarned = says.includes('most') || says.includes('least');
    // "Wanaolipwa zaidi ya milioni moja" earn so much.
    if (asked.limit) return { ...asked, says: [...says.filter((word) => word !== 'paid'), 'gross'] };
    // With the "paid" filter left in, a total would leave out whoever has received nothing, and a
    // ranking by earnings would skip them.
    if (isOfSum || isOfEarned) return { ...asked, says: says.filter((word) => word !== 'paid') };
    // "Nani wamelipwa?"
    return isOfSome ? { ...asked, says: says.map((word) => (word === 'paidOut' ? 'paid' : word)) } : asked;
  },
  state: ({ period }) => (period ? '' : 'ya mwezi huu'),
  only: [
    {
      unpaid: UNPAID,
      owing: UNPAID,
      owed: UNPAID,
      paid: ['iliyolipwa yote au sehemu', ({ paid }) => paid > 0],
    },
    STAFF_KINDS,
    SUSPENDED,
    { gross: ['kabla ya makato', () => true] },
  ],
  of: ofStaff,
  // The first match wins. With 900000 gross, 700000 due and 200000 remaining, "unpaid" gives
  // 200000, "most" gives 900000, and a plain question gives 700000. A question with both "unpaid"
  // and "most" therefore ranks by what remains.
  moneyOf({ due, remaining, gross }, says) {
    const isSaid = (words: readonly string[]) => words.some((word) => says.includes(word));
    if (isSaid(['unpaid', 'owing', 'owed'])) return inShillings(remaining);
    // "Nani ana mshahara mkubwa?" asks what people earn, whatever is taken off this month.
    return inShillings(isSaid(['gross', 'most', 'least', 'average']) ? gross : due);
  },
  // Totals by department suit a general question; names, a limit or "who" call for the people
  // themselves.
  sums: ({ says, names, limit }) =>
    names.length > 0 || limit || ['who', 'which', 'drivers'].some((word) => says.includes(word)) ? [] : ['department'],
  // "Tumelipa mishahara kiasi gani?" isn't what there is to pay.
  more(all) {
    // Told for two salaries or more, since the line of a single one already shows what is paid and
    // what remains.
    const [paid, remaining] = [sumOf(all, (salary) => salary.paid), sumOf(all, (salary) => salary.remaining)];
    return all.length > 1 ? [`• Imelipwa: ${tzs(paid)} · bado: ${tzs(remaining)}`] : [];
  },
  lineOf(salary, says) {
    // Shows the figure that `moneyOf` ranks by; without it the order of the lines would seem wrong
    // wherever deductions differ.
    const isOfGross = ['gross', 'most', 'least'].some((word) => says.includes(word));
    const earned = isOfGross ? `${tzs(salary.gross)} kabla ya makato · ya kulipwa ` : '';
    const { name, code = '', job } = salary.person;
    return `${joinFilled([name, job, code], ' · ')}: ${earned}${duesText(salary)}`;
  },
  cellsOf: (salary) => ({
    ...staffCells(salary),
    gross: salary.gross,
    due: salary.due,
    paid: salary.paid,
    remaining: salary.remaining,
  }),
};

/**
 * Any of these words takes `tellSalaries` to the list of people in place of the month's summary.
 */
const ASKS_PEOPLE = [
  'who',
  'which',
  'most',
  'least',
  'count',
  'each',
  'drivers',
  'departments',
  'office',
  'unpaid',
  'owing',
  'average',
  'gross',
  'file',
];

/**
 * Serves as wording and as a marker: `tellSalaries` recognises an unprepared month by a message
 * that ends with it, so nothing may follow it there.
 */
const NOT_PREPARED = 'haijaandaliwa.';
const SOON_DAYS = 45;

/** "Ya Januari imeshapitishwa?" at the end of December means the one to come. */
function comingMonth(period: Period | undefined): Period | undefined {
  const next = period && nextSuch(period);
  // On 2024-12-28 the limit is 2025-02-11, so a January that starts on 2025-01-01 is taken. On
  // 2024-11-01 the limit is 2024-12-16, and the same January is still too far off.
  return next !== period && next && next.from <= addCalendarDays(businessDay(), SOON_DAYS) ? next : undefined;
}

/** What a month's salaries come to; of whom is asked, what each is paid. */
export const tellSalaries: TellRecords = async (token, asked) => {
  const [person, another] = asked.names;
  // Comparing periods, or asking what changed, needs the list, as the summary below covers one
  // month.
  const isOfTimes = (asked.periods ?? []).length > 1 || asked.says.includes('changed');
  if (
    person ||
    isOfTimes ||
    asked.limit ||
    asked.search?.length ||
    ASKS_PEOPLE.some((word) => asked.says.includes(word))
  ) {
    const told = await tellList(salaries)(token, asked);
    // The salary profile is added for exactly one named employee; for a job, a department or
    // several names there is no single profile to read.
    const earned = person?.kind === 'employee' && !another ? await readSalary(token, person.id) : '';
    return { ...told, message: joinFilled([told.message, earned], '\n') };
  }
  const summary = await readMonth(token, asked);
  // Instalments with nothing due are dropped, and a month in which none is left counts as not
  // prepared.
  const parts = installmentsOf(summary, asked).filter(({ due }) => readableAmount(due) > 0);
  const title = `Mishahara — ${fieldText(summary.label)}`;
  if (parts.length === 0) {
    const none = `${title}: ${NOT_PREPARED}`;
    const coming = comingMonth(asked.period);
    // Asks the same question again for the coming month. It can repeat only while `comingMonth`
    // finds another period that starts soon enough.
    const next = coming ? (await tellSalaries(token, { ...asked, period: coming })).message : none;
    // If the coming month isn't prepared either, the answer names the month first asked about.
    // Otherwise the coming month is told, with a note that the earlier one has nothing.
    return { message: next.endsWith(NOT_PREPARED) ? none : `${next}\n\n${none}` };
  }
  const lines = parts.map((part) => {
    const label = fieldText(part.label);
    return `• ${INSTALLMENTS[label] ?? label}: ${duesText(duesOf([part]))}`;
  });
  // Counted from the summary's own list of employees; counting in the instalments would take
  // somebody paid twice as two.
  const people = recordsIn(summary.employees).length;
  // Gross pay comes from the plan for the whole month, even when the question is about the 15th
  // alone.
  const gross = sumOf(await loadPlan(token, monthOf(asked)), ({ configuredSalary }) => configuredSalary ?? 0);
  // Approval is told only when asked about; otherwise this is `false` and adds nothing to the
  // head.
  const state = ['approved', 'unapproved'].some((said) => asked.says.includes(said)) && stateOf(summary);
  const head = `${title}: ${joinFilled([state, duesText(duesOf(parts)), `watu ${people}`], ' · ')}`;
  return { message: [head, ...lines, `• Kabla ya makato: ${tzs(gross)}`].join('\n') };
};

/** What somebody earns, and what is taken off before it is paid. */
async function readSalary(token: string, id: string): Promise<string> {
  const address = `/hr/employees/${encodeURIComponent(id)}/profile/salary`;
  // This is an addition to an answer already made, so a failed request gives an empty text and
  // doesn't lose that answer.
  const reply = await fetchAuthedResource(address, token, { priority: true }).catch(() => null);
  if (!isJsonRecord(reply)) return '';
  const { nssf, loanDeduction } = isJsonRecord(reply.preview) ? reply.preview : {};
  const taken = [
    ['NSSF', readableAmount(nssf)],
    ['mkopo', readableAmount(loanDeduction)],
  ] as const;
  const earned = readableAmount(reply.salary_amount);
  // A deduction of 0 isn't mentioned. With NSSF 50000 and no loan the text names NSSF alone, and
  // with neither the whole part about deductions is left out.
  const off = taken.flatMap(([name, amount]) => (amount > 0 ? `${name} ${tzs(amount)}` : []));
  // Without a salary above 0 nothing is told, not even the deductions.
  return earned > 0
    ? joinFilled([`Mshahara kwa mwezi ${tzs(earned)}`, off.length > 0 && `makato: ${off.join(', ')}`], ' · ')
    : '';
}
