/*
 * Previews and then saves a new customer or supplier. Both stages pass the same sign-in and role
 * check, and only `run` sends anything. `confirmAndPost` tracks the submission by an id made from
 * kind and name, and `saveOnce` gets callbacks that reload the company list and look for the name
 * in it. The outcome decides the reply and whether the action stays open for a correction or
 * another yes.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { saveOnce } from '@/core/http/saveOnce';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { loadApiRows } from '../answers/reading/companyLists';
import { confirmAndPost, hasUnconfirmedSubmission } from '../money/confirmAndPost';
import type { AssistantAction } from '../requests/assistantAction';
import type { ActionHandler, ActionOptions, AssistantActionResult } from './actionResult';
import { roleAllowsAction } from './roleGate';
import { withSuggestions } from './withSuggestions';

type NewParty = AssistantAction<'crud_create'>;

/**
 * The names under which a row from the list may hold its id.
 */
const ID = fieldList('id', 'customer_id', 'supplier_id', 'uuid');
const SIGN_IN = 'Tafadhali ingia tena.';
const CORRECT_IT =
  'Bado nina ulichoandika. Kirekebishe, mfano "jina …" au "simu …". Sema "ndio" kujaribu tena, au "ghairi" kuacha.';

/** What to send for a new customer or supplier, and to which address. */
function formOf({ entity, name, phone = '', location = '', email = '', contact = '', tin }: NewParty) {
  // Shared by both kinds of party. Missing details have become empty strings by now, so trimming
  // them can't throw.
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
  // The contact's phone is sent empty for suppliers. A blank email is left out here, whereas a
  // customer's is sent even when empty. A supplier's TIN isn't part of the content.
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

/** The same name counts as the same submission until the server has saved or refused it. */
function submissionOf({ entity, name }: NewParty): string {
  // Only kind and name count: supplier "Big  Store" gives "assistant supplier big store", whatever
  // its phone or place. Changing the name therefore starts a different submission.
  return `assistant ${entity} ${comparable(name)}`;
}

/**
 * Lower-cases the name and turns each run of whitespace into one space. The submission id, the
 * search after sending and the preview's warning all depend on this one rule.
 */
function comparable(name: unknown): string {
  return fieldText(name).toLowerCase().replace(/\s+/g, ' ');
}

/** True if the record was sent, but we don't know whether the server has saved it. */
export function hasUnconfirmedPartySave(action: AssistantAction): boolean {
  // The kind is tested first because other actions have no party name to build an id from.
  return action.kind === 'crud_create' && hasUnconfirmedSubmission(submissionOf(action));
}

/**
 * Saves a customer or supplier. If the server's answer is lost, looks for the name in the list, so that nothing is
 * saved twice.
 */
async function executeCrudCreate(token: string, action: NewParty): Promise<AssistantActionResult> {
  const { path, nameField, label, content } = formOf(action);
  const name = action.name.trim();
  // Shared by the two callbacks below: `reload` swaps in a new list, and `findSimilar` reads
  // whichever list is current when it runs.
  let rows: readonly JsonRecord[] = [];
  const reload = async () => {
    rows = await loadApiRows(path, token);
  };
  const posted = await confirmAndPost({ token, id: submissionOf(action) }, async ({ book }) => {
    // Loads the list before booking, so that `findSimilar` has rows to compare. A failed load
    // rejects here, before `book` is called.
    await reload();
    return book(`${label} ${name}`, async (form) => {
      const stored = await saveOnce(
        token,
        { path, content, form, title: `${label} ${name}` },
        {
          findSimilar: (sent) => rows.filter((row) => comparable(row[nameField]) === comparable(sent[nameField])),
          readId: (row) => firstFilledText(row, ID),
          reload,
        },
      );
      // Either the row that was already in the list or the server's answer serves as the record;
      // anything that isn't a record is replaced by an empty object.
      const record = stored.status === 'found' ? stored.row : stored.answer;
      return { record: isJsonRecord(record) ? record : {} };
    });
  });
  // With `waitsOn`, the unclear and failed cases stay open for the user's next message. The other
  // cases end with a message alone.
  switch (posted.status) {
    case 'done':
      return { message: `${label} "${name}" ameongezwa kwa mafanikio.` };
    case 'unknown':
      return {
        message:
          `Hatuna uhakika kama ${label.toLowerCase()} "${name}" amehifadhiwa. Sema "ndio" ` +
          'tena ukiwa na mtandao — hataongezwa mara mbili.',
        waitsOn: true,
      };
    case 'failed':
      // Shows the server's reason first, then how to correct a detail, retry or give up.
      return {
        message: `${parseApiError(posted.error, 'Imeshindikana kuhifadhi rekodi.')}\n\n${CORRECT_IT}`,
        suggestions: ['ndio', 'ghairi'],
        waitsOn: true,
      };
    default:
      return { message: posted.message };
  }
}

/** If the list can't be loaded, the name counts as new. The server checks it anyway. */
async function isInBooks(action: NewParty, { token }: ActionOptions): Promise<boolean> {
  const { path, nameField } = formOf(action);
  const rows = await loadApiRows(path, token ?? '').catch(() => []);
  // An unconfirmed save suppresses the match, since the row found may come from that save.
  // Otherwise one row with an equal normalised name is enough.
  return !hasUnconfirmedPartySave(action) && rows.some((row) => comparable(row[nameField]) === comparable(action.name));
}

/** Adds a customer or supplier after one sentence and a yes. */
export const newPartyHandler: ActionHandler<'crud_create'> = {
  // Returns `ok: false` only for a refusal. A known name is marked in the text but doesn't block
  // the save.
  async preview(action, options) {
    const refused = refusalOf(action, options);
    if (refused) return { ok: false, message: refused };
    const { entity, name, phone, location, email, contact, tin } = action;
    // Only customers can be saved with a TIN.
    const unused = [action.unused, entity === 'supplier' && tin && `TIN ${tin}`].filter(Boolean).join('", "');
    const what = entity === 'customer' ? 'mteja (customer)' : 'supplier';
    const isKnown = await isInBooks(action, options);
    // Blank details produce falsy entries that are filtered out before joining. Leftover text
    // "abc" and a supplier's TIN 55 appear as "abc", "TIN 55", because the line supplies the outer
    // quotes.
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
    const refused = refusalOf(action, options);
    // The check is repeated since sign-in and role may have changed after the preview. The token
    // test also narrows its type for the call below.
    if (refused || !options.token) return withSuggestions(refused ?? SIGN_IN, options);
    const { message, ...rest } = await executeCrudCreate(options.token, action);
    // The order of the spreads matters: a failed save brings its own suggestions, and these must
    // override the general ones.
    return { ...withSuggestions(message, options), ...rest };
  },
};

/**
 * Gives the reason for refusing, or null if the user may go on. The fallback text is used when the
 * role check gives no reason.
 */
function refusalOf(action: NewParty, { token, userContext }: ActionOptions): string | null {
  if (!token) return SIGN_IN;
  const { allowed, reason = 'Huna ruhusa.' } = roleAllowsAction(userContext, action);
  return allowed ? null : reason;
}
