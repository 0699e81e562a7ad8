import { normalizeAssistantText } from '@/records/matching/assistantText';
import {
  bankExportFormatFromText,
  extractBankQueryFromText,
  isBankExportRequest,
} from '@/records/matching/bankRequest';

import { isMenuListRequest } from '../help/capabilities';
import { findGuideForText } from '../help/guides';
import { parseExportBankBalanceReport, parseExportSupplierBalanceReport } from '../language/balanceReportRequest';
import { type ModuleCommandMatch, matchModuleCommand } from '../language/moduleCommand';
import { matchBareModulePhrase } from '../language/modulePhrases';
import {
  impliesEmailDelivery,
  isTruckOwnerReportRequest,
  parseEmailInvoicesRequest,
  parseEmailTruckOwnerReport,
  parseExportTruckOwnerReport,
} from '../language/ownerReportRequest';
import { parsePersonalBriefRequest } from '../language/personalBrief';
import { containsAny, createPhraseRegex, createStartPhraseRegex } from '../language/phrases';
import { isAssistantQuestion, isQuestionMessage, isSystemRelatedQuery } from '../language/questionChecks';
import { invoiceFilterFromText, mentionsFileFormat, reportFormatFromText } from '../language/reportFormats';
import { isInboundShareHelpRequest } from '../language/sharedText';
import { chitchatReplyMessage, isAssistantChitchat } from '../language/smallTalk';
import {
  isNonLocationQuestion,
  isTruckLocationQuery,
  parseTruckLocationPlateQuery,
} from '../language/truckLocationRequest';
import {
  isScheduleManageRequest,
  isScheduleRemoval,
  parseScheduleAddRequest,
  parseScheduleRemoveIndex,
} from '../schedules/scheduleCommands';
import type { AssistantAction } from './assistantAction';
import {
  isProactiveAlertsRequest,
  parseAuditQueryRequest,
  parseFleetOpsRequest,
  parseFlexibleDataRequest,
  parseResearchQuery,
  parseRoutesWithoutInvoice,
} from './dataRequests';
import { parseOpsBriefRequest, parseUniversalModuleExport } from './moduleRequests';
import { buildNewPartyListAction, parseCrudCreateRequest } from './newParty';
import { parseWriteNavigateIntent } from './writeNavigation';

/** `text` is what the user typed, and `said` the same in a normalised form. */
type RequestRule = (text: string, said: string) => AssistantAction | null;

const HELP = createStartPhraseRegex('help, msaada, commands, what can you do, unaweza nini');
const MODULE_LIST = createPhraseRegex(
  'what modules, list modules, show modules, all modules, menu modules, modules list',
);
const HOW_TO = createPhraseRegex(
  'how do i, how to, how can, help me, guide, jinsi, msaada, what is, nini ni, namna ya, jinsi ya, nifundishe',
);
const WARNINGS = createPhraseRegex('tahadhari');
/** Asks what the staff did, not for warnings. */
const STAFF_ACTIVITY = createPhraseRegex('staff activity');
const CASH_WITHDRAWAL = createPhraseRegex('cash withdraw, cash withdrawal, toa pesa benk, toa fedha benk');
const PASTE_HELP =
  'Nakili maandishi kutoka WhatsApp na ubandike hapa — mfano "Salio la QIM?" au "Tuvi amri — Export suppliers CSV". Faili (PDF/slip) bado unaweza kupakia kama kawaida.';
const WHICH_TRUCK = 'Andika namba ya lori — mfano: "Mahali pa lori T 125 DEF?" au "GPS / GPRS T 538 LQW".';
const WHICH_OWNER = 'Nitumie jina la truck owner — mfano: "Nitumie truck owner report ya Tuvi kwenye barua pepe".';

function reply(message: string): AssistantAction {
  return { kind: 'reply', message };
}

/** Adds the kind to a parsed request. */
function as<Kind extends AssistantAction['kind'], Fields extends object>(
  kind: Kind,
  parse: (text: string) => Fields | null,
): (text: string) => ({ readonly kind: Kind } & Fields) | null {
  return (text) => {
    const fields = parse(text);
    return fields && { kind, ...fields };
  };
}

/** Opens the module or tab that was found in a text. */
export function moduleMatchToAction(match: ModuleCommandMatch | null): AssistantAction | null {
  if (!match) return null;
  const { tab, moduleId, searchQuery, invoiceFilter, reason } = match;
  if (tab && tab !== 'Modules') return { kind: 'navigate_tab', tab };
  return { kind: 'navigate_module', moduleId, searchQuery, invoiceFilter, hint: reason };
}

function guideFor(text: string): AssistantAction | null {
  const guide = findGuideForText(text);
  return guide ? { kind: 'guide', topic: guide.topic } : null;
}

const NO_OWNER = createPhraseRegex(
  'faida, hasara, profit, loss, mauzo, sales, matumizi, gharama, expense, expenses, payroll, mishahara, safari, trips, ' +
    'route, routes, leo, wiki, mwezi, mwaka, today, week, month, year',
);

/** "Ripoti ya mwezi" (report of the month) doesn't name a truck owner. */
function ofOwner<Report extends { readonly ownerQuery: string }>(
  parse: (text: string) => Report | null,
): (text: string) => Report | null {
  return (text) => {
    const report = parse(text);
    return report && NO_OWNER.test(report.ownerQuery) ? null : report;
  };
}

const TO_WHATSAPP = /\s*\b(?:(?:kwa|kwenye|via|by|on|to|through)\s+)?(?:whats\s*app|wa\.me)\b/gi;

/** Removes "WhatsApp" from requests for a file, where it only says how to send it. */
function withoutTarget(text: string): string {
  return mentionsFileFormat(text) || isBankExportRequest(text) ? text.replace(TO_WHATSAPP, '').trim() : text;
}

/** "Kila siku magari mangapi yanasafiri?" (how many trucks travel every day?) doesn't schedule anything. */
function asksWhatIsDaily(text: string): boolean {
  return (
    isQuestionMessage(text.replace(/mangapi|wangapi/i, 'ngapi')) && !containsAny(text.toLowerCase(), 'ratiba, schedule')
  );
}

function scheduleRequest(text: string): AssistantAction | null {
  if (!isScheduleManageRequest(text) || asksWhatIsDaily(text)) return null;
  const removeIndex = parseScheduleRemoveIndex(text);
  if (removeIndex !== null) return { kind: 'manage_schedule', operation: 'remove', removeIndex };
  const schedule = isScheduleRemoval(text) ? null : parseScheduleAddRequest(text);
  return schedule
    ? { kind: 'manage_schedule', operation: 'add', schedule }
    : { kind: 'manage_schedule', operation: 'list' };
}

function invoiceFile(text: string, said: string): AssistantAction | null {
  if (!containsAny(said, 'invoice, ankara')) return null;
  const invoiceFilter = invoiceFilterFromText(text);
  if (containsAny(said, 'excel, xlsx, spreadsheet')) return { kind: 'export_invoices_excel', invoiceFilter };
  if (containsAny(said, 'picture, photo, image, png, picha') && !/\bpdf\b/.test(said)) {
    return { kind: 'export_invoices_picture', invoiceFilter };
  }
  const isPdf = said.includes('pdf') && containsAny(said, 'export, download, toa, nipatie, save');
  return isPdf ? { kind: 'export_invoices_pdf', invoiceFilter } : null;
}

/** The first rule that returns an action wins, so their order matters. */
const RULES: readonly RequestRule[] = [
  (_, said) => (said === '' || HELP.test(said) ? { kind: 'help' } : null),
  (text) => (isAssistantChitchat(text) ? reply(chitchatReplyMessage(text)) : null),
  (text, said) => (isMenuListRequest(text) || MODULE_LIST.test(said) ? { kind: 'list_modules' } : null),
  (text, said) =>
    WARNINGS.test(said) || STAFF_ACTIVITY.test(said) ? null : as('personal_brief', parsePersonalBriefRequest)(text),
  (text) => (isProactiveAlertsRequest(text) ? { kind: 'proactive_alerts' } : null),
  (text) => (isInboundShareHelpRequest(text) ? reply(PASTE_HELP) : null),
  as('research_query', parseResearchQuery),
  as('audit_query', parseAuditQueryRequest),
  scheduleRequest,
  (text) => as('crud_create', parseCrudCreateRequest)(text) ?? buildNewPartyListAction(text),
  // "Cargo delay" asks about customers, not about GPS alerts.
  (text) =>
    parseOpsBriefRequest(text)?.topic === 'customer_delay' ? null : as('fleet_ops', parseFleetOpsRequest)(text),
  (text) => {
    if (!isTruckLocationQuery(text) || isNonLocationQuestion(text)) return null;
    const plateQuery = parseTruckLocationPlateQuery(text);
    return plateQuery ? { kind: 'truck_location', plateQuery } : reply(WHICH_TRUCK);
  },
  (text) => {
    const request = parseRoutesWithoutInvoice(text);
    const wantsFile = request?.kind === 'list_routes_without_invoice' && mentionsFileFormat(text);
    return wantsFile ? { kind: 'export_routes_without_invoice', format: reportFormatFromText(text) } : request;
  },
  (text, said) => (HOW_TO.test(said) ? guideFor(text) : null),
  ofOwner(as('email_truck_owner_report', parseEmailTruckOwnerReport)),
  ofOwner(as('export_truck_owner_report', parseExportTruckOwnerReport)),
  as('export_bank_balance_report', parseExportBankBalanceReport),
  as('export_supplier_balance_report', parseExportSupplierBalanceReport),
  (text) => {
    const wantsReport = impliesEmailDelivery(text) || mentionsFileFormat(text);
    return wantsReport && isTruckOwnerReportRequest(text) ? reply(WHICH_OWNER) : null;
  },
  (text) => {
    // "Nipe invoice" (give me invoices) asks to see them here, not for a mail.
    const mail = parseEmailInvoicesRequest(text.replace(/\binvoices\b/gi, 'invoice').replace(/\bnipe\b/gi, ''));
    return mail && { kind: 'email_invoices', invoiceFilter: mail.filter, format: mail.format };
  },
  (text) => {
    if (!isBankExportRequest(text)) return null;
    const kind = bankExportFormatFromText(text) === 'picture' ? 'export_bank_picture' : 'export_bank_pdf';
    return { kind, bankQuery: extractBankQueryFromText(text) };
  },
  invoiceFile,
  as('export_module_list', parseUniversalModuleExport),
  parseFlexibleDataRequest,
  parseWriteNavigateIntent,
  as('ops_brief', parseOpsBriefRequest),
  (_, said) =>
    CASH_WITHDRAWAL.test(said)
      ? { kind: 'navigate_module', moduleId: 'cash-withdraws', hint: 'cash_withdraw_slip' }
      : null,
  (text) => (isAssistantQuestion(text) || isSystemRelatedQuery(text) ? { kind: 'ask_question', question: text } : null),
  (text) => moduleMatchToAction(matchModuleCommand(text)),
  guideFor,
  (text) => {
    const moduleId = matchBareModulePhrase(text)?.moduleId;
    const filter = moduleId === 'invoices' ? invoiceFilterFromText(text) : 'all';
    const invoiceFilter = filter === 'all' ? undefined : filter;
    return moduleId ? { kind: 'navigate_module', moduleId, invoiceFilter, hint: 'bare_module_name' } : null;
  },
];

/** The action that a text asks for. If no rule matches, the company's server gets the question. */
export function parseAssistantRequest(text: unknown): AssistantAction {
  const typed = withoutTarget(String(text ?? '').trim());
  const said = normalizeAssistantText(typed);
  for (const rule of RULES) {
    const action = rule(typed, said);
    if (action) return action;
  }
  return { kind: 'ask_question', question: typed };
}
