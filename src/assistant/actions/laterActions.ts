import type { AssistantAction } from '../requests/assistantAction';
import type { ActionOptions, AssistantActionResult } from './actionResult';
import { askQuestion } from './askActions';
import { canAccessModule, moduleTitle } from './moduleAccess';
import { showModule } from './openActions';

/** What the assistant can't do by itself yet: each says so and leads to where it is done. */

/** The server's assistant knows the company's data. */
export function askInstead(_: AssistantAction, options: ActionOptions): Promise<AssistantActionResult> {
  return askQuestion({ question: options.userText ?? '' }, options);
}

function chipFor(moduleId: string, { role, showAllModules }: ActionOptions): readonly string[] {
  return canAccessModule(moduleId, role, showAllModules) ? [`Fungua ${moduleTitle(moduleId)}`] : [];
}

/** For a list or report that shall become a file. */
export function noFileYet<Action extends AssistantAction>(moduleOf: (action: Action) => string) {
  return async (action: Action, options: ActionOptions): Promise<AssistantActionResult> => {
    const moduleId = moduleOf(action);
    return {
      message: `Faili bado hazitolewi hapa kwenye chat. Zinatolewa kwenye ${moduleTitle(moduleId)}, kwa vitufe vya export.`,
      suggestions: chipFor(moduleId, options),
    };
  };
}

export function noMailYet(moduleId: string) {
  return async (_: AssistantAction, options: ActionOptions): Promise<AssistantActionResult> => ({
    message: `Barua pepe bado hazitumwi kutoka kwenye chat. Fungua ${moduleTitle(moduleId)}, toa faili, kisha uitume.`,
    suggestions: chipFor(moduleId, options),
  });
}

export async function noSchedulesYet(): Promise<AssistantActionResult> {
  return { message: 'Ratiba za ripoti bado hazipatikani hapa kwenye chat.', suggestions: ['Fungua Reports Center'] };
}

/** Opens the module in which it can be done by hand. */
export function doneInModule(moduleId: string, options: ActionOptions, searchQuery?: string): AssistantActionResult {
  const title = moduleTitle(moduleId);
  const search = searchQuery ? ` Tafuta: ${searchQuery}.` : '';
  const message = `Hili bado halifanyiki hapa kwenye chat. Nimefungua ${title}: lifanye hapo.${search}`;
  return showModule({ moduleId, searchQuery }, message, options);
}

export async function slipsNotReadYet(options: ActionOptions): Promise<AssistantActionResult> {
  return {
    message: 'Slip na picha bado hazisomwi hapa kwenye chat. Fungua module husika, kisha andika kiasi na tarehe.',
    suggestions: ['cash-withdraws', 'supplier-topups', 'personal-expenses'].flatMap((id) => chipFor(id, options)),
  };
}
