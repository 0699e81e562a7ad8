import { supplierTypeIn } from '@/assistant/answers/records/accounts-debts/balances';
import { mayBeBooked, postOnce } from '@/assistant/money/booking/postOnce';
import { parseApiError } from '@/core/http/errorSentences';
import { storeOnce } from '@/core/http/storeOnce';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { isNearWord, textWords } from '@/records/matching/mentions';
import { readList } from '../answers/reading/companyLists';
import type { AssistantAction } from '../requests/assistantAction';
import type { ActionOptions, ActionRow, AssistantActionResult } from './actionResult';
import { roleAllowsAction } from './roleGate';

type NewParty = AssistantAction<'crud_create'>;

const ID = fieldList('id', 'customer_id', 'supplier_id', 'uuid');
const SIGN_IN = 'Tafadhali ingia tena.';
const CORRECT_IT =
  'Ulichoandika kipo. Rekebisha, mfano "jina …" au "simu …", au sema "ndio" kujaribu tena, "ghairi" kuacha.';

/** What is stored, and how its list names it. */
function formOf({ entity, name, phone = '', location = '', email = '', contact = '', tin }: NewParty, type = '') {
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
  const content: JsonRecord = {
    supplier_name: name.trim(),
    ...reached,
    supplier_type: type || 'individual',
    contact_person_name: contact,
    contact_person_phone: '',
    ...(email.trim() && { email: email.trim() }),
  };
  return { path: '/suppliers', nameField: 'supplier_name', label: 'Msambazaji', content };
}

/** The same name is the same new record, until the server has said what became of it. */
function submissionOf({ entity, name }: NewParty): string {
  return `assistant ${entity} ${comparable(name)}`;
}

function comparable(name: unknown): string {
  return fieldText(name).toLowerCase().replace(/\s+/g, ' ');
}

/** It has gone out, and nobody knows whether the server has it. */
export function mayBeStored(action: AssistantAction): boolean {
  return action.kind === 'crud_create' && mayBeBooked(submissionOf(action));
}

/** Stores it once: after a lost answer, the list tells whether it is there. */
async function executeCrudCreate(token: string, action: NewParty): Promise<AssistantActionResult> {
  const { path, nameField, label } = formOf(action);
  const name = action.name.trim();
  let rows: readonly JsonRecord[] = [];
  const readAgain = async () => {
    rows = await readList(path, token);
  };
  const posted = await postOnce({ token, id: submissionOf(action) }, async ({ book }) => {
    await readAgain();
    const { content } = formOf(action, supplierTypeIn(rows, action.sells ?? ''));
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
      const record = stored.status === 'found' ? stored.row : stored.answer;
      return { record: isJsonRecord(record) ? record : {} };
    });
  });
  switch (posted.status) {
    case 'done':
      return {
        message: `${label} "${name}" ameongezwa kwa mafanikio.`,
        told: { names: [{ kind: action.entity, name, id: '' }], plates: [], numbers: [] },
      };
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
function isIn(rows: readonly JsonRecord[], action: NewParty): boolean {
  const { nameField } = formOf(action);
  return !mayBeStored(action) && rows.some((row) => comparable(row[nameField]) === comparable(action.name));
}

/** "Ltd" is no part of what somebody is called by. */
const LEGAL_FORM = /^(?:ltd|limited|co|company|inc|plc|the|and|na|ya|wa)$/;
const calledBy = (name: string) => textWords(name).flatMap(({ word }) => (LEGAL_FORM.test(word) ? [] : word));

/** "Karanga Oil" and "Karanga Oils" */
const areOneInPlural = (word: string, other: string) => `${word}s` === other || word === `${other}s`;

/** "Gurudumu Tires" are hardly others than the "Gurudumu Tyres" whom the books have. */
function likeNamed(rows: readonly JsonRecord[], action: NewParty): readonly string[] {
  const { nameField } = formOf(action);
  const wanted = calledBy(action.name);
  const holds = (words: readonly string[], others: readonly string[]) =>
    words.length > 0 &&
    words.every((word) => others.some((other) => isNearWord(word, other) || areOneInPlural(word, other)));
  return rows
    .map((row) => fieldText(row[nameField]))
    .filter((name) => holds(wanted, calledBy(name)) || holds(calledBy(name), wanted));
}

/** A new customer or supplier, in one sentence and a yes. */
export const newParty: ActionRow<'crud_create'> = {
  async preview(action, options) {
    const refused = refusalOf(action, options);
    if (refused) return { ok: false, message: refused };
    const { entity, name, phone, location, email, contact, tin, sells = '' } = action;
    const rows = await readList(formOf(action).path, options.token ?? '').catch(() => []);
    const type = entity === 'supplier' ? supplierTypeIn(rows, sells) : '';
    // Only customers have a TIN in the books.
    const unused = [action.unused, entity === 'supplier' && tin && `TIN ${tin}`, !type && sells]
      .filter(Boolean)
      .join('", "');
    const what = entity === 'customer' ? 'mteja (customer)' : 'supplier';
    const isKnown = isIn(rows, action);
    const alike = isKnown ? [] : likeNamed(rows, action);
    const lines = [
      `Nitaunda ${what} mpya kwenye mfumo — hii inabadilisha data ya kampuni:`,
      `• Jina: ${name}${isKnown ? ' — ⚠ yupo tayari kwenye mfumo kwa jina hilo' : ''}`,
      alike.length > 0 && `⚠ Kwenye mfumo yupo ${alike.join(', ')}. Kama ni huyohuyo, sema "ghairi".`,
      type && `• Aina: ${type}`,
      phone && `• Simu: ${phone}`,
      contact && `• Mtu wa kuwasiliana: ${contact}`,
      location && `• Mahali: ${location}`,
      email && `• Email: ${email}`,
      entity === 'customer' && tin && `• TIN: ${tin}`,
      unused && `• Sijachukua: "${unused}"`,
      entity === 'supplier' && !type && '• Aina haijulikani: sema wanauza nini, mfano "spare parts".',
      'Sitafanya chochote mpaka uthibitishe.',
    ];
    return { ok: true, message: lines.filter(Boolean).join('\n') };
  },
  async run(action, options) {
    const refused = refusalOf(action, options);
    if (refused || !options.token) return { message: refused ?? SIGN_IN };
    return executeCrudCreate(options.token, action);
  },
};

function refusalOf(action: NewParty, { token, userContext }: ActionOptions): string | null {
  if (!token) return SIGN_IN;
  const { allowed, reason = 'Huna ruhusa.' } = roleAllowsAction(userContext, action);
  return allowed ? null : reason;
}
