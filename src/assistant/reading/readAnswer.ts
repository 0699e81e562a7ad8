import { beginsWithCommand } from '../language/commandWords';
import { anywhere } from '../language/phrases';
import { afterConfirmWord, isCancelText, isConfirmText } from './replyWords';

/** "ndio, lakini …" wants something else than what was asked. */
const BUT = anywhere('lakini, ila, but, except, isipokuwa, sio, siyo, not, badala, instead');
const CHANGE = anywhere(
  'kiasi, amount, tarehe, date, kutoka, from, kwenda, to, kwa, maelezo, note, badilisha, change, bila, without, mwezi, month',
);
const CANCEL = anywhere('ghairi, cancel, stop, acha, sitisha, no, hapana, usifanye');

/** Whether a reply says yes or no to what was asked; null when it says something else, too. */
export function readAnswer(words: string): 'yes' | 'no' | null {
  if (isCancelText(words)) return 'no';
  if (!isConfirmText(words)) return null;
  const rest = afterConfirmWord(words);
  const saysMore = /\d/.test(rest) || [BUT, CHANGE, CANCEL].some((sign) => sign.test(rest)) || beginsWithCommand(rest);
  return saysMore ? null : 'yes';
}
