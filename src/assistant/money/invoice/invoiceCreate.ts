import type { SendOnce } from '@/assistant/money/booking/postOnce';
import { askForRealDay, DAY_WORDS } from '@/assistant/reading/amounts-days/readReplyDate';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedObjectQuiet } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatWithCents } from '@/core/money/moneyText';
import { registrationPersonLabel } from '@/records/invoices/invoicePersons';
import { loadInvoiceRows } from '@/records/invoices/new-invoices/createInvoice';
import {
  detectRouteInvoiceDuplicate,
  nextInvoiceNumber,
  resolveInvoiceNumberForRegistration,
} from '@/records/invoices/numbers/invoiceNumbers';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { anywhere } from '../../language/phrases';
import { lastRate } from '../../lists/lastRate';
import { fetchAssistantListCached, loadList } from '../../lists/listCache';
import { neededList } from '../../lists/neededList';
import { oncePerMessage } from '../../turn/oncePerMessage';
import { createTurn, type Turn } from '../../turn/turn';
import { moneyConversation } from '../moneyConversation';
import type { MoneyKind, Receipt, Resolved } from '../moneyKind';
import {
  draftMissingField,
  formatInvoiceCreateIntro,
  formatInvoiceDraftSummary,
  type InvoiceCreateDraft,
  mergeInvoiceDraftFromText,
  onWaitingTrip,
  promptForMissing,
  readInvoiceDraft,
  startInvoiceCreateDraft,
  withoutNoTrip,
  withoutRate,
  withShillings,
} from './invoiceDraft';
import { newInvoiceOrder } from './invoiceOrder';
import {
  applyInvoiceCustomerAdvisory,
  invoicePersonNames,
  issuersOn,
  resolveInvoicePerson,
  warningOfOtherName,
  withPersonNamed,
} from './invoicePerson';
import { resolveInvoiceRoute, withCustomerNamed } from './invoiceRoute';
import { INVOICE_PHRASES, isBareInvoiceCreateStart, isInvoiceCreateStart } from './invoiceWords';
import { askHowMany, withPriceOfEach } from './priceOfEach';
import { INVOICE_TEXTS, withScan } from './scannedInvoice';
import { writeInvoice } from './writeInvoice';

type Draft = InvoiceCreateDraft;

const CONFIRM = 'Thibitisha? Jibu ndio / yes kuunda invoice, au ghairi / cancel kusitisha.';
const CHANGE_PERSON = 'Badilisha invoice person: "badilisha customer QIM" au "invoice person VELMORA".';
const NO_SHILLINGS = 'Bila kiasi cha TZS salio la TZS litakuwa 0. Kukiongeza andika, mfano, "TZS 12000000".';
const byRate = (rate: number) =>
  `Shilingi ni kwa rate ${formatWithCents(rate)}, ya mwisho kwenye mfumo. Kubadilisha andika, mfano, "TZS 12000000".`;
const numberNote = ({ invoiceNumber }: Draft) =>
  `Hati haina namba: ${invoiceNumber} ndiyo inayofuata kwenye mfumo. Kubadilisha andika "namba …".`;
const SAME_LEG = 'Route haijabadilika. Kuchagua nyingine andika lori au route number.';
const AFTER_SUCCESS = ['Fungua invoice hazijalipwa', 'Kuna invoice ngapi hazijalipwa?'];
const MANY = anywhere('zote, hizi, hizo, those, these, all, zisizokuwa, hazijapost');
const ANY_VERB = anywhere('weka invoice, post invoice, save invoice');

/** The amount of an invoice is always without it. */
const WITHOUT_VAT =
  /\b(?:bila(?: ya)?|ha(?:ina|kuna)|without|no|excluding|excl\.?|ex|plus|kabla ya|before) vat\b|\bvat (?:exclusive|excluded)\b/gi;

/** "Kiasi 2,700,000, bila VAT" */
const CLAUSE_WITHOUT_VAT = new RegExp(String.raw`(?<=\S)[,;.]\s+(?:${WITHOUT_VAT.source})(?=\W*$|[,;.])`, 'gi');

/** "Don't make me a new invoice", "usiunde invoice mpya" */
const FORBIDS = /\b(?:don['’]?t|do not|no need (?:to|for)|usi\p{L}{3,})\s[^,.;]*\b(?:invoice|ankara|inv)\b/iu;

/** "Weka invoice za November kwenye excel" lists those that there are. */
const INTO_FILE =
  /(?<!\p{L}li[yz]o(?:po|mo)?\s)\b(?:kwenye|katika|in|into)\s+(?:an?\s+|one\s+)?(?:excel|xlsx|csv|spreadsheet|pdf)\b/iu;

/** While invoices of a customer are checked, "weka invoice …" is about these. */
function startsInvoice({ text, words, session }: Turn): boolean {
  const isChecking = session.customerInvoiceStatementDraft !== null || session.invoiceBatchCheckDraft !== null;
  const isStart = isInvoiceCreateStart(text) || isInvoiceCreateStart(words);
  return (
    isStart &&
    !FORBIDS.test(words) &&
    !MANY.test(words) &&
    !INTO_FILE.test(words) &&
    !(isChecking && ANY_VERB.test(words))
  );
}

const kind: MoneyKind<Draft> = {
  slot: 'invoiceCreateDraft',
  action: 'invoice_create',
  modules: ['invoices'],
  texts: INVOICE_TEXTS,
  changeWords: [
    ...['kiasi', 'amount', 'tarehe', 'date', 'namba', 'number', 'invoice', 'lori', 'truck', 'gari', 'route', 'safari'],
    ...['mteja', 'customer', 'person', 'registration', 'tzs', 'usd'],
  ],
  loneWords: [...DAY_WORDS, 'haina trip', 'haina safari', 'bila trip', 'bila safari', 'bila truck', 'bila lori'],
  frames: [newInvoiceOrder],
  vocabulary: `${INVOICE_PHRASES}, jina, name, safari nzima, whole trip`,
  besides: (words, draft) => withoutRate(withoutNoTrip(words.replace(WITHOUT_VAT, ' ')), draft),
  read: readInvoiceDraft,
  starts: startsInvoice,
  isBareStart: ({ words }) => isBareInvoiceCreateStart(words),
  start: ({ text, words, session }) => onWaitingTrip(startInvoiceCreateDraft(text, words), session),
  merge: (draft, { text, words }) => mergeInvoiceDraftFromText(draft, text, words),
  takeSlip: (draft, { rawText = '' }) => withScan(draft, rawText),
  own: asAsked,
  resolve: resolveInvoiceDraftEntities,
  missing: (draft) => draftMissingField(withShillings(draft)),
  prompt(field, { draft, notes, names: [next] }, isFirst) {
    if (field === 'date') return askForRealDay(draft.invoiceDate);
    const isNext = field === 'invoiceNumber' && next;
    const question = isNext ? `Namba ya invoice? Inayofuata ni ${next}.` : promptForMissing(field, draft);
    if (field === 'route') return isFirst ? `${formatInvoiceCreateIntro()}\n\n${question}` : question;
    const warning = field === 'invoicePerson' ? warningOfOtherName(draft) : null;
    return [notes.join('\n'), joinFilled([warning, question], '\n')].filter(Boolean).join('\n\n');
  },
  lastCheck: checkInvoice,
  summary({ draft, notes }) {
    const text = formatInvoiceDraftSummary(withShillings(draft));
    return joinFilled(
      [
        ...notes.filter((note) => !text.includes(note.replace('route/trip', 'route'))),
        text,
        draft.isNextNumber && numberNote(draft),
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

const isNumberAsked = (draft: Draft) => draft.invoicePersonId && draftMissingField(draft) === 'invoiceNumber';

async function nextNumber(draft: Draft, { options }: Turn): Promise<string | null> {
  return nextInvoiceNumber(draft, await loadInvoiceRows(options.token ?? '').catch(() => []));
}

/** "Ndio" below the question for the trip, the number, or dollars, means what it names. */
async function asAsked(draft: Draft, turn: Turn) {
  if (readAnswer(turn.words) !== 'yes') return null;
  const [leg, another] = draft.offeredRoutes ?? [];
  if (draft.orderedBy && !draft.routeId && leg && !another) {
    return { draft: mergeInvoiceDraftFromText(draft, leg.label) };
  }
  if (draft.bareAmount && draftMissingField(draft) === 'amount') {
    return { draft: mergeInvoiceDraftFromText(draft, `USD ${draft.bareAmount}`) };
  }
  const invoiceNumber = isNumberAsked(draft) ? await nextNumber(draft, turn) : null;
  return invoiceNumber ? { draft: { ...draft, invoiceNumber } } : null;
}

const readRoutes = oncePerMessage(({ options }) => neededList('routes', loadList(options.token ?? '', '/routes')()));

async function resolveInvoiceDraftEntities(typed: Draft, turn: Turn): Promise<Resolved<Draft>> {
  const token = turn.options.token ?? '';
  const words = [typed.saidBeside, turn.words].filter(Boolean).join('\n');
  const isLegKnown = typed.routeId && typed.routeLabel;
  const [routes, persons] = await Promise.all([
    isLegKnown ? [] : readRoutes(turn),
    neededList(
      'registration names',
      fetchAssistantListCached(token, 'registration-names', loadList(token, '/registration-names')),
    ),
  ]);
  const onLeg = isLegKnown
    ? { draft: typed }
    : resolveInvoiceRoute(withCustomerNamed(typed, routes, words), routes, words);
  const { draft: advised, lines } = applyInvoiceCustomerAdvisory(
    withOwnCompany(withPersonNamed(onLeg.draft, persons, words), persons),
    persons,
  );
  const named = resolveInvoicePerson(advised, persons);
  const errors = [onLeg.error, named.error].flatMap((error) => error || []);
  const { draft } = named;
  const people = named.error
    ? invoicePersonNames(persons, draft.invoicePersonLabel)
    : [draft.routePersonLabel, ...persons.map(registrationPersonLabel)].flatMap((label) => label || []);
  const isRateOpen = draft.scannedText && draft.invoiceType === 'usd' && !draft.amountTzs && !draft.rateTzs;
  const rated = isRateOpen ? { ...draft, rateTzs: (await lastRate(token)) || undefined } : draft;
  const numbered = await withNextNumber(rated, turn);
  const next = errors.length === 0 && isNumberAsked(numbered) ? await nextNumber(numbered, turn) : null;
  const isPersonAsked = named.error !== undefined || draftMissingField(draft) === 'invoicePerson';
  return {
    draft: numbered,
    errors: errors.length > 0 && lines.length > 0 ? [...lines, '', ...errors] : errors,
    names: onLeg.names ?? (isPersonAsked ? [...new Set(people)] : next ? [next] : []),
    notes: isLegKnown && isOtherCustomer(draft) ? [...lines, SAME_LEG] : lines,
  };
}

/** An order or a draft has no number of ours: its summary says which one comes next. */
async function withNextNumber(draft: Draft, turn: Turn): Promise<Draft> {
  if (!draft.fromScan || !isNumberAsked(draft)) return draft;
  const invoiceNumber = await nextNumber(draft, turn);
  return invoiceNumber ? { ...draft, invoiceNumber, isNextNumber: true } : draft;
}

/** Where a paper doesn't say who issues it, it is the company whose name its truck carries; the summary says so. */
function withOwnCompany(draft: Draft, persons: readonly JsonRecord[]): Draft {
  const { fromScan, invoicePersonId, invoicePersonLabel, routePersonLabel } = draft;
  const isKnown = invoicePersonId || invoicePersonLabel || issuersOn(draft, persons).length === 1;
  const isOpen = fromScan && !isKnown && warningOfOtherName(draft) === null;
  return isOpen && routePersonLabel ? { ...draft, invoicePersonLabel: routePersonLabel } : draft;
}

/** A customer's name alone doesn't choose another leg: the user reads what does. */
function isOtherCustomer({ routeQuery = '', routeLabel = '' }: Draft): boolean {
  return !normalizeAssistantText(routeLabel).includes(normalizeAssistantText(routeQuery));
}

/** No leg gets two invoices, and no company two with one number. */
async function checkInvoice(at: Resolved<Draft>, { options }: Turn): Promise<Resolved<Draft>> {
  const token = options.token ?? '';
  const { invoiceNumber, invoiceNumberOriginal: asGiven } = at.draft;
  const route = await fetchAuthedObjectQuiet(apiPath`/routes/${at.draft.routeId ?? ''}`, token);
  const billed = detectRouteInvoiceDuplicate(at.draft, route);
  if (billed) return { ...at, errors: [billed] };
  const asked = { ...at.draft, invoiceNumber: asGiven ?? invoiceNumber, invoiceNumberOriginal: undefined };
  const numbered = resolveInvoiceNumberForRegistration(asked, await neededList('invoices', loadInvoiceRows(token)));
  const { draft, adjustmentNote, blockedReason } = numbered;
  if (blockedReason) return { ...at, errors: [blockedReason] };
  return { ...at, draft, notes: adjustmentNote ? [...at.notes, adjustmentNote] : at.notes };
}

async function executeInvoiceCreate(draft: Draft, { options }: Turn, sendOnce: SendOnce): Promise<Receipt<Draft>> {
  const { invoiceNumber = '', invoiceNumberOriginal: asGiven, amount = 0, amountTzs } = withShillings(draft);
  const { record } = await sendOnce.book(`Invoice ${invoiceNumber}`, (form) =>
    writeInvoice({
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
        formatInvoiceDraftSummary({ ...withShillings(draft), invoiceNumber: number }),
        'Fungua Menu → Invoices kuona au kurekodi malipo.',
      ],
      '\n',
    ),
    suggestions: AFTER_SUCCESS,
  };
}

const conversation = moneyConversation(kind);

export const invoiceCreate: typeof conversation = {
  ...conversation,
  /** "Bei ni 95,000 kwa tani", below the note of 28 tonnes, is said of the whole amount. */
  async answer(turn) {
    const { scannedText = '' } = conversation.openIn(turn.session) ?? {};
    const { words, open, isOnPaper } = withPriceOfEach(turn.words, scannedText);
    const said = (open && !isOnPaper ? turn.words : words).replace(CLAUSE_WITHOUT_VAT, '');
    const result = await conversation.answer(said === turn.words ? turn : createTurn(said, turn.session, turn.options));
    return result && isOnPaper ? { ...result, message: `${askHowMany(open)}\n\n${result.message}` } : result;
  },
};
