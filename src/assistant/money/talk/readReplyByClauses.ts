import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { canBePurpose, readPurposeText } from '../../reading/canBePurpose';
import { canChangeMeaning, type UnexplainedText } from '../../reading/findUnexplainedWords';
import { mentionsBalanceOrDebt } from '../../reading/findUnusedClauses';
import { findFixedCostRanges } from '../../reading/fixedCosts';
import { readNote } from '../../reading/readNote';
import { isOnlyCancellation, mentionsCancellation, readReplyOpening, readYesOrNo } from '../../reading/readYesOrNo';
import type { Turn } from '../../turn/turn';
import type { CommandPiece } from '../command-frame/commandPieces';
import { readCommandInPieces } from '../command-frame/readCommandInPieces';
import { buildIgnoredWords, readReplyByPieces } from '../command-frame/readReplyByPieces';
import type { NamedRecordType } from '../command-frame/recordNames';
import { readCorrection } from '../corrections';
import type { MoneyConversationConfig } from '../moneyConversationConfig';
import { readNoteFields } from '../moneyTextReader';
import type { UnderstoodReply } from '../replyReader';
import { completeShortAmount } from '../shareOfAmount';
import { isPurposeIntroduced } from './noteReplies';

/**
 * Splits "haitoshi kwa wiki, chukua operations" (it's not enough for a week, use operations), but not "53,000" and
 * "1.5m".
 */
const CLAUSE_ENDS = /[,;.!?](?:\s+|$)|\s+[–—-]\s+|\n+|\s+(?=(?:maana|because|kwa sababu|kwani)\s)/;
/** Filler words at the beginning of a clause. */
const JOINS =
  /^(?:(?:na|and|ila|lakini|but|so|kwa hiyo|basi|then|kumbe|hapana|la hasha|hasha|no|a+h+|o+h+|dah|duh|aisee|samahani|sorry|apologies)(?:\s+|$))+/i;
/** With more clauses, it's a pasted table or a letter, and no reply. */
const MOST_CLAUSES = 12;
const DENIES = /^(?:sio|siyo|si|not|badala ya|instead of)\s+(?=\S)/i;
const FACTS: readonly CommandPiece['is'][] = [
  ...(['amount', 'day', 'month', 'truck', 'invoice', 'number', 'trip', 'method', 'sharing'] as const),
  ...(['condition', 'denial'] as const),
];

const piecesIn = async (words: string, turn: Turn) =>
  readCommandInPieces({ ...turn, typedText: words }, words).catch(() => ({ words, pieces: [], note: words }));

const idsOf = (piece: CommandPiece): readonly string[] =>
  piece.is === 'name'
    ? Object.values(piece.named).flatMap(({ records }) => records.map(({ row }) => fieldText(row.id)))
    : [];
const holds = (draft: JsonRecord, ids: readonly string[]) =>
  Object.values(draft).some((value) => typeof value === 'string' && ids.includes(value));

/** Does a reply change the draft, apart from its notes, with no word left over? */
export function isClearChange<Draft extends JsonRecord>(read: UnderstoodReply<Draft>, before: Draft): boolean {
  const isWhole = read.isTaken && read.left.length === 0 && read.ways.length === 0;
  return isWhole && !isSameData(read.merged, before) && isSameData(readNoteFields(read.merged), readNoteFields(before));
}

/** Names that the draft has already, and ordinary words such as "fundi" (mechanic), change nothing. */
const isKnownName = (piece: CommandPiece, draft: JsonRecord) =>
  piece.is !== 'name' || holds(draft, idsOf(piece)) || Object.values(piece.named).some(({ doubt }) => doubt >= 2);

/**
 * True for a mere reason such as "Dar haitoshi kwa wiki" (Dar isn't enough for a week), which can't change the draft.
 */
export async function isRemark(clause: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  if (
    /\d/.test(clause) ||
    readReplyOpening(clause).answer ||
    readYesOrNo(clause) !== null ||
    mentionsCancellation(clause)
  )
    return false;
  if ([canChangeMeaning(clause), WISHES.test(clause), DOLLARS.test(clause)].includes(true)) return false;
  const { pieces, note } = await piecesIn(clause, turn);
  return note === null && pieces.every((piece) => !FACTS.includes(piece.is) && isKnownName(piece, draft));
}

/** Asks for a change without saying which: "PUMA isiwe" (not PUMA), "benki ibadilike" (the bank should change). */
const WISHES =
  /(?<!\p{L})(?:(?:i|zi|u|a|wa|tu|ni|li|ya|ki|vi|m)si\p{L}+e|(?:i|zi|u|a|wa|tu|li|ya)(?:badil|end|bak|tok|rud)\p{L}*e|should|must|shall|change|badil\p{L}+|rekebish\p{L}+)(?!\p{L})/iu;
/** True for "weighbridge subscription", but not for "bima imeisha" (the insurance has expired). */
function isOnlyCost(clause: string): boolean {
  const isShort = clause.trim().split(/\s+/).length <= 3;
  return isShort && findFixedCostRanges(clause).at(-1)?.to === clause.trim().length;
}

const DOLLARS = /\b(?:usd|dola|dollars?)\b/i;

const NAMED: readonly NamedRecordType[] = ['account', 'supplier', 'owner', 'company'];

/**
 * A name in the reply that the draft doesn't have. With `isTypedEnough`, a name in the draft counts even if its record
 * hasn't been found.
 */
export async function findNameMissingInDraft(
  draft: JsonRecord,
  turn: Turn,
  isTypedEnough: boolean,
): Promise<UnexplainedText | null> {
  const { words, pieces } = await piecesIn(readCorrection(turn.typedText).meant, turn);
  const texts = Object.values(isTypedEnough ? draft : readNoteFields(draft)).map((value) =>
    fieldText(value).toLowerCase(),
  );
  const name = pieces.find((piece) => {
    const isSure = piece.is === 'name' && NAMED.some((sort) => (piece.named[sort]?.doubt ?? 1) < 1);
    const said = words.slice(piece.from, piece.to).toLowerCase();
    return isSure && !holds(draft, idsOf(piece)) && !texts.some((text) => text.includes(said));
  });
  return name ? { text: words.slice(name.from, name.to), mayChangeMeaning: true, canBeNote: false } : null;
}

/** What follows a name from the draft: "ndiyo" (yes) in "Mpaka Clearing Agents ndiyo". Otherwise empty. */
function withoutNameOf(words: string, draft: JsonRecord): string {
  const labels = Object.keys(draft).flatMap((field) => (field.endsWith('Label') ? fieldText(draft[field]) : []));
  const said = words.trim();
  const name = labels.find((label) => label !== '' && said.toLowerCase().startsWith(`${label.toLowerCase()} `));
  return name ? said.slice(name.length).trim() : '';
}

/** Is there a yes after a name or a remark, as in "imeonekana, ndio" (I've seen it, yes)? */
export async function hasFinalYes(words: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  const [, before = '', last = ''] = /^(.*\S)[,.;!]\s+(\S[^,.;!]*)[\s.!]*$/s.exec(words.trim()) ?? [];
  if (readYesOrNo(withoutNameOf(words, draft)) === 'yes') return true;
  return readYesOrNo(last) === 'yes' && isRemark(before, draft, turn);
}

/** It was paid already: "wameshalipwa" (they have already been paid). */
const IS_DONE = /(?<!\p{L})(?:a|wa|i|zi)(?:me|li)sha\p{L}*w(?:a|e)(?!\p{L})|\balready (?:been )?paid\b/iu;
const ENDS = /^(?:basi|so|hivyo basi)$/i;

/** Does the reply cancel the draft and say why, like "he said no, drop it"? */
export async function isCancellationWithReason(words: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  const clauses = words.split(CLAUSE_ENDS).flatMap((clause = '') => clause.trim() || []);
  // "Hapana, 53,000" (no, 53,000) only corrects the amount.
  const isNo = (clause: string) => !/^(?:hapana|no|nope|nah)$/i.test(clause) && isOnlyCancellation(clause);
  const isDone =
    !draft.invoiceId && clauses.some((clause) => IS_DONE.test(clause)) && clauses.some((clause) => ENDS.test(clause));
  if (!isDone && !clauses.some(isNo)) return false;
  for (const clause of clauses.filter((each) => !isNo(each) && !ENDS.test(each) && !IS_DONE.test(each))) {
    const { pieces } = await piecesIn(clause, turn);
    if (!pieces.every((piece) => (!FACTS.includes(piece.is) || piece.is === 'day') && isKnownName(piece, draft)))
      return false;
  }
  return true;
}

/**
 * Reads a reply clause by clause. Each one has to change the draft, say what the money is for, or give a reason.
 * Otherwise null.
 */
export async function readReplyByClauses<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
  draft: Draft,
  turn: Turn,
  readWords: (draft: Draft, turn: Turn) => Promise<UnderstoodReply<Draft>>,
): Promise<UnderstoodReply<Draft> | null> {
  if (readNote(turn.typedText).note !== null) return null;
  const clauses = turn.typedText.split(CLAUSE_ENDS).flatMap((clause = '') => clause.trim().replace(JOINS, '') || []);
  if (clauses.length > MOST_CLAUSES) return null;
  const left: UnexplainedText[] = [];
  const denied: string[] = [];
  let merged = draft;
  let saysNote = false;
  /** Is the clause about somebody whom an earlier clause has just replaced? */
  async function speaksOfOther(clause: string, now: Draft): Promise<boolean> {
    if (isSameData(now, draft)) return false;
    const { pieces } = await piecesIn(clause, turn);
    const isOut = (ids: readonly string[]) => holds(draft, ids) && !holds(now, ids);
    return pieces.some((piece) => isOut(idsOf(piece))) && isRemark(clause, draft, turn);
  }
  for (const typed of clauses) {
    // "3.5 please, and put yesterday's date on it": the first clause is a short amount.
    const clause = completeShortAmount(merged, typed) ?? typed;
    if (DENIES.test(clause)) {
      const { pieces } = await piecesIn(clause.replace(DENIES, ''), turn);
      const ids = pieces.flatMap(idsOf);
      if (ids.length === 0) return null;
      denied.push(...ids);
      continue;
    }
    // Only a reason: "Gurudumu wana 900k tu" (Gurudumu have only 900k), or a remark about an account that was just
    // replaced.
    if (clauses.length > 1 && (mentionsBalanceOrDebt(clause) || (await speaksOfOther(clause, merged)))) {
      left.push(buildIgnoredWords(clause));
      continue;
    }
    const said = { ...turn, typedText: clause, normalizedText: clause };
    const inPieces = await readReplyByPieces(kind, merged, said, true);
    const inWords = inPieces ? null : await readWords(merged, said);
    if (inWords && saysItAgain(inWords, clause, merged)) continue;
    const read = inPieces ?? (inWords && isClearChange(inWords, merged) ? inWords : null);
    if (read) merged = read.merged;
    for (const text of read ? read.left.map((each) => each.text) : [clause]) {
      // The reason may be about the old account: "tumia akaunti ya Dar, Tunduma hakuna hela" (use the Dar account,
      // Tunduma has no money).
      if (!(await isRemark(text, merged, turn)) && !(await isRemark(text, draft, turn))) return null;
      const purpose = readPurposeText(text);
      // In "Weighbridge subscription, Mizani Weighbridge Agents", the first clause is the name of the cost.
      const isCost = 'expenseName' in merged && merged.mode === 'create' && isOnlyCost(text);
      const note = `${isCost ? 'expense name' : 'maelezo'} ${purpose}`;
      if (isCost || (isPurposeIntroduced(purpose, clause) && isUnnoted(merged) && canBePurpose(purpose))) {
        merged = kind.merge(merged, { ...turn, typedText: note, normalizedText: note });
        saysNote = true;
      } else left.push(buildIgnoredWords(text));
    }
  }
  // "Sio Kibaha" (not Kibaha) is incomplete without another name.
  if (holds(merged, denied) || isSameData(merged, draft)) return null;
  return { merged, turn, left, isTaken: true, isMissed: false, ways: [], saysNote };
}

/** Does the clause repeat what the draft has? "Ni dola" (it's in dollars) does so only if the draft is in dollars. */
function saysItAgain(
  { merged, isMissed, left }: UnderstoodReply<JsonRecord>,
  clause: string,
  draft: JsonRecord,
): boolean {
  const isOtherMoney = DOLLARS.test(clause) && !draft.amountUsd && draft.currency !== 'USD';
  return !isMissed && left.length === 0 && isSameData(merged, draft) && !isOtherMoney;
}

const isUnnoted = (draft: JsonRecord) => Object.keys(readNoteFields(draft)).every((field) => field === 'expenseName');
