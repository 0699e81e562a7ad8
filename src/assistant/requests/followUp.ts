import { COST_TYPES } from '../answers/records/expenses';
import { PAPER_TYPES } from '../answers/records/papers';
import type { AskedBefore } from '../turn/conversationMemory';
import { isMeaning, type Meaning } from './askedWords';
import type { ReadRequest } from './readRequest';

/** They ask about something, but name no subject. */
const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'or'];
const NAMES_KIND: readonly Meaning[] = ['customers', 'suppliers', 'banks', 'owners', 'drivers'];
const SENDS: readonly Meaning[] = ['mail', 'whatsapp', 'file'];
const STATES: readonly Meaning[] = ['unpaid', 'paid', 'late', 'isOpen', 'closed', 'most', 'longest', 'trucks'];
/** Of each of these, a new one takes the place of the one before. */
const KINDS_OF: readonly (readonly string[])[] = [COST_TYPES, PAPER_TYPES, ['unpaid', 'paid'], NAMES_KIND];
const FOLLOWS = /^(?:na|and|je|what about|how about|vipi|pia|also|kwa|ya|za|hapana|no|only)\b|\b(?:je|tu|only)\W*$/i;
const AGAIN = /\b(?:tena|again)\b/i;
const LONGEST = 6;

export function toRemember({ says, names, plates, numbers, periods, currency, format }: ReadRequest): AskedBefore {
  return {
    says: [...says].filter((meaning) => meaning !== 'that'),
    names: names.flatMap(({ meant }) => (meant.length === 1 ? meant : [])),
    plates,
    numbers,
    periods,
    currency,
    format,
  };
}

/**
 * "Na Twiga Tiles?" and "mwezi uliopita je?" as whole requests: what they name takes the place of what was named
 * before. "Namba yake ya simu?" and "wamelipa lini?" ask something else about whoever was spoken of. Null for what
 * follows nothing.
 */
export function continued(read: ReadRequest, before: AskedBefore | undefined): ReadRequest | null {
  if (!before || read.left.length > 0) return null;
  const { says, names, plates, numbers, periods } = read;
  const pointsBack = read.pointsBack || AGAIN.test(read.words);
  const isNamed = names.length + plates.length + numbers.length > 0;
  const was = {
    names: before.names.map((name) => ({ from: 0, to: 0, meant: [name] })),
    plates: before.plates,
    numbers: before.numbers,
  };
  const subject = [...says].filter((meaning) => !NO_SUBJECT.includes(meaning));
  const refines = [...NAMES_KIND, ...SENDS, ...STATES, ...KINDS_OF.flat()];
  if (subject.some((meaning) => !refines.includes(meaning))) {
    return pointsBack && !isNamed ? { ...read, ...was, says: new Set(subject) } : null;
  }
  const isShort = read.words.trim().split(/\s+/).length <= LONGEST;
  const follows = pointsBack || FOLLOWS.test(read.words.trim()) || subject.length === 0;
  const changes = isNamed || periods.length > 0 || subject.length > 0 || read.currency !== undefined;
  // "Toa Excel" is about the rows that were shown.
  const isSent = subject.some((meaning) => SENDS.includes(meaning));
  if (!isShort || !follows || !changes || (isSent && !pointsBack)) return null;
  const replaced = KINDS_OF.filter((kind) => subject.some((meaning) => kind.includes(meaning))).flat();
  const ofNames = isNamed && before.names.length > 0 ? NAMES_KIND : [];
  const kept = before.says.filter(isMeaning).filter((said) => !replaced.includes(said) && !ofNames.includes(said));
  const kinds = before.names.map(({ kind }) => kind);
  const alike = names.map((mention) => {
    const meant = mention.meant.filter(({ kind }) => kinds.includes(kind));
    return meant.length > 0 ? { ...mention, meant } : mention;
  });
  return {
    ...read,
    says: new Set([...kept, ...subject]),
    ...(isNamed ? { names: alike } : was),
    periods: periods.length > 0 ? periods : before.periods,
    currency: read.currency ?? before.currency,
    format: read.format ?? before.format,
  };
}
