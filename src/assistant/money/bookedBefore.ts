import { moduleTitle } from '../actions/moduleAccess';
import { hasQuestionWord } from '../language/questionTests';
import { asMeant } from '../reading/moneyWords';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { partyNames } from './knownNames';
import type { MoneyConversation } from './moneyConversation';
import { partiesAndTrucksIn } from './severalOrders';

const SAME =
  /\b(?:vile ?vile|hivyo ?hivyo|hicho ?hicho|hiyo ?hiyo|hizo ?hizo|kama (?:hiyo|hizo|hicho|hivyo)|(?:the )?same|likewise)\b/i;
const TAKES_BACK =
  /\b(?:[iu]|ni|zi|ku)?(?:rudish|fut|batilish|ondo)(?:a|e|ie|eni)\b|\b(?:reverse|undo|delete|cancel|void|remove)\b/i;
/** "Naomba ufute transfer …", "topup ya PUMA irudishwe", "… should be deleted": nothing is ordered like that. */
const SHALL_BE_UNDONE = [
  /^(?:\S+\s+){0,2}(?:(?:ku|[mt]?u)?(?:i|zi|ya|ki)?(?:fut|batilish)(?:a|e|eni)|delete|undo|void|reverse)\b/i,
  /\b(?:[iu]|zi|ya|ki|vi)(?:rudish|rejesh|fut|batilish|ondo)(?:le)?we\b/i,
  /\b(?:be|(?:have|get)\b.*)\s(?:reversed|undone|deleted|cancell?ed|voided|removed)\b/i,
];
const WRONG = /\b(?:ki)?makosa\b|\b(?:nimekosea|nilikosea|by mistake|wrong(?:ly)?)\b/i;
/** What was booked, by the module that lists it: "futa ile topup ya leo". */
const RECORDS: readonly (readonly [said: string, moduleId: string])[] = [
  ['transfer|uhamisho', 'bank-transfers'],
  ['top-?up', 'supplier-topups'],
  ['withdraw(?:al)?', 'cash-withdraws'],
  ['(?:personal )?(?:revenue|mapato)', 'personal-revenues'],
  ['(?:monthly expense|gharama ya mwezi)', 'monthly-expenses'],
  ['(?:personal )?(?:expense|matumizi)', 'personal-expenses'],
  ['malipo|payment|muamala|transaction', 'transactions'],
];
const TOLD = String.raw`(?:ile|hiyo|that|the|last)\s+`;
const recordIn = (words: string, before = '') =>
  RECORDS.find(([said]) => new RegExp(`\\b${before}(?:${said})\\b`, 'i').test(words))?.[1];

const ASKS_WHETHER =
  /^(?:je[\s,]+)?(?:hiyo\s+)?(?:ime|zime)(?:sha)?(?:rekodi|ingi|fik|hifadhi|lip|post|pit)\w*\s*\?*$|^(?:is|was|did|has) (?:it|that)\b.*\b(?:recorded|saved|booked|posted|through|done)\s*\?*$/i;

const asksAgain = ({ words, session }: Turn) => session.lastOrder !== null && SAME.test(words);

function moduleTakenBack({ words }: Turn): string | undefined {
  const told = TAKES_BACK.test(words) || WRONG.test(words) ? recordIn(words, TOLD) : undefined;
  return told ?? (SHALL_BE_UNDONE.some((undone) => undone.test(words)) ? recordIn(words) : undefined);
}

/** "Imerekodiwa?" */
export function tellWhetherBooked({ words, session }: Turn): AssistantTurnResult | null {
  const [newest] = session.auditTrail;
  if (!session.lastOrder || !newest || !ASKS_WHETHER.test(words.trim())) return null;
  return { message: `Ndiyo, imerekodiwa: ${newest.command}.`, session };
}

/** Is a text about what is in the books already: the same once more, or to be taken back? */
export function speaksOfBooked(turn: Turn): boolean {
  return !hasQuestionWord(turn.words) && (asksAgain(turn) || moduleTakenBack(turn) !== undefined);
}

/** "Gurudumu nao kiasi hicho hicho" is ordered for somebody else, and "futa ile transfer" led to where it can be done. */
export async function answerOfBooked(
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult | null> {
  if (!speaksOfBooked(turn)) return null;
  const moduleId = moduleTakenBack(turn);
  if (moduleId) {
    const title = moduleTitle(moduleId);
    const message = `Sijabadilisha kitu: kilichorekodiwa tayari hakifutwi wala kurudishwa hapa kwenye chat. Kirekebishe kwenye ${title}.`;
    return { message, session: turn.session, suggestions: [`Fungua ${title}`] };
  }
  const { lastOrder } = turn.session;
  const conversation = conversations.find(({ slot }) => slot === lastOrder?.slot);
  const words = asMeant(turn.words);
  const [one, another] = partiesAndTrucksIn(words, await partyNames(turn)).filter(({ is }) => is === 'party');
  return lastOrder && conversation && one && !another
    ? conversation.again(lastOrder.draft, words.slice(one.from, one.to), turn)
    : null;
}
