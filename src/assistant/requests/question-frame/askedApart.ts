import { isShortGreeting } from '@/assistant/language/beside-requests/greetings';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { speaksOfItsCustomer } from '@/assistant/requests/name-lookup/customerOfTruck';
import { asksWhatItHolds } from '@/assistant/requests/reader/askedDays';
import { EACH } from '../../answers/records/recordList';
import { hasQuestionWord } from '../../language/questionTests';
import type { Turn } from '../../turn/turn';
import { NO_SUBJECT } from '../followUp';
import type { Meaning } from '../meanings';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { saysAny } from '../settled/settling';
import { CHOOSES } from '../talkBefore';
import { TELLS } from '../understand';
import { asksItself } from './asksTwice';
import { asks, type Clause, clausesIn, endsInRelative, leadsOn, tellsSomething } from './clauses';
import { findAnswer } from './findAnswer';
import { labelsOf } from './heeding';
import { isParty } from './standsAlone';
import { isTold } from './story';

/** "Halafu …", "also …": it only joins a question to the one before it. */
const JOINS = /^\W*(?:(?:na|and|pia|also|then|halafu|alafu|kisha|plus)(?!\p{L})[\s,:]*)+/iu;

const CHOOSES_ONLY: readonly Meaning[] = [...NO_SUBJECT, ...CHOOSES, 'compare', 'half'];

/** "Gurudumu wanasema hawajalipwa" is no question, but "invoice ambazo hazijalipwa" asks for them. */
export function onlyTells(read: ReadRequest): boolean {
  const words = read.names.reduceRight((text, { from, to }) => text.slice(0, from) + text.slice(to), read.words);
  return tellsSomething(words) && !asks(read) && !hasQuestionWord(read.words) && !endsInRelative(words);
}

const isNamed = ({ names, plates, numbers }: ReadRequest) => names.some(isParty) || plates.length + numbers.length > 0;

const GROUPS: readonly string[] = ['each', ...EACH.map(([word]) => word)];
/** "… na T 229 DFC kwa aina": by what it shall be summed up is no question. */
const isOnlyGrouped = ({ words, says }: ReadRequest) =>
  /\b(?:kwa|by|per)\s+(?:kila\s+)?\p{L}+\W*$/iu.test(words) && [...says].every((said) => GROUPS.includes(said));

/** Does a part say what it asks about? "Lori T 742 DZG" only says what that is. */
export function saysSubject(read: ReadRequest): boolean {
  const { says, names, plates, numbers } = read;
  if (isOnlyGrouped(read)) return false;
  const calls = [
    ...labelsOf(names.map(({ meant }) => meant[0]?.kind)),
    ...(plates.length > 0 ? ['trucks'] : []),
    ...(numbers.length > 0 ? ['trips', 'invoices', 'orders'] : []),
  ];
  return (
    [...says].some((said) => !CHOOSES_ONLY.includes(said) && !calls.includes(said)) ||
    (numbers.length > 0 && asks(read)) ||
    asksWhatItHolds(read)
  );
}

function isAnswered(read: ReadRequest): boolean {
  const found = findAnswer(read, 'loosely');
  return found !== null && 'action' in found && TELLS.includes(found.action.kind);
}

/** No truck has them, though the lists may be searched for its plate. */
const OF_NO_TRUCK: readonly Meaning[] = ['banks', 'salaries', 'staff', 'noDriver'];

/** Could a part that names nobody be asked of whomever another one names? */
export function mayBeOf(read: ReadRequest, { names, plates, numbers }: ReadRequest): boolean {
  if (isNamed(read) || (plates.length > 0 && saysAny(read.says, OF_NO_TRUCK))) return false;
  return findAnswer({ ...read, names: [...read.names, ...names], plates, numbers }, 'loosely') !== null;
}

interface Part {
  /** Without what joins it to the one before it. */
  readonly words: string;
  readonly read: ReadRequest;
  /** "Tunadaiwa kiasi gani na Gurudumu" goes on, "safari ngapi ziko wazi, na …" has ended. */
  readonly isBehindStop: boolean;
}

/** Does neither of two parts limit the other? */
function areApart(one: ReadRequest, { read: next, isBehindStop }: Part): boolean {
  // "Trip 1203 imetumia ngapi, na tunamdai mteja kiasi gani": he is the trip's.
  if (one.plates.length + one.numbers.length > 0 && speaksOfItsCustomer(next.words)) return false;
  // "Invoice na malipo ya Kopa Ridge" are both theirs, but "magari yasiyo na dereva, na Omary Chuwa anaendesha gari gani".
  if (isNamed(next)) return asksItself(next.words) || (isBehindStop && asksItself(one.words)) || !mayBeOf(one, next);
  return isNamed(one) && !mayBeOf(next, one);
}

/** Says what it is about, and is understood to its last word. */
export const isAnsweredWhole = (read: ReadRequest) =>
  saysSubject(read) && read.left.length === 0 && !read.pointsBack && !leadsOn(read) && isAnswered(read);

export const isWhole = (read: ReadRequest) => isAnsweredWhole(read) && !onlyTells(read) && !isShortGreeting(read.words);

const asksSame = ({ says }: ReadRequest, other: ReadRequest) =>
  says.size === other.says.size && [...says].every((said) => other.says.has(said));

/** "Kopa Ridge walilipa ngapi Novemba, na Twiga Tiles walilipa ngapi?": what is asked of both is asked of the same days. */
function withSameDays({ words, read }: Part, all: readonly Part[]): string {
  const same = all.find((other) => other.read.periods.length > 0 && asksSame(read, other.read));
  const [day] = same && read.periods.length === 0 ? periodPlacesIn(same.words) : [];
  return same && day ? `${words.replace(/[\s.?!]+$/, '')} ${same.words.slice(day.from, day.to)}` : words;
}

/** "1)", "(b)" */
const MARK = /(?:^|\s)\(?(?:[1-9]|[a-h])\)\s*(?=\p{L})/iu;
const INTRODUCES = /^[^?\d]{0,30}$/;

/** "Need: 1) trucks at border 2) total debt of customers": whoever numbers what he wants asks for each by itself. */
function numberedIn(message: string): readonly string[] | null {
  const [before = '', ...items] = message.split(MARK).map((item) => item.replace(/[\s,;]+$/, ''));
  return items.length > 1 && INTRODUCES.test(before) ? items : null;
}

/**
 * "Deni la Pwani Clearing, na T 742 DZG imefika wapi": where each part says what it asks, and of whom, none of them limits
 * another. Null for any other message.
 */
export async function askedApart(turn: Turn): Promise<readonly string[] | null> {
  const message = turn.words;
  const numbered = numberedIn(message);
  if (numbered) return numbered;
  const clauses = clausesIn(message, false);

  async function partAt({ from }: Clause, { to }: Clause): Promise<Part> {
    const joined = message.slice(from, to).replace(/[\s,;]+$/, '');
    const words = joined.replace(JOINS, '');
    return { words, read: await readPart(turn, words), isBehindStop: /[,;.?!]\s*$/.test(message.slice(0, from)) };
  }

  async function partsFrom(at: number, before: readonly ReadRequest[]): Promise<readonly Part[] | null> {
    const first = clauses[at];
    if (!first) return [];
    const { read: begin } = await partAt(first, first);
    // "… na T 103 DQC" only adds somebody to the question before it.
    if (at > 0 && isTold(begin) && begin.says.size === 0) return null;
    for (const [more, last] of clauses.slice(at).entries()) {
      const part = await partAt(first, last);
      // "… na dereva ni nani, na deni la Kopa Ridge": he is none of theirs.
      if (at > 0 && !isTold(begin) && begin.says.size > 0 && isNamed(part.read)) return null;
      const isApart = isWhole(part.read) && before.every((one) => areApart(one, part));
      const rest = isApart ? await partsFrom(at + more + 1, [...before, part.read]) : null;
      if (rest) return [part, ...rest];
    }
    return null;
  }

  const parts = clauses.length > 1 ? await partsFrom(0, []) : null;
  return parts && parts.length > 1 ? parts.map((part) => withSameDays(part, parts)) : null;
}
