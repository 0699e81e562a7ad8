/*
 * Reads a reply about a cost that several trucks share: what each one carries, a new total, or
 * which trucks leave or join. Each reader takes the draft and the turn, and returns null when the
 * words aren't its concern. Otherwise it returns a draft, with a message where the user has to be
 * asked or told something. Trucks that are merely named change nothing, since that could mean
 * either out or in.
 */
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import type { Turn } from '../../turn/turn';
import type { OwnReply } from '../moneyKind';
import { isPlateAmong, platesOf, sharedBy, withOwnShares } from './costShares';
import { factsIn, mergeMonthlyExpenseFromText } from './fillMonthly';
import { readTruckChanges } from './leftOutTrucks';
import { isShared, type MonthlyExpenseDraft } from './monthlyDraft';
import { truckSharesIn } from './ownShares';
import { isSplitTruckAdjustCommand } from './registrationSplit';
import { applyTruckChanges } from './resolveMonthly';
import { readSharing, withoutSharing } from './sharing';

type Draft = MonthlyExpenseDraft;

/** "Ni T 810 DVD na T 402 DAB tu": the others carry nothing. */
const ONLY_THESE = /(?<!\p{L})(?:tu|only|just|pekee|peke yake|iwe|ni)(?!\p{L})/iu;
const OUT_OR_ONLY = 'ziondolewe, au gharama ni ya hizo tu? Andika "iondoe …" au "… tu".';
const EACH_SHARE =
  'Mengine yanabeba kiasi gani? Andika kiasi cha kila lori, mfano "T 125 DEF 480000, T 999 AAA 420000".';
const WHICH_TRUCK = 'Andika namba ya lori — mfano "iondoe truck T 125 DEF" au "ongeza truck T 999 AAA".';

/** "Kila lori": the amount that was shown is that of each. */
export const isOnlySharing = (words: string) => readSharing(words) !== null && /^[\s,.]*$/.test(withoutSharing(words));

export function changesTrucks(words: string): boolean {
  const { out, back, isAll } = readTruckChanges(words);
  // "Magari yote" names no plate, so it has to count by itself.
  return isAll || out.length + back.length > 0;
}

/** "403 ni 480,000, 575 ni 420,000" */
export function sharesTold(draft: Draft, { words }: Turn): OwnReply<Draft> | null {
  const shares = draft.mode === 'create' && isShared(draft) ? truckSharesIn(readNote(words).rest) : [];
  const charged = platesOf(draft);
  // One plate from outside the cost makes the whole reply none of this reader's, even if the other
  // plates belong to it.
  if (shares.length === 0 || !shares.every(({ plate }) => isPlateAmong(plate, charged))) return null;
  const shared = withOwnShares(draft, shares);
  // Where the shares can't be applied, the draft stays as it was and the user is asked for the
  // amount of every truck.
  return shared ? { draft: shared } : { draft, message: EACH_SHARE };
}

/** "80,000 for both", once there are two */
export function totalTold(draft: Draft, { words }: Turn): OwnReply<Draft> | null {
  const said = factsIn(words);
  const isOfAll = said.amount && !said.sharing && /\b(?:zote|yote|both|all)\b/i.test(words);
  // `sharing` comes last so that it wins over the draft's: "80,000 for both" makes 80,000 the sum
  // for the two trucks, not the cost of each.
  return draft.sharedPlates && isOfAll ? { draft: { ...draft, ...said, sharing: 'whole' } } : null;
}

/** "Iondoe T 125 DEF", "ongeza T 999 AAA", "magari yote" */
export function splitChanged(draft: Draft, { words }: Turn): OwnReply<Draft> | null {
  if (!isShared(draft)) return null;
  if (!changesTrucks(words)) return trucksOnlyNamed(draft, words);
  const changes = readTruckChanges(words);
  const known = knownPlates(draft);
  // Only a draft with `sharedPlates` takes in new plates here. For other drafts the list stays
  // empty and `applyTruckChanges` deals with whatever was named.
  const others = draft.sharedPlates ? changes.back.filter((plate) => !isPlateAmong(plate, known)) : [];
  if (others.length > 0) {
    // Trucks taken out in the same reply are dropped before the new ones join: with A and B
    // charged, taking out A and adding C leaves B and C.
    const staying = platesOf(draft).filter((plate) => !isPlateAmong(plate, changes.out));
    return { draft: { ...draft, ...sharedBy([...staying, ...others]) } };
  }
  const { draft: next, messages, error } = applyTruckChanges(draft, changes);
  if (error) return { draft: next, message: error };
  // The remaining words are merged into `next`, not `draft`, or the truck changes just made would
  // be lost. After an error they aren't read at all.
  const rest = changes.rest ? mergeMonthlyExpenseFromText(next, changes.rest) : next;
  return { draft: rest, note: messages.join('\n') };
}

/** Also those that were left out. */
const knownPlates = ({ splitTrucks = [] }: Draft) => splitTrucks.map(({ plate }) => plate);

/** "T 810 DVD na T 402 DAB": nobody knows whether they go or stay. */
function trucksOnlyNamed(draft: Draft, words: string): OwnReply<Draft> | null {
  const named = platesIn(words);
  // The length check matters because `every` is true for an empty list, and a reply without plates
  // would otherwise get the question.
  const isOfSplit = named.length > 0 && named.every((plate) => isPlateAmong(plate, knownPlates(draft)));
  if (isOfSplit && !ONLY_THESE.test(words)) return { draft, message: `${named.join(', ')}: ${OUT_OR_ONLY}` };
  return isSplitTruckAdjustCommand(words) ? { draft, message: WHICH_TRUCK } : null;
}
