import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { partyNames } from '@/assistant/money/names/knownNames';
import { slipsOn } from '@/assistant/money/slips/on-papers/readSlips';
import { papersHeldIn, withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { closedDraftNote, closing } from '@/assistant/turn/what-waits/waitingAnswers';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { IS_CHAT } from '@/records/documents/amounts/paidAmount';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { titleLineOf, titleOf } from '@/records/documents/payment-proof/paperTitle';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';
import { costsOfReceipts } from '@/records/documents/receiptCosts';
import {
  type InvoiceHints,
  invoiceHintsHasAny,
  parseInvoiceHintsFromText,
} from '@/records/invoices/new-invoices/invoiceHints';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { registrationNameLabel } from '@/records/trucks/registrationNames';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { hasQuestionWord } from '../language/questionTests';
import { loadRegistrationNames } from '../lists/moneyLists';
import { withBegunPlates } from '../lists/wholePlates';
import { invoiceCreate } from '../money/invoice/invoiceCreate';
import { askHowMany, withPriceOfEach } from '../money/invoice/priceOfEach';
import {
  formatInvoiceScanIntro,
  formatSummedScan,
  otherPaperIn,
  trucksBilledOn,
} from '../money/invoice/scannedInvoice';
import { hasClosableDraft } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { handOverSlips } from './slipRunner';
import type { Upload, UploadResult } from './upload';

const receipts = lazyCode(async () => await import('@/assistant/imports/from-files/receiptImport'));

const NOTHING_READ = 'Sikupata maandishi kwenye picha — andika namba, kiasi, na tarehe, au jaribu picha nyingine.';
const NO_READER =
  'Kisoma maandishi ya picha hakipatikani sasa hivi. Jaribu tena baadaye, au andika mwenyewe namba, kiasi, na tarehe.';

const WHAT_ELSE =
  'Kama imelipwa, ipakie kama "Slip ya malipo". Kama ni invoice ya mteja kweli, andika: "weka invoice …" na namba, lori na kiasi.';

const EACH_TRIP =
  'Kwenye mfumo kila safari ina invoice yake, kwa hiyo sijaandaa. Andika moja moja: "weka invoice …" na namba, lori na kiasi chake.';

/** "Tengeneza invoice kwa bei ya kwenye order": a customer's order, or the note of what was delivered, tells what it is for. */
const MAKES = String.raw`\b(?:\w*tengenez\w*|\w*andaliwe|andaa|unda|create|make|prepare|raise)\b`;
const MAKES_INVOICE = new RegExp(String.raw`${MAKES}.*\b(?:invoice|ankara)\b`, 'i');
/** "Tutengenezee invoice": what else is said behind it is about the invoice. */
const MAKES_IT = new RegExp(String.raw`${MAKES}\s+(?:an?\s+|the\s+)?(?:invoice|ankara)\b`, 'i');
/** "Naomba invoice ya mzigo huu", "tuwape invoice leo" */
const WANTS_INVOICE =
  /\b(?:naomba|nahitaji|tunahitaji|nipe|(?:tu|ni|u)?wape|tumpe|need an?|give them an?)\s+(?:invoice|ankara)\b/i;

const COST_CHIP = 'Ni gharama ya lori';
const IS_COST =
  /^(?:hii )?(?:ni|it'?s|it is) (?:a )?(?:gharama(?: ya (?:lori|gari|truck))?|(?:truck )?(?:cost|expense))[.!]*$/i;

/** "Please send the invoice from HARBO LOGISTICS", "bado hatujapata invoice yake", in a customer's own letter */
const ASKS_FOR_INVOICE = new RegExp(
  [
    String.raw`\b(?:please|kindly|naomba|tunaomba|tafadhali)\s+(?:send|issue|raise|prepare|mtume|mtutumie|tuma)?\s*(?:us\s+)?(?:the|an|your)?\s*(?:invoice|ankara)\b`,
    wrapped`
      \b(?:
        hatuja(?:pata|pokea|ona)|(?:tuna|na)subiri|(?:not|n't|never) (?:yet )?(?:received|got|seen)|
        (?:waiting for|awaiting)
      )\s+(?:the |an |your |our )?(?:invoice|ankara)\b
    `,
  ].join('|'),
  'i',
);

/** "Tuwatoze Kopa Ridge kiasi hichohicho", beside the bill of somebody who did it for them */
const CHARGED_ON = new RegExp(
  wrapped`
    \b(?:
      \w*toz(?:a|e|wa|we)|recharged?|re-?bill(?:ed)?|re-?invoiced?|pass(?:ed)? (?:it |this )?on|
      (?:charge|bill|invoice) (?:(?:it|this|that|them) )?(?:(?:on )?to )?(?:the |our )?(?:customer|client)
    )\b
  `,
  'i',
);

/** What is no order of a customer, though it has the title of other offers */
const TAKES_BACK = /\b(?:credit note|statement)\b/i;
/** What a dealer offers the company, or the company itself a customer */
const NAMES_PRICE = /\b(?:pro-?forma|pro forma|quotation|quote|estimate)\b/i;

const HEAD_LINES = 3;
const RECEIVES = /\b(?:to|kwa|customer|client|mteja|consignee|mpokeaji)\b/i;

const TRIP = /\b(?:trip|safari|route)\s*(?:no\.?|namba)?\s*:?\s*(\d{3,6}(?:-\d)?)\b/i;

const moneyOf = ({ amount, withVat, invoice_type, other_currency, lacksCurrency, isAmountGuessed }: InvoiceHints) => ({
  ...{ amount, withVat, invoice_type, other_currency, lacksCurrency, isAmountGuessed },
});

/** Such a paper has a number of its own, and a day, unless somebody has only noted what to invoice. */
function withoutNumber(session: AssistantSession, isNoted: boolean, orderDay?: string): AssistantSession {
  const { invoiceCreateDraft: draft } = session;
  const own = { invoiceNumber: undefined, scannedCustomerLabel: undefined };
  const day = isNoted ? {} : { invoiceDate: businessDay(), orderDay };
  return draft ? { ...session, invoiceCreateDraft: { ...draft, ...own, ...day } } : session;
}

/** The trip that the words beside it name, or the paper itself */
function ofTrip(session: AssistantSession, text: string): AssistantSession {
  const { invoiceCreateDraft: draft } = session;
  const routeNumber = TRIP.exec(text)?.[1];
  const trip = { routeNumber, truckPlate: undefined };
  return draft && routeNumber ? { ...session, invoiceCreateDraft: { ...draft, ...trip } } : session;
}

/** Whom it is for tells which legs it may be of; without a truck or trip, nothing else does. */
function ofCustomer(session: AssistantSession, text: string, customers: ReadonlySet<string>): AssistantSession {
  const { invoiceCreateDraft: draft } = session;
  const named = namePlacesIn(text, customers).map(({ from, to }) => text.slice(from, to));
  const [orderedBy] = named.toSorted((a, b) => b.length - a.length);
  if (!draft || !orderedBy) return session;
  const isOpen = !draft.truckPlate && !draft.routeNumber;
  return { ...session, invoiceCreateDraft: { ...draft, orderedBy, ...(isOpen && { routeQuery: orderedBy }) } };
}

function withWordsBeside(session: AssistantSession, saidBeside: string): AssistantSession {
  const { invoiceCreateDraft: draft } = session;
  // "Invoice date today"
  const day = /\b(?:tarehe|dated?)\b/i.test(saidBeside) ? readReplyDate(saidBeside) : null;
  const invoiceDate = day ?? draft?.invoiceDate;
  return draft ? { ...session, invoiceCreateDraft: { ...draft, saidBeside, invoiceDate } } : session;
}

/** What a supplier bills for a truck is reviewed like any other receipt; null where it can't be read, or nobody may. */
async function asCost(text: string, name: string, turn: Turn): Promise<AssistantTurnResult | null> {
  const costs = costsOfReceipts(text, []);
  const isAllowed = moneyRefusal(turn, ['expenses'], { signIn: '', refusal: '' }) === null;
  return costs.length > 0 && isAllowed ? (await receipts.load()).importReceipts(name, costs, turn.words, turn) : null;
}

/** Reads a photographed invoice into the draft that is open, or into a new one, which at once asks on or sums up. */
export async function handOverInvoice(upload: Upload): Promise<UploadResult> {
  return readInvoice(await recognizeDocumentTextFromAsset(upload.files[0]), upload);
}

/**
 * "Tuwape invoice leo", of an order or a waybill that was refused before: what else was said is told to be still open. Or
 * "ni gharama ya lori", of a bill.
 */
export async function invoiceOfHeldPaper({ words, session, options }: Turn): Promise<AssistantTurnResult | null> {
  const [paper, another] = papersHeldIn(session)?.items ?? [];
  const [asked = ''] = WANTS_INVOICE.exec(words) ?? [];
  const isCost = IS_COST.test(words.trim());
  if (!paper || another || !(asked || isCost) || hasClosableDraft(session) || hasQuestionWord(words)) return null;
  const { label: name, uri, hints } = paper;
  const free = { ...session, heldPapers: null };
  if (isCost) return asCost(hints.rawText ?? '', name, createTurn('', free, options));
  const upload = { files: [{ name, uri, kind: 'image' }], words: asked, session: free, options } as const;
  const { message, session: next, suggestions } = await readInvoice(hints.rawText ?? '', upload);
  const rest = words.replace(asked, '').trim();
  const told =
    rest && 'Nimechukua yaliyo kwenye hati tu. Mengine uliyoandika, kama tarehe na maelezo, yaseme moja moja.';
  return { message: [told, message].filter(Boolean).join('\n\n'), session: next, suggestions };
}

async function readInvoice(seen: string, upload: Upload): Promise<UploadResult> {
  const { files, session: before, options } = upload;
  const [{ name, uri }, ...others] = files;
  const { words, open: priceOfEach } = withPriceOfEach(upload.words, seen);
  // A narrow column, or a stamp, parts "T 103" from its letters.
  const [withPlate = seen, another] = await withBegunPlates(seen, options.token);
  const rawText = another ? seen : withPlate;
  const hints = parseInvoiceHintsFromText(rawText);
  const said = `Uploaded invoice: ${name}${rawText ? '' : ' (OCR empty)'}`;
  const title = titleOf(rawText);
  const found = await otherPaperIn(rawText, hints, options.token ?? '');
  const isOfOthers = title === 'goods' || title === 'offer' || found?.startsWith('bili') === true;
  // "Bima ya mzigo, watalipa Umoja Relief": whom else would the invoice be for?
  const { customers } = await partyNames(createTurn(words, before, options));
  const companies = await loadRegistrationNames(options.token ?? '').catch((error) => {
    // Whoever may not see who bills for the company makes no invoice: his was a supplier's.
    if (error instanceof ApiRequestError && error.status === 403) throw error;
    return [];
  });
  const ownNames = new Set(companies.map((company) => normalizeAssistantText(registrationNameLabel(company))));
  const namesOne = (text: string, names: ReadonlySet<string>) => namePlacesIn(text, names).length > 0;
  const [head = ''] = rawText.trim().split('\n');
  const called = titleLineOf(rawText) ?? '';
  const isOfOther = TAKES_BACK.test(called) || (NAMES_PRICE.test(called) && !namesOne(head, ownNames));
  const isOrder = (title === 'goods' || title === 'offer') && !isOfOther;
  const isAskedFor = isOrder || ASKS_FOR_INVOICE.test(rawText.replace(/\s+/g, ' '));
  // "SAFINA COLD FOODS · TRANSPORT ORDER": who orders pays for it.
  const isByCustomer = isOrder && namesOne(head, customers);
  const isForCustomer =
    isByCustomer ||
    // Whom somebody writes with on a phone stands above it, and has billed nobody.
    ((isAskedFor || IS_CHAT.test(rawText)) && namesOne(found ?? '', customers)) ||
    ((isOrder || found?.startsWith('bili') === true) && namesOne(words, customers)) ||
    // "To: HARBO CARRIERS", on the order of a customer
    (namesOne(`${words}\n${isAskedFor ? rawText : ''}`, ownNames) && namesOne(rawText, customers));
  // "6800 usd", beside the note of what the company has delivered: on that of a dealer, it only receives
  const heads = rawText
    .trim()
    .split('\n', HEAD_LINES)
    .filter((line) => !RECEIVES.test(line));
  const isPriced = isOrder && namesOne(heads.join('\n'), ownNames) && readNamedAmounts(words).length > 0;
  const isMade =
    isForCustomer ||
    isPriced ||
    (isOfOthers && [MAKES_INVOICE, WANTS_INVOICE, CHARGED_ON].some((asks) => asks.test(words)));
  const other = isMade ? null : found;
  if (other) {
    const isOther = `Hii si invoice yetu kwa mteja, inaonekana ni ${other}.`;
    const session = withPapersHeld(before, slipsOn(rawText, files[0]), words);
    const isCost = other.startsWith('bili') && costsOfReceipts(rawText, []).length > 0;
    // "Invoice ya escort, petty cash Dar"
    if (isCost && words) return handOverSlips(upload);
    const suggestions = isCost ? [COST_CHIP] : undefined;
    return { message: `${isOther} Sijaandaa invoice. ${WHAT_ELSE}`, session, said, suggestions };
  }
  const trucks = trucksBilledOn(rawText);
  if (trucks.length > 1) {
    const message = `Invoice hii ni ya safari za malori ${trucks.length}: ${trucks.join(', ')}. ${EACH_TRIP}`;
    return { message, session: before, said };
  }
  const open = invoiceCreate.openIn(before);
  // Two photographed invoices never make one.
  const isOther = open?.fromScan && hints.invoice_number && hints.invoice_number !== open.invoiceNumber;
  const session = isOther ? { ...before, invoiceCreateDraft: null } : before;
  const turn = createTurn('', session, options);
  const scanned = invoiceCreate.takeSlip?.(turn, { rawText }, uri) ?? session;
  const whole = `${words}\n${rawText}`;
  const orderDay = isOrder ? hints.invoice_date : undefined;
  const filled = isMade
    ? ofCustomer(ofTrip(withoutNumber(scanned, !title && !isAskedFor, orderDay), whole), whole, customers)
    : ofTrip(scanned, words);
  // All but a figure stands on the paper: other words tell which trip it is of.
  const isBeside = !/\d/.test(words.replace(TRIP, ' '));
  const next = await invoiceCreate.answer(
    createTurn(
      isBeside ? '' : words.replace(WANTS_INVOICE, ' ').replace(MAKES_IT, ' ').trim(),
      isBeside ? withWordsBeside(filled, words) : filled,
      options,
    ),
  );

  const nothing = isOcrNativeAvailable() ? NOTHING_READ : NO_READER;
  const isSummedUp = next?.session.invoiceCreateDraft?.awaitingConfirmation === true;
  const read = isMade ? moneyOf(hints) : hints;
  const left = others.map((file) => file.name).join(', ');
  return {
    ...(next ?? { session: filled }),
    said,
    message: [
      !invoiceHintsHasAny(hints)
        ? nothing
        : isSummedUp
          ? formatSummedScan(read)
          : formatInvoiceScanIntro(read, rawText),
      priceOfEach && askHowMany(priceOfEach),
      left && `Invoice husomwa moja moja. Hizi bado: ${left}.`,
      next?.message,
    ]
      .filter(Boolean)
      .join('\n\n')
      .concat(session.invoiceCreateDraft ? '' : closedDraftNote(closing(createTurn('', before, options)))),
  };
}
