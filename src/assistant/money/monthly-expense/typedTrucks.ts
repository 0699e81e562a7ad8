import { withPlacesNamed } from '@/assistant/reading/yes-no/chosenPlace';
import { withWholePlates } from '../../lists/wholePlates';
import type { Turn } from '../../turn/turn';
import { isShared, type MonthlyExpenseDraft } from './monthlyDraft';

/** "Ongeza 321": no cost grows by so few shillings. */
const ADDS_FIGURES =
  /^(ongeza|iongeze|add|include|jumuisha)\s+(?=\d{3}(?:\s*$|[\s,]+(?:na|and|pia|too|also)(?!\p{L})))/iu;

/** "Only 221", "leave 810, pay 221", "810 badala ya 221": no part of a cost is as odd as that. */
const SAYS_WHICH = /(?<![\d.,])\d\d[1-9](?![\d.,]*\d)/;
const NOT_TRUCK = /(?<!\p{L})(?:sio|siyo|si|not|i?ache?|leave)\s+(?=T \d{3} [A-Z]{3}(?!\p{L}))/giu;
/** "Si T 537 DPK. Ni T 632 DFU" is read as one. */
const SAYS_INSTEAD = /(?<!\p{L})(?:ni|iwe|bali)\s+(?:lori\s+)?t?\s?\d{3}/iu;

/** "Na 321 pia", "514 iondoe": of a truck, people say the digits. */
export async function withTypedTrucks(draft: MonthlyExpenseDraft | null, turn: Turn): Promise<Turn> {
  if (!draft || !/\p{L}{2}/u.test(turn.words)) return turn;
  const isPaid = draft.mode === 'pay' && !isShared(draft);
  const placed = withPlacesNamed(turn.words, (isPaid && draft.payments?.map(({ plate }) => plate)) || []);
  const typed = placed.replace(ADDS_FIGURES, '$1 lori ');
  const whole = await withWholePlates(typed, turn.options.token, isPaid && SAYS_WHICH.test(typed));
  const words =
    isPaid || (draft.sharedPlates && !SAYS_INSTEAD.test(whole)) ? whole.replace(NOT_TRUCK, 'ondoa ') : whole;
  return words === turn.words ? turn : { ...turn, words, text: words };
}
