import { readCorrection } from '@/assistant/money/draft-changes/corrections';
import { notesIn } from '@/assistant/money/draft-changes/moneyReadings';
import type { Piece } from '@/assistant/money/order-frame/pieces';
import { readOrderInPieces } from '@/assistant/money/order-frame/readOrder';
import type { Sort } from '@/assistant/money/order-frame/recordNames';
import { type LeftWords, turnsRound } from '@/assistant/reading/words-left/wordAccount';
import {
  callsOff,
  doesLater,
  putsOff,
  readAnswer,
  readOpening,
  tellsInBooks,
} from '@/assistant/reading/yes-no/readAnswer';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';

export const VALUES: readonly Piece['is'][] = [
  ...(['amount', 'day', 'month', 'truck', 'invoice', 'number', 'trip', 'method', 'sharing'] as const),
];
export const FACTS: readonly Piece['is'][] = [...VALUES, 'condition', 'denial'];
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

export const piecesIn = async (words: string, turn: Turn) =>
  readOrderInPieces({ ...turn, words }, words).catch(() => ({ words, pieces: [], note: words }));

export const idsOf = (piece: Piece): readonly string[] =>
  piece.is === 'name'
    ? Object.values(piece.named).flatMap(({ records }) => records.map(({ row }) => fieldText(row.id)))
    : [];
export const holds = (draft: JsonRecord, ids: readonly string[]) =>
  Object.values(draft).some((value) => typeof value === 'string' && ids.includes(value));

/** "He was paid by mobile" says of another payment how it was made. */
export const WAS_PAID =
  /(?<!\p{L})(?:(?:a|wa|i|zi)(?:(?:me|li)(?:sha)?|sha)(?:lip|pew|pat|chuku)\p{L}*|(?:was|were|been|got)\s+paid)(?!\p{L})/iu;

/** Its own names, and ordinary words such as "fundi", change nothing of a draft. */
export const isKnownName = (piece: Piece, draft: JsonRecord, clause: string) =>
  piece.is !== 'name' ||
  holds(draft, idsOf(piece)) ||
  Object.values(piece.named).some(({ doubt }) => doubt >= 2) ||
  isInLabels(clause.slice(piece.from, piece.to), draft);

/** "Karanga" is whose invoice it is. */
export function isInLabels(name: string, draft: JsonRecord): boolean {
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

/** "Ni ile ya mwezi huu", of the cost of that month */
const isItsMonth = (piece: Piece, draft: JsonRecord) =>
  piece.is === 'month' &&
  [draft, ...Object.values(draft)].some((record) => isJsonRecord(record) && record.month === piece.month);

/** "Hundi zao hazirudi": however a customer has paid, it is booked in the same way. */
const isOfCustomer = (piece: Piece, { paymentDate }: JsonRecord) => piece.is === 'method' && paymentDate !== undefined;

/** "Dar haitoshi kwa wiki", "nimegeuza namba": it tells why, and has nothing in it that could change the draft. */
export async function isRemark(clause: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  if (/\d/.test(clause) || readOpening(clause).says || readAnswer(clause) !== null || callsOff(clause)) return false;
  if ([turnsRound(clause.replace(LACKS, ' ')), WISHES.test(clause), DOLLARS.test(clause)].includes(true)) return false;
  const { pieces, note } = await piecesIn(clause, turn);
  return (
    note === null &&
    pieces.every(
      (piece) =>
        (!FACTS.includes(piece.is) ||
          isOtherDay(clause, piece) ||
          isItsMonth(piece, draft) ||
          isOfCustomer(piece, draft)) &&
        isKnownName(piece, draft, clause),
    )
  );
}

/** "Madereva wamekwama bila mafuta" leaves nothing out. */
const LACKS =
  /(?<=\s(?:wa|a|tu)(?:me|li|na)(?:kwam|kaa|bak|lal|simam|subir)\p{L}*\s(?:[^,.;]*\s)?)(?:bila|without)\s+\p{L}+/giu;
/** "PUMA isiwe", "benki ibadilike" */
const WISHES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|zi|u|a|wa|tu|ni|li|ya|ki|vi|m)si\p{L}+e|(?:i|zi|u|a|wa|tu|li|ya)(?:badil|end|bak|tok|rud)\p{L}*e|should|
      must|shall|change|badil\p{L}+|rekebish\p{L}+
    )(?!\p{L})
  `,
  'iu',
);

export const DOLLARS = /\b(?:usd|dola|dollars?)\b/i;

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
