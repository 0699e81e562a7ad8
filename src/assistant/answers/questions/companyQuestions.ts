import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';

import { anywhere, atStart, wholly } from '../../language/phrases';
import { namesFileFormat } from '../../language/reportFormats';
import { withCorrectSpelling } from '../../language/spelling';
import { searchTextFor } from '../../requests/ownWords';
import { planIn } from '../../schedules/planIn';
import { finalizeTurnResult, noteInTrail } from '../../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import {
  formatOperationsAnswer,
  operationsLanguage,
  unreadableCommandCenter,
} from '../command-center/operationsAnswer';
import { answerCeoIntel, ceoIntelSuggestions } from './ceoAnswers';
import { type CeoIntelRequest, type CeoTopic, extractPlateQuery, parseCeoIntelRequest } from './ceoIntelRequest';

/** "Rekodi malipo ya mteja KOPEL …" is no question about KOPEL. */
const RECORDS = atStart('rekodi, record, andika, fanya');
const ADVICE_ALONE = wholly('nipe ushauri, tafadhali nipe ushauri, nipe ushauri tafadhali');
const SUMMARY_ALONE = wholly('summary, summary tafadhali, summary please');
const PAPERS = atStart('hati');
const TRIPS_ON_THE_ROAD = /\bsafari\b.*\bzinaendelea\b/i;
const VEHICLES_LATE =
  /\b(?:gari|magari|lori|malori|safari|mizigo|trucks?|trips?)\b.*\b(?:(?:li|ya|i|zi)mechelewa|late|delayed)\b/i;
const OVERDUE = anywhere('overdue invoice, overdue invoices, invoice zilizochelewa, ankara zilizochelewa');
const OTHER_DAYS = anywhere('jana, juzi, yesterday, wiki, week, mwezi, month, mwaka, year');
const OF_TODAY: readonly CeoTopic[] = ['spent_today', 'daily_summary', 'unpaid_invoices'];
const OF_SOMEBODY = anywhere('for, of, from, za, ya, wa, kwa');
const DATA = anywhere('data');
const ALL = anywhere('wote, zote, all');

const ASKED_IN_SWAHILI = anywhere('dereva, mpigie, nipe, gani, ziko, zipo');
const AT_COMMAND_CENTER: readonly CeoTopic[] = ['operations', 'free_trucks'];
const MONEY: readonly CeoTopic[] = [
  'we_owe',
  'owed_to_us',
  'unpaid_invoices',
  'spent_today',
  'customer',
  'daily_summary',
];

/** What the company is asked; null for what isn't meant so, however much it sounds like it. */
function questionIn({ words, text }: Turn): CeoIntelRequest | null {
  const said = words.trim().replace(/[?!.,\s]+$/, '');
  if (RECORDS.test(said) || namesFileFormat(said) || ADVICE_ALONE.test(said) || planIn(words)) return null;
  if (SUMMARY_ALONE.test(said)) return { topic: 'daily_summary', query: '' };
  if (TRIPS_ON_THE_ROAD.test(said)) return { topic: 'operations', query: '' };
  if (VEHICLES_LATE.test(said) && !extractPlateQuery(said)) return { topic: 'operations', query: 'delayed' };
  if (OVERDUE.test(said)) return { topic: 'unpaid_invoices', query: '' };
  const request = parseCeoIntelRequest(withCorrectSpelling(words)) ?? parseCeoIntelRequest(text);
  if (!request || asksForOthers(said, request)) return null;
  // "Hati inaisha" and "hati ya T 123 ABC" ask for the papers themselves.
  return PAPERS.test(said) && request.query !== 'documents' ? null : request;
}

/** The figures are those of today, and of all customers together. */
function asksForOthers(said: string, { topic, query }: CeoIntelRequest): boolean {
  if (topic === 'customer') return ALL.test(query);
  // Trips are compared with each other, months by the server.
  if (topic === 'trip_compare' && !query) return OTHER_DAYS.test(said);
  if (OF_TODAY.includes(topic) && OTHER_DAYS.test(said)) return true;
  const isOfSomebody = OF_SOMEBODY.test(said) && searchTextFor('invoices', said) !== undefined;
  return topic === 'unpaid_invoices' && (isOfSomebody || DATA.test(said));
}

/** What is free, late or standing still, as the command center has it. */
export async function answerOperations(turn: Turn): Promise<AssistantTurnResult | null> {
  const request = questionIn(turn);
  const { words, options } = turn;
  if (!options.token || !request || !AT_COMMAND_CENTER.includes(request.topic)) return null;
  const language = ASKED_IN_SWAHILI.test(words) ? 'sw' : operationsLanguage(words);
  const message = await fetchAuthedResource('/command-center', options.token, {
    timeoutMs: 20_000,
    priority: true,
  }).then(
    (reply) => formatOperationsAnswer(reply, request.topic, language, request.query),
    (error) => parseApiError(error, unreadableCommandCenter[language]),
  );
  return finish(request, message, turn);
}

/** Debts, costs, customers and trucks, worked out from the company's lists. */
export async function answerCompanyFigures(turn: Turn): Promise<AssistantTurnResult | null> {
  const request = questionIn(turn);
  const { words, session, options } = turn;
  const { token, userContext } = options;
  if (!token || !request || AT_COMMAND_CENTER.includes(request.topic)) return null;
  if (MONEY.includes(request.topic) && userContext && !userContext.isAdmin && !userContext.isOps) {
    return {
      message: 'Taarifa za fedha zinapatikana kwa Admin / Ops tu.',
      session: noteInTrail(session, words, `ceo_${request.topic}`, 'denied', options),
    };
  }
  const message = await answerCeoIntel(token, request).catch((error) =>
    parseApiError(error, 'Sikuweza kusoma data ya mfumo sasa hivi. Jaribu tena baada ya muda mfupi.'),
  );
  return finish(request, message, turn);
}

function finish(request: CeoIntelRequest, message: string, { words, session, options }: Turn): AssistantTurnResult {
  const result = { message, session, suggestions: ceoIntelSuggestions(request) };
  return finalizeTurnResult(result, words, { kind: 'ceo_intel', ...request }, options);
}
