/*
 * Tells the leave of named employees, fetched person by person, and falls back to a count of open
 * requests when nobody is named. Each leave is given a day of return worked out from its start and
 * length, and the list derives the last day away from that. `tellLeave` chooses the path: the list
 * for a name, then perhaps the trips of a driver with that name, or the HR dashboard for the
 * count.
 */
import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import { tellTrips } from '@/assistant/answers/records/trucks-trips/tellTrips';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { codeWords } from '@/core/text/codeWords';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readList } from '../../reading/companyLists';
import type { RecordList } from '../recordList';
import type { TellRecords } from '../recordsAnswer';
import { type OfStaff, ofStaff, readNamed } from './staffRows';

interface Leave extends OfStaff {
  readonly from: string;
  readonly back: string;
  readonly days: number;
  readonly status: string;
}

/**
 * The day of return is the first day back at work: 5 days from 2024-05-06 give 2024-05-11. Days
 * are counted on the calendar, weekends included.
 */
export function readLeave(row: JsonRecord, person: Leave['person']): Leave {
  const [from, days] = [fieldText(row.from), readableAmount(row.days)];
  return { person, from, days, back: addCalendarDays(from, days), status: fieldText(row.status) };
}

/**
 * Compares with the server's own status codes. "Waiting" and "unapproved" both stand for
 * `requested`, so a rejected leave is not among the unapproved.
 */
const isDecided = (status: string) => (leave: Leave) => leave.status === status;

/** When somebody is away. The server tells it of one employee at a time. */
export const leave: RecordList<Leave> = {
  title: 'Likizo',
  fields: {
    when: { called: 'kuanzia', of: ({ from }) => from },
    returning: { called: 'anarudi', by: ['expiring'], of: ({ back }) => back },
    howLong: { called: 'siku', by: ['lasts', 'count'], of: ({ days }) => `${days}` },
    report: {
      called: '',
      by: ['approved', 'unapproved', 'rejected', 'waiting'],
      of: ({ status }) => codeWords(status),
    },
  },
  moduleId: 'hr',
  async read(token, asked) {
    // The requests for the named people run side by side, and the result keeps the order in which
    // the people were found.
    const read = (await readNamed(token, asked)).map(async (person) => {
      const rows = await readList(apiPath`/hr/employees/${person.id}/profile/leave`, token);
      return rows.map((row) => readLeave(row, person));
    });
    return (await Promise.all(read)).flat();
  },
  only: [
    {
      approved: ['iliyoidhinishwa', isDecided('approved')],
      unapproved: ['ambayo haijaidhinishwa', isDecided('requested')],
      waiting: ['ambayo haijaidhinishwa', isDecided('requested')],
      rejected: ['iliyokataliwa', isDecided('rejected')],
    },
  ],
  of: { employee: ofStaff.employee },
  dayOf: ({ from }) => from,
  // The day of return is no longer leave, so the last day is the one before: back on 2024-05-11
  // means away until 2024-05-10.
  lastDayOf: ({ back }) => addCalendarDays(back, -1),
  daysOf: ({ days }) => days,
  lineOf: ({ person, from, back, days, status }) =>
    `${person.name} · ${from} · siku ${days} · anarudi ${back} · ${codeWords(status)}`,
  cellsOf: ({ person, from, back, days, status }) => ({ name: person.name, from, back, days, status }),
};

/**
 * Put above the list when the balance is asked for, because the rows tell what was requested and
 * not what remains.
 */
const NO_DAYS_LEFT = 'HR haina idadi ya siku za likizo zilizobaki. Zilizoombwa ni hizi:';

/** Of all, HR counts only the requests that nobody has answered. */
export const tellLeave: TellRecords = async (token, asked) => {
  if (asked.names.length > 0) {
    const isOfRest = asked.says.includes('balance');
    const told = await tellList(leave)(token, asked);
    // This comes before the look at trips, so a question about the balance is never answered with
    // a trip.
    if (isOfRest) return { ...told, message: `${NO_DAYS_LEFT}\n\n${told.message}` };
    // If "leave" itself was said, an empty list is the answer. Without that word, a question about
    // returning may mean a trip.
    if (told.behind || asked.says.includes('leave')) return told;
    // "Hamisi anarudi lini?" of a driver who is under way
    const names = asked.names.map(({ name }) => ({ kind: 'driver' as const, name, id: '' }));
    // The same names are asked for again as drivers, with an empty id, and the other words of the
    // question are replaced by `underWay`. The trip answer is used only if it has rows behind it;
    // otherwise the leave answer stands.
    const onRoad = await tellTrips(token, { ...asked, names, says: ['underWay'] });
    return onRoad.behind ? onRoad : told;
  }
  const dashboard = await fetchAuthedResource('/hr/dashboard', token, { priority: true });
  // A dashboard reply that isn't a record is told as 0 requests.
  const waiting = isJsonRecord(dashboard) ? readableAmount(dashboard.leaveRequests) : 0;
  // HR counts those of any day.
  const requests = `Maombi ya likizo ambayo hayajajibiwa${asked.period ? ', ya siku zote' : ''}: ${waiting}`;
  // Both lines are told in either case; these words only decide which comes first.
  const isOfRequests = ['requests', 'waiting', 'unapproved'].some((word) => asked.says.includes(word));
  // Whoever is asked about comes first.
  const told = isOfRequests
    ? [requests, 'Majina yao HR hainipi kwa pamoja: taja mtu, mfano "likizo ya Juma Mwinyi".']
    : ['Orodha ya walio likizo HR hainipi kwa pamoja: taja mtu, mfano "likizo ya Juma Mwinyi".', requests];
  return { message: told.join('\n') };
};
