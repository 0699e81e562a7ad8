import { normalizeAssistantText } from '@/records/matching/assistantText';

import type { AssistantAction } from '../requests/assistantAction';
import { isTruckOwnerReportRequest } from './ownerReportRequest';
import { collapseWhitespace, createPhraseRegex } from './phrases';
import { reportFormatFromText } from './reportFormats';
import { looksLikeKnownSupplierLabel } from './supplierLabels';

const FILE_VERB = createPhraseRegex('export, download, toa, nipatie, nipe, save, share');
const REPORT = createPhraseRegex('ripoti, report, statement');
const BALANCE = createPhraseRegex('balance, salio, statement, ledger, ripoti, report');
const ALL = createPhraseRegex('all, wote, zote, every, full list, orodha yote');

/** Phrases that ask for a bank account's details, which customers need for payments. These aren't balance reports. */
const DETAILS = createPhraseRegex(
  'bank detail, bank details, account detail, account details, maelezo ya benk, maelezo ya akaunti, mteja, customer, ' +
    'client, malipo kwa mteja',
);
const BANK_REPORT =
  /\b(?:bank balance|balance report|bank statement|benk statement|salio [ly]a benk|ledger)\b|\bripoti ya salio\b.*\bbenk\b|\bakaunti ya benk\b.*\bsalio\b/;
const BANK = createPhraseRegex('benk, bank, akaunti');
const BANK_NAME = createPhraseRegex('nmb, crdb, equity, stanbic, dtb, exim');
const SOMEBODY_ELSE = createPhraseRegex(
  'supplier, suppliers, wasambazaji, msambazaji, truck owner, truck owners, mmiliki',
);

/** If the text names a supplier or truck owner but no bank, it isn't a request for a bank report. */
export function isBankBalanceReportRequest(text: string): boolean {
  const said = normalizeAssistantText(text);
  const [bank, named] = [BANK.test(said), BANK_NAME.test(said)];
  if (DETAILS.test(said) || (SOMEBODY_ELSE.test(said) && !bank && !named)) return false;
  return BANK_REPORT.test(said) || ((bank || named) && BALANCE.test(said));
}

const SUPPLIER_REPORT =
  /\b(?:supplier balance report|supplier statement|supplier balance|wasambazaji salio|salio la supplier|salio la msambazaji|salio ya wasambazaji)\b|\bripoti ya salio\b.*\b(?:wasambazaji|supplier)\b/;
const SUPPLIER = createPhraseRegex('supplier, wasambazaji, msambazaji');
const SUPPLIER_BALANCE = createPhraseRegex('balance, salio, statement, ripoti, report');
const MOVES_MONEY = createPhraseRegex('transfer, hamisha, kutoka, kwenda, add balance, ongeza salio');
const AT_A_BANK = createPhraseRegex('bank, benk, nmb, crdb');

export function isSupplierBalanceReportRequest(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (SUPPLIER_REPORT.test(said)) return true;
  if (!SUPPLIER_BALANCE.test(said) || MOVES_MONEY.test(said)) return false;
  return SUPPLIER.test(said) || (!AT_A_BANK.test(said) && looksLikeKnownSupplierLabel(said));
}

const AFTER_NAME =
  /(?:^|\s)(?:pdf|excel|xlsx|csv|export|download|toa|nipatie|nipe|save|share|report|ripoti|statement|balances?|salio|benk|bank|supplier|wasambazaji|msambazaji|truck owner|mmiliki|wote|all|please|now|today|asap)\b[\s\S]*$/i;
const VERB = '(?:export|toa|nipatie|nipe)';
const CONNECTOR = '(?:ya|for|of|kwa)';

/** How to find the name in a request. If no pattern matches, the name is what remains without `phrases` and `words`. */
interface NameReader {
  readonly patterns: readonly RegExp[];
  readonly phrases: RegExp;
  readonly words: RegExp;
}

const REQUEST_WORDS =
  'export, download, toa, nipatie, nipe, save, share, pdf, excel, xlsx, csv, report, ripoti, statement, balance, ' +
  'balances, salio, ya, la, for, of, kwa, all, wote, picha, picture, png';

function reader(subject: string, after: string, phrases: string, words: string): NameReader {
  return {
    patterns: [
      new RegExp(`\\b(?:${subject})\\s+(?:report\\s+)?${CONNECTOR}\\s+([\\s\\S]+)`, 'i'),
      new RegExp(`\\b${VERB}\\s+(?:${subject})\\s+(?:${CONNECTOR}\\s+)?([\\s\\S]+)`, 'i'),
      new RegExp(`\\b(?:${after})\\s+([\\s\\S]+)`, 'i'),
    ],
    phrases: createPhraseRegex(phrases, 'g'),
    words: createPhraseRegex(`${REQUEST_WORDS}, ${words}`, 'g'),
  };
}

const BANK_READER = reader(
  'bank balance|bank statement|benk statement|ripoti ya salio(?: la)? benk',
  'salio [ly]a benk',
  'bank balance report, bank statement, benk statement, ripoti ya salio benk, salio la benk, salio ya benk',
  'benk, bank, akaunti',
);
const SUPPLIER_READER = reader(
  'supplier balance|supplier statement|ripoti ya salio(?: la)?(?: supplier| wasambazaji| msambazaji)?',
  'salio [ly]a (?:supplier|wasambazaji|msambazaji)',
  'supplier balance report, supplier statement, ripoti ya salio wasambazaji, ripoti ya salio supplier, ' +
    'salio la supplier, salio la msambazaji',
  'supplier, wasambazaji, msambazaji',
);

function nameIn(text: string, { patterns, phrases, words }: NameReader): string {
  for (const pattern of patterns) {
    const name = collapseWhitespace((pattern.exec(text)?.[1] ?? '').replace(AFTER_NAME, ''));
    if (name.length >= 2) return name;
  }
  return collapseWhitespace(normalizeAssistantText(text).replace(phrases, ' ').replace(words, ' '));
}

export function extractBankBalanceQuery(text: string): string {
  return nameIn(text, BANK_READER);
}

export function extractSupplierBalanceQuery(text: string): string {
  return nameIn(text, SUPPLIER_READER);
}

function wantsReport(said: string): boolean {
  return FILE_VERB.test(said) || REPORT.test(said);
}

export function parseExportBankBalanceReport(
  text: string,
): Omit<AssistantAction<'export_bank_balance_report'>, 'kind'> | null {
  const said = normalizeAssistantText(text);
  if (!isBankBalanceReportRequest(text) || !wantsReport(said)) return null;
  const bankQuery = ALL.test(said) ? '' : extractBankBalanceQuery(text);
  return { bankQuery, format: reportFormatFromText(text), scope: bankQuery ? 'account' : 'all' };
}

export function parseExportSupplierBalanceReport(
  text: string,
): Omit<AssistantAction<'export_supplier_balance_report'>, 'kind'> | null {
  const said = normalizeAssistantText(text);
  if (!isSupplierBalanceReportRequest(text) || !wantsReport(said)) return null;
  const supplierQuery = ALL.test(said) ? '' : extractSupplierBalanceQuery(text);
  return { supplierQuery, format: reportFormatFromText(text), scope: supplierQuery ? 'supplier' : 'all' };
}

export function isAnyBalanceReportRequest(text: string): boolean {
  return isBankBalanceReportRequest(text) || isSupplierBalanceReportRequest(text) || isTruckOwnerReportRequest(text);
}

const REPORTED = createPhraseRegex(
  'truck owner, truck owners, mmiliki, bank, benk, supplier, wasambazaji, balance, salio',
);
const EXPORT = createPhraseRegex('export, download, toa, nipatie, nipe');
const EXPORTED = createPhraseRegex('report, ripoti, pdf, excel, statement');

export function isReportOrExportCommand(text: string): boolean {
  const said = normalizeAssistantText(text);
  return (
    isAnyBalanceReportRequest(text) ||
    (REPORT.test(said) && REPORTED.test(said)) ||
    (EXPORT.test(said) && EXPORTED.test(said))
  );
}

export function isBalanceReportExportAction({ kind }: Pick<AssistantAction, 'kind'>): boolean {
  return [
    'export_truck_owner_report',
    'email_truck_owner_report',
    'export_bank_balance_report',
    'export_supplier_balance_report',
  ].includes(kind);
}
