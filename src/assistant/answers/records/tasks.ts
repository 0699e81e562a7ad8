import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';
import { businessDay, formatBusinessTime } from '@/core/time/businessTime';
import { readTimestamp } from '@/records/rowDates';

import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { isToday } from '../reading/days';
import { createListQuestionHandler } from './createListQuestionHandler';
import { breakdowns } from './movements';
import type { RecordList } from './recordList';
import type { RecordQuestionHandler, RecordsAnswer } from './recordsAnswer';
import { answerTripQuestion } from './trips';

const dueOn = ({ dueDate }: JsonRecord) => fieldText(dueDate).slice(0, 10);
const isDone = ({ status }: JsonRecord) => /complete|done|cancel/i.test(fieldText(status));
const isLate = (task: JsonRecord) => !isDone(task) && dueOn(task) !== '' && dueOn(task) < businessDay();
const isOf = (id: string) => (task: JsonRecord) => [task.assignedTo, task.createdBy].includes(id);

/** Today's tasks include those from earlier days that aren't done. */
function meant(asked: RecordQuestionDetails): RecordQuestionDetails {
  const says = asked.says.some((word) => ['closed', 'late'].includes(word)) ? asked.says : [...asked.says, 'isOpen'];
  const { period } = asked;
  return { ...asked, says, period: period && isToday(period) ? { ...period, from: '' } : period };
}

/** Tasks and reminders. If the question names nobody, only the user's own. */
export const tasks: RecordList<JsonRecord> = {
  title: 'Kazi za kufanya',
  fields: {
    when: {
      called: '',
      of: (task) => joinFilled([dueOn(task), fieldText(task.dueTime)], ' '),
    },
    where: { called: '', of: ({ location }) => fieldText(location) },
    who: { called: '', of: ({ assignedToName }) => fieldText(assignedToName) },
  },
  moduleId: 'planner',
  meant,
  async read(token, { names, asker = '' }) {
    const reply = await fetchAuthedResource('/planner/tasks', token, { priority: true });
    const rows = isJsonRecord(reply) ? readRecords(reply.tasks) : [];
    return names.some(({ kind }) => kind === 'employee') || !asker ? rows : rows.filter(isOf(asker));
  },
  only: [
    {
      isOpen: ['ambazo hazijafanyika', (task) => !isDone(task)],
      late: ['zilizopitwa na muda', isLate],
      closed: ['zilizofanyika', isDone],
    },
  ],
  of: { employee: ({ assignedToName, assignedTo }) => [fieldText(assignedToName), fieldText(assignedTo)] },
  dayOf: dueOn,
  isOldestFirst: true,
  lineOf(task) {
    const amount = amountOrZero(task.amount);
    return joinFilled(
      [
        joinFilled([dueOn(task), fieldText(task.dueTime)], ' '),
        fieldText(task.title),
        amount > 0 && formatMoneyWhole(amount, fieldText(task.currency) || 'TZS'),
        fieldText(task.personLabel),
        fieldText(task.location),
        fieldText(task.assignedToName),
        isLate(task) && 'imechelewa',
      ],
      ' · ',
    );
  },
  cellsOf: (task) => ({
    due_date: dueOn(task),
    due_time: task.dueTime,
    title: task.title,
    assigned_to: task.assignedToName,
    status: codeToWords(fieldText(task.status)),
  }),
};

/** Finds the plate in a text such as "T 632 DFU has left the road". */
const PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/;
const toldOn = ({ created_at }: JsonRecord) => {
  const time = readTimestamp(created_at);
  return time === null ? fieldText(created_at).slice(0, 10) : businessDay(time);
};
const toldAt = (notice: JsonRecord) => {
  const time = readTimestamp(notice.created_at);
  return time === null ? toldOn(notice) : `${toldOn(notice)} ${formatBusinessTime(time)}`;
};
const isUnread = ({ read_at }: JsonRecord) => !read_at;
const isAbout = (event: RegExp) => (notice: JsonRecord) => event.test(fieldText(notice.event_type));

/** Notifications that the user has received. */
export const notificationRecords: RecordList<JsonRecord> = {
  title: 'Taarifa (notifications)',
  moduleId: 'planner',
  async read(token) {
    const reply = await fetchAuthedResource('/notifications?filter=all', token, { priority: true });
    return isJsonRecord(reply) ? readRecords(reply.items) : [];
  },
  only: [
    { began: ['ambazo hazijasomwa', isUnread] },
    {
      offRoute: ['za lori nje ya njia', isAbout(/location|route/)],
      broken: ['za ubovu', isAbout(/breakdown/)],
      leave: ['za likizo', isAbout(/leave/)],
      loans: ['za mikopo', isAbout(/loan/)],
      papers: ['za hati', isAbout(/document/)],
    },
  ],
  // Users ask "ngapi sijasoma?" (how many haven't I read?).
  count(all) {
    const unread = all.filter(isUnread).length;
    return unread > 0 && unread < all.length ? `${all.length} · ambazo hujasoma ${unread}` : `${all.length}`;
  },
  of: { truck: ({ body }) => [PLATE.exec(fieldText(body))?.[0] ?? ''] },
  dayOf: toldOn,
  lineOf: (notice) =>
    joinFilled([toldAt(notice), fieldText(notice.title), fieldText(notice.body), isUnread(notice) && 'mpya'], ' · '),
  cellsOf: (notice) => ({ date: toldAt(notice), title: notice.title, text: notice.body }),
};

/**
 * Tells where the trucks are now. A report contains only the place of the breakdown, and the truck may have moved
 * since.
 */
async function placesNow(token: string, { behind }: RecordsAnswer): Promise<string | null> {
  const plates = [...new Set((behind?.rows ?? []).map(({ truck }) => fieldText(truck)).filter(Boolean))];
  const open = { kind: 'tell_records', about: 'trips', says: ['trips', 'where'], names: [] } as const;
  const told = await Promise.all(
    plates.map((plate) => answerTripQuestion(token, { ...open, plate }).catch(() => null)),
  );
  // The other lines are about the truck's trip, which nobody asked for.
  const places = told.flatMap((each) => each?.message.split('\n', 1) ?? []);
  return places.length > 0 ? places.join('\n') : null;
}

/** "T 816 DQV iliharibika?" (did it break down?) also looks through the notifications if there is no report. */
export const answerBreakdownQuestion: RecordQuestionHandler = async (token, asked) => {
  const reported = await createListQuestionHandler(breakdowns)(token, asked);
  const now = asked.says.includes('where') ? await placesNow(token, reported) : null;
  if (now) return { ...reported, message: `${now}\n\n${reported.message}` };
  if (reported.behind || !asked.plate) return reported;
  const told = await createListQuestionHandler(notificationRecords)(token, { ...asked, says: ['broken'] }).catch(
    () => null,
  );
  return told?.behind ? { ...told, message: `${reported.message}\n\n${told.message}` } : reported;
};
