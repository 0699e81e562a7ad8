import { withWholePlates } from '@/assistant/lists/wholePlates';
import type { Readings } from '@/assistant/money/draft-changes/moneyReadings';
import type { Fit } from '@/assistant/money/order-frame/fitting';
import { OF_WHOLE, readOrderInPieces } from '@/assistant/money/order-frame/readOrder';
import { asTold } from '@/assistant/money/order-frame/replyInPieces';
import { withOwnerNamed } from '@/assistant/money/personal/ownerOfTruck';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { type LeftWords, turnsRound } from '@/assistant/reading/words-left/wordAccount';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { normTruckPlate } from '@/records/trucks/plates';
import { figuresLeft, type OfOrder, passedOver, phrasesLeft, withNamesWeighed } from './passedOver';

/** "15-13", "32nd": without the day that was given, a yes would book today's. */
const MAY_BE_DAY = /^\d{1,2}(?:st|nd|rd|th|(?:[-./]\d{1,4}){1,2})$/i;

/** What an order in pieces says, and its draft hasn't taken; `message` is all that was typed with it. */
export async function leftOfFit<Draft extends JsonRecord>(
  readings: Readings<Draft>,
  fit: Fit,
  { turn, draft }: OfOrder<Draft>,
  message: string,
): Promise<readonly LeftWords[]> {
  const { filled, frame, trucks } = fit;
  const [told = [], asides = []] = await Promise.all(
    [fit.told, fit.asides].map((texts) => withNamesWeighed(readings, texts.map(asTold), { turn, draft })),
  );
  const held = normTruckPlate(JSON.stringify(draft));
  const isMissing = (truck: string) => !held.includes(normTruckPlate(truck));
  // "Thomas Sabuni mwenye T 509 DUC": his truck only tells who he is.
  const token = turn.options.token ?? '';
  const order = await withOwnerNamed(await withWholePlates(turn.words, token), token);
  const clauses = message === turn.words ? [] : await passedOver(readings, message, { turn, draft });
  const besides = asides.filter(({ isNamed, text }) => isNamed || turnsRound(text) || platesIn(text).some(isMissing));
  const named = [...fit.told, ...filled.purposes, ...besides.map(({ text }) => text)];
  const unsaid = phrasesLeft(readings, await readOrderInPieces(turn, turn.words), draft, named);
  // "The printer ink finished": where nothing else says what the money was for, that may.
  const isOnly = frame.hasReason && filled.note === undefined && filled.purposes.length === 0;
  // Without one of several, the cost would be that of the others; a single one may only tell which invoice is meant.
  const trucksLeft = trucks.length > 1 ? trucks.filter(isMissing) : [];
  const figures = figuresLeft(readings, order.replace(OF_WHOLE, '$1'), draft);
  return [
    ...clauses,
    ...trucksLeft.map((text) => ({ text, isWeighty: true, isPlain: false })),
    ...[...told, ...unsaid].map((each) => (isOnly ? { ...each, isMissed: true } : each)),
    ...besides,
    ...figures
      .filter((text) => fit.told.every((each) => !each.includes(text)))
      .map((text) => ({ ...asTold(text), isWeighty: MAY_BE_DAY.test(text) })),
  ];
}
