import { movesMoney } from './moneyVerbs';
import { isWeekday } from './readReplyDate';
import { tellsDeed, turnsRound } from './wordAccount';

/** "Kulipa mafundi", "kununua spana" */
const TO_DO = /^ku[a-z]{3,}$/i;

const JOINS = 'kwa ajili ya|kutokana na|ni|kwa|ya|na|za|for|of|being';
const JOINS_AROUND = new RegExp(`^(?:(?:${JOINS})\\s+)+|(?:[\\s,.;–—-]+(?:${JOINS}))+$|[\\s.,;]+$`, 'gi');

/** "Ni kwa ajili ya dhamana" notes "dhamana". */
export function purposeIn(words: string): string {
  return words.trim().replace(JOINS_AROUND, '');
}

/** May words of an order be what the money is for, though nobody has said so? A verb says what somebody did with it. */
export function mayBePurpose(words: string): boolean {
  const [first = ''] = words.trim().split(/\s+/);
  return (
    first !== '' &&
    !isWeekday(first) &&
    !turnsRound(words) &&
    !tellsDeed(first) &&
    (TO_DO.test(first) || !movesMoney(first))
  );
}
