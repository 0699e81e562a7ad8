import { withoutUnwantedFormat } from '@/assistant/language/report-requests/reportFormats';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { COURTESY, isPolite, readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { undoingIn } from '@/assistant/reading/yes-no/undoing';
import { roleAllowsAction } from '../actions/roleGate';
import { beginsWithCommand } from '../language/commandWords';
import { oneOf, tidy } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { confirmOrRun } from '../requests/answerRequest';
import type { ReportSchedule } from '../requests/assistantAction';
import { findAnswer } from '../requests/question-frame/findAnswer';
import { readMessage } from '../requests/readMessage';
import { asksNothing } from '../requests/small-talk/asksNothing';
import { isAnythingOpen } from '../turn/draftSlots';
import { withAnswerAtHand } from '../turn/handOut';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { clockIn } from './clockIn';
import { asWish, planIn } from './planIn';
import { plansCalledOff, speaksOfPlans } from './planNamed';
import { saysNotWhat } from './planOfAnswer';
import { loadScheduledReports, type ScheduledReport } from './scheduledReports';
import { isScheduleRemoval, scheduleOf, WEEKDAYS } from './scheduleRequest';

/** "Hapana bana itakuwa kelele, iwe jumatano tu": what it shall be stands behind it. */
const MAKE_IT = /^.*\b(?:iwe|ziwe|uwe|(?:i|u)?fany[ae]|ibadilishe|make it|change it to|let it be)\b/is;
const ONLY_MADE = /^\W*(?:make it|change it to|let it be|(?:i|u)?fany[ae]|ibadilishe)\b/i;
const DAILY = /\b(?:kila siku|every day|daily)\b/i;
const DAYS = new RegExp(`\\b(?:${WEEKDAYS.map(([name]) => name).join('|')})s?\\b`, 'i');
const SAYS_NO_MORE = new RegExp(
  `\\b(?:${oneOf(
    `${COURTESY}, kila, every, each, siku ya, on, at, only, pekee, muda uleule, muda ule ule, saa ileile, saa ile ile, same time, the same time, badala yake, instead`,
  )})\\b`,
  'gi',
);
const MADE_JUST_NOW = 10 * 60_000;
const SAME_TURN = 5000;

const FORMAT = /\b(?:pdf|excel|csv)\b/i;
const SUFFICES = /\b(?:inatosha|itatosha|is enough|is fine|kwa|iwe|as|in)\b/gi;

const AS_FORMAT = /[\s,]*(?:\b(?:na|and|iwe|kwa|kwenye|katika|kama|in|as)\s+)*\b(?:pdf|excel|csv)\b/i;

/** "Excel tu inatosha", "make it 7am, and excel not pdf": the kind of file, beside whatever else shall change. */
function withFormat(said: string, plan: ReportSchedule): ReturnType<typeof scheduleOf> | null {
  const words = withoutUnwantedFormat(said);
  const [format] = FORMAT.exec(words) ?? [];
  if (!format) return changed(words, plan);
  const planned = scheduleOf({
    ...plan,
    command: tidy(`${plan.command.replace(FORMAT, ' ')} ${format.toLowerCase()}`),
  });
  const rest = words.replace(AS_FORMAT, ' ');
  const isAll = !/[\p{L}\d]/u.test(rest.replace(ONLY_MADE, ' ').replace(SUFFICES, ' ').replace(SAYS_NO_MORE, ' '));
  return isAll ? planned : changed(rest, planned);
}

const BY_MAIL = /\b(?:e-?mail|barua pepe)\b/i;
const NOT_OTHERWISE = /[\s,]*\b(?:sio|siyo|si|not)\s+(?:kwa\s+|by\s+|on\s+)?whats\s?app\b/i;

/** "Iwe kwa email, sio whatsapp" */
function byMail(words: string, plan: ScheduledReport): ReturnType<typeof scheduleOf> | null {
  const rest = [NOT_OTHERWISE, BY_MAIL, SUFFICES, SAYS_NO_MORE].reduce((left, said) => left.replace(said, ' '), words);
  if (!BY_MAIL.test(words) || /[\p{L}\d]/u.test(rest)) return null;
  return scheduleOf({ ...plan, command: BY_MAIL.test(plan.command) ? plan.command : `${plan.command} kwa email` });
}

const IN_PLACE_OF = /[\s,]*\b(?:badala ya|instead of|rather than|(?:na\s+)?si[oy]*|(?:and\s+)?not)\s+(.+)$/i;

/** "Saa moja na nusu badala ya saa mbili", "7am instead of 9" */
function withoutFormerTime(wish: string): string {
  const [said = '', former = ''] = IN_PLACE_OF.exec(wish) ?? [];
  const rest = former
    .replace(clockIn(former)?.said ?? '', ' ')
    .replace(DAYS, ' ')
    .replace(DAILY, ' ');
  return /\p{L}/u.test(rest.replace(SAYS_NO_MORE, ' ')) ? wish : wish.replace(said, '');
}

const namesTime = (words: string) => DAYS.test(words) || DAILY.test(words) || clockIn(words) !== null;

/** The plan as the words change it; null where they say anything else. */
function changed(words: string, plan: ReportSchedule): ReturnType<typeof scheduleOf> | null {
  // "Saa 2 asubuhi" alone says it, too, and "saa 2 asubuhi iwe imefika" before it.
  const behind = words.replace(MAKE_IT, '');
  const said = asWish(namesTime(behind) || /\d/.test(behind) ? behind : words);
  const wish = withoutFormerTime(afterNo(said) || said);
  const day = DAYS.exec(wish)?.[0].toLowerCase() ?? '';
  const daily = DAILY.test(wish);
  const clock = clockIn(wish);
  // "Make it 5", of a plan for the evening
  const hour =
    clock || day || !MAKE_IT.test(words) ? undefined : /^\W*(\d{1,2})\W*$/.exec(wish.replace(SAYS_NO_MORE, ' '))?.[1];
  const left = [day, clock?.said ?? '', hour ?? ''].reduce(
    (text, part) => text.replace(new RegExp(part, 'i'), ' '),
    wish,
  );
  if (!saysNotWhat(left.replace(DAILY, ' ')) || !(day || daily || clock || hour) || Number(hour ?? 1) > 12) return null;
  const inSameHalf = (named: number) => (named % 12) + (plan.hour < 12 ? 0 : 12);
  const isHalfOpen = clock !== null && /^[1-9]:\d\d$/.test(clock.said);
  const named = hour === undefined ? clock?.hour : Number(hour);
  const weekday = day ? WEEKDAYS.find(([name]) => day.startsWith(name))?.[1] : daily ? undefined : plan.weekday;
  return scheduleOf({
    command: plan.command,
    daily: daily || (!day && plan.daily),
    weekday,
    hour: named === undefined ? plan.hour : hour || isHalfOpen ? inSameHalf(named) : named,
    minute: clock?.minute ?? (hour ? 0 : plan.minute),
  });
}

/** "Hapana, asante" may only say that nothing else is wanted, "sitaki tena" is said of the plan. */
const ONLY_NO = new RegExp(`^\\W*(?:(?:${oneOf(`hapana, no, nope, nah, ${COURTESY}`)})\\W*)+$`, 'i');

/** "Ondoa hiyo ya jumatatu": with another day, another plan is meant. */
function callsOff(words: string, { weekday }: ScheduledReport): boolean {
  const ownDay = WEEKDAYS.flatMap(([name, day]) => (day === weekday ? name : [])).join('|');
  const rest = ownDay
    ? words.replace(new RegExp(`\\s+(?:(?:ya|of|on|every|kila)\\s+)*(?:${ownDay})\\b`, 'i'), '')
    : words;
  // "Hapana, ijumaa baada ya kikao" wants it at another time.
  const isNo = readAnswer(words) === 'no' && !ONLY_NO.test(words) && !namesTime(rest);
  return undoingIn(rest) !== undefined || isNo;
}

/** "Acha hiyo, kila jumanne nitumie wateja": what is wanted in its place is a tap away. */
function withNextNamed(removed: AssistantTurnResult, words: string): AssistantTurnResult {
  const undoing = undoingIn(words) ?? words;
  const next = words.slice(words.indexOf(undoing) + undoing.length).replace(/^[\s,.;:!–—-]+/, '');
  const isRequest = next !== '' && (beginsWithCommand(next) || hasQuestionWord(next) || planIn(next) !== null);
  return isRequest
    ? { ...removed, message: `${removed.message}\nBado sijafanya: "${next}".`, suggestions: [next] }
    : removed;
}

const POINTS_AT_ONE = /\b(?:hiyo|hii|ile|ifute|iondoe|that|this|it)\b/i;

/** "The 25th", "tarehe 5", "mwisho wa mwezi" */
const DAY_OF_MONTH =
  /^\W*(?:(?:on|the|kila|siku|ya|tarehe|basi)\s+)*(?:\d{1,2}(?:st|nd|rd|th)?|mwisho|mwanzo|last day|first day|end|start)(?:\s+(?:of|[yw]a)?\s*(?:the|each|every|kila)?\s*(?:mwezi|month))?\W*$/i;

/** "Weka na bank balances humo", "add the debts too" */
const PUTS_IN =
  /^\W*(?:weka|ongeza|jumuisha|add|include|put)\s+(?:(?:na|pia|also|in)\s|.*\b(?:humo|pia|too|also|as well|(?:to|in) (?:it|there))\W*$)/i;

/** "Jumapili usitume", "Elisha naye apate": right below a plan, what asks for nothing by itself is said of the plan. */
async function isSaidOfPlan(turn: Turn): Promise<boolean> {
  const { words, session, options } = turn;
  if (!options.token || isAnythingOpen(session) || hasQuestionWord(words) || planIn(words)) return false;
  if (PUTS_IN.test(words.replace(/,.*$/s, ''))) return !hasMoney(words);
  const isAnswer = readAnswer(words) !== null && !namesTime(words);
  if (isPolite(words) || isAnswer || beginsWithCommand(words) || hasMoney(words)) return false;
  const read = await readMessage(turn);
  return !asksNothing({ ...read, words }) && !findAnswer(read, 'loosely') && words.trim().includes(' ');
}

const CAN_CHANGE =
  'Naweza kubadilisha siku, saa na aina ya faili. Ratiba moja ina ripoti moja, na inakukumbusha hapa kwenye chat.';

/** "Actually make it the 25th" behind a plan that can't be made: another one, or refused once more. */
async function changeRefused(turn: Turn, refused: ReportSchedule): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const schedule = withFormat(words, refused);
  const isOfMonth = MAKE_IT.test(words) && DAY_OF_MONTH.test(words.replace(MAKE_IT, ''));
  if (!schedule && !isOfMonth && !(await isSaidOfPlan(turn))) return null;
  const action = schedule
    ? ({ kind: 'manage_schedule', operation: 'add', schedule } as const)
    : ({ kind: 'manage_schedule', operation: 'refuse', schedule: refused } as const);
  const { allowed, reason = '' } = roleAllowsAction(options.userContext, action);
  // It is still spoken of.
  return allowed
    ? confirmOrRun(action, turn)
    : { message: reason, session: { ...session, handsOut: { ...action, operation: 'refuse' } } };
}

/** "Make it 5", "iwe ijumaa", "cancel that" below a plan that was just made. */
export async function changePlan(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const { conversationMemory, handsOut } = session;
  const done = handsOut?.kind === 'manage_schedule' ? handsOut.operation : undefined;
  // "Kila tarehe 1 …" was refused, and changes no plan that was made before it. Whoever calls it off sees which there are.
  if (handsOut?.kind === 'manage_schedule' && handsOut.operation === 'refuse')
    return speaksOfPlans(undoingIn(words) ?? '')
      ? confirmOrRun({ kind: 'manage_schedule', operation: 'list' }, turn)
      : changeRefused(turn, handsOut.schedule);
  const isSpokenOf = done !== undefined || conversationMemory.lastActionKind === 'manage_schedule';
  if (!isSpokenOf && !speaksOfPlans(words)) return null;
  const plans = await loadScheduledReports();
  const [removeIndex, another] = plansCalledOff(words, plans);
  if (removeIndex !== undefined && another === undefined)
    return confirmOrRun({ kind: 'manage_schedule', operation: 'remove', removeIndex }, turn);
  if (!isSpokenOf) return null;
  const [plan] = plans;
  const isNew = plan !== undefined && Date.now() - Date.parse(plan.createdAt) <= MADE_JUST_NOW;
  // "Usitume jumatatu, iwe jumanne" puts it right.
  const schedule = isNew ? (byMail(words, plan) ?? withFormat(words, plan)) : null;
  if (isNew && !schedule && done === 'add' && callsOff(words, plan))
    return withNextNamed(
      await confirmOrRun({ kind: 'manage_schedule', operation: 'remove', removeIndex: 0 }, turn),
      words,
    );
  // Below the only one there is, "drop that one" means it.
  if (done === 'list' && plans.length === 1 && POINTS_AT_ONE.test(undoingIn(words) ?? ''))
    return confirmOrRun({ kind: 'manage_schedule', operation: 'remove', removeIndex: 0 }, turn);
  // "Futa zote" below the list, or one of several: that tells how each is removed, or that there is none.
  if (another !== undefined || (done === 'list' && isScheduleRemoval(words) && undoingIn(words)))
    return confirmOrRun({ kind: 'manage_schedule', operation: 'list' }, turn);
  if (!isNew) return null;
  // A plan waits for no yes, and whoever gives one shall not doubt it.
  const isLastReply = Date.parse(conversationMemory.updatedAt ?? '') - Date.parse(plan.createdAt) < SAME_TURN;
  if (isLastReply && readAnswer(words) === 'yes')
    return { message: `Tayari imewekwa: ${plan.label} — "${plan.command}".`, session };
  if (schedule) return confirmOrRun({ kind: 'manage_schedule', operation: 'add', schedule, instead: plan.id }, turn);
  if (done !== 'add' || !(await isSaidOfPlan(turn))) return null;
  const message = `Ratiba iko vilevile: ${plan.label} — "${plan.command}".\n${CAN_CHANGE}`;
  return { message, session: withAnswerAtHand(session) };
}
