import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';

import { isTown } from '../../answers/logistics/places';
import { escapeRegExp } from '../../language/phrases';
import { isQuestionMessage } from '../../language/questionChecks';
import { canBePurpose, isEventDescription, readPurposeText } from '../../reading/canBePurpose';
import { findNameRanges, isActionVerb } from '../../reading/findUnexplainedWords';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { readNote } from '../../reading/readNote';
import { findDateRanges, isWeekday } from '../../reading/readReplyDate';
import { findCommandWordAt } from '../command-frame/commandWords';
import { readCorrection } from '../corrections';
import type { PartyNames } from '../knownNames';
import { readCommandParts } from '../namedParties';
import type { OpenDraft } from './draftStore';

const NOTES = ['notes', 'description'];
const noteOf = (draft: JsonRecord) => NOTES.map((field) => fieldText(draft[field])).find(Boolean) ?? '';

/** Says what the money is for: "ya chai" (for tea), "kununua …" (to buy …). */
const SAYS_WHAT_FOR =
  /^(?:(?:ni|ilikuwa|it was|its|it's)\s+)?(?:ya|za|wa|kwa ajili ya|for|ku(?!toka|wenda)[a-z]{4,}|(?:ni|a|tu|wa)(?:me|li)(?:nunu|kodi|lipi)[a-z]+)\s+\p{L}{3}/iu;

/** A word before the purpose: "za courier" (for the courier), "for the guards". */
const INTRODUCES = /(?:^|\s)(?:[yzwl]a|cha|kwa ajili ya|for)\s+$/i;

/** Does a word such as "ya" (for) introduce the purpose in this reply? */
export function isPurposeIntroduced(purpose: string, reply: string): boolean {
  return purpose !== '' && INTRODUCES.test(reply.slice(0, Math.max(0, reply.indexOf(purpose))));
}

/** Asks for a note: "andika ni deni la septemba" (write that it's the debt of September). */
const ASKS_TO_NOTE =
  /^(?:(?:na|and|pia|also|please|tafadhali)\s+)*(?:andika|taja|ongeza|mention|write|say|add|note)\s+(?:(?:kuwa|kwamba|that)\s+)?(?:ni|ilikuwa|it(?:['’]s| is| was))\s+(?:(?:for|[yz]a)\s+)?(?=\p{L}{3})/iu;

/** A note in quotes is taken as it is: "andika 'rambirambi Urio' tu" (just write 'condolences Urio'). */
const QUOTED =
  /^(?:(?:na|and|pia|also|please|tafadhali|naomba|just)\s+)*(?:u?(?:andik|wek)[ae]|iwe|write|put|say|note)\s+["'‘’“](\S.*\S)["'’”](?:\s+(?:tu|only|pekee))?\W*$/i;

/** Users may answer their own question: "ya nini? Ni chakula cha wageni" (what for? It's food for guests). */
const ASKS_HIMSELF =
  /^(?:na\s+)?(?:[yz]a nini|what for|for what)\s*\?+\s*(?:ni\s+|it['’]?s\s+)?(?:[yz]a\s+|for\s+)?(?=\p{L}{3})/iu;
const withoutAsking = (reply: string) => reply.replace(ASKS_TO_NOTE, '').replace(ASKS_HIMSELF, '');

/** Adds to the note: "It is T 919 DBP, put that in the note too". */
const IN_NOTE =
  /^(?:(?:ni|it['’]?s|it is)\s+)?(\S.*?)[\s,.;]+(?:(?:na|and)\s+)?(?:i?wek[ae]|i?andik[ae]|put|add|write)\s+(?:(?:that|it|this|hiyo|hilo)\s+)?(?:in|on|to|kwenye|katika)\s+(?:the\s+)?(?:notes?|maelezo|description)(?:\s+(?:too|also|as well|pia))?\W*$/i;

export function isNoteRequest(reply: string): boolean {
  if (QUOTED.test(reply) || IN_NOTE.test(reply)) return true;
  const said = withoutAsking(reply);
  return (
    said !== reply && canBePurpose(said) && findDateRanges(said).length === 0 && readMentionedAmounts(said).length === 0
  );
}

const WRITES = /^(?:(?:tafadhali|please|just)\s+)?(?:i?andik(?:[ae]|we)|isomeke|write)\s+/i;
/** Something that is paid for, such as "ada ya shule" (school fees). */
const NAMES_GOODS = /^\p{L}{3,}\s+(?:[yzlw]a|cha|vya|of|for)\s+\p{L}{3}/u;

const GOODS = String.raw`\p{L}{3,}(?:\s+(?:[yzwl]a|cha|vya|of|for)\s+\p{L}{3,}){0,2}`;
const LISTS_GOODS = new RegExp(String.raw`^${GOODS}(?:\s*,\s*${GOODS})*(?:\s+(?:na|and)\s+|\s*,\s*)${GOODS}$`, 'u');

/** A first test, without the names in the company's records. */
export const mayListGoods = (reply: string) => [LISTS_GOODS, NAMES_GOODS].some((goods) => goods.test(reply.trim()));

/**
 * Does the reply list goods, like "stempu na bahasha" (stamps and envelopes)? Names from the company's records don't
 * count.
 */
function listsGoods(reply: string, names: PartyNames): boolean {
  const words = reply.split(/[\s,]+/).filter((word) => !/^(?:na|and|[yzwl]a|cha|vya|of|for|the)$/i.test(word));
  return (
    mayListGoods(reply) &&
    findNameRanges(reply, names.customers).length === 0 &&
    readCommandParts(reply, names).every(({ is }) => is !== 'party') &&
    words.every(
      (word) => findCommandWordAt(word, 0) === null && !isActionVerb(word) && !isWeekday(word) && !isTown(word),
    )
  );
}

const LAUGHS = /[\s,.]+(?:lol|haha\w*|hehe\w*)\W*$/i;

/** "Mpaka Clearing Agents ndiyo" (Mpaka Clearing Agents, yes) repeats a name from the summary, and is no purpose. */
function repeatsName(reply: string, draft: JsonRecord): boolean {
  const labels = Object.keys(draft).filter((field) => field.endsWith('Label'));
  return labels.some((field) => {
    const label = fieldText(draft[field]).toLowerCase();
    return label !== '' && reply.trim().toLowerCase().startsWith(label);
  });
}

/** May a remark become the note, although the user didn't call it one? */
export function canBecomeNote(remark: string, open: Pick<OpenDraft<JsonRecord>, 'draft' | 'isWaiting'>): boolean {
  return readNoteReply(remark, open) !== null || (noteOf(open.draft) === '' && NAMES_GOODS.test(remark));
}

/**
 * The reply as a note, if it only says what the money is for, like "chakula cha mafundi" (food for the mechanics).
 * Otherwise null.
 */
export function readNoteReply(
  reply: string,
  { draft, isWaiting }: Pick<OpenDraft<JsonRecord>, 'draft' | 'isWaiting'>,
  names?: PartyNames,
): string | null {
  const [, quoted] = QUOTED.exec(reply) ?? [];
  if (!isWaiting || readNote(reply).note !== null) return null;
  if (repeatsName(reply, draft)) return null;
  if (quoted) return `maelezo ${quoted}`;
  const before = noteOf(draft);
  const [, added] = IN_NOTE.exec(reply) ?? [];
  if (added) return `maelezo ${[before, readPurposeText(added)].filter(Boolean).join(', ')}`;
  const { denied, meant } = readCorrection(reply.replace(LAUGHS, ''));
  const isOther = denied !== '' && before.toLowerCase().includes(denied.toLowerCase());
  if (isQuestionMessage(isOther ? meant : withoutAsking(reply))) return null;
  if (isNoteRequest(reply)) {
    return `maelezo ${[before, readPurposeText(withoutAsking(reply))].filter(Boolean).join(', ')}`;
  }
  // "Andika ada ya muhula wa pili" (write: fees for the second term)
  const written = reply.replace(WRITES, '');
  if (written !== reply && NAMES_GOODS.test(written) && canBePurpose(written)) return `maelezo ${written}`;
  const [first = ''] = reply.trim().split(/\s+/);
  const saysGoods =
    isOrdinaryWord(first) || SAYS_WHAT_FOR.test(reply) || (names !== undefined && listsGoods(reply.trim(), names));
  // "Chai na vitafunwa" (tea and snacks) replaces the shorter note "chai".
  const isMore = before !== '' && reply.toLowerCase().startsWith(`${before.toLowerCase()} na `);
  const isFirst = isMore || (before === '' && denied === '' && saysGoods);
  // "Mpasho? Namaanisha posho" ("mpasho"? I mean "posho") replaces only this word of the note.
  const put = () => before.replace(new RegExp(escapeRegExp(denied), 'i'), () => readPurposeText(meant));
  const purpose = isOther ? put() : readPurposeText(reply);
  const isClear = canBePurpose(purpose) && !isEventDescription(purpose) && readMentionedAmounts(purpose).length === 0;
  return (isOther || isFirst) && isClear ? `maelezo ${purpose}` : null;
}
