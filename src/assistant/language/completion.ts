import { normalizeAssistantText } from '@/records/matching/assistantText';
import { formatSystemTruckPlate, normTruckPlate } from '@/records/trucks/plates';

import { readYesOrNo } from '../reading/readYesOrNo';
import { type ConversationMemory, expandWithConversationMemory } from '../turn/conversationMemory';
import type { EarlierMessage } from '../turn/turn';
import { expandUserExplanation } from './explanationMapping';
import { matchBareModulePhrase } from './modulePhrases';
import { ONLY_PERIOD_PHRASE, PERIOD_PHRASE } from './periods';
import { createPhraseRegex, createStartPhraseRegex } from './phrases';

interface ToldMessage extends EarlierMessage {
  readonly id: string;
}

const LONGEST_ENTRY = 600;

/** The last messages of the chat, for code that has to understand the next one. */
export function buildAssistantContext(messages: readonly ToldMessage[], turns = 4): readonly EarlierMessage[] {
  return messages
    .filter(({ id, text }) => id !== 'welcome' && text.trim() !== '')
    .slice(-2 * turns)
    .map(({ role, text }) => ({ role, text: text.slice(0, LONGEST_ENTRY) }));
}

/**
 * Matches the beginning of a follow-up question. Only the first match is removed: "na salio la X" becomes "salio la X".
 */
const FOLLOWING = /^(?:na|and|pia|also|je|what about|tena|salio la|balance ya|balance of)\s+/i;
const BALANCE = createPhraseRegex('salio, balance');
const BANK = createPhraseRegex('benk, bank, akaunti');
const INVOICES = createPhraseRegex('invoice, ankara, hazijalipwa, unpaid');
const CUSTOMERS = createPhraseRegex('mteja, customer, wateja');
const TRUCKS = createPhraseRegex('lori, truck, gari');
const SUPPLIERS = createPhraseRegex('supplier, wasambazaji, msambazaji');
const OWNERS = createPhraseRegex('truck owner, mmiliki');
const MORE = createStartPhraseRegex('hiyo, hizo, hii, hilo, vilevile, same, tena, zaidi, more, endelea');
const ASKS = createPhraseRegex('ngapi, nini, how');
const DRIVER = /dereva wake|who is (?:its|the|his|her) driver|call the driver|mpigie dereva|piga simu/i;
/** How to ask for a driver's call, in the language that the user has used. */
const CALLS = [
  [/mpigie|piga simu/i, 'Mpigie dereva wa'],
  [/call/i, 'Call the driver of'],
] as const;
/** This plate appears in the examples of the help text, so it isn't the user's truck. */
const EXAMPLE = 'T123ABC';
const PLATE = /\bT\s*\d{3,4}\s*[a-z]{0,3}\b/gi;

/** Asks the same question about another period. */
function sameAt(period: string, asked: string): string {
  return PERIOD_PHRASE.test(asked) ? asked.replace(PERIOD_PHRASE, period) : `${withoutEnd(asked)} ${period}?`;
}

/**
 * The complete question behind a short one: "na CRDB?" (and CRDB?) after a question about a bank balance becomes "Salio
 * la benk CRDB?".
 */
function sameAbout(name: string, asked: string, answered: string): string | null {
  if (BALANCE.test(asked)) {
    return BANK.test(asked) || /\bbank\b/.test(answered) ? `Salio la benk ${name}?` : `Salio la ${name}?`;
  }
  if (INVOICES.test(asked)) return 'Kuna invoice ngapi hazijalipwa?';
  if (CUSTOMERS.test(asked)) return `Mteja ${name}?`;
  if (TRUCKS.test(asked)) return `Lori ${name} iko wapi?`;
  if (SUPPLIERS.test(asked)) return `Salio la ${name}?`;
  return OWNERS.test(asked) ? `TRUCK OWNER REPORT ${name.toUpperCase()}` : null;
}

function withoutEnd(text: string): string {
  return text.replace(/[?.!]+$/, '').trim();
}

function lastBy(role: EarlierMessage['role'], context: readonly EarlierMessage[]): string | undefined {
  return context.findLast((entry) => entry.role === role)?.text;
}

/** Turns a short follow-up question into a complete one, using the messages before it. */
export function expandUserMessageWithContext(
  text: string,
  context: readonly EarlierMessage[] = [],
  memory?: ConversationMemory | null,
): string {
  const typed = expandWithConversationMemory(text, memory);
  const lastSaid = lastBy('user', context);
  if (!typed || lastSaid === undefined) return expandUserExplanation(typed, context, memory);
  // If the last message was a follow-up question itself, use the complete question that it stood for.
  const before = (FOLLOWS.test(lastSaid) && memory?.lastUserCommand) || lastSaid;
  const [said, asked] = [normalizeAssistantText(typed), normalizeAssistantText(before)];
  const answer = lastBy('assistant', context) ?? '';

  const name = withoutEnd(typed.replace(FOLLOWING, ''));
  if (FOLLOWING.test(typed) && ONLY_PERIOD_PHRASE.test(name)) return sameAt(name, before);
  const request = FOLLOWING.test(typed) && name ? sameAbout(name, asked, normalizeAssistantText(answer)) : null;
  if (request) return request;
  if (FOLLOWING.test(typed) && matchBareModulePhrase(name)) return name;
  if (MORE.test(said)) return `${before} — ${typed}`;
  if (said.split(' ').length <= 3 && BALANCE.test(asked) && !ASKS.test(said)) {
    const bare = withoutEnd(typed);
    return `Salio la ${bare.replace(/^(?:salio|balance) /i, '') || bare}?`;
  }
  if (DRIVER.test(typed)) {
    const plates = (`${before}\n${answer}`.match(PLATE) ?? []).map(formatSystemTruckPlate);
    const [plate, another] = new Set(plates.filter((each) => normTruckPlate(each) !== EXAMPLE));
    if (plate && !another) return `${CALLS.find(([words]) => words.test(typed))?.[1] ?? 'Nipe dereva wa'} ${plate}`;
  }
  return expandUserExplanation(typed, context, memory);
}

/** Replies that contain only an amount. */
const BARE_REPLY = /^(?:(?:tzs|tsh|usd)\s*)?[\d.,\s]+(?:milioni|million|m|laki|lak|tzs|tsh|usd|\/=)?[.!\s]*$/i;
const GOES_ON = /^endelea\b/i;
/** Questions such as "lori gani" (which trucks) are about all trucks, not about the one mentioned before. */
const WHICH_TRUCKS = createPhraseRegex('lori gani, gari gani, magari gani, malori gani, which truck, which trucks');

/**
 * Matches the beginning of a follow-up question. "Salio la …" isn't in this list, because "salio la SELCOM?" is already
 * complete.
 */
const FOLLOWS = /^(?:na|and|pia|also|je|what about|tena)\s+/i;
/**
 * Phrases for a statement, a bank or a truck that was mentioned before, such as "same bank" or "iko wapi" (where is
 * it).
 */
const POINTS_BACK = createPhraseRegex(
  'huyo mteja, same customer, ile statement, huyo supplier, huyo msambazaji, ile taarifa, ile benk, hiyo benk, same bank, ' +
    'ile reconciliation, iko wapi, ipo wapi, yuko wapi, yupo wapi, liko wapi',
);

/**
 * Completes a question that the assistant didn't understand, because the company's server doesn't know the messages
 * before it.
 */
export function completeQuestionFromConversation(
  words: string,
  context?: readonly EarlierMessage[],
  memory?: ConversationMemory | null,
): string {
  if (BARE_REPLY.test(words) || WHICH_TRUCKS.test(words) || matchBareModulePhrase(words)) return words;
  if (GOES_ON.test(words) || FOLLOWS.test(words)) return expandUserMessageWithContext(words, context, memory);
  if (readYesOrNo(words) !== null) return words;
  if (DRIVER.test(words)) return expandUserMessageWithContext(words, context, memory);
  return POINTS_BACK.test(words) ? expandWithConversationMemory(words, memory) : words;
}

const SHORT_FOLLOW_UP = /^(?:na|and|pia|also|je|what about|vilevile|tena|salio la|balance ya|balance of) /;

export function isLikelyContextFollowUp(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (!said || said.length > 100) return false;
  return (said.endsWith('?') && said.split(' ').length <= 6) || SHORT_FOLLOW_UP.test(said);
}
