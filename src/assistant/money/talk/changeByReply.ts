import { clearsNote } from '@/assistant/money/draft-changes/corrections';
import type { ReadReply } from '@/assistant/money/draft-changes/readReply';
import { otherWaysToRead } from '@/assistant/money/draft-changes/shareOfAmount';
import { partyNames } from '@/assistant/money/names/knownNames';
import { withSameNames } from '@/assistant/money/talk/changes-nothing/plainReply';
import { beginsWithName, notesOf, remarkIn } from '@/assistant/money/talk/names-notes/namesNoted';
import { isIntroduced, joinedNotes, mayBeNoted } from '@/assistant/money/talk/names-notes/notedReply';
import { readReplyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import { readPurpose } from '@/assistant/reading/words-left/readNote';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { Turn } from '../../turn/turn';
import type { OwnReply } from '../moneyKind';
import { type OpenReply, type ReplySteps, saying } from './replySteps';

/** "Ndio, na 200000 …" asks for another record, "ndio na maelezo …" doesn't. */
const IN_ADDITION = /^(?:na|and|plus|pia|also|kisha|then|halafu)\b(?!\s+(?:maelezo|notes?|tarehe|date)\b)/i;
/** "Hapana, Agnes mwingine" */
export const NAMES_OTHER = /(?<!\p{L})(?:sio|siyo|not|hapana|no|mwingine|nyingine|(?:an)?other)(?!\p{L})/iu;

/** How a reply was read: in the kind's own words, or as any reply. Both are null where it says nothing but yes. */
export interface ReadGiven<Draft> {
  readonly typed: Turn;
  readonly own: OwnReply<Draft> | null;
  readonly read: ReadReply<Draft> | null;
}

/** What needs no merge: "futa maelezo", and replies that only the kind knows. */
async function ownAnswer<Draft extends JsonRecord>(draft: Draft, turn: Turn, { kind }: ReplySteps<Draft>) {
  if (clearsNote(turn.words)) return { draft: kind.read({ ...draft, ...notesOf(draft, {}) }) };
  return (await kind.own?.(draft, turn)) ?? null;
}

/** "Ndio, na 200000 kwa PUMA": another record, once this one is booked. */
function ordersAnother<Draft extends JsonRecord>(
  { open, words }: OpenReply<Draft>,
  given: string,
  { kind }: ReplySteps<Draft>,
): boolean {
  const isBesides = IN_ADDITION.test(given) && !/\b(?:instead|badala)\b/i.test(given);
  return readOpening(words).says === 'yes' && isBesides && !kind.adjusts?.(open.draft, given);
}

export async function hearGiven<Draft extends JsonRecord>(
  reply: OpenReply<Draft>,
  given: string,
  steps: ReplySteps<Draft>,
): Promise<ReadGiven<Draft>> {
  const { open, turn, words } = reply;
  const isYes = readAnswer(words) === 'yes';
  const typed = isYes ? turn : saying(turn, given);
  const isSilent = isYes || !given || ordersAnother(reply, given, steps);
  const isPartBooked = open.booked.length > 0;
  const inClauses = isPartBooked || isSilent ? null : await steps.readClauses(open.draft, typed);
  if (inClauses) return { typed, own: null, read: inClauses };
  const own = isPartBooked ? null : await ownAnswer(open.draft, typed, steps);
  const read = own || isSilent ? null : await steps.readReply(open.draft, typed);
  return { typed, own, read };
}

export interface Change<Draft> {
  readonly draft: Draft;
  /** Figures that may be meant otherwise: "45" for 45,000. */
  readonly otherWays: readonly string[];
  /** Once it is summed up, a remark such as "sifuri moja imezidi" is no note: whoever wants one says so. */
  readonly remark: string;
  readonly isOnlyRemark: boolean;
}

/** The draft as a reply leaves it. */
export async function changeBy<Draft extends JsonRecord>(
  { open, turn, words }: OpenReply<Draft>,
  given: string,
  { own, read }: ReadGiven<Draft>,
): Promise<Change<Draft>> {
  const heard = read?.merged ?? open.draft;
  const merged = own?.draft ?? (NAMES_OTHER.test(words) ? heard : withSameNames(heard, open.draft));
  const saysNote = read?.saysNote || readPurpose(given).note !== null;
  const remark = own || !open.isWaiting || saysNote ? '' : remarkIn(merged, open.draft);
  // "Ada ya shule, itoke ops" says what for.
  const isNoted =
    remark === '' ||
    mayBeNoted(remark, open) ||
    (isIntroduced(remark, given) && !beginsWithName(remark, await partyNames(turn)));
  const otherWays = otherWaysToRead(open.draft.amount, merged.amount, given);
  const [inThousands = ''] = otherWays.length === 1 ? otherWays : [];
  const amount = inThousands ? { amount: readReplyAmount(inThousands) ?? undefined } : {};
  const notes = isNoted ? joinedNotes(merged, open.draft, words) : notesOf(merged, open.draft);
  const draft = { ...merged, ...amount, ...notes };
  const isOnlyRemark = !isNoted && isSameData(draft, open.draft) && !isSameData(merged, open.draft);
  return { draft, otherWays, remark: isNoted ? '' : remark, isOnlyRemark };
}
