import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { containsAny, createPhraseRegex } from './phrases';

/** Which part of the daily summary the user asks for. */
export interface PersonalBriefRequest {
  readonly focus: 'activity' | 'payments' | 'all';
  readonly date?: string;
}

const ACTIVITY = createPhraseRegex(
  'activity audit, staff activity, user activity, watumiaji, mtumiaji, staff, wafanyakazi, kuna kitu, kisicho sawa, ' +
    'hakipo sawa, si sawa, angalia watumiaji, check users, check staff, what did users, nini wamefanya, wamefanya nini, ' +
    'posted wrong, something wrong, suspicious, shaka',
);
const PAYMENTS = createPhraseRegex(
  'payment advice, payments advice, malipo, lipa nini, nilipe nini, nilipie nini, pay what, what to pay, ' +
    'payments to pay, malipo ya kulipa, uliza malipo, question payment, payments to question, malipo ya kuuliza, ' +
    'niulize payment, approve payment, thibitisha malipo, malipo leo, malipo ya leo, nifanye malipo gani',
);
const ALL = createPhraseRegex(
  'personal assistant, daily brief, muhtasari, nisaidie leo, brief me, check everything, angalia kila kitu, ' +
    'summary today, leo nifanye nini, what should i do, mambo ya leo, assistant brief',
);
const ADVICE = createPhraseRegex('nishauri, advise me, advice, ushauri');
const ADVICE_TOPIC = createPhraseRegex('payment, malipo, invoice, ankara, staff, watumiaji');
const YESTERDAY = createPhraseRegex('jana, yesterday');
const DAY_MS = 24 * 60 * 60 * 1000;

export function extractBriefDate(text: string): string | undefined {
  const written = /\b20\d{2}-\d{2}-\d{2}\b/.exec(text)?.[0];
  return written ?? (YESTERDAY.test(text) ? businessDay(Date.now() - DAY_MS) : undefined);
}

export function parsePersonalBriefRequest(text: string): PersonalBriefRequest | null {
  const said = normalizeAssistantText(text);
  const date = extractBriefDate(text);
  const [activity, payments] = [ACTIVITY.test(said), PAYMENTS.test(said)];
  if (activity !== payments) return { focus: activity ? 'activity' : 'payments', date };
  if (activity || ALL.test(said)) return { focus: 'all', date };
  if (!ADVICE.test(said) || !ADVICE_TOPIC.test(said)) return null;
  const isStaff = containsAny(said, 'staff, watumiaji, user, activity, wafanyakazi');
  return { focus: isStaff ? 'activity' : 'payments', date };
}

interface BriefPoint {
  readonly category: string;
  readonly severity: string;
  readonly title: string;
  readonly detail: string;
  readonly hint: string;
}

export interface PersonalBrief {
  readonly date: string;
  readonly timezone: string;
  readonly summary_line: string;
  readonly pay_now: readonly { readonly label: string; readonly detail: string }[];
  readonly question_payments: readonly BriefPoint[];
  readonly can_view_activity: boolean;
  readonly activity_event_count: number;
  readonly flags: readonly BriefPoint[];
}

function readPoint(row: JsonRecord): BriefPoint {
  return {
    category: fieldText(row.category),
    severity: fieldText(row.severity),
    title: fieldText(row.title),
    detail: fieldText(row.detail),
    hint: fieldText(row.hint),
  };
}

export function readPersonalBrief(reply: JsonRecord): PersonalBrief | null {
  const date = fieldText(reply.date);
  if (!date) return null;
  return {
    date,
    timezone: fieldText(reply.timezone),
    summary_line: fieldText(reply.summary_line),
    pay_now: readRecords(reply.pay_now).map((row) => ({ label: fieldText(row.label), detail: fieldText(row.detail) })),
    question_payments: readRecords(reply.question_payments).map(readPoint),
    can_view_activity: reply.can_view_activity === true,
    activity_event_count: Number(fieldText(reply.activity_event_count)) || 0,
    flags: readRecords(reply.flags).map(readPoint),
  };
}

function pointLines({ severity, title, detail, hint }: BriefPoint): readonly string[] {
  return [`• [${severity}] ${title}: ${detail}`, ...(hint ? [`  → ${hint}`] : [])];
}

function orElse(lines: readonly string[], otherwise: string): readonly string[] {
  return lines.length > 0 ? lines : [otherwise];
}

function paymentLines({ pay_now, question_payments }: PersonalBrief): readonly string[] {
  const due = pay_now.map(({ label, detail }) => `• ${label}: ${detail}`);
  return [
    '',
    'Malipo — lipa / pay now:',
    ...orElse(
      due.length > 0 ? [...due, '', 'Open Menu → Invoices (unpaid) to pay or record payments.'] : [],
      '• Hakuna invoice zenye salio kubwa zinazosubiri (No urgent unpaid invoices in top list).',
    ),
    '',
    'Malipo — uliza / kagua (question before paying):',
    ...orElse(
      question_payments.slice(0, 8).flatMap(pointLines),
      '• Hakuna malipo makubwa au ya shaka leo (No flagged payments).',
    ),
  ];
}

function activityLines(brief: PersonalBrief): readonly string[] {
  if (!brief.can_view_activity) return ['', 'Staff activity review is for CEO/Management/Admin roles only.'];
  const flags = brief.flags.filter(({ category }) => category === 'activity' || category === 'payment').slice(0, 10);
  return [
    '',
    `Watumiaji — shughuli leo (${brief.activity_event_count} events):`,
    ...orElse(
      flags.flatMap(pointLines),
      '• Hakuna kitu kinachoonekana kisicho sawa (No unusual staff actions flagged).',
    ),
    '',
    'Full detail: Profile → Staff activity.',
  ];
}

export function formatPersonalBriefMessage(brief: PersonalBrief, focus?: PersonalBriefRequest['focus']): string {
  return [
    `Personal assistant — ${brief.date} (${brief.timezone})`,
    brief.summary_line,
    ...(focus === 'activity' ? [] : paymentLines(brief)),
    ...(focus === 'payments' ? [] : activityLines(brief)),
    '',
    'I flag patterns only — you decide what to approve, pay, or reverse.',
  ].join('\n');
}
