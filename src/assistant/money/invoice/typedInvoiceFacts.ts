import { normalizeAssistantText } from '@/records/matching/assistantText';

import {
  collapseWhitespace,
  createPhraseRegex,
  createPoliteExactPhraseRegex,
  createStartPhraseRegex,
  escapeRegExp,
} from '../../language/phrases';
import { isAssistantChitchat } from '../../language/smallTalk';
import { parseInvoiceRef } from '../../reading/readInvoiceReference';
import { platesIn } from '../../reading/readReplyPlate';
import { createReplyPartsReader, removeCurrencyFromName } from '../../reading/replyParts';

const OPENINGS =
  'unda invoice, create invoice, tengeneza ankara, tengeneza invoice, fanya invoice, andika invoice, weka invoice, ' +
  'post invoice, save invoice, andaa invoice, andaa ankara, invoice mpya, inv mpya, new invoice, prepare invoice, make invoice, issue invoice, ' +
  // Written together with a photo of the invoice.
  'attach as invoice, add as invoice, save as invoice, upload as invoice, weka kama invoice, ingiza kama invoice';
/**
 * As in "naomba invoice ya Karanga Oils safari 1113 …, 2,200,000" (I'd like an invoice for Karanga Oils, trip 1113 …).
 */
const ASKS_FOR_ONE =
  /^(?:(?:naomba|nahitaji|nataka|i need) )?(?:an? )?invoice (?:ya|kwa|for) .*\b(?:safari|trip|route)\b.*(?:\d{1,3}(?:,?\d{3})+|\d(?:\.\d+)?m\b|\b(?:dola|usd|laki|milioni)\b)/;
const STARTS = createPhraseRegex(OPENINGS);
const OTHERS_FIRST = createStartPhraseRegex('open, show, fungua, nenda, go to, list, angalia, view, export, nitumie');
const BARE = createPoliteExactPhraseRegex(
  ['unda', 'create', 'tengeneza', 'fanya', 'andika'].flatMap((verb) => [`${verb} invoice`, `${verb} ankara`]).join(','),
);

export function isInvoiceCreateStart(text: string): boolean {
  const said = normalizeAssistantText(text);
  return !OTHERS_FIRST.test(said) && (STARTS.test(said) || ASKS_FOR_ONE.test(said));
}

export function isBareInvoiceCreateStart(text: string): boolean {
  return BARE.test(collapseWhitespace(text));
}

const UUID = /\b[\da-f]{8}-[\da-f]{4}-[1-5][\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}\b/i;
const ROUTE_ID = /\broute[ _]id\s*[:-]?\s*([\da-f-]{36})\b/i;
const ROUTE_NUMBER =
  /\b(?:route|safari|njia)\s*(?:(?:ya|no|number|namba)\b\.?|#)?\s*[:-]?\s*((?=[\w/-]*\d)[a-z0-9][\w/-]{0,30})\b/i;
const PERSON = 'invoice person, invoice customer, mteja wa invoice';
const EDIT = new RegExp(
  String.raw`\b(?:badilisha|badili|edit|rekebisha)\s+(?:${PERSON.replaceAll(', ', '|')}|customer|mteja)\b`,
  'i',
);

const namesIn = createReplyPartsReader(
  OPENINGS,
  ['person', `${PERSON}, kwa, person, registration name, registration`],
  ['customer', 'mteja, customer, client'],
  ['other', 'lori, truck, gari, route, safari, njia, invoice, ankara, nambari, namba, number'],
);
export const INVOICE_PHRASES = namesIn.vocabulary;

/** What a text says about an invoice. Facts that it doesn't mention are empty. */
export interface TypedInvoiceFacts {
  readonly routeId: string;
  readonly plate: string;
  readonly routeNumber: string;
  readonly customer: string;
  /** The company that issues the invoice, by its registration name. */
  readonly person: string;
  readonly number: string;
  /** The name, if the reply contains nothing else. */
  readonly bare: string;
}

/** Removes the first separate number and everything after it: "ABC 12" names "ABC". */
function nameOnly(text = ''): string {
  return collapseWhitespace(text.replace(/(?:^|\s)\d[\d,.]*(?:\s.*)?$/, ''));
}

/** Plates and route numbers are removed before names are read, because they contain letters or follow a label. */
export function readTypedInvoiceFacts(words: string): TypedInvoiceFacts {
  const [plate = ''] = platesIn(words);
  const routeId = (UUID.exec(words)?.[0] ?? ROUTE_ID.exec(words)?.[1] ?? '').toLowerCase();
  const withoutPlate = plate ? words.replace(new RegExp(escapeRegExp(plate), 'i'), ' ') : words;
  const withoutId = routeId ? withoutPlate.replace(new RegExp(routeId, 'i'), ' ') : withoutPlate;
  const [routePhrase = '', routeNumber = ''] = (!routeId && ROUTE_NUMBER.exec(withoutId)) || [];
  const rest = withoutId.replace(routePhrase, ' ');
  const number = parseInvoiceRef(rest) ?? '';
  const isEdit = EDIT.test(rest);
  const { opening, bare, named } = namesIn((number ? rest.replace(number, ' ') : rest).replace(EDIT, 'invoice person'));
  return {
    routeId,
    plate: collapseWhitespace(plate).toUpperCase(),
    routeNumber,
    customer: isEdit ? '' : nameOnly(named.customer),
    person: nameOnly(named.person),
    number,
    bare: opening || isAssistantChitchat(words) ? '' : nameOnly(removeCurrencyFromName(bare)),
  };
}
