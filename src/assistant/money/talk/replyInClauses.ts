import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';

import { tellsFunds } from '../../reading/clausesLeftOut';
import { mayBePurpose, purposeIn } from '../../reading/mayBePurpose';
import { readNamedAmounts } from '../../reading/namedAmounts';
import {
  callsOff,
  doesLater,
  onlyEnds,
  putsOff,
  readAnswer,
  readOpening,
  tellsInBooks,
} from '../../reading/readAnswer';
import { readNote } from '../../reading/readNote';
import { leavesOutSum, readReplyAmount } from '../../reading/readReplyAmount';
import { dayPlacesIn } from '../../reading/readReplyDate';
import { afterNo } from '../../reading/replyWords';
import { standingCostPlacesIn } from '../../reading/standingCosts';
import { type LeftWords, turnsRound } from '../../reading/wordAccount';
import type { Turn } from '../../turn/turn';
import { asTheRightOne, readCorrection } from '../corrections';
import { partyNames } from '../knownNames';
import type { MoneyKind } from '../moneyKind';
import { notesIn } from '../moneyReadings';
import type { Piece } from '../order-frame/pieces';
import { readOrderInPieces } from '../order-frame/readOrder';
import type { Sort } from '../order-frame/recordNames';
import { asTold, replyInPieces } from '../order-frame/replyInPieces';
import type { ReadReply } from '../readReply';
import { amountsIn, inShort, numberCorrected } from '../shareOfAmount';
import { clausesOf } from './clausesOf';
import { asNote, isIntroduced } from './notedReply';
import { keepsWrong, saysWrong } from './wrongFields';

const DENIES = /^(?:sio|siyo|si|not|badala ya|instead of)\s+(?=\S)/i;
const VALUES: readonly Piece['is'][] = [
  ...(['amount', 'day', 'month', 'truck', 'invoice', 'number', 'trip', 'method', 'sharing'] as const),
];
const FACTS: readonly Piece['is'][] = [...VALUES, 'condition', 'denial'];
/** "Leo nina kazi nyingi", "mishahara inalipwa kesho", "bima ya november haijaja": when something else happens. */
export const isOtherDay = (clause: string, piece: Piece) =>
  (piece.is === 'day' &&
    (doesLater(clause) ||
      tellsInBooks(clause) ||
      (/^(?:leo|today)\b/i.test(clause.slice(piece.from)) &&
        /\b(?:(?:ni|tu)(?:me|li|na)|(?:i|we)(?:\s|['’]))/i.test(clause)) ||
      (piece.day > businessDay() && (IS_TO_COME.test(clause) || putsOff(clause))))) ||
  (piece.is === 'month' && (NOT_YET.test(clause) || IS_TO_COME.test(clause)));
const IS_TO_COME = /\p{L}\s+(?:(?:a|wa|i|zi|li|ya|ki|vi)(?:na|ta)\p{L}{3,}|will)(?!\p{L})/iu;
/** "Next month's insurance is not due yet" */
const NOT_YET =
  /(?<=\p{L}\s)(?:bado|ha(?:i|zi|li|ya|wa|ja)?ja\p{L}{2,}|(?:is|are|has|have)(?:\s+not|n['’]?t)\s+(?:\p{L}+\s+)?yet)\W*$/iu;

const piecesIn = async (words: string, turn: Turn) =>
  readOrderInPieces({ ...turn, words }, words).catch(() => ({ words, pieces: [], note: words }));

const idsOf = (piece: Piece): readonly string[] =>
  piece.is === 'name'
    ? Object.values(piece.named).flatMap(({ records }) => records.map(({ row }) => fieldText(row.id)))
    : [];
const holds = (draft: JsonRecord, ids: readonly string[]) =>
  Object.values(draft).some((value) => typeof value === 'string' && ids.includes(value));

/** Does a reply change a draft, but for its notes, with no word left over? */
export function isClearChange<Draft extends JsonRecord>(read: ReadReply<Draft>, before: Draft): boolean {
  const isWhole = read.isTaken && read.left.length === 0 && read.ways.length === 0;
  return isWhole && !isSameData(read.merged, before) && isSameData(notesIn(read.merged), notesIn(before));
}

/** Its own names, and ordinary words such as "fundi", change nothing of a draft. */
const isKnownName = (piece: Piece, draft: JsonRecord, clause: string) =>
  piece.is !== 'name' ||
  holds(draft, idsOf(piece)) ||
  Object.values(piece.named).some(({ doubt }) => doubt >= 2) ||
  isInLabels(clause.slice(piece.from, piece.to), draft);

/** "Karanga" is whose invoice it is. */
function isInLabels(name: string, draft: JsonRecord): boolean {
  const words = Object.entries(draft).flatMap(([field, value]) =>
    /Label$/.test(field) ? wordsOf(fieldText(value)) : [],
  );
  return wordsOf(name).every((word) => words.includes(word));
}
const wordsOf = (text: string) => text.toLowerCase().split(/[^\p{L}\d]+/u);

/** Does a clause name or count anything that a draft doesn't have? */
export async function hasFacts(clause: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  const { pieces } = await piecesIn(clause, turn);
  const isShown = (piece: Piece) =>
    (piece.is === 'amount' && Object.values(draft).includes(piece.value)) ||
    // "Sioni hela bank bado", "nadhani ishalipwa cash"
    (piece.is === 'method' && (NOT_YET.test(clause) || WAS_PAID.test(clause))) ||
    isOtherDay(clause, piece);
  return pieces.some((piece) => (VALUES.includes(piece.is) && !isShown(piece)) || !isKnownName(piece, draft, clause));
}

/** "Dar haitoshi kwa wiki", "nimegeuza namba": it tells why, and has nothing in it that could change the draft. */
export async function isRemark(clause: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  if (/\d/.test(clause) || readOpening(clause).says || readAnswer(clause) !== null || callsOff(clause)) return false;
  if ([turnsRound(clause.replace(LACKS, ' ')), WISHES.test(clause), DOLLARS.test(clause)].includes(true)) return false;
  const { pieces, note } = await piecesIn(clause, turn);
  return (
    note === null &&
    pieces.every(
      (piece) => (!FACTS.includes(piece.is) || isOtherDay(clause, piece)) && isKnownName(piece, draft, clause),
    )
  );
}

/** "Madereva wamekwama bila mafuta" leaves nothing out. */
const LACKS =
  /(?<=\s(?:wa|a|tu)(?:me|li|na)(?:kwam|kaa|bak|lal|simam|subir)\p{L}*\s(?:[^,.;]*\s)?)(?:bila|without)\s+\p{L}+/giu;
/** "PUMA isiwe", "benki ibadilike" */
const WISHES =
  /(?<!\p{L})(?:(?:i|zi|u|a|wa|tu|ni|li|ya|ki|vi|m)si\p{L}+e|(?:i|zi|u|a|wa|tu|li|ya)(?:badil|end|bak|tok|rud)\p{L}*e|should|must|shall|change|badil\p{L}+|rekebish\p{L}+)(?!\p{L})/iu;
/** "Weighbridge subscription", but not "bima imeisha" */
function isOnlyCost(clause: string): boolean {
  const isShort = clause.trim().split(/\s+/).length <= 3;
  return isShort && standingCostPlacesIn(clause).at(-1)?.to === clause.trim().length;
}

const DOLLARS = /\b(?:usd|dola|dollars?)\b/i;

const NAMED: readonly Sort[] = ['account', 'supplier', 'owner', 'company'];

/**
 * Somebody whom a reply names, and a draft neither has nor notes: "weka kilimo dollars". A name as typed may still become
 * any record, unless `isTypedEnough`.
 */
export async function nameNotIn(draft: JsonRecord, turn: Turn, isTypedEnough: boolean): Promise<LeftWords | null> {
  const { words, pieces } = await piecesIn(readCorrection(turn.words).meant, turn);
  const texts = Object.values(isTypedEnough ? draft : notesIn(draft)).map((value) => fieldText(value).toLowerCase());
  const name = pieces.find((piece) => {
    const isSure = piece.is === 'name' && NAMED.some((sort) => (piece.named[sort]?.doubt ?? 1) < 1);
    const said = words.slice(piece.from, piece.to).toLowerCase();
    return isSure && !holds(draft, idsOf(piece)) && !texts.some((text) => text.includes(said));
  });
  return name ? { text: words.slice(name.from, name.to), isWeighty: true, isPlain: false } : null;
}

/** "Wameshalipwa": whoever was to get it has it. */
const IS_DONE = /(?<!\p{L})(?:a|wa|i|zi)(?:me|li)sha\p{L}*w(?:a|e)(?!\p{L})|\balready (?:been )?paid\b/iu;
const ENDS = /^(?:basi|so|hivyo basi)$/i;
/** "Itawekwa na mwenzangu", "Saidi will enter it", "it was already recorded", but not "itawekwa operations" */
const IS_RECORDED = new RegExp(
  [
    String.raw`(?<!\p{L})(?:i|zi|li|ya)(?:ta|(?:me|li)(?:sha)?)(?:wekw|rekodiw|andikw|ingizw|fanyw)a(?=\W*$|\s+(?:na|tayari)\s)`,
    String.raw`(?<!\p{L})(?:a|wa)(?:ta|mesha|lisha)(?:i|zi|li|ya)(?:weka|rekodi|andika|ingiza|fanya)\W*$`,
    String.raw`(?<!\p{L})(?:will|has|have|already)\s+(?:already\s+)?(?:be(?:en)?\s+)?(?:enter|record|book|post|do(?:ne)?)(?:ed)?(?:\s+(?:it|this|that)|\s+by\s.*)?\W*$`,
  ].join('|'),
  'iu',
);
/** "He was paid by mobile" says of another payment how it was made. */
const WAS_PAID =
  /(?<!\p{L})(?:(?:a|wa|i|zi)(?:(?:me|li)(?:sha)?|sha)(?:lip|pew|pat|chuku)\p{L}*|(?:was|were|been|got)\s+paid)(?!\p{L})/iu;

const WHOSE =
  /^(?<ends>(?:basi\s+)?\p{L}+(?:\s+(?:hiyo|hii|ile|hilo|that|this))?)\s+(?:[yl]a|of|for)\s+(?<name>\p{L}[\p{L}\s]*)$/iu;
/** "Basi futa hiyo ya Pendo": of one draft, whose it is says nothing more. */
function endsThatOf(words: string, draft: JsonRecord): boolean {
  const { ends = '', name = '' } = WHOSE.exec(words.trim())?.groups ?? {};
  const isOne = !Object.values(draft).some((value) => Array.isArray(value) && value.length > 1);
  return name !== '' && isOne && isInLabels(name, draft) && readAnswer(ends) === 'no';
}

/** "Futa hiyo, ametumia hela yake", "he said no, drop it", "wameshalipwa jana, basi": a no, and why. */
export async function endsAfterAll(said: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  const words = afterNo(said) || said;
  // "Usitume bado, Mizani wanadai ngapi?"
  if (readOpening(words).says === 'wait') return false;
  if (endsThatOf(words, draft)) return true;
  const clauses = clausesOf(words);
  // "Hapana, 53,000" only denies what was shown.
  const isNo = (clause: string) =>
    !/^(?:hapana|no|nope|nah)$/i.test(clause) &&
    !LEAVES_IT.test(clause) &&
    readOpening(clause).says !== 'wait' &&
    onlyEnds(clause);
  const isDone =
    !draft.invoiceId && clauses.some((clause) => IS_DONE.test(clause)) && clauses.some((clause) => ENDS.test(clause));
  const isRecorded = words !== said && clauses.some((clause) => IS_RECORDED.test(clause));
  if (!isDone && !isRecorded && !clauses.some(isNo)) return false;
  for (const clause of clauses.filter((each) => !isNo(each) && !ENDS.test(each) && !IS_DONE.test(each))) {
    const { pieces } = await piecesIn(clause, turn);
    if (
      !pieces.every(
        (piece) =>
          // "Usirekodi, ni pesa ya HC-0379"
          (!FACTS.includes(piece.is) ||
            piece.is === 'day' ||
            (piece.is === 'method' && WAS_PAID.test(clause)) ||
            (piece.is === 'invoice' && !draft.invoiceId)) &&
          isKnownName(piece, draft, clause),
      )
    )
      return false;
  }
  return true;
}

/** "Same amount", "mengine yabaki" */
const REST_STAYS =
  /^(?:(?:the\s+)?same\s+(?:amount|account|date|note|supplier)|kiasi\s+(?:ni\s+)?(?:hicho\s?hicho|kile\s?kile)|(?:the\s+)?(?:rest|others?|mengine|zingine|vingine)\s+(?:is|are|stays?|ya|zi|vi|ni)?\s*(?:baki\p{L}*|the same|same|fine|ok(?:ay)?|sawa|hivyo\s?hivyo|vile\s?vile))\W*$/iu;

/** "Samahani, …", "nimegeuza, …", "…, badilisha": what is changed stands beside it. */
const ONLY_CHANGES =
  /^(?:samahani|sorry|pole|(?:ni|tu|u)(?:me|li)(?:geuza|changanya|kosea)|(?:i|u)?(?:badili\p{L}*|rekebish[ae])|change (?:it|that)|fix (?:it|that)|i (?:mixed|swapped) (?:it|them) up)\W*$/iu;

/** "400k kwanza, 200k kesho": the rest is for another day. */
const IS_LATER =
  /(?:\d|(?:other|second|nyingine|(?:ili|zili)(?:yo|zo)baki|rest|remaining|balance)(?!\p{L})).*\s(?:kesho|baadaye|badae|(?:wiki|mwezi) (?:ijayo|ujao)|tomorrow|later|next (?:week|month))\W*$/iu;

const LEAVES_IT =
  /^(?:u|tu)?si(?:i|zi|li|wa|ya)?(?:gus|tumi)\p{L}*(?:\s+(?:hapo|huko|hiyo|hizo|kabisa))*\W*$|^(?:don['’]?t|do not) (?:touch|use) (?:it|that|them)\W*$|^leave (?:it|that) alone\W*$/iu;

const BARE_NUMBER = /^(?:(?:ni|ilikuwa|it['’]?s|it was)\s+)?(\d{1,2})$/i;

type Leaves = (words: string) => readonly LeftWords[];

/** A clause that a reply, read as one, hasn't put into the draft: no yes may pass it by. */
export async function clauseNotIn(
  now: JsonRecord,
  before: JsonRecord,
  turn: Turn,
  leaves: Leaves,
): Promise<LeftWords | null> {
  const clauses = clausesOf(turn.words);
  for (const clause of clauses.length > 1 ? clauses : []) {
    const isDenial = DENIES.test(clause) && !readCorrection(clause).denied;
    const ids = isDenial ? (await piecesIn(clause.replace(DENIES, ''), turn)).pieces.flatMap(idsOf) : [];
    const isHeard =
      isDenial ||
      leaves(clause).length === 0 ||
      (await isRemark(clause, before, turn)) ||
      (await isRemark(clause, now, turn));
    if (!isHeard || holds(now, ids)) return { text: clause, isWeighty: true, isPlain: false };
  }
  return null;
}

/** "Kodi ya nyumba 550,000", where so much is shown, says only what for. */
function besideShown(clause: string, draft: JsonRecord): string {
  const [amount, another] = readNamedAmounts(clause);
  const isShown = amount?.value && !another && Object.values(draft).includes(amount.value);
  return isShown ? `${clause.slice(0, amount.from)}${clause.slice(amount.to)}`.trim() : clause;
}

/** A reply of several clauses, each of which changes the draft, says what the money is for, or only tells why. */
export async function replyInClauses<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  draft: Draft,
  turn: Turn,
  readWords: (draft: Draft, turn: Turn) => Promise<ReadReply<Draft>>,
): Promise<ReadReply<Draft> | null> {
  const names = await partyNames(turn);
  const noteIn = (clause: string, now: Draft) => asNote(clause, { draft: now, isWaiting: true }, names);
  const clauses = clausesOf(turn.words);
  const left: LeftWords[] = [];
  const denied: string[] = [];
  const notes: string[] = [];
  const wrong: string[] = [];
  let merged = draft;
  let before: readonly string[] = [];
  let isLeftAlone = false;
  let saysNote = false;
  /** What a clause before has just put out of the draft, or how much less it is: "yesterday was only the email". */
  async function speaksOfOther(clause: string, now: Draft): Promise<boolean> {
    if (isSameData(now, draft)) return false;
    const { pieces } = await piecesIn(clause, turn);
    const facts = pieces.filter(({ is }) => FACTS.includes(is) || is === 'name');
    const [shown, amount] = [draft, now].map((each) => Number(each.typedAmount ?? each.amount));
    const isGone = (value: unknown) => Object.values(draft).includes(value) && !Object.values(now).includes(value);
    const isOut = (piece: Piece) =>
      (holds(draft, idsOf(piece)) && !holds(now, idsOf(piece))) ||
      (piece.is === 'day' && isGone(piece.day)) ||
      (piece.is === 'amount' && (isGone(piece.value) || piece.value === Math.abs(Number(shown) - Number(amount))));
    return facts.length > 0 && facts.every((piece) => isOut(piece) || !VALUES.includes(piece.is)) && facts.some(isOut);
  }
  /** "4,850, benki imekata 50": its figure only tells by how much the amount is another one. */
  function tellsDifference(clause: string, now: Draft): boolean {
    const [figure = '', another] = clause.match(/\d[\d,.]*(?<=\d)/g) ?? [];
    const [shown, amount] = [draft, now].map((each) => Number(each.typedAmount ?? each.amount));
    return !another && Number(figure.replaceAll(',', '')) === Math.abs(Number(shown) - Number(amount));
  }
  /** "Dar, kutengeneza printer": whom a clause before has named, this one takes out again. */
  const renames = (now: Draft) =>
    Object.keys(now).some(
      (field) =>
        field.endsWith('Label') && !isSameData(merged[field], draft[field]) && !isSameData(now[field], merged[field]),
    );
  const noteIt = (note: string) => {
    merged = kind.merge(merged, { ...turn, words: note, text: note });
    saysNote = true;
  };
  const days = dayPlacesIn(turn.words).map(({ day }) => Number(day.slice(-2)));
  for (const each of clauses) {
    const typed = asTheRightOne(each);
    // "Ni 15, tarehe kumi na tano" says the day twice.
    if (days.includes(Number(BARE_NUMBER.exec(typed)?.[1]))) continue;
    if (clauses.length > 1 && (REST_STAYS.test(typed) || ONLY_CHANGES.test(typed))) continue;
    if (IS_LATER.test(typed) && !isSameData(merged, draft)) {
      left.push(asTold(typed));
      continue;
    }
    // "Tumelipa nusu tu, weka hiyo nusu" halves it once.
    if (
      merged.amount !== draft.amount &&
      !/\d/.test(typed) &&
      amountsIn(typed, draft).includes(`kiasi ${merged.amount}`)
    )
      continue;
    const [share, another] = amountsIn(typed, merged);
    // "3.5 please, and put yesterday's date on it"
    const clause =
      (another ? null : share) ??
      numberCorrected(merged, typed) ??
      inShort(merged, typed === each ? typed : `ni ${typed}`) ??
      typed;
    const correction = readCorrection(clause);
    if (DENIES.test(clause) && !correction.denied) {
      const { pieces } = await piecesIn(clause.replace(DENIES, ''), turn);
      const ids = pieces.flatMap(idsOf);
      // "Tarehe 18, si leo"
      const isOut = pieces.length > 0 && pieces.every(({ is }) => is === 'day') && merged.date !== draft.date;
      if (isOut) continue;
      if (ids.length === 0) return null;
      denied.push(...ids);
      continue;
    }
    // "Ziwa ni ya mafuta, usiiguse": whom the clause before names is out.
    if (LEAVES_IT.test(clause)) {
      denied.push(...before);
      isLeftAlone = true;
      continue;
    }
    const whole = await piecesIn(clause, turn);
    before = whole.pieces.flatMap(idsOf);
    // "Itoke collections, mishahara inalipwa kesho"
    const facts = whole.pieces.filter(({ is }) => FACTS.includes(is));
    if (clauses.length > 1 && facts.length > 0 && facts.every((piece) => isOtherDay(whole.words, piece))) {
      left.push(asTold(clause));
      continue;
    }
    // "Ziwa ni ya mafuta" tells of the account, and not what this money is for.
    const [subject] = whole.pieces;
    const tellsOfName =
      subject?.is === 'name' &&
      /^\s+(?:ni|is|are)\s/i.test(whole.words.slice(subject.to)) &&
      !whole.pieces.some(({ is }) => VALUES.includes(is));
    if (clauses.length > 1 && tellsOfName && holds(draft, idsOf(subject))) {
      left.push(asTold(clause));
      continue;
    }
    // "Nimekosea lori moja. Badala ya …"
    if (clauses.length > 1 && saysWrong(clause) && !correction.denied && !/\d/.test(clause)) {
      wrong.push(clause);
      continue;
    }
    // Whoever says what was paid may leave out what was paid besides.
    if (clauses.length > 1 && leavesOutSum(clause)) {
      const isPaidSaid = clauses.some((other) => !leavesOutSum(other) && readReplyAmount(other) === merged.amount);
      left.push({ ...asTold(clause), isWeighty: !isPaidSaid });
      continue;
    }
    if (!isSameData(merged, draft) && /\d/.test(clause) && tellsDifference(clause, merged)) continue;
    // "Gurudumu wana 900k tu"; "collections is for customers only", which had been the account
    if (clauses.length > 1 && (tellsFunds(clause) || (await speaksOfOther(clause, merged)))) {
      left.push(asTold(clause));
      continue;
    }
    const said = { ...turn, words: clause, text: clause };
    const own = clauses.length > 1 ? await kind.own?.(merged, said) : null;
    if (own?.message) return null;
    if (own) {
      merged = own.draft;
      notes.push(own.note ?? '');
      left.push(...(own.left ?? []));
      continue;
    }
    // "Weighbridge subscription, Mizani Weighbridge Agents"
    const isCost = 'expenseName' in merged && merged.mode === 'create' && isOnlyCost(clause);
    if (readNote(clause).note !== null && clauses.length > 1) {
      noteIt(clause);
      continue;
    }
    // "Sio Athumani ni Swai" is about a part of the name that is there.
    const inPieces = correction.denied ? null : await replyInPieces(kind, merged, said, { mayTell: true });
    const inWords = inPieces ? null : await readWords(merged, said);
    if (inWords && saysItAgain(inWords, clause, merged)) continue;
    const clear = inPieces ?? (inWords && isClearChange(inWords, merged) && !renames(inWords.merged) ? inWords : null);
    const read = clear ?? (correction.denied ? await replyInPieces(kind, merged, said, { mayTell: true }) : null);
    const purposeSaid = besideShown(clause, merged);
    const isAlone = clauses.length === 1 && purposeSaid === clause;
    const note = read || isCost || isAlone ? null : noteIn(purposeSaid, merged);
    if (note) {
      noteIt(note);
      continue;
    }
    if (read) merged = read.merged;
    for (const text of read ? read.left.map((each) => each.text) : [clause]) {
      const reason = read && !isCost ? noteIn(text, merged) : null;
      if (reason) {
        noteIt(reason);
        continue;
      }
      // "Tumia akaunti ya Dar, Tunduma hakuna hela": whom it speaks of may be gone by now.
      if (!(await isRemark(text, merged, turn)) && !(await isRemark(text, draft, turn))) return null;
      const purpose = purposeIn(text);
      if (isCost || (isIntroduced(purpose, clause) && isUnnoted(merged) && mayBePurpose(purpose))) {
        noteIt(`${isCost ? 'expense name' : 'maelezo'} ${purpose}`);
      } else left.push(asTold(text));
    }
  }
  // Whom else it shall be has to be said: no other way to read the reply may find somebody in it.
  if (isLeftAlone && holds(merged, denied))
    return { merged: draft, turn, left: [], isTaken: false, isMissed: true, ways: [] };
  // "Sio Kibaha" has to say who it is.
  const isLeft = wrong.some((clause) => keepsWrong(clause, draft, merged));
  if (holds(merged, denied) || isSameData(merged, draft) || isLeft) return null;
  const note = notes.filter(Boolean).join('\n');
  return { merged, turn, left, isTaken: true, isMissed: false, ways: [], saysNote, note };
}

/** "Ni dola", where they are dollars. */
function saysItAgain({ merged, isMissed, left }: ReadReply<JsonRecord>, clause: string, draft: JsonRecord): boolean {
  const isOtherMoney = DOLLARS.test(clause) && !draft.amountUsd && draft.currency !== 'USD';
  return !isMissed && left.length === 0 && isSameData(merged, draft) && !isOtherMoney;
}

const isUnnoted = (draft: JsonRecord) => Object.keys(notesIn(draft)).every((field) => field === 'expenseName');
