import type { JsonRecord } from '@/core/json/jsonRecord';

import { withoutPoliteness } from '../../reading/withoutPoliteness';
import { type LeftWords, namePlacesIn } from '../../reading/wordAccount';
import type { Turn } from '../../turn/turn';
import { knownNames } from '../knownNames';
import type { Readings } from '../moneyReadings';

/** What a message says beside its order. Somebody whom the draft doesn't hold may be meant all the same. */
export async function passedOver<Draft extends JsonRecord>(
  readings: Readings<Draft>,
  message: string,
  { turn, draft }: { readonly turn: Turn; readonly draft: Draft },
): Promise<readonly LeftWords[]> {
  const passed = readings.passesOver(withoutPoliteness(message), turn.words, draft);
  const names = passed.length > 0 ? await knownNames(turn) : new Set<string>();
  const namesOther = ({ text }: LeftWords) =>
    namePlacesIn(text, names).some(({ from, to }) => readings.leaves(text.slice(from, to), draft).length > 0);
  return passed.map((each) => (namesOther(each) ? { ...each, isWeighty: true } : each));
}
