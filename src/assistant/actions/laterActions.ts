import type { ActionOptions, AssistantActionResult } from './actionResult';
import { canAccessModule, moduleTitle } from './moduleAccess';
import { showModule } from './openActions';

/** What the assistant can't do by itself yet: each says so and leads to where it is done. */

function chipFor(moduleId: string, { role, showAllModules }: ActionOptions): readonly string[] {
  return canAccessModule(moduleId, role, showAllModules) ? [`Fungua ${moduleTitle(moduleId)}`] : [];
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
