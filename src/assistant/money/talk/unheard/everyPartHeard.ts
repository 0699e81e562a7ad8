import { notesIn } from '@/assistant/money/draft-changes/moneyReadings';
import { saysWhichTruck } from '@/assistant/money/order-frame/fitting';
import { type Piece, piecesOf } from '@/assistant/money/order-frame/pieces';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { withOwnerNamed } from '@/assistant/money/personal/ownerOfTruck';
import { isOtherDay } from '@/assistant/money/talk/clauses/clauseFacts';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { leavesOutSum } from '@/assistant/reading/amounts-days/readReplyAmount';
import { tellsFunds } from '@/assistant/reading/words-left/clausesLeftOut';
import { purposeIn } from '@/assistant/reading/words-left/mayBePurpose';
import type { Turn } from '@/assistant/turn/turn';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { normalizeAssistantText } from '@/records/matching/assistantText';

const DENIED =
  /(?<!\p{L})(?:sio|siyo|si|not|badala ya|instead of|usi(?:tumi|to|chuku)[ae])\s+(?:(?:ya|wa|kwa|kutoka|from|to|the)\s+)*$/iu;
/** "Gurudumu hapana, kiasi 500k" */
const IS_DENIED = /^\s+(?:hapana|sio|siyo|no)\s*(?:$|[,.;])/iu;
/** A name with more doubt than this may be a town, or an ordinary word. Whom a reply denies it names all the same. */
const [IS_SURE, MAY_BE] = [0.5, 2];
/** "Yule wa T 744 DBK", where an owner is meant. */
const HE_OF = /(?<!\p{L})(?:yule|huyu|(?:the )?one)\s+(?:wa|with|of)\s+(?=(?:gari\s+|lori\s+)?t?\s?\d{3})/iu;
const RECORDS: readonly Piece['is'][] = ['truck', 'leftOut', 'invoice'];

interface Change {
  readonly before: JsonRecord;
  readonly now: JsonRecord;
}

export interface Unheard {
  readonly text: string;
  /** It says what isn't meant, and the draft has it still. */
  readonly isDenied: boolean;
  /** What its words are, where they are one piece. */
  readonly is?: Piece['is'];
}

/** Without blanks and capitals: "t742 dzg" is in it as the records write it. */
const plain = (text: string) => text.toLowerCase().replace(/\s/g, '');
const textOf = (draft: JsonRecord) => plain(JSON.stringify(draft));
const figuresOf = (draft: JsonRecord) =>
  [...textOf(draft).matchAll(/(?<=:"?)\d+(?:\.\d+)?(?="?[,}])/g)].map(Number).filter((figure) => figure > 0);

const idsOf = (piece: Piece, most: number): readonly string[] =>
  piece.is === 'name'
    ? Object.values(piece.named).flatMap(({ records, doubt }) =>
        doubt <= most ? records.map(({ row }) => fieldText(row.id)) : [],
      )
    : [];

/** "Not fundi" below Fundi Truck Spares: who is called by an ordinary word is no name alone. */
const hasWord = (text: string, word: string) =>
  normalizeAssistantText(text).split(' ').includes(normalizeAssistantText(word));

/** Of several payments, the books get theirs, and no amount beside them. */
function asBooked(draft: JsonRecord): JsonRecord {
  const amounts = recordsIn(draft.payments).map(({ amount, amountUsd }) => Number(amountUsd) || Number(amount) || 0);
  return amounts.length > 0 ? { ...draft, amount: amounts.reduce((sum, amount) => sum + amount) } : draft;
}

/** Of several payments each by itself: what two of them differ by is no part of either. */
const paymentsIn = (draft: JsonRecord) => [{ ...draft, payments: undefined }, ...recordsIn(draft.payments)];
const nameOf = ({ invoiceNumber, plate, name }: JsonRecord) => [invoiceNumber, plate, name].join();

const isOfTrucks = ({ truckLabel, splitTrucks }: JsonRecord) =>
  Boolean(truckLabel) || recordsIn(splitTrucks).length > 0;

/** Of a cost that trucks share, what is said of each comes to the whole. */
const sharersOf = ({ splitTrucks, splitTruckIds }: JsonRecord) =>
  [splitTruckIds, splitTrucks].map((trucks) => (Array.isArray(trucks) ? trucks.length : 0)).find(Boolean) ?? 1;

/** A sum is heard where a draft has it, or where it makes the new amount, with what was shown or said besides. */
function isCounted(value: number, said: readonly number[], { before, now }: Change): boolean {
  const [old, fresh] = [figuresOf(before), figuresOf(now)];
  const isStepOf = (payment: JsonRecord) => {
    const past = paymentsIn(before).filter((each) => nameOf(each) === nameOf(payment));
    const others = [...past.flatMap(figuresOf), ...said];
    return figuresOf(payment).some((amount) => others.some((from) => Math.abs(amount - from) === value));
  };
  // "480" is as many thousands.
  const inShort = value < 1000 ? [value * 1000, value * 1_000_000] : [];
  const isShown = [value, value * sharersOf(now), ...inShort].some((sum) => fresh.includes(sum));
  return isShown || old.includes(value) || paymentsIn(now).some(isStepOf);
}

/**
 * What a reply names or counts, and neither the draft before it nor the one after it holds: however the reply was read,
 * no yes may pass that by.
 */
export async function unheardIn(words: string, change: Change, turn: Turn): Promise<readonly Unheard[]> {
  const [before, now] = [asBooked(change.before), asBooked(change.now)];
  // Where the lists can't be read, the figures tell all the same.
  const records = await readRecordNames(turn).catch(() => []);
  const drafts = textOf(before) + textOf(now);

  /** A draft without a day is of today. */
  const isDayHeard = (day: string) =>
    drafts.includes(day) || (day === businessDay() && !/\d{4}-\d\d-\d\d/.test(textOf(now)));

  function heard(piece: Piece, clause: string, sums: readonly number[]): boolean {
    const said = plain(clause.slice(piece.from, piece.to));
    // "5000" is in "455000", and not heard by that.
    if (piece.is === 'amount')
      return isCounted(piece.value, sums, { before, now }) || textOf(notesIn(now)).includes(said);
    if (textOf(now).includes(said)) return true;
    if (piece.is === 'day') return isDayHeard(piece.day) || isOtherDay(clause, piece);
    if (piece.is === 'truck' || piece.is === 'invoice') return drafts.includes(said);
    const ids = idsOf(piece, IS_SURE);
    return ids.length === 0 || ids.some((id) => drafts.includes(id));
  }

  /** "Sio Rusumo", who gives it still; "sio T 103 DQC", whose cost it is still. */
  function isStill(piece: Piece, said: string): boolean {
    const ids = idsOf(piece, MAY_BE);
    const isRecord = RECORDS.includes(piece.is);
    // Of several trucks, the draft says elsewhere which are left out.
    const holds = (value: unknown) =>
      isRecord
        ? !Array.isArray(value) && textOf({ value }).includes(plain(said))
        : ids.includes(fieldText(value)) || (piece.is === 'plain' && hasWord(fieldText(value), said));
    const fields = Object.keys(before).filter((field) => holds(before[field]));
    return fields.length > 0 && fields.every((field) => isSameData(before[field], now[field]));
  }

  // "Yule mwenye T 744 DBK" is himself in the draft.
  const meant = now.ownerId ? words.replace(HE_OF, 'mwenye ') : words;
  const said = await withOwnerNamed(meant, turn.options.token ?? '');
  return clausesOf(said).flatMap((clause): readonly Unheard[] => {
    if (tellsFunds(clause) || leavesOutSum(clause)) return [];
    if (isOfTrucks(now) && saysWhichTruck(clause)) return [{ text: purposeIn(clause), isDenied: false }];
    const pieces = piecesOf(clause, records, () => true);
    const sums = pieces.flatMap((piece) => (piece.is === 'amount' ? piece.value : []));
    return pieces.flatMap((piece) => {
      if (DENIED.test(clause.slice(0, piece.from)) || IS_DENIED.test(clause.slice(piece.to)))
        return isStill(piece, clause.slice(piece.from, piece.to)) ? { text: clause, isDenied: true } : [];
      if (heard(piece, clause, sums)) return [];
      return { text: clause.slice(piece.from, piece.to), isDenied: false, is: piece.is };
    });
  });
}
