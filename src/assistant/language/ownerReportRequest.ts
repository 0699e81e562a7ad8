import type { InvoiceFilter } from '@/navigation/workspace/moduleTab';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import type { AssistantAction } from '../requests/assistantAction';
import { collapseWhitespace, createPhraseRegex, createStartPhraseRegex } from './phrases';
import { emailReportFormatFromText, invoiceFilterFromText, reportFormatFromText } from './reportFormats';

const OWNER_WORDS = String.raw`\b(?:truck|track)\s+(?:owner|owener)s?`;
const OWNER_REPORT = [
  new RegExp(`${OWNER_WORDS}(?: balances?)? report\\b`),
  createPhraseRegex(
    'ripoti ya truck owner, ripoti ya mmiliki, ripoti ya mfanyakazi, ripoti mmiliki, mmiliki wa lori report, ' +
      'report ya mmiliki',
  ),
];
const REPORT = createPhraseRegex('report, ripoti');
const OWNER = createPhraseRegex('truck owner, truck owners, track owner, track owners, mmiliki, mfanyakazi');

/** Phrases that ask to send a report to the user, such as "nitumie" (send me) or "by email". */
const DELIVERY = createPhraseRegex(
  'nitumie, nipe, tuma kwangu, tuma kwenye, send me, email me, email to, to my email, kwenye barua pepe, barua pepe, ' +
    'kwenye email, via email, mail me, my inbox, tuma barua',
);

export function impliesEmailDelivery(text: string): boolean {
  return DELIVERY.test(normalizeAssistantText(text));
}

export function isTruckOwnerReportRequest(text: string): boolean {
  const said = normalizeAssistantText(text);
  return (
    OWNER_REPORT.some((phrase) => phrase.test(said)) ||
    (/\bripoti\b/.test(said) && OWNER.test(said)) ||
    isBareOwnerNameReport(text)
  );
}

export function looksLikePersonReportName(candidate: string): boolean {
  const name = normalizeAssistantText(candidate).replace(/[.!?]+$/, '');
  const words = name.split(' ');
  return name.length >= 3 && words.length >= 2 && words.length <= 6 && words.every((word) => /^[a-z'.-]+$/.test(word));
}

const NO_PERSON = createPhraseRegex(
  'naomba, nataka, truck owner, truck owners, mmiliki, bank, benk, supplier, wasambazaji, balance transfer, hamisha, invoice, ankara, export, ' +
    'download, toa, bank balance, supplier balance, nmb, crdb, equity, qim, selcom, puma',
);
const AFTER_BARE_NAME = /\s(?:pdf|excel|xlsx|csv|picture|picha|photo|png|please|now|today|asap|sasa|tafadhali)\b.*$/is;
const NAME_THEN_REPORT = /^(.*?)\b(?:report|ripoti)(?:\s+(?:pdf|excel|xlsx|picture|picha))?\s*$/is;
const REPORT_THEN_NAME = /^\s*(?:report|ripoti)\s+(?:ya\s+)?(.+)$/is;

/** The name in "Alpha Beta report" or "ripoti ya Alpha Beta". Null if the text says anything else. */
export function extractBarePersonNameFromReport(text: string): string | null {
  const said = normalizeAssistantText(text);
  if (!REPORT.test(said) || NO_PERSON.test(said)) return null;
  for (const form of [NAME_THEN_REPORT, REPORT_THEN_NAME]) {
    const name = collapseWhitespace((form.exec(text)?.[1] ?? '').replace(AFTER_BARE_NAME, ''));
    if (looksLikePersonReportName(name)) return name;
  }
  return null;
}

export function isBareOwnerNameReport(text: string): boolean {
  return extractBarePersonNameFromReport(text) !== null;
}

const AFTER_OWNER =
  /(?:^|\s)(?:send|kwenye|to|via|on|my|the|inbox|email|barua pepe|mail|please|now|today|asap|pdf|excel|xlsx|kwangu)\b.*$/is;
const BEFORE_OWNER = createStartPhraseRegex(
  'export, toa, nitumie, nipe, tuma, send me, send, email me, email, download, pakua, fungua, open, show, the, ya, for, ' +
    'of, kwa, za, report, ripoti, fanya, balance, balances',
);

function ownerName(found: string | undefined): string {
  const name = collapseWhitespace((found ?? '').replace(AFTER_OWNER, ''));
  const rest = name.replace(BEFORE_OWNER, '').trim();
  return rest === name ? name : ownerName(rest);
}

const CONNECTOR = '(?:ya|for|of|kwa)';
const RIPOTI_YA_OWNER = String.raw`ripoti\s+ya\s+(?:truck\s+owner|mmiliki(?:\s+wa\s+lori)?|mfanyakazi(?:\s+wa\s+lori)?)`;
const OWNER_NAMED = [
  new RegExp(`^([\\s\\S]+?)\\s+${OWNER_WORDS}\\s+report\\b`, 'i'),
  new RegExp(`${OWNER_WORDS}\\s+report\\s+([\\s\\S]+)`, 'i'),
  new RegExp(`\\b(?:${RIPOTI_YA_OWNER}|mmiliki\\s+wa\\s+lori\\s+report)\\s+(?:${CONNECTOR}\\s+)?([\\s\\S]+)`, 'i'),
];
const AFTER_CONNECTOR = new RegExp(`\\b${CONNECTOR}\\s+([\\s\\S]+)`, 'i');

/** The truck owner's name, without the words of the request around it. */
export function extractOwnerNameFromReportRequest(text: string): string | null {
  const forms = isTruckOwnerReportRequest(text) ? [...OWNER_NAMED, AFTER_CONNECTOR] : OWNER_NAMED;
  for (const form of forms) {
    const name = ownerName(form.exec(text)?.[1]);
    if (name.length >= 2) return name;
  }
  return null;
}

const MAILING = createPhraseRegex('email, barua pepe, mail, nitumie, nipe, tuma');
const OWNER_NOTED = createPhraseRegex('truck owner, truck owners, mmiliki, mfanyakazi wa lori');
const REPORT_OF = new RegExp(`\\b(?:ripoti|report)\\s+${CONNECTOR}\\s+([\\s\\S]+)`, 'i');
const SEND_OF = new RegExp(
  `\\b(?:nitumie|nipe|tuma|send(?:\\s+me)?)\\s+(?:(?:ripoti|report)\\s+)?${CONNECTOR}\\s+([\\s\\S]+)`,
  'i',
);
const ABOUT_OWNERS = createPhraseRegex('truck, owner, mmiliki, lori, ripoti, report');

export function parseEmailTruckOwnerReport(
  text: string,
): Omit<AssistantAction<'email_truck_owner_report'>, 'kind'> | null {
  const said = normalizeAssistantText(text);
  if (!MAILING.test(said)) return null;
  const isAboutOwner = isTruckOwnerReportRequest(text) || OWNER_NOTED.test(said);
  const names = [
    isAboutOwner ? extractOwnerNameFromReportRequest(text) : null,
    ownerName(REPORT_OF.exec(text)?.[1]),
    ABOUT_OWNERS.test(said) ? ownerName(SEND_OF.exec(text)?.[1]) : null,
  ];
  const ownerQuery = names.find((name) => name && name.length >= 2);
  return ownerQuery ? { ownerQuery, format: emailReportFormatFromText(text) } : null;
}

const ANY_OWNER_REPORT =
  /\b(?:truck owners?|track owners?|mmiliki wa lori)\b.*(?:report|ripoti|pdf|excel|picha|picture)/;
const ALL = createPhraseRegex('all, wote, zote, every, full list, orodha yote');
const BALANCE = createPhraseRegex('balance, balances, salio');
const DIRECT = createPhraseRegex('export, download, toa, nipatie, nipe, save, share');

export function parseExportTruckOwnerReport(
  text: string,
): Omit<AssistantAction<'export_truck_owner_report'>, 'kind'> | null {
  const said = normalizeAssistantText(text);
  const isOwners = isTruckOwnerReportRequest(text) || ANY_OWNER_REPORT.test(said);
  if (impliesEmailDelivery(text) || !isOwners || !(DIRECT.test(said) || REPORT.test(said))) return null;
  const format = reportFormatFromText(text);
  const ownerQuery = extractOwnerNameFromReportRequest(text) ?? extractBarePersonNameFromReport(text);
  if (ALL.test(said) || (!ownerQuery && BALANCE.test(said))) return { ownerQuery: '', format, scope: 'all_balances' };
  return ownerQuery ? { ownerQuery, format, scope: 'owner' } : null;
}

const MAIL = createPhraseRegex('email, barua pepe, mail');
const INVOICE = createPhraseRegex('invoice, ankara');

export function parseEmailInvoicesRequest(
  text: string,
): { readonly filter: InvoiceFilter; readonly format: 'pdf' | 'xlsx' } | null {
  const said = normalizeAssistantText(text);
  if (!(impliesEmailDelivery(text) || MAIL.test(said)) || !INVOICE.test(said)) return null;
  const isPdf = /\bpdf\b/.test(said) && !/\b(?:excel|xlsx)\b/.test(said);
  return { filter: invoiceFilterFromText(text), format: isPdf ? 'pdf' : 'xlsx' };
}
