import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';

interface PlannerNotice {
  readonly id: string;
  readonly title: string;
  readonly body: string;
}

/** The user's tasks, payments and documents for today, as counted by the server. */
export interface PlannerAttention {
  readonly tasksDueToday: number;
  readonly appointments: number;
  readonly paymentReminders: number;
  readonly overdue: number;
  readonly urgentTasks: number;
  readonly paymentsDueToday: number;
  readonly documentsNeedAttention: number;
  readonly unclassified: number;
  readonly ready: boolean;
  readonly urgentNotices: readonly PlannerNotice[];
}

const MOST_NOTICES = 3;

/** A line of the card. A press searches for the task in `query`. */
export interface PlannerTodayLine {
  readonly text: string;
  readonly query?: string;
}

export interface PlannerTodayContent {
  readonly summary: string;
  readonly attention: readonly PlannerTodayLine[];
  readonly notices: readonly PlannerTodayLine[];
  /** The text of the urgent task, if there is exactly one. */
  readonly taskQuery?: string;
}

export function readPlannerAttention(answer: unknown): PlannerAttention {
  const fields = isJsonRecord(answer) ? answer : {};
  const count = (name: string) => amountOrZero(fields[name]);
  return {
    tasksDueToday: count('tasksDueToday'),
    appointments: count('appointments'),
    paymentReminders: count('paymentReminders'),
    overdue: count('overdue'),
    urgentTasks: count('urgentTasks'),
    paymentsDueToday: count('paymentsDueToday'),
    documentsNeedAttention: count('documentsNeedAttention'),
    unclassified: count('unclassified'),
    ready: fields.ready === true,
    urgentNotices: readRecords(fields.notifications)
      .map(({ id, title, body }) => ({ id: fieldText(id), title: fieldText(title), body: fieldText(body) }))
      .filter(({ id, body }) => id.startsWith('task-') && body),
  };
}

/** Null if the server's planner isn't ready yet. Its zeros would look like a free day. */
export function buildPlannerTodayContent(day: PlannerAttention): PlannerTodayContent | null {
  const { overdue, urgentTasks, paymentsDueToday, documentsNeedAttention, unclassified, urgentNotices } = day;
  const total = overdue + urgentTasks + paymentsDueToday + documentsNeedAttention + unclassified;
  if (!day.ready && total === 0 && day.tasksDueToday === 0) return null;

  const [firstNotice] = urgentNotices;
  const counted = (count: number, words: string): readonly PlannerTodayLine[] =>
    count > 0 ? [{ text: `${count} ${words}` }] : [];
  const urgent =
    urgentTasks === 1 && firstNotice
      ? [{ text: `1 urgent task — ${firstNotice.body}`, query: firstNotice.body }]
      : counted(urgentTasks, 'urgent tasks');
  return {
    summary: [
      `${day.tasksDueToday} tasks`,
      `${day.appointments} appointment`,
      `${day.paymentReminders} payment reminders`,
      `${overdue} overdue`,
      `${documentsNeedAttention} documents need attention`,
    ].join(' · '),
    attention: [
      ...counted(overdue, 'overdue tasks'),
      ...counted(paymentsDueToday, 'payments due today'),
      ...urgent,
      ...counted(documentsNeedAttention, 'documents need attention'),
      ...counted(unclassified, 'unclassified documents'),
    ],
    notices:
      urgentTasks === 1
        ? []
        : urgentNotices.slice(0, MOST_NOTICES).map(({ title, body }) => ({ text: `${title}: ${body}`, query: body })),
    taskQuery: urgentNotices.length === 1 ? firstNotice?.body : undefined,
  };
}
