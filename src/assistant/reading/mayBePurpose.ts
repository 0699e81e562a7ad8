import { movesMoney } from './moneyVerbs';
import { tellsDeed, turnsRound } from './wordAccount';

/** "Kulipa mafundi", "kununua spana" */
const TO_DO = /^ku[a-z]{3,}$/i;

/** May words of an order be what the money is for, though nobody has said so? A verb says what somebody did with it. */
export function mayBePurpose(words: string): boolean {
  const [first = ''] = words.trim().split(/\s+/);
  return first !== '' && !turnsRound(words) && !tellsDeed(first) && (TO_DO.test(first) || !movesMoney(first));
}
