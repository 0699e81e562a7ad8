import { onlyEnds, readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import type { Turn } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { FACTS, isInLabels, isKnownName, piecesIn, WAS_PAID } from './clauseFacts';
import { clausesOf } from './clausesOf';

/** "Wameshalipwa": whoever was to get it has it. */
const IS_DONE = /(?<!\p{L})(?:a|wa|i|zi)(?:me|li)sha\p{L}*w(?:a|e)(?!\p{L})|\balready (?:been )?paid\b/iu;
const ENDS = /^(?:basi|so|hivyo basi)$/i;
/** "Itawekwa na mwenzangu", "Saidi will enter it", "it was already recorded", but not "itawekwa operations" */
const IS_RECORDED = new RegExp(
  [
    String.raw`(?<!\p{L})(?:i|zi|li|ya)(?:ta|(?:me|li)(?:sha)?)(?:wekw|rekodiw|andikw|ingizw|fanyw)a(?=\W*$|\s+(?:na|tayari)\s)`,
    String.raw`(?<!\p{L})(?:a|wa)(?:ta|mesha|lisha)(?:i|zi|li|ya)(?:weka|rekodi|andika|ingiza|fanya)\W*$`,
    String.raw`(?<!\p{L})(?:will|has|have|already)\s+(?:already\s+)?(?:be(?:en)?\s+)?(?:enter|record|book|post|do(?:ne)?)(?:ed)?(?:\s+(?:it|this|that)|\s+by\s.*)?\W*$`,
  ].join('|'),
  'iu',
);

/** "Usiiguse", "leave it alone" */
export const LEAVES_IT = new RegExp(
  wrapped`
    ^(?:u|tu)?si(?:i|zi|li|wa|ya)?(?:gus|tumi)\p{L}*(?:\s+(?:hapo|huko|hiyo|hizo|kabisa))*\W*$|
    ^(?:don['’]?t|do not) (?:touch|use) (?:it|that|them)\W*$|^leave (?:it|that) alone\W*$
  `,
  'iu',
);

/** "Hapana acha kwanza, wana pesa yetu": behind a no, whoever leaves it for now waits for nothing. */
const LEAVES_FOR_NOW =
  /^(?:(?:basi|sasa)\s+)?(?:(?:i|tu|tui)?ach[ae]|(?:leave|drop)\s+(?:it|this|that))\s+(?:kwanza|kwa sasa|for now)(?!\p{L})/iu;

const WHOSE =
  /^(?<ends>(?:basi\s+)?\p{L}+(?:\s+(?:hiyo|hii|ile|hilo|that|this))?)\s+(?:[yl]a|of|for)\s+(?<name>\p{L}[\p{L}\s]*)$/iu;
/** "Basi futa hiyo ya Pendo": of one draft, whose it is says nothing more. */
function endsThatOf(words: string, draft: JsonRecord): boolean {
  const { ends = '', name = '' } = WHOSE.exec(words.trim())?.groups ?? {};
  const isOne = !Object.values(draft).some((value) => Array.isArray(value) && value.length > 1);
  return name !== '' && isOne && isInLabels(name, draft) && readAnswer(ends) === 'no';
}

/** "Futa hiyo, ametumia hela yake", "he said no, drop it", "wameshalipwa jana, basi": a no, and why. */
export async function endsAfterAll(said: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  const words = afterNo(said) || said;
  const isLeft = words !== said && LEAVES_FOR_NOW.test(words);
  // "Usitume bado, Mizani wanadai ngapi?"
  if (!isLeft && readOpening(words).says === 'wait') return false;
  if (endsThatOf(words, draft)) return true;
  const clauses = clausesOf(isLeft ? words.replace(LEAVES_FOR_NOW, 'acha,') : words);
  // "Hapana, 53,000" only denies what was shown.
  const isNo = (clause: string) =>
    !/^(?:hapana|no|nope|nah)$/i.test(clause) &&
    !LEAVES_IT.test(clause) &&
    readOpening(clause).says !== 'wait' &&
    onlyEnds(clause);
  const isDone =
    !draft.invoiceId && clauses.some((clause) => IS_DONE.test(clause)) && clauses.some((clause) => ENDS.test(clause));
  const isRecorded = words !== said && clauses.some((clause) => IS_RECORDED.test(clause));
  if (!isDone && !isRecorded && !clauses.some(isNo)) return false;
  for (const clause of clauses.filter((each) => !isNo(each) && !ENDS.test(each) && !IS_DONE.test(each))) {
    const { pieces } = await piecesIn(clause, turn);
    if (
      !pieces.every(
        (piece) =>
          // "Usirekodi, ni pesa ya HC-0379"
          (!FACTS.includes(piece.is) ||
            piece.is === 'day' ||
            (piece.is === 'method' && WAS_PAID.test(clause)) ||
            (piece.is === 'invoice' && !draft.invoiceId)) &&
          isKnownName(piece, draft, clause),
      )
    )
      return false;
  }
  return true;
}
