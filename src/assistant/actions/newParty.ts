/*
 * Adds a customer or supplier in two stages: `preview` describes the record and stores nothing,
 * and `run` sends it. Both first check the sign-in and the role. Sending goes through `postOnce`
 * and `storeOnce`, under an id made from the kind of party and its name, while the company list is
 * read to recognise a record that is there already. An unclear or failed outcome keeps the action
 * waiting, so that another yes can try again.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { storeOnce } from '@/core/http/storeOnce';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { readList } from '../answers/reading/companyLists';
import { mayBeBooked, postOnce } from '../money/postOnce';
import type { AssistantAction } from '../requests/assistantAction';
import type { ActionOptions, ActionRow, AssistantActionResult } from './actionResult';
import { roleAllowsAction } from './roleGate';
import { withSuggestions } from './withSuggestions';

type NewParty = AssistantAction<'crud_create'>;

/**
 * A row may carry its id under any of these names.
 */
const ID = fieldList('id', 'customer_id', 'supplier_id', 'uuid');
const SIGN_IN = 'Tafadhali ingia tena.';
const CORRECT_IT =
  'Ulichoandika kipo. Rekebisha, mfano "jina …" au "simu …", au sema "ndio" kujaribu tena, "ghairi" kuacha.';

/** What is stored, and how its list names it. */
function formOf({ entity, name, phone = '', location = '', email = '', contact = '', tin }: NewParty) {
  // These two fields have the same names for both kinds of party. The defaults in the parameter
  // list let `trim` work when a detail wasn't given.
  const reached = { phone_number: phone.trim(), location: location.trim() };
  if (entity === 'customer') {
    const content: JsonRecord = {
      customer_name: name.trim(),
      email: email.trim(),
      ...reached,
      ...(contact && { contact_person_name: contact }),
      ...(tin && { tin }),
    };
    return { path: '/customers', nameField: 'customer_name', label: 'Mteja', content };
  }
  // Unlike a customer, a supplier is sent without an email field when the email is blank, and its
  // TIN is not sent at all; the preview lists that TIN as not taken.
  const content: JsonRecord = {
    supplier_name: name.trim(),
    ...reached,
    supplier_type: 'individual',
    contact_person_name: contact,
    contact_person_phone: '',
    ...(email.trim() && { email: email.trim() }),
  };
  return { path: '/suppliers', nameField: 'supplier_name', label: 'Msambazaji', content };
}

/** The same name is the same new record, until the server has said what became of it. */
function submissionOf({ entity, name }: NewParty): string {
  // "AB  Traders" as a customer gives "assistant customer ab traders". A corrected phone keeps
  // this id, but a corrected name makes another one.
  return `assistant ${entity} ${comparable(name)}`;
}

/**
 * Ignores case and the length of gaps, so "AB  Traders" equals "ab traders". Ids and list lookups
 * both use it and must agree on what the same name is.
 */
function comparable(name: unknown): string {
  return fieldText(name).toLowerCase().replace(/\s+/g, ' ');
}

/** It has gone out, and nobody knows whether the server has it. */
export function mayBeStored(action: AssistantAction): boolean {
  return action.kind === 'crud_create' && mayBeBooked(submissionOf(action));
}

/** Stores it once: after a lost answer, the list tells whether it is there. */
async function executeCrudCreate(token: string, action: NewParty): Promise<AssistantActionResult> {
  const { path, nameField, label, content } = formOf(action);
  const name = action.name.trim();
  let rows: readonly JsonRecord[] = [];
  // Replaces the shared `rows`, which the name comparison below reads when it is called, so a
  // repeated read changes what it finds.
  const readAgain = async () => {
    rows = await readList(path, token);
  };
  const posted = await postOnce({ token, id: submissionOf(action) }, async ({ book }) => {
    // The list is read before `book` is called. If reading fails, this callback rejects and `book`
    // is not reached.
    await readAgain();
    return book(`${label} ${name}`, async (form) => {
      const stored = await storeOnce(
        token,
        { path, content, form, title: `${label} ${name}` },
        {
          alike: (sent) => rows.filter((row) => comparable(row[nameField]) === comparable(sent[nameField])),
          idOf: (row) => firstFilledText(row, ID),
          readAgain,
        },
      );
      // A record found in the list counts like a fresh answer. An answer that isn't a record
      // becomes an empty one.
      const record = stored.status === 'found' ? stored.row : stored.answer;
      return { record: isJsonRecord(record) ? record : {} };
    });
  });
  // Only the unclear and the failed outcome set `waitsOn`; success and the remaining outcomes just
  // give their message.
  switch (posted.status) {
    case 'done':
      return { message: `${label} "${name}" ameongezwa kwa mafanikio.` };
    case 'unknown':
      return {
        message:
          `Haijulikani kama ${label.toLowerCase()} "${name}" amehifadhiwa: jibu la server halikufika. Sema "ndio" ` +
          'tena ukiwa na mtandao — hataongezwa mara mbili.',
        waitsOn: true,
      };
    case 'failed':
      return {
        message: `${parseApiError(posted.error, 'Imeshindikana kuhifadhi rekodi.')}\n\n${CORRECT_IT}`,
        suggestions: ['ndio', 'ghairi'],
        waitsOn: true,
      };
    default:
      return { message: posted.message };
  }
}

/** Whoever can't be looked up is taken for new: the server knows. */
async function isInBooks(action: NewParty, { token }: ActionOptions): Promise<boolean> {
  const { path, nameField } = formOf(action);
  const rows = await readList(path, token ?? '').catch(() => []);
  // While an earlier submission of this name is still unclear, a match in the list may be that
  // very record, so no warning is given.
  return !mayBeStored(action) && rows.some((row) => comparable(row[nameField]) === comparable(action.name));
}

/** A new customer or supplier, in one sentence and a yes. */
export const newParty: ActionRow<'crud_create'> = {
  // A name that is already in the list only adds a warning; the user can still confirm.
  async preview(action, options) {
    const refused = refusalOf(action, options);
    if (refused) return { ok: false, message: refused };
    const { entity, name, phone, location, email, contact, tin } = action;
    // Only customers have a TIN in the books.
    const unused = [action.unused, entity === 'supplier' && tin && `TIN ${tin}`].filter(Boolean).join('", "');
    const what = entity === 'customer' ? 'mteja (customer)' : 'supplier';
    const isKnown = await isInBooks(action, options);
    // Details that weren't given leave empty entries, which the filter drops. The quotes around
    // `unused` complete its separator: "x" and a supplier's TIN 123 print as "x", "TIN 123".
    const lines = [
      `Nitaunda ${what} mpya kwenye mfumo — hii inabadilisha data ya kampuni:`,
      `• Jina: ${name}${isKnown ? ' — ⚠ yupo tayari kwenye mfumo kwa jina hilo' : ''}`,
      phone && `• Simu: ${phone}`,
      contact && `• Mtu wa kuwasiliana: ${contact}`,
      location && `• Mahali: ${location}`,
      email && `• Email: ${email}`,
      entity === 'customer' && tin && `• TIN: ${tin}`,
      unused && `• Sijachukua: "${unused}"`,
      'Sitafanya chochote mpaka uthibitishe.',
    ];
    return { ok: true, message: lines.filter(Boolean).join('\n') };
  },
  async run(action, options) {
    // Checked again because the sign-in or role at this point may differ from that at the preview.
    const refused = refusalOf(action, options);
    if (refused || !options.token) return withSuggestions(refused ?? SIGN_IN, options);
    const { message, ...rest } = await executeCrudCreate(options.token, action);
    // `rest` comes last so that suggestions from the outcome, such as "ndio" and "ghairi", replace
    // the general ones.
    return { ...withSuggestions(message, options), ...rest };
  },
};

/**
 * Null means allowed. The token is checked first, so a signed-out user is asked to sign in before
 * any role is considered.
 */
function refusalOf(action: NewParty, { token, userContext }: ActionOptions): string | null {
  if (!token) return SIGN_IN;
  const { allowed, reason = 'Huna ruhusa.' } = roleAllowsAction(userContext, action);
  return allowed ? null : reason;
}
