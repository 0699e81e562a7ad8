/*
 * Answers a message in up to three steps. A confident module match opens a tab or module at once;
 * otherwise the server is asked, and if that gives no text, the reply is built from module titles
 * that the role may see.
 */
import { impliesModuleNavigation, matchModuleCommand } from '../language/moduleCommand';
import type { AssistantAction } from '../requests/assistantAction';
import { formatUnrecognizedAssistantMessage } from '../requests/writeNavigation';
import type { ActionOptions, AssistantActionResult } from './actionResult';
import { fetchServerAnswer } from './askActions';
import { listAccessibleModuleHints } from './moduleAccess';
import { openModule, openTab } from './openActions';
import { withSuggestions } from './withSuggestions';

const SURE = 8;

/**
 * Handles a message that nothing else understands: opens a module, asks the server, or suggests what the user may mean.
 */
export async function answerFreeText(
  { query }: AssistantAction<'smart_query'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  const match = matchModuleCommand(query);
  // Both tests must pass: a confidence of 7 goes on to the server, and so does 8 when the words
  // don't imply navigation.
  if (match && match.confidence >= SURE && impliesModuleNavigation(query)) {
    const { tab, moduleId, searchQuery, invoiceFilter, reason } = match;
    return tab
      ? openTab({ kind: 'navigate_tab', tab }, options)
      : openModule({ kind: 'navigate_module', moduleId, searchQuery, invoiceFilter, hint: reason }, options);
  }
  const { token, role, showAllModules, conversationContext } = options;
  // A failed request counts as an empty answer, like a missing token, so both reach the fallback
  // reply.
  const answer = token ? await fetchServerAnswer(token, query, options).catch(() => '') : '';
  const titles = listAccessibleModuleHints(role, showAllModules);
  return withSuggestions(answer || formatUnrecognizedAssistantMessage(query, titles, conversationContext), options);
}
