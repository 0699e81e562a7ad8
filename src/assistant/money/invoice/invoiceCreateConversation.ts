import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedObjectQuiet } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatWithCents } from '@/core/money/moneyText';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { registrationPersonLabel } from '@/records/invoices/invoicePersons';
import {
  detectRouteInvoiceDuplicate,
  resolveInvoiceNumberForRegistration,
} from '@/records/invoices/numbers/invoiceNumbers';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { createPhraseRegex } from '../../language/phrases';

import { loadLastDollarRate } from '../../lists/lastDollarRate';
import { fetchAssistantListCached, loadList } from '../../lists/listCache';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { invalidDateMessage, RELATIVE_DAY_WORDS } from '../../reading/readReplyDate';
import { oncePerMessage } from '../../turn/oncePerMessage';
import type { Turn } from '../../turn/turn';
import type { SendOnce } from '../confirmAndPost';
import { createMoneyConversation } from '../moneyConversation';
import type { BookingReceipt, MoneyConversationConfig, ResolvedDraft } from '../moneyConversationConfig';
import {
  draftMissingField,
  formatInvoiceCreateIntro,
  formatInvoiceDraftSummary,
  type InvoiceCreateDraft,
  mergeInvoiceDraftFromText,
  promptForMissing,
  readInvoiceDraft,
  startInvoiceCreateDraft,
  withShillingAmount,
  withWaitingTripRoute,
} from './invoiceDraft';
import {
  applyInvoiceCustomerAdvisory,
  customerMismatchWarning,
  findPrintedIssuers,
  invoicePersonSuggestions,
  resolveInvoicePerson,
  withInvoicePersonLabel,
} from './invoicePerson';
import { resolveInvoiceRoute, withRouteQuery } from './invoiceRoute';
import { newInvoiceCommandFrame } from './newInvoiceCommandFrame';
import { saveInvoice } from './saveInvoice';
import { INVOICE_TEXTS, withScannedInvoice } from './scannedInvoice';
import { INVOICE_PHRASES, isBareInvoiceCreateStart, isInvoiceCreateStart } from './typedInvoiceFacts';

type Draft = InvoiceCreateDraft;

const CONFIRM = 'Thibitisha? Jibu ndio / yes kuunda invoice, au ghairi / cancel kusitisha.';
const CHANGE_PERSON = 'Badilisha invoice person: "badilisha customer QIM" au "invoice person VELMORA".';
const NO_SHILLINGS =
  'Hujaandika kiasi cha TZS, kwa hiyo salio la TZS litakuwa 0. Kukiongeza, andika mfano "TZS 12000000".';
/** "0" or "bila shilingi" (without shillings) means that the invoice is only in dollars. */
const DECLINES_SHILLINGS = /^(?:(?:tzs\s*)?0|(?:bila|without)(?:\s+(?:tzs|shilingi|shillings))?)$/i;
const byRate = (rate: number) =>
  `Nimetumia rate ya mwisho kwenye mfumo, ${formatWithCents(rate)}. Kubadilisha kiasi cha TZS, andika mfano "TZS 12000000".`;
const SAME_LEG = 'Route haijabadilika. Kuchagua nyingine, andika namba ya lori au route number.';
const AFTER_SUCCESS = ['Fungua invoice hazijalipwa', 'Kuna invoice ngapi hazijalipwa?'];
const MANY = createPhraseRegex('zote, hizi, hizo, those, these, all, zisizokuwa, hazijapost');
const ANY_VERB = createPhraseRegex('weka invoice, post invoice, save invoice');

/** As in "don't make me a new invoice" and "usiunde invoice mpya" (don't create a new invoice). */
const FORBIDS = /\b(?:don['’]?t|do not|no need (?:to|for)|usi\p{L}{3,})\s[^,.;]*\b(?:invoice|ankara|inv)\b/iu;

/** While a customer's invoices are being checked, "weka invoice …" (add invoice …) is about these invoices. */
function startsInvoice({ normalizedText, typedText, session }: Turn): boolean {
  const isChecking = session.customerInvoiceStatementDraft !== null || session.invoiceBatchCheckDraft !== null;
  const isStart = isInvoiceCreateStart(normalizedText) || isInvoiceCreateStart(typedText);
  return isStart && !FORBIDS.test(typedText) && !MANY.test(typedText) && !(isChecking && ANY_VERB.test(typedText));
}

const kind: MoneyConversationConfig<Draft> = {
  slot: 'invoiceCreateDraft',
  action: 'invoice_create',
  modules: ['invoices'],
  texts: INVOICE_TEXTS,
  changeWords: [
    ...['kiasi', 'amount', 'tarehe', 'date', 'namba', 'number', 'invoice', 'lori', 'truck', 'gari', 'route', 'safari'],
    ...['mteja', 'customer', 'person', 'registration', 'tzs', 'usd'],
  ],
  loneWords: [...RELATIVE_DAY_WORDS],
  frames: [newInvoiceCommandFrame],
  vocabulary: `${INVOICE_PHRASES}, jina, name`,
  read: readInvoiceDraft,
  starts: startsInvoice,
  isBareStart: ({ typedText }) => isBareInvoiceCreateStart(typedText),
  start: ({ normalizedText, typedText, session }) =>
    withWaitingTripRoute(startInvoiceCreateDraft(normalizedText, typedText), session),
  merge: (draft, { normalizedText, typedText }) => mergeInvoiceDraftFromText(draft, normalizedText, typedText),
  own: async (draft, { typedText }) =>
    DECLINES_SHILLINGS.test(typedText) ? { draft: { ...draft, amountTzs: 0, rateTzs: undefined } } : null,
  takeSlip: (draft, { rawText = '' }) => withScannedInvoice(draft, rawText),
  resolve: resolveInvoiceDraftEntities,
  missing: (draft) => draftMissingField(withShillingAmount(draft)),
  prompt(field, { draft, notes }, isFirst) {
    if (field === 'date') return invalidDateMessage(draft.invoiceDate);
    const question = promptForMissing(field, draft);
    if (field === 'route') return isFirst ? `${formatInvoiceCreateIntro()}\n\n${question}` : question;
    const warning = field === 'invoicePerson' ? customerMismatchWarning(draft) : null;
    return [notes.join('\n'), joinFilled([warning, question], '\n')].filter(Boolean).join('\n\n');
  },
  lastCheck: checkInvoice,
  summary({ draft, notes }) {
    const text = formatInvoiceDraftSummary(withShillingAmount(draft));
    return joinFilled(
      [
        ...notes.filter((note) => !text.includes(note.replace('route/trip', 'route'))),
        text,
        draft.invoiceType === 'usd' && !draft.amountTzs && (draft.rateTzs ? byRate(draft.rateTzs) : NO_SHILLINGS),
        CONFIRM,
        draft.fromScan && CHANGE_PERSON,
      ],
      '\n',
    );
  },
  deviceCheck: () => 'invoice_create',
  post: executeInvoiceCreate,
};

const readRoutes = oncePerMessage(({ options }) =>
  loadRequiredList('routes', loadList(options.token ?? '', '/routes')()),
);

async function resolveInvoiceDraftEntities(typed: Draft, turn: Turn): Promise<ResolvedDraft<Draft>> {
  const token = turn.options.token ?? '';
  const words = [typed.saidBeside, turn.typedText].filter(Boolean).join('\n');
  const isLegKnown = typed.routeId && typed.routeLabel;
  const [routes, persons] = await Promise.all([
    isLegKnown ? [] : readRoutes(turn),
    loadRequiredList(
      'registration names',
      fetchAssistantListCached(token, 'registration-names', loadList(token, '/registration-names')),
    ),
  ]);
  const onLeg = isLegKnown
    ? { draft: typed }
    : resolveInvoiceRoute(withRouteQuery(typed, routes, words), routes, words);
  const { draft: advised, lines } = applyInvoiceCustomerAdvisory(
    withOwnCompany(withInvoicePersonLabel(onLeg.draft, persons, words), persons),
    persons,
  );
  const named = resolveInvoicePerson(advised, persons);
  const errors = [onLeg.error, named.error].flatMap((error) => error || []);
  const { draft } = named;
  const people = named.error
    ? invoicePersonSuggestions(persons, draft.invoicePersonLabel)
    : [draft.routePersonLabel, ...persons.map(registrationPersonLabel)].flatMap((label) => label || []);
  const isRateOpen = draft.invoiceType === 'usd' && draft.amountTzs === undefined && !draft.rateTzs;
  const rated = isRateOpen ? { ...draft, rateTzs: (await loadLastDollarRate(token)) || undefined } : draft;
  const isPersonAsked = named.error !== undefined || draftMissingField(draft) === 'invoicePerson';
  return {
    draft: rated,
    errors: errors.length > 0 && lines.length > 0 ? [...lines, '', ...errors] : errors,
    names: onLeg.names ?? (isPersonAsked ? [...new Set(people)] : []),
    notes: isLegKnown && isOtherCustomer(draft) ? [...lines, SAME_LEG] : lines,
  };
}

/**
 * If a document doesn't name its issuer, the company that its truck is registered under is used. The summary shows the
 * name.
 */
function withOwnCompany(draft: Draft, persons: readonly JsonRecord[]): Draft {
  const { fromScan, invoicePersonId, invoicePersonLabel, routePersonLabel } = draft;
  const isKnown = invoicePersonId || invoicePersonLabel || findPrintedIssuers(draft, persons).length === 1;
  const isOpen = fromScan && !isKnown && customerMismatchWarning(draft) === null;
  return isOpen && routePersonLabel ? { ...draft, invoicePersonLabel: routePersonLabel } : draft;
}

/** If the user only names a customer, the route stays the same. A note explains how to change it. */
function isOtherCustomer({ routeQuery = '', routeLabel = '' }: Draft): boolean {
  return !normalizeAssistantText(routeLabel).includes(normalizeAssistantText(routeQuery));
}

/** Refuses a second invoice for the same route, and a number that the company has already used. */
async function checkInvoice(at: ResolvedDraft<Draft>, { options }: Turn): Promise<ResolvedDraft<Draft>> {
  const token = options.token ?? '';
  const { invoiceNumber, invoiceNumberOriginal: asGiven } = at.draft;
  const route = await fetchAuthedObjectQuiet(apiPath`/routes/${at.draft.routeId ?? ''}`, token);
  const billed = detectRouteInvoiceDuplicate(at.draft, route);
  if (billed) return { ...at, errors: [billed] };
  const asked = { ...at.draft, invoiceNumber: asGiven ?? invoiceNumber, invoiceNumberOriginal: undefined };
  const numbered = resolveInvoiceNumberForRegistration(
    asked,
    await loadRequiredList('invoices', fetchCompleteList(token, '/invoices')),
  );
  const { draft, adjustmentNote, blockedReason } = numbered;
  if (blockedReason) return { ...at, errors: [blockedReason] };
  return { ...at, draft, notes: adjustmentNote ? [...at.notes, adjustmentNote] : at.notes };
}

async function executeInvoiceCreate(
  draft: Draft,
  { options }: Turn,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const { invoiceNumber = '', invoiceNumberOriginal: asGiven, amount = 0, amountTzs } = withShillingAmount(draft);
  const { record } = await sendOnce.book(`Invoice ${invoiceNumber}`, (form) =>
    saveInvoice({
      token: options.token ?? '',
      routeId: draft.routeId ?? '',
      form,
      mayLackShillings: true,
      draft: {
        invoice_person: draft.invoicePersonId ?? '',
        invoice_person_label: draft.invoicePersonLabel,
        invoice_number: invoiceNumber,
        invoice_date: draft.invoiceDate,
        invoice_type: draft.invoiceType,
        amount: String(amount),
        amount_tzs: amountTzs ? String(amountTzs) : '',
      },
    }),
  );
  const number = fieldText(record.invoice_number) || invoiceNumber;
  const first = asGiven ?? invoiceNumber;
  return {
    message: joinFilled(
      [
        'Invoice imeundwa kwa mafanikio.',
        first !== number && `Namba ya invoice: ${first} → ${number} (0 mbele, registration tofauti).`,
        formatInvoiceDraftSummary({ ...withShillingAmount(draft), invoiceNumber: number }),
        'Fungua Menu → Invoices kuona au kurekodi malipo.',
      ],
      '\n',
    ),
    suggestions: AFTER_SUCCESS,
  };
}

export const invoiceCreateConversation = createMoneyConversation(kind);
