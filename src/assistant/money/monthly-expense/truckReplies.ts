import { isCostCalled } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { normTruckPlate } from '@/records/trucks/plates';
import { withWholePlates } from '../../lists/wholePlates';
import type { Turn } from '../../turn/turn';
import type { OwnReply } from '../moneyKind';
import { carriedBy, isPlateAmong, platesOf, sharedBy } from './costShares';
import { notTaken } from './fewerCosts';
import { factsIn } from './fillMonthly';
import { readTruckChanges, trucksJoiningIn, trucksPaidAfter } from './leftOutTrucks';
import { isShared, type MonthlyExpenseDraft } from './monthlyDraft';
import { isSplitTruckAdjustCommand } from './registrationSplit';
import { withoutSharing } from './sharing';

type Draft = MonthlyExpenseDraft;

/** "T 403 DGH 30,000 tu" says what that one costs. */
const ONLY_TRUCKS =
  /(?<!\p{L})(?:only|just)\s+(?:(?:for|lori|gari|truck)\s+)*t\s?\d{3}|t\s?\d{3}\s?[a-z]{3}\s+(?:tu|only|pekee|peke yake|alone)(?!\p{L})/iu;

const NOT_SHARED =
  'Hakuna mgawanyo hapa: gharama hii ni ya lori moja. Kubadilisha lori, andika namba yake, mfano "lori T 125 DEF".';

/** "Na T 783 DXA parking 30k" below another cost */
const otherCost = (plates: string) =>
  `${plates}: hiyo ni gharama nyingine, kwa hiyo sijabadilisha kitu. Iandike baada ya kuthibitisha hii.`;

/** "Na T 321 DVG pia" costs as much. */
const ALSO =
  /\b(?:pia|(?:vile|hivyo|hiyo|hicho|ile|kile) ?(?:vile|hivyo|hiyo|hicho|ile|kile)|nayo|nalo|too|also|as well|same)\b/i;
/** "150,000 kwa zote mbili" */
const OF_ALL_TRUCKS = /\b(?:zote|yote|both|all|sasa|now)\b/i;
const whoseAmount = (plates: string) =>
  `${plates}: kiasi hicho ni cha lori hilo tu? Andika "na ${plates}, jumla …" au "na ${plates}, … kila lori". Lenye kiasi chake liandike baada ya gharama hii.`;
const ADDS_TRUCK = /(?:^|,\s*)(?:ongeza|iongeze|add|include|jumuisha|pamoja na|na|pia)\b/i;

/** Trucks that a reply names can take the place of others only where single trucks carry a new cost. */
const isOfNamedTrucks = (draft: Draft) =>
  draft.mode === 'create' && (!isShared(draft) || draft.sharedPlates !== undefined) && platesOf(draft).length > 0;

/** Asked for the truck: "yako manne: T 402 DAB, … gawa sawa, tarehe leo" */
export function trucksTold(draft: Draft, { words }: Turn): OwnReply<Draft> | null {
  const named = draft.mode === 'create' && !draft.target ? platesIn(readNote(words).rest) : [];
  if (named.length < 2 || readTruckChanges(words).out.length > 0) return null;
  return { draft: { ...draft, ...factsIn(words), ...sharedBy(named) } };
}

/** "Badala ya T 321 DVG iwe lori 403", "not T 671 DXT, T 403 DGH", "only T 403 DGH" */
export async function trucksReplaced(draft: Draft, turn: Turn): Promise<OwnReply<Draft> | null> {
  if (!isOfNamedTrucks(draft)) return null;
  const words = await withWholePlates(turn.words, turn.options.token);
  const before = platesOf(draft).map(normTruckPlate);
  const now = trucksPaidAfter(readNote(words).rest, before) ?? before;
  const isReplaced = !before.every((plate) => now.includes(plate)) && !now.every((plate) => before.includes(plate));
  const isFewer = now.length < before.length && ONLY_TRUCKS.test(words);
  if (!isReplaced && !isFewer) return null;
  // What they carried together may not be what is left: the user is asked.
  const amount = isFewer && draft.sharing === 'whole' ? undefined : draft.amount;
  return { draft: { ...draft, amount, ...factsIn(words), ...carriedBy(now) } };
}

/** The trucks that join those of a cost: "na T 229 DFC gps pia" is another one. */
export const trucksSharing = ({ expenseName = '' }: Draft, words: string) =>
  isCostCalled(expenseName, words) ? trucksJoiningIn(words) : [];

/** "Na T 514 DFL pia, jumla sasa 1,410,000": the trucks before it stay, and the new total is that of all. */
export async function trucksJoined(draft: Draft, turn: Turn): Promise<OwnReply<Draft> | null> {
  const before = platesOf(draft);
  const joining = trucksSharing(draft, readNote(turn.words).rest).filter((plate) => !isPlateAmong(plate, before));
  if (!isOfNamedTrucks(draft) || joining.length === 0) return null;
  const said = factsIn(turn.words);
  const isOfAll = said.sharing === 'whole' || (said.sharing !== 'each' && OF_ALL_TRUCKS.test(turn.words));
  // What another truck alone costs is no amount of those before it.
  if (said.amount && !isOfAll && !said.sharing && said.amount !== draft.amount) {
    return { draft, message: whoseAmount(joining.join(' na ')) };
  }
  const isAsMuch = !isShared(draft) && (said.amount !== undefined || ALSO.test(turn.words));
  const sharing = isOfAll && said.amount ? 'whole' : (said.sharing ?? (isAsMuch ? 'each' : draft.sharing));
  const joined = { ...draft, ...said, ...sharedBy([...before, ...joining]), sharing };
  // "Elfu 60 kila moja" says how much each of them costs.
  return { draft: joined, left: await notTaken(joined, { ...turn, words: withoutSharing(turn.words) }) };
}

/** "Ongeza T 748 DUG" shares the cost of one truck with another; none can be taken out of it. */
export function oneTruckChanged(draft: Draft, { words }: Turn): OwnReply<Draft> | null {
  if (isShared(draft)) return null;
  const { out, back: added } = readTruckChanges(words);
  const [own] = platesIn(draft.truckLabel ?? '');
  const isAdding = ADDS_TRUCK.test(words);
  const back = isAdding && out.length + added.length === 0 ? platesIn(words) : added;
  if (own && back.length > 0 && isAdding && draft.mode === 'create') {
    if (!isCostCalled(draft.expenseName ?? '', words)) return { draft, message: otherCost(back.join(', ')) };
    const sharing = ALSO.test(words) ? ('each' as const) : draft.sharing;
    return { draft: { ...draft, ...sharedBy([own, ...back]), sharing } };
  }
  const isOnlyOut = out.length > 0 && back.length === 0 && platesIn(words).length === out.length;
  return isOnlyOut || isSplitTruckAdjustCommand(words) ? { draft, message: NOT_SHARED } : null;
}
