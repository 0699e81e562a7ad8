import { normalizeAssistantText } from '@/records/matching/assistantText';

import { hasQuestionWord } from '../language/questionTests';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { besideDrafts, openDrafts, waitingIn } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { answerFramed, type MoneyStage } from './framedOrders';
import { trucksJoiningIn } from './monthly-expense/leftOutTrucks';

const ALSO =
  /^(?:(?:ok|okay|sawa|ndiy?o|yes)[\s,]+)?(?:(?:ongeza|weka|add)\s+)?(?:na|and|pia|also|plus|kisha|halafu|then|another|nyingine|(?:kabla ya|before) (?:hiyo|that))(?!\p{L})|(?<!\p{L})(?:pia|too|as well)(?!\p{L})/iu;
const CORRECTS =
  /(?<!\p{L})(?:hapana|sio|siyo|si|no|not|samahani|sorry|badala|instead|ilikuwa|it was|namaanisha|i mean|iwe)(?!\p{L})/iu;
const AT_FIRST = /^(?:(?:ongeza|weka|add)\s+(?=na\s)|(?:kabla ya|before) (?:hiyo|that)[\s,]+)/i;
/** "Na pia 50,000 ya nauli" is like the one before, for something else. */
const WITH_PURPOSE =
  /^(?:(?:na|and|pia|also|plus|kisha|halafu|then)[\s,]+)+(\S*\d\S*)\s+((?:[yz]a|for|kwa ajili ya)\s+\p{L}{3}.*)$/iu;

/**
 * "Na topup Gurudumu 500k pia kutoka operations" below a summary is another order: what waits for its yes comes first,
 * and neither takes the place of the other.
 */
export async function layBehind(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const open = stages.find(({ conversation }) => conversation.openIn(session));
  const isWaiting = open !== undefined && waitingIn(session) === open.conversation.slot;
  // Work behind the draft has an order of its own.
  if (!isWaiting || openDrafts(session).length > 1) return null;
  if (!ALSO.test(words) || CORRECTS.test(words) || hasQuestionWord(words)) return null;
  const draft = session[open.conversation.slot];
  const [number, another] = invoiceRefsIn(words);
  const isPaid = number !== undefined && draft?.invoiceNumber !== undefined;
  if (isPaid && (another || normalizeAssistantText(number) === normalizeAssistantText(String(draft.invoiceNumber))))
    return null;
  // They share the cost that is open.
  if (open.conversation.slot === 'monthlyExpenseDraft' && trucksJoiningIn(words).length > 0) return null;
  const said = words.replace(AT_FIRST, '');
  const alone = { ...turn, words: said, text: said, session: besideDrafts(session).session };
  const isWhole = isPaid || (await answerFramed(alone, stages, { isWhole: true })) !== null;
  const order = isWhole ? said : said.replace(WITH_PURPOSE, '$1 nyingine $2');
  if (!isWhole && order === said) return null;
  const next = await open.conversation.answer({ ...turn, words: '', text: '' });
  return (
    next && {
      ...next,
      message: `${next.message}\n\nBaada ya hii: "${order}".`,
      session: { ...next.session, laterRequests: [...session.laterRequests, order] },
    }
  );
}
