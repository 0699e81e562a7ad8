import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import {
  nameMatchScore,
  pickBestInvoicePerson,
  readRegistrationPersonId,
  registrationPersonLabel,
} from '@/records/invoices/invoicePersons';
import { findOnlyMentionedName } from '../../reading/findUnexplainedWords';
import { createNameFinder } from '../nameFinder';
import type { InvoiceCreateDraft } from './invoiceDraft';

type Rows = readonly JsonRecord[];

/** Names with at least this score count as the same. */
const SAME_NAME = 40;
const MOST_HINTS = 6;

export function invoicePersonHints(persons: Rows, count = MOST_HINTS): string {
  return joinFilled(persons.slice(0, count).map(registrationPersonLabel), ', ');
}

export interface InvoiceCustomerAdvisory {
  readonly draft: InvoiceCreateDraft;
  readonly lines: readonly string[];
}

function areDifferent(scanned: string, routeCustomer: string): boolean {
  return scanned !== '' && routeCustomer !== '' && nameMatchScore(scanned, routeCustomer) < SAME_NAME;
}

const MOSTLY_DIFFERENT =
  'Mara nyingi jina kwenye invoice halifanani na mteja wa route — chagua invoice person (registration name) sahihi.';

/** A warning above the question for the issuer, if the invoice and the route name different customers. */
export function customerMismatchWarning(draft: InvoiceCreateDraft): string | null {
  const { fromScan, scannedCustomerLabel = '', routeCustomerLabel = '' } = draft;
  return fromScan && areDifferent(scannedCustomerLabel, routeCustomerLabel) ? MOSTLY_DIFFERENT : null;
}

function choicesOf(persons: Rows): readonly string[] {
  return persons.length > 0 ? [`Chaguo: ${invoicePersonHints(persons)}`] : [];
}

/**
 * The customer on a scanned invoice is often neither the route's customer nor the company that issues it. Shows both
 * names and proposes an issuer.
 */
export function applyInvoiceCustomerAdvisory(draft: InvoiceCreateDraft, persons: Rows): InvoiceCustomerAdvisory {
  const { scannedCustomerLabel: scanned = '', routeCustomerLabel: customer = '', invoicePersonLabel = '' } = draft;
  if (!draft.fromScan || !(scanned || customer)) return { draft, lines: [] };
  const known = [
    ...(scanned ? [`Mteja kwenye invoice (OCR): ${scanned}`] : []),
    ...(customer ? [`Mteja wa route/trip: ${customer}`] : []),
  ];
  if (draft.invoicePersonId || invoicePersonLabel) {
    const isOther = draft.invoicePersonId && areDifferent(scanned, customer);
    const reminder = `Umechagua invoice person "${invoicePersonLabel}". Kumbuka jina kwenye invoice (${scanned}) linaweza kutofautiana na mteja wa route (${customer}).`;
    return { draft, lines: isOther ? [...known, reminder] : known };
  }
  const [issuer, another] = findPrintedIssuers(draft, persons);
  if (issuer && !another) {
    const invoicePersonLabel = registrationPersonLabel(issuer);
    const issued = { ...draft, invoicePersonId: readRegistrationPersonId(issuer), invoicePersonLabel };
    return {
      draft: issued,
      lines: [...known, `Invoice person: ${invoicePersonLabel} (jina liko juu kwenye invoice).`],
    };
  }
  const person = pickBestInvoicePerson(persons, scanned || customer);
  if (person) {
    const label = registrationPersonLabel(person);
    const proposed = { ...draft, invoicePersonId: readRegistrationPersonId(person), invoicePersonLabel: label };
    return { draft: proposed, lines: [...known, ...proposalLines(label, scanned, customer)] };
  }
  if (!scanned) {
    const absent = `Mteja wa route ni ${customer} lakini haupo kwenye registration names.`;
    return {
      draft,
      lines: [...known, absent, 'Andika invoice person sahihi kutoka orodha.', ...choicesOf(persons)],
    };
  }
  const nearest = customer && pickBestInvoicePerson(persons, customer);
  const near = nearest ? registrationPersonLabel(nearest) : '';
  const ofRoute = near
    ? `Chaguo la karibu (mteja wa route): ${near} — sema "invoice person ${near}" ikiwa hii ndiyo sahihi.`
    : `Mteja wa route "${customer}" pia haupo kwenye registration names — chagua jina sahihi kwa mkono.`;
  return {
    draft,
    lines: [
      ...known,
      `"${scanned}" haipo kwenye orodha ya registration names (invoice person).`,
      'Andika jina sahihi kutoka mfumo — mfano "invoice person QIM".',
      ...(customer ? [ofRoute] : []),
      ...choicesOf(persons),
    ],
  };
}

const HEAD_LINES = 3;

/**
 * Registration names in the first lines of the invoice. The customer's name is ignored, because it may be there, too.
 */
export function findPrintedIssuers(
  { scannedText = '', scannedCustomerLabel = '' }: InvoiceCreateDraft,
  persons: Rows,
): Rows {
  const head = scannedText.split('\n').slice(0, HEAD_LINES).join(' ').replace(scannedCustomerLabel, ' ').toLowerCase();
  return persons.filter((person) => {
    const label = registrationPersonLabel(person).trim().toLowerCase();
    return label !== '' && head.includes(label);
  });
}

function proposalLines(label: string, scanned: string, customer: string): readonly string[] {
  if (!scanned) {
    return [
      `Sikupata jina la mteja kwenye invoice. Mteja wa route: ${customer}.`,
      `Nimepanga invoice person "${label}" — thibitisha au andika "badilisha customer …" ikiwa ni tofauti.`,
    ];
  }
  if (!areDifferent(scanned, customer)) return [`Invoice person: ${label} (kutoka orodha ya registration).`];
  return [
    `Jina kwenye invoice halifanani na mteja wa route — nimechagua invoice person "${label}" kutoka registration names.`,
    'Thibitisha, au andika "badilisha customer …" ikiwa ni jina lingine.',
  ];
}

const finder = createNameFinder({
  kind: 'invoice person',
  nameOf: registrationPersonLabel,
  factsOf: () => [],
  scoreOf: (person, typed) => nameMatchScore(registrationPersonLabel(person), typed),
  pick: pickBestInvoicePerson,
});

/** Names for the answer buttons: similar ones if something was typed, otherwise all. */
export function invoicePersonSuggestions(persons: Rows, typed?: string): readonly string[] {
  return finder.names(persons, typed);
}

/** Finds the issuer even without a label before the name: "… USD 2,800 QIM TRANSPORT". */
export function withInvoicePersonLabel(draft: InvoiceCreateDraft, persons: Rows, words: string): InvoiceCreateDraft {
  const named = draft.invoicePersonLabel
    ? undefined
    : findOnlyMentionedName(words, persons.map(registrationPersonLabel));
  return named ? { ...draft, invoicePersonLabel: named } : draft;
}

/** Finds the registration name that was typed. The error says if none or several are similar. */
export function resolveInvoicePerson(
  draft: InvoiceCreateDraft,
  persons: Rows,
): { readonly draft: InvoiceCreateDraft; readonly error?: string } {
  const { invoicePersonLabel: label, invoicePersonId, fromScan, scannedCustomerLabel: scanned } = draft;
  if (!label || invoicePersonId) return { draft };
  const found = finder.find(persons, label);
  if (found) {
    const named = { invoicePersonId: readRegistrationPersonId(found.row), invoicePersonLabel: found.label };
    return { draft: { ...draft, ...named } };
  }
  const which = finder.whichOne(persons, label);
  if (which) return { draft, error: which };
  const error = [
    `Sikupata invoice person "${label}"${fromScan ? ' kwenye registration names' : ''}.`,
    scanned && `Kwenye invoice ilisoma: ${scanned}.`,
    persons.length > 0 ? `Chaguo: ${invoicePersonHints(persons)}` : 'Orodha ya invoice person haijapatikana.',
    fromScan && 'Andika "invoice person …" au "badilisha customer …" kwa jina sahihi.',
  ];
  return { draft, error: joinFilled(error, ' ') };
}
