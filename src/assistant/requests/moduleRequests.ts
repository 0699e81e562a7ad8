/*
 * Reads a typed message as one of two requests: a module's list exported as a file, or a short
 * brief on one operations topic. Each parser normalises the text, turns away messages that belong
 * elsewhere, and returns null when the request is not its own, so a caller can tell "not mine"
 * from a result. The phrase patterns and the word list are constants, so neither parser depends on
 * an earlier call.
 */
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { isBankBalanceReportRequest, isSupplierBalanceReportRequest } from '../language/balanceReportRequest';
import { matchModuleCommand } from '../language/moduleCommand';
import { isTruckOwnerReportRequest } from '../language/ownerReportRequest';
import { containsAny, createPhraseRegex, createStartPhraseRegex } from '../language/phrases';
import { reportFormatFromText } from '../language/reportFormats';
import type { AssistantAction, OpsBriefTopic } from './assistantAction';

const MAIL = createPhraseRegex('email, barua pepe, mail, nitumie kwenye');
const FILE_VERB = createPhraseRegex('export, download, toa, nipatie, nipe, save, share');
const FORMAT = createPhraseRegex('pdf, excel, xlsx, csv, picture, picha, photo, image, png, spreadsheet');
const OWN_EXPORT = createPhraseRegex(
  'bank detail, bank details, account detail, account details, maelezo ya benk, mteja, bila invoice, without invoice',
);

/** The list of a module as a file. Null if a more specific export handles it. */
export function parseUniversalModuleExport(text: string): Omit<AssistantAction<'export_module_list'>, 'kind'> | null {
  const said = normalizeAssistantText(text);
  const wantsFile = !MAIL.test(said) && FILE_VERB.test(said) && FORMAT.test(said);
  // These three tests, like the module match below, get the raw text, while the phrase patterns
  // get the normalised one.
  const hasOwnExport =
    OWN_EXPORT.test(said) ||
    containsAny(said, 'invoice, ankara') ||
    [isTruckOwnerReportRequest, isBankBalanceReportRequest, isSupplierBalanceReportRequest].some((test) => test(text));
  if (!wantsFile || hasOwnExport) return null;
  const match = matchModuleCommand(text);
  // A weak match gives no export at all rather than a file of a doubtful module; a confidence of
  // exactly 6 still passes.
  if (!match || match.confidence < 6) return null;
  return { moduleId: match.moduleId, format: reportFormatFromText(text), searchQuery: match.searchQuery };
}

const OPENS_MODULE = createStartPhraseRegex('fungua, open, go to, nifungue');
const INVOICE = createPhraseRegex('invoice, ankara');
/**
 * Takes one "l" or more, so both "instalment" and "installment" match, but only in lower case.
 */
const INSTALLMENT = /\binstal+ments?\b/;

/** The first topic counts with a pattern that matches. */
const BRIEFS: readonly (readonly [OpsBriefTopic, ...RegExp[]])[] = [
  ['installments', INSTALLMENT, /\bmkopo wa kila mwezi\b/],
  ['long_due', createPhraseRegex('long due, maagizo ya kale, orders za zamani, overdue orders')],
  [
    'pay_fit',
    createPhraseRegex('naweza kulipa, salio linatosha, what can i pay, orders zinazotosha, ninachoweza kulipa'),
  ],
  [
    'customer_delay',
    createPhraseRegex(
      'cargo delay, mizigo imechelewa, customer delay, mteja amechelewa, mteja bora, best customer, hakuna delay, ' +
        'no delay, cargo is delay',
    ),
    /\bcustomer\b.*\b(?:delay|chelewa)\b|\bdelay\b.*\bcustomer\b/,
  ],
  [
    'allocate_truck',
    createPhraseRegex(
      'gawa lori, allocate truck, near destination, karibu na destination, karibu destination, truck near, lori karibu, ' +
        'lori iko karibu',
    ),
  ],
  [
    'documents',
    createPhraseRegex(
      'hati, document, documents, expire, expiry, expired, omba hati, permit, insurance, carbon, latra',
    ),
  ],
  [
    'trip_watch',
    createPhraseRegex(
      'angalia safari, mpakani, border, amekaa, zambia, gharama za nje, gharama za zambia, umesahau gharama, si kawaida, ' +
        'kukaa',
    ),
  ],
  ['unpaid_orders', /^(?=.*\b(?:orders?|agizo|maagizo)\b)(?=.*\b(?:hazijalipwa|unpaid|zisizolipwa|haijalipwa)\b)/],
];

/**
 * Compared one whole word at a time, so phrases stand here as separate words. Topic words that are
 * not listed, such as "permit" or "border", stay in the query.
 */
const NO_QUERY: ReadonlySet<string> = new Set(
  (
    'total jumla ya za la kwa for of this month mwezi huu show onyesha nipe installment installments instalment ' +
    'instalments plan plans active long due orders order maagizo agizo kale zamani overdue unpaid hazijalipwa ' +
    'zisizolipwa haijalipwa supplier msambazaji naweza kulipa nini salio linatosha what can i pay with balance ' +
    'zinazotosha ninachoweza mkopo kila gani zipi ipi zote yote zetu yetu ngapi ambazo kuna leo sasa tafadhali which ' +
    'are is the all our how many there today now please milioni million laki elfu tzs tsh usd'
  ).split(' '),
);
/** Numbers of five digits or more are amounts, never plates or names. */
const AMOUNT = /^\d{5,}$/;

/**
 * Punctuation goes first, so that "2,500,000" becomes "2500000" and is dropped as an amount.
 * "orders za zamani 2500000 juma" leaves "juma"; "t 619" leaves "619", as single characters are
 * dropped too.
 */
function whatRemains(said: string): string {
  return said
    .split(' ')
    .map((word) => word.replace(/[^a-z0-9]/gi, ''))
    .filter((word) => word.length >= 2 && !NO_QUERY.has(word) && !AMOUNT.test(word))
    .join(' ');
}

export function parseOpsBriefRequest(text: string): Omit<AssistantAction<'ops_brief'>, 'kind'> | null {
  const said = normalizeAssistantText(text);
  // A message about invoices is turned away unless it also speaks of installments.
  if (!said || OPENS_MODULE.test(said) || (INVOICE.test(said) && !INSTALLMENT.test(said))) return null;
  // The order of the topics decides: "expired permit at the border" is about documents, which
  // stand before the trip watch.
  const brief = BRIEFS.find(([, ...words]) => words.some((word) => word.test(said)));
  // The query is an empty string when every word was filler; null means that no topic matched.
  return brief ? { topic: brief[0], query: whatRemains(said) } : null;
}
