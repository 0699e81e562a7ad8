import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';

import { createExactPhraseRegex, createPhraseRegex, createStartPhraseRegex } from '../../language/phrases';
import { mentionsFileFormat } from '../../language/reportFormats';
import { withCorrectSpelling } from '../../language/spelling';
import { isEveryWordExplained } from '../../requests/actionWords';
import { readWithCompanyNames } from '../../requests/readWithCompanyNames';
import { readScheduleRequest } from '../../schedules/readScheduleRequest';
import { finalizeTurnResult, withAuditEntry } from '../../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import {
  commandCenterUnavailableMessages,
  formatOperationsAnswer,
  operationsLanguage,
} from '../command-center/operationsAnswer';
import { canAskAboutMoney, isAboutMoney, MONEY_PERMISSION_MESSAGE } from '../records/recordPermissions';
import { answerCeoIntel, ceoIntelSuggestions } from './ceoAnswers';
import { type CeoIntelRequest, type CeoTopic, parseCeoIntelRequest } from './ceoIntelRequest';

/** "Rekodi malipo ya mteja KOPEL" (record a payment by the customer KOPEL) isn't a question about KOPEL. */
const RECORDS = createStartPhraseRegex('rekodi, record, andika, fanya');
const ADVICE_ALONE = createExactPhraseRegex('nipe ushauri, tafadhali nipe ushauri, nipe ushauri tafadhali');
const SUMMARY_ALONE = createExactPhraseRegex('summary, summary tafadhali, summary please');
const PAPERS = createStartPhraseRegex('hati');

const ASKED_IN_SWAHILI = createPhraseRegex('dereva, mpigie, nipe, gani, ziko, zipo');
const AT_COMMAND_CENTER: readonly CeoTopic[] = ['operations', 'free_trucks'];

/**
 * Finds a question about the company. Returns null for exports, schedules and other requests that use the same words.
 */
function questionIn({ typedText, normalizedText }: Turn): CeoIntelRequest | null {
  const said = typedText.trim().replace(/[?!.,\s]+$/, '');
  if (RECORDS.test(said) || mentionsFileFormat(said) || ADVICE_ALONE.test(said) || readScheduleRequest(typedText))
    return null;
  if (SUMMARY_ALONE.test(said)) return { topic: 'daily_summary', query: '' };
  const request = parseCeoIntelRequest(withCorrectSpelling(typedText)) ?? parseCeoIntelRequest(normalizedText);
  if (!request) return null;
  // "Hati inaisha" (documents that expire) and "hati ya T 123 ABC" (documents of this truck) ask for the documents
  // themselves.
  return PAPERS.test(said) && request.query !== 'documents' ? null : request;
}

/** Returns null if the message also names people or dates, because these answers cover the whole company. */
async function wholeQuestionIn(turn: Turn): Promise<CeoIntelRequest | null> {
  const request = questionIn(turn);
  return request && isEveryWordExplained({ kind: 'ceo_intel', ...request }, await readWithCompanyNames(turn))
    ? request
    : null;
}

/** Answers from the command center which trucks are free, late or standing still. */
export async function answerOperations(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, options } = turn;
  const request = options.token ? await wholeQuestionIn(turn) : null;
  if (!options.token || !request || !AT_COMMAND_CENTER.includes(request.topic)) return null;
  const language = ASKED_IN_SWAHILI.test(typedText) ? 'sw' : operationsLanguage(typedText);
  const message = await fetchAuthedResource('/command-center', options.token, {
    timeoutMs: 20_000,
    priority: true,
  }).then(
    (reply) => formatOperationsAnswer(reply, request.topic, language, request.query),
    (error) => parseApiError(error, commandCenterUnavailableMessages[language]),
  );
  return finish(request, message, turn);
}

/** Answers questions about debts, costs, customers and trucks from the company's lists. */
export async function answerCompanyFigures(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session, options } = turn;
  const { token } = options;
  const request = token ? await wholeQuestionIn(turn) : null;
  if (!token || !request || AT_COMMAND_CENTER.includes(request.topic)) return null;
  if (isAboutMoney({ kind: 'ceo_intel', ...request }) && !canAskAboutMoney(options)) {
    return {
      message: MONEY_PERMISSION_MESSAGE,
      session: withAuditEntry(session, typedText, `ceo_${request.topic}`, 'denied', options),
    };
  }
  const message = await answerCeoIntel(token, request).catch((error) =>
    parseApiError(error, 'Sikuweza kusoma data ya mfumo sasa hivi. Jaribu tena baada ya muda mfupi.'),
  );
  return finish(request, message, turn);
}

function finish(request: CeoIntelRequest, message: string, { typedText, session, options }: Turn): AssistantTurnResult {
  const result = { message, session, suggestions: ceoIntelSuggestions(request) };
  return finalizeTurnResult(result, typedText, { kind: 'ceo_intel', ...request }, options);
}
