import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { fetchAssistantAsk, fetchAssistantPersonalBrief } from '@/core/server-calls/assistantCalls';
import { FileExportError } from '@/reports/writers/fileExportError';

import { generalHelpMessage } from '../help/capabilities';
import { enrichAskQuestionFromExplanation } from '../language/explanationMapping';
import { formatPersonalBriefMessage, readPersonalBrief } from '../language/personalBrief';
import type { AssistantAction } from '../requests/assistantAction';
import type { ActionOptions, AssistantActionResult } from './actionResult';
import { friendlyAskUnavailable, friendlyBriefUnavailable, friendlyServerUnavailable } from './friendlyReplies';
import { withSuggestions } from './withSuggestions';

const NO_ANSWER = 'Sijapata jibu la swali hilo kwenye mfumo.';

/** What we tell the server about the user. */
function userHints({ userContext, voiceVerified, speechStyleHint }: ActionOptions) {
  if (!userContext) return undefined;
  const { displayName, roleLabel, isAdmin } = userContext;
  return { displayName, roleLabel, isAdmin, voiceVerified, speechStyleHint };
}

/** Asks the server a question. Returns an empty text if it has no answer. */
export async function fetchServerAnswer(token: string, question: string, options: ActionOptions): Promise<string> {
  const context = options.conversationContext ?? [];
  const asked = enrichAskQuestionFromExplanation(question, context);
  return (await fetchAssistantAsk(token, asked, context, userHints(options))).answer;
}

export async function runAskQuestionAction(
  { question }: Pick<AssistantAction<'ask_question'>, 'question'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  const { token } = options;
  if (!token) return withSuggestions('Tafadhali ingia tena ili niweze kujibu.', options);
  try {
    return withSuggestions(
      (await fetchServerAnswer(token, question, options)) || `${NO_ANSWER}\n\n${generalHelpMessage()}`,
      options,
    );
  } catch (error) {
    return withSuggestions(await withoutServerAnswer(token, error), options);
  }
}

/** If the server doesn't answer the question, its current figures may still help. */
async function withoutServerAnswer(token: string, error: unknown): Promise<string> {
  const sentence = parseApiError(error, '');
  const figures = await localSystemStatsAnswer(token);
  if (figures) return `${figures}\n\nJaribu tena baada ya muda mfupi kwa majibu ya kina zaidi.`;
  return isOutage(sentence) ? friendlyAskUnavailable() : sentence;
}

/** An empty sentence means that the server didn't answer. */
function isOutage(sentence: string): boolean {
  return sentence === '' || /404|not found|network|server error/i.test(sentence);
}

export async function localSystemStatsAnswer(token: string): Promise<string | null> {
  const reply = await fetchAuthedResource('/stats', token, { priority: true, max429Retries: 0 }).catch(() => null);
  const [stats] = normalizeApiListResponse(reply);
  if (!stats) return null;
  const count = (field: string) => fieldText(stats[field]) || '—';
  const money = (field: string) => {
    const amount = amountOrNull(stats[field]);
    return amount === null ? '—' : formatMoneyWhole(amount);
  };
  return [
    'Muhtasari wa mfumo (live):',
    `• Invoice: ${count('total_invoices')} · hazijalipwa: ${money('total_unpaid_amount')}`,
    `• Matumizi: ${count('total_expenses')} · jumla ${money('total_expense_amount')}`,
    `• Lori: ${count('total_trucks')} · Wateja: ${count('total_customers')} · Wasambazaji: ${count('total_suppliers')}`,
    `• Benk: ${count('total_bank_accounts')} · Faida makadirio: ${money('total_profit')}`,
  ].join('\n');
}

export async function runPersonalBriefAction(
  { date, focus }: AssistantAction<'personal_brief'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  if (!options.token) return { message: 'Please sign in again.' };
  try {
    const brief = readPersonalBrief(await fetchAssistantPersonalBrief(options.token, { date, focus }));
    return withSuggestions(brief ? formatPersonalBriefMessage(brief, focus) : friendlyBriefUnavailable(), options);
  } catch (error) {
    const sentence = parseApiError(error, '');
    return withSuggestions(isOutage(sentence) ? friendlyBriefUnavailable() : sentence, options);
  }
}

/** Turns any failure into a reply for the chat. */
export function assistantErrorMessage(error: unknown): string {
  if (error instanceof FileExportError) return error.message;
  const sentence = parseApiError(error, '');
  if (/404|not found|network|server error|failed to fetch/i.test(sentence)) return friendlyServerUnavailable();
  return sentence || 'Kuna tatizo kidogo — jaribu tena au fungua module kutoka Menu.';
}
