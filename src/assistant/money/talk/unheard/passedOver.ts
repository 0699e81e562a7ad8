import type { Readings } from '@/assistant/money/draft-changes/moneyReadings';
import { knownNames, partyNames } from '@/assistant/money/names/knownNames';
import type { OrderInPieces, Piece } from '@/assistant/money/order-frame/pieces';
import { asTold } from '@/assistant/money/order-frame/replyInPieces';
import { withoutFiguresTold } from '@/assistant/reading/amounts-days/figuresTold';
import { isWeekday } from '@/assistant/reading/amounts-days/readReplyDate';
import { withoutPoliteness } from '@/assistant/reading/left-out/withoutPoliteness';
import { purposeIn, tellsStory } from '@/assistant/reading/words-left/mayBePurpose';
import { type LeftWords, namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import type { Turn } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { normTruckPlate } from '@/records/trucks/plates';

const JOINS_PHRASE = /^\s+(?:(?:[ywzl]a|cha|vya|na|ni|of|for|and|the|in|is)\s+)*$/i;

export interface OfOrder<Draft> {
  readonly turn: Turn;
  readonly draft: Draft;
}

/** What a message says beside its order. */
export async function passedOver<Draft extends JsonRecord>(
  readings: Readings<Draft>,
  message: string,
  { turn, draft }: OfOrder<Draft>,
): Promise<readonly LeftWords[]> {
  const clauses = readings.passesOver(withoutPoliteness(message), turn.words, draft);
  const order = turn.words.toLowerCase();
  const isWhole = (message.toLowerCase().match(/\p{L}{3,}/gu) ?? []).every((word) => order.includes(word));
  if (isWhole) return clauses;
  const { account, supplier } = await partyNames(turn);
  // "Kibaha wana 4m, hamishia Gurudumu 1.5m": whoever may give it is in no order of its own.
  const parties = [account, supplier].flatMap((known) =>
    namePlacesIn(message, known).map(({ from, to }) => message.slice(from, to)),
  );
  const isMissing = (name: string) =>
    ![turn.words, ...clauses.map(({ text }) => text)].some((text) => text.toLowerCase().includes(name.toLowerCase())) &&
    readings.leaves(name, draft).length > 0;
  const missing = [...new Set(parties.filter(isMissing))].map((text) => ({ text, isWeighty: true, isPlain: false }));
  // Of a story only one clause was read as the order: whoever is named in another may be the one who is meant.
  const isParty = ({ text }: LeftWords) =>
    [account, supplier].some((known) =>
      namePlacesIn(text, known).some(({ from, to }) => readings.leaves(text.slice(from, to), draft).length > 0),
    );
  const weighed = (await withNamesWeighed(readings, clauses, { turn, draft })).map((each) =>
    each.isNamed ? { ...each, isWeighty: true, isTold: isParty(each) ? undefined : each.isTold } : each,
  );
  return [...weighed, ...missing];
}

/** "Nimezungumza na Ulinzi Escort": whom the draft doesn't hold is named back. What somebody tells of him orders nothing. */
export async function withNamesWeighed<Draft extends JsonRecord>(
  readings: Readings<Draft>,
  left: readonly LeftWords[],
  { turn, draft }: OfOrder<Draft>,
): Promise<readonly LeftWords[]> {
  if (left.length === 0) return left;
  const names = await knownNames(turn);
  const namesOther = ({ text }: LeftWords) =>
    namePlacesIn(text, names).some(({ from, to }) => readings.leaves(text.slice(from, to), draft).length > 0);
  return left.map((each) => (namesOther(each) ? { ...each, isNamed: true } : each));
}

const saysSomething = (piece: Piece) => piece.is === 'plain' || (piece.is === 'aside' && piece.tells === 'goods');

/** "Engine oil included": what an order says, and neither its draft has nor what is `named` back. */
export function phrasesLeft<Draft extends JsonRecord>(
  readings: Readings<Draft>,
  { words, pieces }: OrderInPieces,
  draft: Draft,
  named: readonly string[],
): readonly LeftWords[] {
  const phrases: { readonly from: number; readonly to: number }[] = [];
  for (const { from, to } of pieces.filter(saysSomething)) {
    const before = phrases.at(-1);
    const isNext = before !== undefined && JOINS_PHRASE.test(words.slice(before.to, from));
    phrases.push({ from: (isNext ? phrases.pop() : undefined)?.from ?? from, to });
  }
  const held = [JSON.stringify(draft), ...named].join(' ').toLowerCase();
  const isLeft = (word: string) => !held.includes(word.toLowerCase()) && readings.leaves(word, draft).length > 0;
  const said = pieces.filter(({ is }) => is !== 'small');
  const isOwnClause = ({ from, to }: (typeof phrases)[number]) =>
    said.findLast((piece) => piece.to <= from)?.is === 'stop' &&
    (said.find((piece) => piece.from >= to)?.is ?? 'stop') === 'stop';
  return phrases
    .map((phrase) => {
      const text = words.slice(phrase.from, phrase.to);
      // "Topup … for Friday": a day that is still to come
      return isWeekday(text) ? { text, isApart: true } : { text: purposeIn(text), isApart: isOwnClause(phrase) };
    })
    .filter(({ text }) => (text.match(/\p{L}{3,}/gu) ?? []).some(isLeft))
    .map(({ text, isApart }) => ({ ...asTold(text), isMissed: isApart && !tellsStory(text) }));
}

/** "Hl383" is HL-0383. */
const asHeld = (text: string) => normTruckPlate(text).replace(/(?<=\p{L})0+(?=\d)/gu, '');

const HAS_FIGURE = /[^\s,;:()"]*\d[^\s,;:()"]*/g;
/** "15-13", "4455": a figure that no reader has taken may be the day, or another amount. */
export function figuresLeft<Draft extends JsonRecord>(
  readings: Readings<Draft>,
  order: string,
  draft: Draft,
): readonly string[] {
  const held = asHeld(JSON.stringify(draft));
  const left = readings.leaves(order, draft).flatMap(({ text }) => text.match(HAS_FIGURE) ?? []);
  const isLeft = (figure: string) => left.some((part) => figure.includes(part)) && !held.includes(asHeld(figure));
  return (withoutFiguresTold(order).match(HAS_FIGURE) ?? []).filter(isLeft);
}
