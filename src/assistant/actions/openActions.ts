/*
 * Opens tabs and modules through the navigation in the options and words the replies. For a
 * module, the message is built first from the action's hint, search and filter, then access is
 * checked, and only then is the module opened and the message sent. Listing modules uses the same
 * role settings but opens nothing.
 */
import type { AssistantAction } from '../requests/assistantAction';
import type { ActionOptions, AssistantActionResult } from './actionResult';
import { friendlyNavigateModule, friendlyNavigateTab } from './friendlyReplies';
import { accessibleModuleTitles, canAccessModule, moduleTitle } from './moduleAccess';
import { withSuggestions } from './withSuggestions';

const MOST_LISTED = 24;

export async function openTab(
  { tab }: AssistantAction<'navigate_tab'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  options.navigation?.openTab(tab);
  return { ...withSuggestions(friendlyNavigateTab(tab), options), navigated: true };
}

export async function openModule(
  action: AssistantAction<'navigate_module'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  return openModuleWithMessage(action, navigateModuleMessage(action), options);
}

/** Opens a module if the user may see it, and replies with `message`. */
export function openModuleWithMessage(
  { moduleId, searchQuery, invoiceFilter }: Omit<AssistantAction<'navigate_module'>, 'kind'>,
  message: string,
  options: ActionOptions,
): AssistantActionResult {
  // Access is checked before navigating; a refusal replaces the prepared message and leaves
  // `navigated` unset.
  if (!canAccessModule(moduleId, options.role, options.showAllModules)) {
    return { message: `You do not have access to ${moduleTitle(moduleId)} with your current role.` };
  }
  options.navigation?.openModule(moduleId, { query: searchQuery, invoiceFilter });
  return { ...withSuggestions(message, options), navigated: true };
}

/**
 * Extra advice by hint. A hint that isn't listed here, such as other match reasons passed on from
 * free text, adds no line.
 */
const WHAT_NEXT: ReadonlyMap<string, string> = new Map([
  ['customer_statement', 'Panua mstari wa mteja kwa statement / export.'],
  ['bank_statement', 'Panua akaunti ya benk kwa statement na exports.'],
  ['tracking_search', 'Tumia Track au Routes kufuatilia mteja/route hii.'],
]);

export function navigateModuleMessage(action: Omit<AssistantAction<'navigate_module'>, 'kind'>): string {
  const { moduleId, searchQuery, invoiceFilter, hint = '' } = action;
  // Hints about changing data are handled first and get a one-line reply that leaves out the
  // invoice filter. `WRITE_STEPS` is declared further down, which works because it is read only
  // when this function is called.
  if (WRITE_STEPS.has(hint)) return writeNavigateMessage(moduleTitle(moduleId), hint, searchQuery);
  const filter = invoiceFilter && (invoiceFilter === 'unpaid' ? 'Chuja: hazijalipwa' : 'Chuja: zilizolipwa');
  const lines = [searchQuery && `Tafuta: ${searchQuery}`, filter, WHAT_NEXT.get(hint)];
  return friendlyNavigateModule(
    moduleTitle(moduleId),
    lines.flatMap((line) => line || []),
  );
}

/** What the user has to do next in the opened list. */
const WRITE_STEPS: ReadonlyMap<string, string> = new Map([
  ['edit_or_delete', ' Panua mstari → Edit au Delete (kulingana na ruhusa yako).'],
  ['edit_row', ' Panua mstari unayotaka kubadilisha.'],
  ['create_row', ' Tumia kitufe cha Add / Create kuongeza kipya.'],
]);

/**
 * Each step text starts with its own space, so it can be appended directly: "Suppliers",
 * "edit_row" and "AB" give "Nimefungua Suppliers. Tafuta: AB. Panua mstari unayotaka kubadilisha."
 */
export function writeNavigateMessage(title: string, hint: string, searchQuery?: string): string {
  const search = searchQuery ? ` Tafuta: ${searchQuery}.` : '';
  return `Nimefungua ${title}.${search}${WRITE_STEPS.get(hint) ?? ''}`;
}

export async function runListModulesAction(_: AssistantAction, options: ActionOptions): Promise<AssistantActionResult> {
  const titles = accessibleModuleTitles(options.role, options.showAllModules);
  // With 30 titles, 24 are listed and "…and 6 more" follows; with 24 or fewer this is zero or
  // negative and the line is left out.
  const more = titles.length - MOST_LISTED;
  const message = [
    `You can open any of ${titles.length} modules from Menu — or ask me:`,
    '',
    ...titles.slice(0, MOST_LISTED).map((title) => `• ${title}`),
    ...(more > 0 ? [`• …and ${more} more`] : []),
    '',
    'Examples: "unpaid invoices", "kagua mfumo", "export customers PDF", "edit supplier QIM", "payment advice".',
  ].join('\n');
  return { message };
}
