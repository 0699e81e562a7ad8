import { readCorrection } from '@/assistant/money/draft-changes/corrections';
import type { OrderInPieces, Piece } from '@/assistant/money/order-frame/pieces';
import { asTold } from '@/assistant/money/order-frame/replyInPieces';
import { saysWrong } from '@/assistant/money/talk/names-notes/wrongFields';
import { leavesOutSum, readReplyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { tellsFunds } from '@/assistant/reading/words-left/clausesLeftOut';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { FACTS, holds, idsOf, isOtherDay, piecesIn, VALUES } from './clauseFacts';
import { LEAVES_IT } from './endsAfterAll';
import { type Heard, type Hearing, type Reply, UNCLEAR, withLeft } from './heard';

export const DENIES = /^(?:sio|siyo|si|not|badala ya|instead of)\s+(?=\S)/i;

/** "Same amount", "mengine yabaki" */
const REST_STAYS = new RegExp(
  wrapped`
    ^(?:
      (?:the\s+)?same\s+(?:amount|account|date|note|supplier)|kiasi\s+(?:ni\s+)?(?:hicho\s?hicho|kile\s?kile)|
      (?:the\s+)?(?:rest|others?|mengine|zingine|vingine)\s+(?:is|are|stays?|ya|zi|vi|ni)?\s*
      (?:baki\p{L}*|the same|same|fine|ok(?:ay)?|sawa|hivyo\s?hivyo|vile\s?vile)
    )\W*$
  `,
  'iu',
);

/** "Samahani, …", "nimegeuza, …", "…, badilisha": what is changed stands beside it. */
const ONLY_CHANGES = new RegExp(
  wrapped`
    ^(?:
      samahani|sorry|pole|(?:ni|tu|u)(?:me|li)(?:geuza|changanya|kosea)|(?:i|u)?(?:badili\p{L}*|rekebish[ae])|
      change (?:it|that)|fix (?:it|that)|i (?:mixed|swapped) (?:it|them) up
    )\W*$
  `,
  'iu',
);

const BARE_NUMBER = /^(?:(?:ni|ilikuwa|it['’]?s|it was)\s+)?(\d{1,2})$/i;

/** Has the reply said a clause already, or does it say nothing of its own? */
export function saysNoMore(
  clause: string,
  { turn, isSeveral }: Pick<Reply<JsonRecord>, 'turn' | 'isSeveral'>,
): boolean {
  // "Ni 15, tarehe kumi na tano" says the day twice.
  const day = Number(BARE_NUMBER.exec(clause)?.[1]);
  const isDay = dayPlacesIn(turn.words).some((place) => Number(place.day.slice(-2)) === day);
  return isDay || (isSeveral && (REST_STAYS.test(clause) || ONLY_CHANGES.test(clause)));
}

/** "Sio Kibaha", "usiiguse": who or what it shall not be. */
export async function hearDenial<Draft extends JsonRecord>(
  clause: string,
  heard: Heard<Draft>,
  { draft, turn }: Reply<Draft>,
): Promise<Hearing<Draft>> {
  if (DENIES.test(clause) && !readCorrection(clause).denied) {
    const { pieces } = await piecesIn(clause.replace(DENIES, ''), turn);
    // "Tarehe 18, si leo"
    const isOut = pieces.length > 0 && pieces.every(({ is }) => is === 'day') && heard.merged.date !== draft.date;
    if (isOut) return heard;
    const ids = pieces.flatMap(idsOf);
    return ids.length > 0 ? { ...heard, denied: [...heard.denied, ...ids] } : UNCLEAR;
  }
  // "Ziwa ni ya mafuta, usiiguse": whom the clause before names is out.
  return LEAVES_IT.test(clause) ? { ...heard, denied: [...heard.denied, ...heard.before], isLeftAlone: true } : null;
}

const amountOf = (draft: JsonRecord) => Number(draft.typedAmount ?? draft.amount);
const differenceOf = (draft: JsonRecord, now: JsonRecord) => Math.abs(amountOf(draft) - amountOf(now));

/** What a clause before has just put out of the draft, or how much less it is: "yesterday was only the email". */
function speaksOfOther(pieces: readonly Piece[], draft: JsonRecord, now: JsonRecord): boolean {
  if (isSameData(now, draft)) return false;
  const facts = pieces.filter(({ is }) => FACTS.includes(is) || is === 'name');
  const isGone = (value: unknown) => Object.values(draft).includes(value) && !Object.values(now).includes(value);
  const isOut = (piece: Piece) =>
    (holds(draft, idsOf(piece)) && !holds(now, idsOf(piece))) ||
    (piece.is === 'day' && isGone(piece.day)) ||
    (piece.is === 'amount' && (isGone(piece.value) || piece.value === differenceOf(draft, now)));
  return facts.length > 0 && facts.every((piece) => isOut(piece) || !VALUES.includes(piece.is)) && facts.some(isOut);
}

/** "4,850, benki imekata 50": its figure only tells by how much the amount is another one. */
function tellsDifference(clause: string, draft: JsonRecord, now: JsonRecord): boolean {
  const [figure = '', another] = clause.match(/\d[\d,.]*(?<=\d)/g) ?? [];
  return figure !== '' && !another && Number(figure.replaceAll(',', '')) === differenceOf(draft, now);
}

/** "Ziwa ni ya mafuta" tells of the account, and not what this money is for. */
function tellsOfName({ words, pieces }: OrderInPieces, draft: JsonRecord): boolean {
  const [subject] = pieces;
  return (
    subject?.is === 'name' &&
    /^\s+(?:ni|is|are)\s/i.test(words.slice(subject.to)) &&
    !pieces.some(({ is }) => VALUES.includes(is)) &&
    holds(draft, idsOf(subject))
  );
}

/** A clause that changes nothing, beside others that do. */
export function hearTold<Draft extends JsonRecord>(
  clause: string,
  order: OrderInPieces,
  heard: Heard<Draft>,
  { draft, clauses, isSeveral }: Reply<Draft>,
): Hearing<Draft> {
  const { merged } = heard;
  const isOfDifference = !isSameData(merged, draft) && tellsDifference(clause, draft, merged);
  if (!isSeveral) return isOfDifference ? heard : null;
  // "Itoke collections, mishahara inalipwa kesho"
  const facts = order.pieces.filter(({ is }) => FACTS.includes(is));
  const isOfOtherDay = facts.length > 0 && facts.every((piece) => isOtherDay(order.words, piece));
  if (isOfOtherDay || tellsOfName(order, draft)) return withLeft(heard, asTold(clause));
  // "Nimekosea lori moja. Badala ya …"
  if (saysWrong(clause) && !readCorrection(clause).denied && !/\d/.test(clause))
    return { ...heard, wrong: [...heard.wrong, clause] };
  // Whoever says what was paid may leave out what was paid besides.
  if (leavesOutSum(clause)) {
    const isPaidSaid = clauses.some((other) => !leavesOutSum(other) && readReplyAmount(other) === merged.amount);
    return withLeft(heard, { ...asTold(clause), isWeighty: !isPaidSaid });
  }
  if (isOfDifference) return heard;
  // "Gurudumu wana 900k tu"; "collections is for customers only", which had been the account
  const isOfOther = tellsFunds(clause) || speaksOfOther(order.pieces, draft, merged);
  return isOfOther ? withLeft(heard, asTold(clause)) : null;
}
