import { roleAllowsAction } from '../actions/roleGate';
import { asksToHandOut } from '../exports/handOutRequest';
import { beginsWithCommand } from '../language/commandWords';
import { isSmallTalk } from '../language/greetings';
import { chitchatReplyMessage, isAssistantChitchat } from '../language/smallTalk';
import { companyNames, placeNames } from '../lists/companyNames';
import { isPolite, readAnswer } from '../reading/readAnswer';
import type { AskedBefore } from '../turn/conversationMemory';
import { noteInTrail } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { confirmOrRun } from './answerRequest';
import { askWhich } from './askBack';
import type { Meaning } from './askedWords';
import type { AssistantAction } from './assistantAction';
import { continued, toRemember } from './followUp';
import { bareModule, openRequest } from './openRequest';
import { readMessage } from './readMessage';
import { type ReadRequest, readRequest } from './readRequest';
import { remarkIn } from './remarks';
import { type Found, findAnswer } from './requestTable';

interface Understood {
  readonly found: Found;
  readonly read: ReadRequest;
  /** By what was said before, and not by the message alone. */
  readonly isCompleted: boolean;
}

function understand(read: ReadRequest, before: AskedBefore | undefined): Understood | null {
  const whole = continued(read, before);
  const completed = whole && findAnswer(whole);
  if (whole && completed) return { found: completed, read: whole, isCompleted: true };
  if (read.left.length > 0 || read.says.has('that')) return null;
  const found = findAnswer(read);
  return found && { found, read, isCompleted: false };
}

const CLAUSES = /[,.;:!—–]\s+|\s-\s|\s(?=(?:naomba|hebu|lakini|nataka kujua|ninachotaka|please|can you)\b)/i;
const SHORTEST_STORY = 10;
const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'mail', 'whatsapp', 'file'];
const LABELS: readonly Meaning[] = ['customers', 'suppliers', 'owners', 'drivers'];

/** People tell at length what happened before they ask: the last clause that asks something is the question. */
async function askedInStory(turn: Turn, read: ReadRequest): Promise<Understood | null> {
  const { words } = turn;
  if (read.left.length === 0 || words.split(/\s+/).length < SHORTEST_STORY || beginsWithCommand(words)) return null;
  const last = words.split(CLAUSES).at(-1) ?? words;
  if (last === words) return null;
  const known = [...(await companyNames(turn)), ...(await placeNames(turn))];
  const clause = readRequest(last, known);
  const asks = [...clause.says].some((meaning) => !NO_SUBJECT.includes(meaning));
  if (clause.left.length > 0 || !asks) return null;
  const own =
    clause.names.length + clause.plates.length + clause.numbers.length > 0
      ? clause
      : { ...clause, names: read.plates.length > 0 ? [] : read.names, plates: read.plates };
  // "Yule dereva Frank Makame …" told already who he is.
  const says = new Set([
    ...own.says,
    ...(own === clause || read.plates.length > 0 ? [] : LABELS.filter((label) => read.says.has(label))),
  ]);
  says.delete('that');
  const found = findAnswer({ ...own, says });
  return found && { found, read: own, isCompleted: true };
}

/** Amounts are booked, and not asked about. */
function isMoneyOrder(words: string): boolean {
  return readRequest(words).left.some((word) => /\d/.test(word));
}

function isOnlyGreeting({ words, says, left, names, plates, periods }: ReadRequest): boolean {
  if (isPolite(words)) return true;
  return says.size + left.length + names.length + plates.length + periods.length === 0 && isAssistantChitchat(words);
}

/** A bare yes or no, and no "hapana, Kopa Ridge". */
function isAnswer(words: string): boolean {
  const rest = words.replace(/^(?:hapana|no)\b[\s,]*/i, '');
  return readAnswer(words) !== null && (rest === words || rest === '' || isPolite(rest) || readAnswer(rest) !== null);
}

/** What is understood to its last word, and can be answered from the records. */
export async function answerAsked(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  if (!options.token || !words || isAnswer(words) || asksToHandOut(words) || isMoneyOrder(words)) return null;
  const read = isSmallTalk(words) ? readRequest(words) : await readMessage(turn);
  const before = session.conversationMemory.lastAsked;
  const opened = openRequest(read, before?.names) ?? bareModule(read);
  if (opened) return run(opened, turn, read, false);
  // What others may know, the company's server decides.
  if (options.userContext && !options.userContext.isAdmin && !options.userContext.isOps) return null;
  if (isOnlyGreeting(read))
    return run(
      { kind: 'reply', message: chitchatReplyMessage(words.replace(/ahsante/i, 'asante')) },
      turn,
      read,
      false,
    );
  const remark = remarkIn(read);
  if (remark) return { message: remark, session };
  const understood = understand(read, before) ?? (await askedInStory(turn, read));
  if (!understood) return null;
  const { found, isCompleted } = understood;
  if ('unsure' in found) return askWhich(found.unsure, read, turn);
  return run(found.action, turn, understood.read, isCompleted);
}

async function run(
  action: AssistantAction,
  turn: Turn,
  read: ReadRequest,
  isCompleted: boolean,
): Promise<AssistantTurnResult> {
  const { words, session, options } = turn;
  const { allowed, reason = 'Huna ruhusa ya amri hii.' } = roleAllowsAction(options.userContext, action);
  if (!allowed) return { message: reason, session: noteInTrail(session, words, action.kind, 'denied', options) };
  const conversationMemory = { ...session.conversationMemory, lastAsked: toRemember(read) };
  return confirmOrRun(action, { ...turn, session: { ...session, conversationMemory } }, isCompleted);
}
