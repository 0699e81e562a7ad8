import type { ModuleId } from '@/core/navigation/moduleIds';
import { findWordPositions } from '@/records/matching/mentions';
import { modulePhraseCatalog } from '../language/modulePhrases';
import { findPeriodRanges } from '../language/periodRanges';
import { escapeRegExp } from '../language/phrases';
import { withCorrectSpelling } from '../language/spelling';
import type { AssistantAction } from './assistantAction';
import type { Meaning } from './meanings';
import { parseCrudCreateRequest } from './newParty';
import { parseAssistantRequest } from './requestParser';
import { readFirstMeaning } from './wordMeanings';

const FORMAT = /^(?:pdf|excel|xlsx|csv|spreadsheet|karatasi|picha|picture|photo|image|png)$/;

/** These meanings belong to the request, never to the search text. */
const REQUEST: readonly Meaning[] = [
  'open',
  'file',
  'mail',
  'whatsapp',
  'unpaid',
  'paid',
  'statement',
  'report',
  'records',
  'details',
  'which',
];

/** The search text: what follows the name of the module, as the user wrote it. */
function searchTextFor(moduleId: ModuleId, words: string): string | undefined {
  const phrases = modulePhraseCatalog().find((entry) => entry.moduleId === moduleId)?.phrases ?? [];
  const longestFirst = [...phrases].sort((a, b) => b.length - a.length).map(escapeRegExp);
  const asked = withCorrectSpelling(words).replace(/\([^)]*\)/g, ' ');
  const name = new RegExp(`\\b(?:${longestFirst.join('|')})\\b`, 'i').exec(asked);
  if (!name) return undefined;
  const behind = asked.slice(name.index + name[0].length);
  const spans = findPeriodRanges(behind);
  const own = findWordPositions(behind).filter(({ word, from }) => {
    const meant = readFirstMeaning([word]);
    const isOfRequest = meant !== null && (meant.says === null || REQUEST.includes(meant.says));
    return !isOfRequest && !FORMAT.test(word) && !spans.some((span) => span.from <= from && from < span.to);
  });
  const [first, last] = [own[0], own.at(-1)];
  return first && last ? behind.slice(first.from, last.to) : undefined;
}

function isDataRequest(
  action: AssistantAction,
): action is AssistantAction<'fetch_data' | 'export_data' | 'export_module_list'> {
  return ['fetch_data', 'export_data', 'export_module_list'].includes(action.kind);
}

function isInvoiceRequest(
  action: AssistantAction,
): action is AssistantAction<
  'email_invoices' | 'export_invoices_pdf' | 'export_invoices_excel' | 'export_invoices_picture'
> {
  return action.kind === 'email_invoices' || action.kind.startsWith('export_invoices_');
}

function moduleOf(action: AssistantAction): string {
  return 'moduleId' in action ? action.moduleId : '';
}

/**
 * The action was chosen from a corrected version of the text. This restores the names that the user wrote, and drops
 * those that came from an example.
 */
export function restoreTypedNames(action: AssistantAction, words: string): AssistantAction {
  if (action.kind === 'crud_create') {
    const own = parseCrudCreateRequest(words);
    return own ? { ...action, ...own } : action;
  }
  if (action.kind !== 'navigate_module') {
    const own = parseAssistantRequest(words);
    const meant = own.kind === action.kind && moduleOf(own) === moduleOf(action) ? own : action;
    if (isInvoiceRequest(meant)) return { ...meant, searchQuery: searchTextFor('invoices', words) };
    return isDataRequest(meant) ? { ...meant, searchQuery: searchTextFor(meant.moduleId, words) } : meant;
  }
  // A new record needs no search text.
  if (action.hint === 'create_row') return { ...action, searchQuery: undefined };
  return { ...action, searchQuery: searchTextFor(action.moduleId, words) };
}
