import { readCorrection } from '@/assistant/money/draft-changes/corrections';
import { notesIn } from '@/assistant/money/draft-changes/moneyReadings';
import type { ReadReply } from '@/assistant/money/draft-changes/readReply';
import { asTold, replyInPieces } from '@/assistant/money/order-frame/replyInPieces';
import { asNote, isIntroduced } from '@/assistant/money/talk/names-notes/notedReply';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { standingCostPlacesIn } from '@/assistant/reading/costs/standingCosts';
import { mayBePurpose, purposeIn } from '@/assistant/reading/words-left/mayBePurpose';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { DOLLARS, isRemark } from './clauseFacts';
import { type Heard, type Hearing, type Reply, UNCLEAR, withLeft, withNote } from './heard';

/** "Weighbridge subscription", but not "bima imeisha" */
function isOnlyCost(clause: string): boolean {
  const isShort = clause.trim().split(/\s+/).length <= 3;
  return isShort && standingCostPlacesIn(clause).at(-1)?.to === clause.trim().length;
}

/** Does a reply change a draft, but for its notes, with no word left over? */
export function isClearChange<Draft extends JsonRecord>(read: ReadReply<Draft>, before: Draft): boolean {
  const isWhole = read.isTaken && read.left.length === 0 && read.ways.length === 0;
  return isWhole && !isSameData(read.merged, before) && isSameData(notesIn(read.merged), notesIn(before));
}

/** "Kodi ya nyumba 550,000", where so much is shown, says only what for. */
function besideShown(clause: string, draft: JsonRecord): string {
  const [amount, another] = readNamedAmounts(clause);
  const isShown = amount?.value && !another && Object.values(draft).includes(amount.value);
  return isShown ? `${clause.slice(0, amount.from)}${clause.slice(amount.to)}`.trim() : clause;
}

/** "Dar, kutengeneza printer": whom a clause before has named, this one takes out again. */
const renames = (draft: JsonRecord, merged: JsonRecord, now: JsonRecord) =>
  Object.keys(now).some(
    (field) =>
      field.endsWith('Label') && !isSameData(merged[field], draft[field]) && !isSameData(now[field], merged[field]),
  );

/** "Ni dola", where they are dollars. */
function saysItAgain({ merged, isMissed, left }: ReadReply<JsonRecord>, clause: string, draft: JsonRecord): boolean {
  const isOtherMoney = DOLLARS.test(clause) && !draft.amountUsd && draft.currency !== 'USD';
  return !isMissed && left.length === 0 && isSameData(merged, draft) && !isOtherMoney;
}

const isUnnoted = (draft: JsonRecord) => Object.keys(notesIn(draft)).every((field) => field === 'expenseName');

/** What a clause changes; undefined where it says again what is there. */
async function changeIn<Draft extends JsonRecord>(
  clause: string,
  merged: Draft,
  { kind, draft, turn, readWords }: Reply<Draft>,
): Promise<ReadReply<Draft> | null | undefined> {
  const said = { ...turn, words: clause, text: clause };
  const isCorrection = readCorrection(clause).denied !== '';
  const inPieces = () => replyInPieces(kind, merged, said, { mayTell: true });
  // "Sio Athumani ni Swai" is about a part of the name that is there.
  const read = isCorrection ? null : await inPieces();
  if (read) return read;
  const inWords = await readWords(merged, said);
  if (saysItAgain(inWords, clause, merged)) return undefined;
  if (isClearChange(inWords, merged) && !renames(draft, merged, inWords.merged)) return inWords;
  return isCorrection ? inPieces() : null;
}

/** What only this kind of money reads. */
export async function hearOwn<Draft extends JsonRecord>(
  clause: string,
  heard: Heard<Draft>,
  { kind, turn, isSeveral }: Reply<Draft>,
): Promise<Hearing<Draft>> {
  const own = isSeveral ? await kind.own?.(heard.merged, { ...turn, words: clause, text: clause }) : null;
  if (!own) return null;
  if (own.message) return UNCLEAR;
  const notes = [...heard.notes, own.note ?? ''];
  const confirms = heard.confirms || isSameData(own.draft, heard.merged);
  return { ...withLeft(heard, ...(own.left ?? [])), merged: own.draft, notes, confirms };
}

/** A clause that changes the draft, or says what the money is for. */
export async function hearChange<Draft extends JsonRecord>(
  clause: string,
  heard: Heard<Draft>,
  reply: Reply<Draft>,
): Promise<Heard<Draft> | typeof UNCLEAR> {
  const { draft, turn, isSeveral, names } = reply;
  if (readNote(clause).note !== null && isSeveral) return withNote(heard, clause, reply);
  const noteIn = (text: string, now: Draft) => asNote(text, { draft: now, isWaiting: true }, names);
  // "Weighbridge subscription, Mizani Weighbridge Agents"
  const isCost = 'expenseName' in heard.merged && heard.merged.mode === 'create' && isOnlyCost(clause);
  const read = await changeIn(clause, heard.merged, reply);
  if (read === undefined) return { ...heard, confirms: true };
  const purposeSaid = besideShown(clause, heard.merged);
  const isAlone = !isSeveral && purposeSaid === clause;
  const note = read || isCost || isAlone ? null : noteIn(purposeSaid, heard.merged);
  if (note) return withNote(heard, note, reply);
  let now = read ? { ...heard, merged: read.merged } : heard;
  for (const text of read ? read.left.map((each) => each.text) : [clause]) {
    const reason = read && !isCost ? noteIn(text, now.merged) : null;
    if (reason) {
      now = withNote(now, reason, reply);
      continue;
    }
    // "Tumia akaunti ya Dar, Tunduma hakuna hela": whom it speaks of may be gone by now.
    if (!(await isRemark(text, now.merged, turn)) && !(await isRemark(text, draft, turn))) return UNCLEAR;
    const purpose = purposeIn(text);
    const isPurpose = isIntroduced(purpose, clause) && isUnnoted(now.merged) && mayBePurpose(purpose);
    now =
      isCost || isPurpose
        ? withNote(now, `${isCost ? 'expense name' : 'maelezo'} ${purpose}`, reply)
        : withLeft(now, asTold(text));
  }
  return now;
}
