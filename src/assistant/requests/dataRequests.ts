import type { ModuleId } from '@/core/navigation/moduleIds';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { matchModuleCommand } from '../language/moduleCommand';
import { findModuleIdInText, matchBareModulePhrase } from '../language/modulePhrases';
import { extractBriefDate } from '../language/personalBrief';
import { createPhraseRegex } from '../language/phrases';
import { exportFormatFromText, invoiceFilterFromText, reportFormatFromText } from '../language/reportFormats';
import type { AssistantAction } from './assistantAction';

const ASKS_FOR_ADVICE = createPhraseRegex(
  'tahadhari, alert, alerts, onyesha tahadhari, muhtasari wa leo, kagua mfumo, system check, morning brief, asubuhi, ' +
    'niambie leo, nini kinaendelea, nini kimeshindwa, nipe ushauri, ushauri, advice, abnormal, tatizo, si kawaida',
);

/** True if the user asks for warnings or advice in general. */
export function isProactiveAlertsRequest(text: string): boolean {
  return ASKS_FOR_ADVICE.test(normalizeAssistantText(text));
}

const RESEARCH = createPhraseRegex(
  'research, utafiti, fanya utafiti, fanya research, chunguza, analyze, analysis, linganisha, compare, investigate, ' +
    'deep dive, kwa undani, kwa kina, kagua kwa kina, niambie zaidi, eleza zaidi, taarifa kamili, hali ya',
);
const TELL = createPhraseRegex('niambie, eleza, nipe taarifa');
const ABOUT = createPhraseRegex('kuhusu, about, ya, wa');
const PERIOD = createPhraseRegex(
  'mwezi huu, mwezi uliopita, mwaka huu, mwaka uliopita, wiki hii, last month, this month',
);
const COMPARING = createPhraseRegex('linganisha, compare, vs, dhidi ya, kulinganisha, year over year');

export function isResearchCommand(text: string): boolean {
  const said = normalizeAssistantText(text);
  return RESEARCH.test(said) || (TELL.test(said) && ABOUT.test(said));
}

export function parseResearchQuery(text: string): Omit<AssistantAction<'research_query'>, 'kind'> | null {
  if (!isResearchCommand(text)) return null;
  const periodHint = PERIOD.exec(text)?.[0];
  return { question: text.trim(), compare: COMPARING.test(text) || periodHint !== undefined, periodHint };
}

const ACTIVITY_LOG = createPhraseRegex(
  'audit, ukaguzi, activity log, shughuli za, nani alifanya, log za, staff activity, kazi za watumiaji',
);
const TODAY = createPhraseRegex('leo, today');
const NAMED_USER = /\b(?:user|mtumiaji|staff)\s*[:-]?\s*([a-z0-9@._\s-]{2,40})/i;

/** Reads a question about what users did on a day. */
export function parseAuditQueryRequest(text: string): Omit<AssistantAction<'audit_query'>, 'kind'> | null {
  if (!ACTIVITY_LOG.test(normalizeAssistantText(text))) return null;
  const date = TODAY.test(text) ? undefined : extractBriefDate(text);
  return { date, userQuery: NAMED_USER.exec(text)?.[1]?.trim() || undefined };
}

/** The first entry counts whose patterns all match. */
const FLEET: readonly (readonly [AssistantAction<'fleet_ops'>['operation'], ...RegExp[]])[] = [
  [
    'navirec_gps',
    createPhraseRegex(
      'stopped, stop, tunduma, kasumbalesa, nakonde, rusumo, crossed, border, off route, off-route, delayed, cargo, gps',
    ),
    createPhraseRegex('truck, trucks, lori, magari, gps, border, cargo, safari, which, gani'),
  ],
  [
    'stale_positions',
    /\b(?:lori gani|magari gani|trucks)\b.*\b(?:ha(?:zi|ya|li|i)japost\w*|bila position|no position|stale|chelewa)\b/,
  ],
  [
    'offline_gps',
    createPhraseRegex('offline, hazionline, gps imezima, bila gps'),
    createPhraseRegex('lori, magari, truck, fleet'),
  ],
  ['today_summary', createPhraseRegex('safari za leo, trips today, fleet summary, muhtasari wa safari, magari leo')],
  ['stale_positions', createPhraseRegex('sasisha position, update position, weka position')],
];

export function parseFleetOpsRequest(text: string): Omit<AssistantAction<'fleet_ops'>, 'kind'> | null {
  const said = normalizeAssistantText(text);
  const asked = FLEET.find(([, ...words]) => words.every((word) => word.test(said)));
  return asked ? { operation: asked[0], query: text.trim() } : null;
}

const WITHOUT_INVOICE =
  /\b(?:bila invoice|without invoice|routes needing invoice|haija invoice|bila ankara|missing invoice|zenye bila ankara)\b|\bgoing\b.*\breturn\b.*\bbila\b/;
const ROUTE = createPhraseRegex('route, routes, safari');
const UNBILLED = createPhraseRegex('invoice, ankara, bila, haija');
const FILE_VERB = createPhraseRegex('export, download, toa, nipatie, nipe, save, share');

/** Routes without an invoice, as a list or as a file. */
export function parseRoutesWithoutInvoice(text: string): AssistantAction | null {
  const said = normalizeAssistantText(text);
  if (!WITHOUT_INVOICE.test(said) && !(ROUTE.test(said) && UNBILLED.test(said))) return null;
  return FILE_VERB.test(said)
    ? { kind: 'export_routes_without_invoice', format: reportFormatFromText(text) }
    : { kind: 'list_routes_without_invoice' };
}

const MAIL = createPhraseRegex('email, barua pepe, mail, nitumie kwenye');
const FORMAT = createPhraseRegex('pdf, excel, xlsx, csv, picture, picha, photo, png, spreadsheet, karatasi');
const EXPORT_VERB = createPhraseRegex('export, download, toa, nipatie, nipe, save, share, hifadhi, pakua');
const DATA = createPhraseRegex(
  'data, lista, list, orodha, onyesha, pata, nipatie, nipe, taarifa, records, mstari, rows, ni ngapi, how many, idadi',
);

function moduleIn(text: string): { readonly moduleId: ModuleId; readonly searchQuery?: string } | null {
  const match = matchModuleCommand(text);
  if (match && match.confidence >= 6) return match;
  const named = findModuleIdInText(text);
  // A report may have the same name as a module. Then the module is meant.
  return named && (matchBareModulePhrase(named.phrase) ?? named);
}

/** The records of a module, shown in the chat or as a file. */
export function parseFlexibleDataRequest(text: string): AssistantAction<'fetch_data' | 'export_data'> | null {
  const said = normalizeAssistantText(text);
  const wantsFile = FORMAT.test(said) || (EXPORT_VERB.test(said) && !/\bdata\b/.test(said));
  if (MAIL.test(said) || !(wantsFile || DATA.test(said))) return null;
  const found = moduleIn(text);
  if (!found) return null;
  const { moduleId, searchQuery } = found;
  const filter = moduleId === 'invoices' ? invoiceFilterFromText(text) : 'all';
  const request = { moduleId, searchQuery, invoiceFilter: filter === 'all' ? undefined : filter };
  return wantsFile
    ? { kind: 'export_data', ...request, format: exportFormatFromText(text) ?? 'pdf' }
    : { kind: 'fetch_data', ...request };
}
