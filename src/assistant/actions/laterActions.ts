import type { ActionOptions, AssistantActionResult } from './actionResult';
import { moduleTitle } from './moduleAccess';
import { showModule } from './openActions';

/** For what the assistant can't do by itself yet: opens the module in which it is done by hand, and says so. */
export function doneInModule(moduleId: string, options: ActionOptions, searchQuery?: string): AssistantActionResult {
  const title = moduleTitle(moduleId);
  const search = searchQuery ? ` Tafuta: ${searchQuery}.` : '';
  const message = `Hili bado halifanyiki hapa kwenye chat. Nimefungua ${title}: lifanye hapo.${search}`;
  return showModule({ moduleId, searchQuery }, message, options);
}
