import { withoutJoint } from '@/assistant/money/draft-changes/additions';
import { readCorrection, withoutSending } from '@/assistant/money/draft-changes/corrections';
import { EDITS } from '@/assistant/money/draft-changes/readReply';
import { amountsIn, inShort } from '@/assistant/money/draft-changes/shareOfAmount';
import { partyNames } from '@/assistant/money/names/knownNames';
import { isAskedOfSummary } from '@/assistant/money/talk/changes-nothing/askedOfSummary';
import { saidOfPaper } from '@/assistant/money/talk/changes-nothing/orderOfPaper';
import { linesAsked, tellOfPaid } from '@/assistant/money/talk/changes-nothing/tellOfPaid';
import { endsAfterAll } from '@/assistant/money/talk/clauses/endsAfterAll';
import { asNote, beginsWithGoods } from '@/assistant/money/talk/names-notes/notedReply';
import { withTruckNamed } from '@/assistant/money/talk/names-notes/trucksMeant';
import { deniesMoney, wrongFieldsIn } from '@/assistant/money/talk/names-notes/wrongFields';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { beginsWithCommand } from '../../language/commandWords';
import { hasQuestionWord } from '../../language/questionTests';
import { asMeant } from '../../reading/moneyWords';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { replyInPieces } from '../order-frame/replyInPieces';
import type { Open } from './heldDrafts';
import type { MessageTests } from './messageTests';
import { paragraphs } from './moneyTexts';
import { type ReplySteps, saying } from './replySteps';
import { restOf, shareBeside } from './restOfReply';
import { reworded } from './saidToDraft';

/** "Kulipa vibarua", "ok lakini andika taxi ya airport" */
const SAYS_WHAT_FOR = /^(?:ku\p{L}{3}|i?andik[ae]\s)/iu;

/** Answers a message that fits the open draft, though it doesn't begin like a reply; null where it doesn't fit. */
export function messageTaker<Draft extends JsonRecord>(
  { kind, readReply, readPlainReply }: ReplySteps<Draft>,
  { changes, withoutOwnVerb }: MessageTests<Draft>,
  answer: (turn: Turn) => Promise<AssistantTurnResult | null>,
) {
  /** What no other record could be meant by: `turn` has the words of `asked` in their plain form. */
  async function isOnlyOfDraft(open: Open<Draft>, asked: Turn, turn: Turn): Promise<boolean> {
    const { draft } = open;
    // "Mgao wa wamiliki wa magari" asks for no list, where nobody has said yet what the money is for.
    if (beginsWithGoods(asked.words) && asNote(asked.words, open)) return true;
    const rest = restOf(asked);
    if (inShort(draft, rest) !== null || amountsIn(rest, draft).length > 0) return true;
    const isWrong =
      wrongFieldsIn(turn.words, draft).length > 0 ||
      (deniesMoney(turn.words) && !hasQuestionWord(turn.words) && !beginsWithCommand(turn.words));
    if (kind.frames && (isWrong || (await endsAfterAll(asked.words, draft, turn)))) return true;
    return (await readPlainReply(open, turn, asked.words)) !== null;
  }

  /** The message in words that change the draft; null where it is an order or a request of its own. */
  async function asChange({ draft }: Open<Draft>, asked: Turn, turn: Turn, isOther: boolean): Promise<Turn | null> {
    const sent = withoutSending(turn.words, draft);
    const goesOn = sent !== turn.words ? sent : isOther ? withoutOwnVerb(turn) : '';
    if (isOther && !goesOn) return (await replyInPieces(kind, draft, turn)) ? asked : null;
    const reply = goesOn || restOf(turn);
    const [share = reply] = await shareBeside(reply, draft, turn);
    const isMeant = (await kind.own?.(draft, turn)) || (await readReply(draft, saying(turn, share))).isTaken;
    if (!isMeant) return null;
    return goesOn ? saying(asked, goesOn) : asked;
  }

  return async (open: Open<Draft>, typed: Turn): Promise<AssistantTurnResult | null> => {
    const asked = await withTruckNamed(typed, open.draft);
    const turn = reworded(asked, asMeant);
    const isCorrection = EDITS.test(withoutJoint(turn.words)) || readCorrection(turn.words).denied !== '';
    // "Kulipa vibarua" says what the money of a summary is for.
    const mayNote = isCorrection || SAYS_WHAT_FOR.test(restOf(asked));
    const note = mayNote ? asNote(restOf(asked), open, await partyNames(turn)) : null;
    if (note) return answer(saying(asked, note));
    if (await isOnlyOfDraft(open, asked, turn)) return answer(asked);
    const told = await tellOfPaid(kind, open.draft, turn);
    if (told || isAskedOfSummary(turn.words, open.draft)) {
      const again = await answer(saying(asked));
      return again && { ...again, message: paragraphs(told || linesAsked(asked.words, again.message), again.message) };
    }
    if (hasQuestionWord(turn.words)) return null;
    const isOther = beginsWithCommand(turn.words) && !isCorrection && !changes(open, turn);
    const change = await asChange(open, asked, turn, isOther);
    if (change) return answer(change);
    const figures = kind.starts(turn) ? await saidOfPaper(open, turn.words, turn) : null;
    return figures && answer(saying(asked, figures.join(', ')));
  };
}
