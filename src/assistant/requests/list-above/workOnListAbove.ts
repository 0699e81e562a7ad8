import { refusalFor } from '../../answers/records/whoMayHear';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import { addTo } from './addTo';
import { tellLeftWhenPaid } from './leftWhenPaid';
import { type ListWorkedOn, listAbove } from './listAbove';
import { orderOf } from './orderOf';
import { takeOut } from './takeOut';
import { tellWhatIsLeft } from './whatIsLeft';

/** "Sort by company pls" */
const COURTESY_BEHIND =
  /(?<=\S\s+\S+)[\s,.]+(?:please|pls|plz|thx|tnx|thanks|thank you|tafadhali|asante(?: sana)?)\W*$/i;

/** What somebody does with the rows that were told last: "toa zilizo border". */
export async function workOnListAbove(said: Turn, before: AskedBefore): Promise<ListWorkedOn | null> {
  const turn = { ...said, words: said.words.replace(COURTESY_BEHIND, '') };
  const list = listAbove(before);
  if (!list || !turn.options.token || refusalFor(list.about, turn.options)) return null;
  return (
    tellWhatIsLeft(turn.words, list) ??
    (await tellLeftWhenPaid(turn, list, before)) ??
    (await orderOf(turn, list, before)) ??
    (await takeOut(turn, list, before)) ??
    (await addTo(turn, list, before))
  );
}
