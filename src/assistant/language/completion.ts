import { normalizeAssistantText } from '@/records/matching/assistantText';
import { formatSystemTruckPlate, normTruckPlate } from '@/records/trucks/plates';

import { readAnswer } from '../reading/readAnswer';
import { type ConversationMemory, expandWithConversationMemory } from '../turn/conversationMemory';
import type { ContextEntry } from '../turn/turn';
import { expandUserExplanation } from './explanationMapping';
import { matchBareModulePhrase } from './modulePhrases';
import { ONLY_PERIOD, PERIOD } from './periods';
import { anywhere, atStart } from './phrases';

/** A message as the chat keeps it. */
interface ToldMessage extends ContextEntry {
  readonly id: string;
}

const LONGEST_ENTRY = 600;

/** The last messages of the talk, for whoever has to understand the next one. */
export function buildAssistantContext(messages: readonly ToldMessage[], turns = 4): readonly ContextEntry[] {
  return messages
    .filter(({ id, text }) => id !== 'welcome' && text.trim() !== '')
    .slice(-2 * turns)
    .map(({ role, text }) => ({ role, text: text.slice(0, LONGEST_ENTRY) }));
}

/** The first that fits is taken off, so "na" goes before "salio la". */
const FOLLOWING = /^(?:na|and|pia|also|je|what about|tena|salio la|balance ya|balance of)\s+/i;
const BALANCE = anywhere('salio, balance');
const BANK = anywhere('benk, bank, akaunti');
const INVOICES = anywhere('invoice, ankara, hazijalipwa, unpaid');
const CUSTOMERS = anywhere('mteja, customer, wateja');
const TRUCKS = anywhere('lori, truck, gari');
const SUPPLIERS = anywhere('supplier, wasambazaji, msambazaji');
const OWNERS = anywhere('truck owner, mmiliki');
const MORE = atStart('hiyo, hizo, hii, hilo, vilevile, same, tena, zaidi, more, endelea');
const ASKS = anywhere('ngapi, nini, how');
const DRIVER = /dereva wake|who is (?:its|the|his|her) driver|call the driver|mpigie dereva|piga simu/i;
/** In the language of the wish. */
const CALLS = [
  [/mpigie|piga simu/i, 'Mpigie dereva wa'],
  [/call/i, 'Call the driver of'],
] as const;
/** The truck of the examples in the help text. */
const EXAMPLE = 'T123ABC';
const PLATE = /\bT\s*\d{3,4}\s*[a-z]{0,3}\b/gi;

/** The same question about another time. */
function sameAt(period: string, asked: string): string {
  return PERIOD.test(asked) ? asked.replace(PERIOD, period) : `${withoutEnd(asked)} ${period}?`;
}

/** The request that "na CRDB?" makes after another one. */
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

function lastBy(role: ContextEntry['role'], context: readonly ContextEntry[]): string | undefined {
  return context.findLast((entry) => entry.role === role)?.text;
}

/** Turns a short follow-up into a whole request, by what was said before. */
export function expandUserMessageWithContext(
  text: string,
  context: readonly ContextEntry[] = [],
  memory?: ConversationMemory | null,
): string {
  const typed = expandWithConversationMemory(text, memory);
  const lastSaid = lastBy('user', context);
  if (!typed || lastSaid === undefined) return expandUserExplanation(typed, context, memory);
  // After "na CRDB?" the memory knows what was asked.
  const before = (FOLLOWING.test(lastSaid) && memory?.lastUserCommand) || lastSaid;
  const [said, asked] = [normalizeAssistantText(typed), normalizeAssistantText(before)];
  const answer = lastBy('assistant', context) ?? '';

  const name = withoutEnd(typed.replace(FOLLOWING, ''));
  if (FOLLOWING.test(typed) && ONLY_PERIOD.test(name)) return sameAt(name, before);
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

/** Replies that ask for nothing; "endelea" goes on with what was said. */
const BARE_REPLY = /^(?:(?:tzs|tsh|usd)\s*)?[\d.,\s]+(?:milioni|million|m|laki|lak|tzs|tsh|usd|\/=)?[.!\s]*$/i;
const GOES_ON = /^endelea\b/i;
/** About all trucks, not the one that was spoken of. */
const WHICH_TRUCKS = anywhere('lori gani, gari gani, magari gani, malori gani, which truck, which trucks');

/** "Salio la SELCOM?" is whole. */
const FOLLOWS = /^(?:na|and|pia|also|je|what about|tena)\s+/i;
/** They point at the statement, the bank or the truck that was spoken of. */
const POINTS_BACK = anywhere(
  'huyo mteja, same customer, ile statement, huyo supplier, huyo msambazaji, ile taarifa, ile benk, hiyo benk, same bank, ' +
    'ile reconciliation, iko wapi, ipo wapi, yuko wapi, yupo wapi, liko wapi',
);

/**
 * What no reader has understood, as a whole question: half of one says nothing to the company's server. Whatever means
 * something by itself stays as it is, and so does a remark.
 */
export function completeFromTalk(
  words: string,
  context?: readonly ContextEntry[],
  memory?: ConversationMemory | null,
): string {
  if (BARE_REPLY.test(words) || WHICH_TRUCKS.test(words) || matchBareModulePhrase(words)) return words;
  if (GOES_ON.test(words) || FOLLOWS.test(words)) return expandUserMessageWithContext(words, context, memory);
  if (readAnswer(words) !== null) return words;
  if (DRIVER.test(words)) return expandUserMessageWithContext(words, context, memory);
  return POINTS_BACK.test(words) ? expandWithConversationMemory(words, memory) : words;
}

const SHORT_FOLLOW_UP = /^(?:na|and|pia|also|je|what about|vilevile|tena|salio la|balance ya|balance of) /;

export function isLikelyContextFollowUp(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (!said || said.length > 100) return false;
  return (said.endsWith('?') && said.split(' ').length <= 6) || SHORT_FOLLOW_UP.test(said);
}
