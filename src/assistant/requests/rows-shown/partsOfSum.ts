import { isOfMoney } from '@/assistant/answers/records/tellRecords';
import { ASKS_SUM, GROUPS } from '@/assistant/requests/follow-ups/ofRecords';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer, type Weighed } from '@/assistant/requests/question-frame/findAnswer';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { askedAgain, mentionsOf, SENDS, topicOf } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { CompanyName } from '@/records/matching/mentions';

/** Several breakdowns are those of trucks, and so is one that a truck has: "lina breakdown?" */
const BREAKDOWN = /(?<!\b(?:[a-z]{0,2}na|kuna|\w*pata|has|have|had|any)\s+(?:an?\s+|any\s+)?)\bbreakdown\b/i;

/** "Give me the breakdown" below a sum of money asks for its parts, and for no repair. */
export function withPartsMeant(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const isOfSum = before && read.says.has('broken') && BREAKDOWN.test(read.words);
  if (!isOfSum || read.plates.length > 0 || !isOfMoney(topicOf(askedAgain(read, before)))) return read;
  return { ...read, says: new Set([...read.says].map((said) => (said === 'broken' ? 'kinds' : said))) };
}

const RANKS: readonly Meaning[] = ['most', 'least'];
const ASKS_PARTS = /changanu|\bbreakdown\b|\b(?:kwenye|kwa|katika) nini\b|\b(?:on|for) what\b|\bwhat (?:on|for)\b/i;
const OF_THAT_ONE = /\b(?:[ywzl]ake|its|his|her)\b|\b(?:of|for|on) (?:that|this)\b|\b(?:huyo|hilo|hiyo)\b/i;

/** "Onyesha mchanganuo wake" below the truck that cost most: what its sum is made of, in the same days. */
export function partsOfFirst(read: ReadRequest, before: AskedBefore): { found: Weighed; read: ReadRequest } | null {
  const { told, says } = before;
  const asksNew = read.names.length + read.plates.length + read.numbers.length + read.periods.length + read.left.length;
  const isOfFirst = RANKS.some((rank) => says.includes(rank)) && OF_THAT_ONE.test(read.words);
  if (!told || !isOfFirst || asksNew > 0 || !ASKS_PARTS.test(read.words)) return null;
  const again = askedAgain(read, before);
  if (!isOfMoney(topicOf(again))) return null;
  const isOther = ({ kind }: CompanyName) => !told.names.some((one) => one.kind === kind);
  const summed = [...again.says].filter((said) => ![...RANKS, ...ASKS_SUM, ...GROUPS].includes(said));
  const whole = {
    ...again,
    pointsBack: false,
    first: undefined,
    names: mentionsOf({ names: [...before.names.filter(isOther), ...told.names] }),
    plates: told.plates,
    numbers: told.numbers,
    says: new Set([...summed, ...SENDS.filter((way) => read.says.has(way))]),
  };
  const found = findAnswer(whole, 'loosely');
  return found && { found, read: whole };
}
