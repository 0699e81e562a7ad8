import { besideBefore } from '@/assistant/requests/follow-ups/continuedRequest';
import { isOfOneAmongMany, onlyThese } from '@/assistant/requests/rows-shown/ofRowsShown';
import { inAnotherList, ofPeople, partiesNamed } from '@/assistant/requests/rows-shown/rowsFollowed';
import { countsFewer } from '@/assistant/requests/rows-shown/rowsPointedAt';
import { canTell } from '../../answers/records/tellRecords';
import type { AskedBefore } from '../../turn/conversationMemory';
import { withChanges } from '../follow-ups/withChanges';
import type { Meaning } from '../meanings';
import { findAnswer } from '../question-frame/findAnswer';
import type { ReadRequest } from '../readRequest';
import { changesIt, type FollowUp, NO_SUBJECT } from '../talkBefore';
import type { Understood } from '../understand';
import { type ListAbove, listAbove } from './listAbove';

/** To whom a record belongs, the likeliest first. */
const BELONGS_TO: readonly Meaning[] = ['customers', 'suppliers', 'drivers', 'owners'];

/** "Kwa nani?" below an invoice asks for its customer. */
function withWhoseNamed(read: ReadRequest, { about }: ListAbove): ReadRequest {
  const asksOnlyWho = read.says.has('who') && [...read.says].every((said) => NO_SUBJECT.includes(said));
  const whose = asksOnlyWho ? BELONGS_TO.find((each) => canTell(about, [each])) : undefined;
  return whose ? { ...read, says: new Set([whose, 'which']) } : read;
}

/** The same list with what is said of its rows. */
function inSameList(talk: FollowUp, { about }: ListAbove): Omit<Understood, 'isCompleted'> | null {
  const { read, before } = talk;
  const whole = withChanges(talk);
  // Of other days there are other rows.
  const these = read.periods.length > 0 ? {} : onlyThese(before.shown?.few ?? []);
  const says = new Set([...whole.says].filter((said) => said !== 'that'));
  const asked = { ...whole, ...these, says, pointsBack: false };
  const found = findAnswer(asked, 'loosely', about);
  return found && { found, read: asked };
}

/**
 * What nobody has understood otherwise, asked of the rows that were told last: which of them, whose they are, the same of
 * another time, or what another list tells of them. Each word has to be one that the answer heeds.
 */
export function askedOfRows(said: ReadRequest, before: AskedBefore): Understood | null {
  const list = said.left.length === 0 ? listAbove(before) : null;
  if (!list) return null;
  const talk = besideBefore(withWhoseNamed(said, list), before);
  if (!changesIt(talk) || (before.shown && isOfOneAmongMany(said, before.shown))) return null;
  const people = partiesNamed(before);
  const rows = people ? ofPeople(people) : before.shown;
  // "Toa T 976 DKF, haifanyi kazi" takes it out of this very list.
  const takesOut = said.leftOut.length + said.except.length > 0;
  const asksAnother = rows && !talk.isNamed && !takesOut && talk.subject.length > 0;
  const asked = inSameList(talk, list) ?? (asksAnother ? inAnotherList(talk.read, rows, talk.asked) : null);
  // "Tangu lini hao watatu?" below five of them
  return asked && !countsFewer(said, before, asked.read) ? { ...asked, isCompleted: true } : null;
}
