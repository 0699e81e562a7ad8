import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { codeToWords } from '@/core/text/codeToWords';
import { businessDay, formatBusinessTime } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readTimestamp } from '@/records/rowDates';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';
import { buildUserDisplayNameMap } from '@/reports/trucks/nameReaders';

import { lastDaysPeriod } from '../../language/periodRanges';
import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { loadApiRows } from '../reading/companyLists';
import { isoDaysAgo } from '../reading/days';
import { COST_TYPE_FILTERS, COST_TYPES } from './expenses';
import { buildShillingAmount, type RecordList } from './recordList';

/** An entry of the activity log. */
interface Deed {
  readonly row: JsonRecord;
  readonly day: string;
  readonly clock: string;
  readonly who: string;
  readonly userId: string;
  readonly what: string;
}

const MOST_DAYS = 7;
const WHAT = fieldList('summary_line', 'action', 'event', 'description');

/** Some servers send events only for a given user, so we ask for each user separately. */
async function readDay(token: string, date: string, names: ReadonlyMap<string, string>): Promise<readonly Deed[]> {
  const ask = (user_id = '') =>
    fetchAuthedResource(`/activity-logs?${buildListQuery({ date, user_id })}`, token, { priority: true });
  const eventsIn = (reply: unknown) => (isJsonRecord(reply) ? readRecords(reply.events_flat) : []);
  const reply = await ask();
  const users = isJsonRecord(reply) ? readRecords(reply.users) : [];
  const own = eventsIn(reply);
  const events =
    own.length > 0
      ? own
      : (await Promise.all(users.map(({ user_id }) => ask(fieldText(user_id)).then(eventsIn)))).flat();
  return events.map((row) => {
    const time = readTimestamp(row.created_at);
    const userId = fieldText(row.user_id);
    return {
      row,
      day: date,
      clock: time === null ? '' : formatBusinessTime(time),
      who: fieldText(row.user_name) || (names.get(userId) ?? ''),
      userId,
      what: codeToWords(firstFilledText(row, WHAT)),
    };
  });
}

/** The log loads day by day. For a long period, only its last days are shown. */
function meant(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { period = lastDaysPeriod(0, 'leo') } = asked;
  const [to = ''] = [period.to, businessDay()].sort();
  const first = isoDaysAgo(to, MOST_DAYS - 1);
  const isLong = period.from < first;
  return { ...asked, period: isLong ? { ...period, from: first, to, name: `${first} – ${to}` } : { ...period, to } };
}

const saysSo = (written: RegExp) => (deed: Deed) => written.test(deed.what);

/** The activity log: who did what in the app, and when. */
export const activityRecords: RecordList<Deed> = {
  title: 'Shughuli kwenye mfumo',
  fields: {
    who: { called: '', of: ({ who }) => who },
    when: { called: '', of: ({ day, clock }) => joinFilled([day, clock], ' ') },
  },
  moduleId: 'users',
  meant,
  async read(token, { period = lastDaysPeriod(0) }) {
    const names = buildUserDisplayNameMap(await loadApiRows('/users', token).catch(() => []));
    const days: string[] = [];
    for (let day = period.from; day <= period.to && days.length < MOST_DAYS; day = addCalendarDays(day, 1))
      days.push(day);
    return (await Promise.all(days.map((day) => readDay(token, day, names)))).flat();
  },
  only: [
    {
      deleted: ['ya kufuta', saysSo(/delet|remov/i)],
      added: ['ya kuongeza', saysSo(/\badd|creat/i)],
      edited: ['ya kubadilisha', saysSo(/correct|chang|updat|edit/i)],
      paid: ['ya kulipa', saysSo(/\bpa(?:id|y)/i)],
      signedIn: ['ya kuingia', saysSo(/sign|log/i)],
    },
    {
      personal: ['ya matumizi binafsi', saysSo(/personal/i)],
      orders: ['ya orders', saysSo(/order/i)],
      expenses: ['ya gharama', saysSo(/expense/i)],
    },
    Object.fromEntries(
      COST_TYPES.map((type) => [
        type,
        [
          COST_TYPE_FILTERS[type][0].replace(/^za/, 'ya'),
          ({ row }: Deed) => COST_TYPE_FILTERS[type][1].test(fieldText(row.narration)),
        ],
      ]),
    ),
  ],
  of: {
    employee: ({ who, userId }) => [who, userId],
    truck: ({ row }) => [fieldText(row.truck)],
    kind: ({ row }) => [fieldText(row.narration)],
  },
  dayOf: ({ day }) => day,
  moneyOf: ({ row }) => buildShillingAmount(amountOrZero(fieldText(row.amount).replace(/^[A-Z]+ /, ''))),
  // Additions, corrections and deletions don't make a useful total. Amounts only count for the largest or smallest one.
  total: (_, says) => (says.includes('most') || says.includes('least') ? undefined : ''),
  sums: ({ says }) => (says.some((said) => said !== 'activity') ? [] : ['employee']),
  lineOf: ({ row, day, clock, who, what }) =>
    joinFilled(
      [joinFilled([day, clock], ' '), who, what, fieldText(row.narration), fieldText(row.amount), fieldText(row.truck)],
      ' · ',
    ),
  cellsOf: ({ row, day, clock, who, what }) => ({
    date: day,
    time: clock,
    user: who,
    event: what,
    about: row.narration,
    amount: row.amount,
    truck: row.truck,
  }),
};

const rolesOf = (user: JsonRecord) => {
  const names = readRecords(user.roles).map(({ name }) => fieldText(name));
  return names.filter(Boolean).join(', ') || fieldText(user.role_name);
};

const phoneOf = ({ phone_number }: JsonRecord) => formatPhoneDisplay(phone_number);

/** People who can sign in, with their roles. */
export const users: RecordList<JsonRecord> = {
  title: 'Watumiaji wa mfumo',
  fields: {
    role: { called: 'role', of: (user) => rolesOf(user) || 'hana' },
    contact: { called: 'simu', of: phoneOf },
  },
  moduleId: 'users',
  read: async (token) => (await loadApiRows('/users', token)).filter((user) => 'roles' in user || 'role_name' in user),
  only: [
    {
      inactive: ['waliofungwa', ({ status }) => fieldText(status) === 'inactive'],
      isOpen: ['wanaotumika', ({ status }) => fieldText(status) !== 'inactive'],
    },
  ],
  of: {
    employee: (user) => [nameOf(user), fieldText(user.id)],
    kind: (user) => [rolesOf(user)],
  },
  sums: ({ names, says }) => (names.length > 0 || says.includes('who') ? [] : ['kind']),
  lineOf: (user) => joinFilled([nameOf(user), rolesOf(user) || 'hana role', phoneOf(user)], ' · '),
  cellsOf: (user) => ({ name: nameOf(user), role: rolesOf(user), phone: phoneOf(user), status: user.status }),
};

const nameOf = (user: JsonRecord) =>
  fieldText(user.name) || joinFilled([fieldText(user.first_name), fieldText(user.last_name)], ' ');
