import { tellsPosition } from '@/assistant/actions/positionReport';
import { literally } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { namesCostOfTruck } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { verbForms } from '@/assistant/reading/verbStems';
import { confirmOrRun } from '@/assistant/requests/answerRequest';
import type { AssistantAction } from '@/assistant/requests/assistantAction';
import { spokenOf } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { EMAIL, PHONE, parseCrudCreateRequest } from '@/assistant/requests/pages-forms/newPartyRequest';
import { newPartyIn } from '@/assistant/requests/pages-forms/partyTold';
import { readMessage } from '@/assistant/requests/readMessage';
import { mentionsOf } from '@/assistant/requests/talkBefore';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import type { Mention } from '@/records/matching/mentions';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

const CHANGES = `(?:${verbForms('badil-, badili, badilish-, badilik-, rekebish-, rekebsh-, sahihish-, sasish-')}|\\b(?:change|update|edit|correct)\\b)`;
const ORDERS_CHANGE = new RegExp(CHANGES, 'iu');
const IS_NEW = /\b(?:mpya|new)\b/i;
/** How somebody is reached, and what he is called by. */
const DETAIL =
  /\b(?:simu|phone|mobile|namba|nambari|number|e-?mail|barua pepe|address|anwani|tin|vrn|contact|jina|name)\b/i;
const PUTS = new RegExp(`${verbForms('wek-, andik-, ingiz-')}|\\b(?:put|set|save)\\b`, 'iu');
const THEIRS = /(?<!\p{L})(?:yao|yake|zao|zake|their|his|her)(?!\p{L})/iu;
const DRIVER = '\\b(?:dereva|driver)\\b';
/** Gives a truck another driver, but not "mpe dereva posho". */
const GIVES_DRIVER = new RegExp(
  [
    `${CHANGES}.*${DRIVER}`,
    `${verbForms('pang-, kabidh-')}|\\bassign\\b`,
    `${verbForms('wek-')}\\s+${DRIVER}|\\bset\\s+driver\\b`,
    '\\b(?:mpe|apewe|give|let)\\b.*\\b(?:a?endesh[ae]|drive)\\b',
    // "Kuanzia leo T … itaendeshwa na …"
    '\\b(?:(?:i|li)taendeshwa na|(?:a|wa)taendesha|will (?:be driven by|drive|be driving))\\b',
    // "Dereva wa … sasa ni …, rekebisha"
    `${DRIVER}.*(?:${CHANGES}|\\b(?:awe|sasa ni|is now|should be|weka|put|set)\\b)`,
    // "Umweke … kuwa dereva", "umsajili … kama dereva", "… should have … as its driver"
    `(?:${verbForms('wek-')}|(?<!\\p{L})u?m?sajili(?!\\p{L})|\\b(?:should have|set|put|make))\\s.*\\b(?:kuwa|awe|kama|as|the)\\s+(?:(?:its|the)\\s+)?${DRIVER}`,
  ].join('|'),
  'iu',
);
/** "Jina la dereva aliyepangiwa gari" only says who he is. */
const RELATIVE = /(?<!\p{L})(?:a|wa|i|li|zi|ya)(?:li|na)(?:ye|o|yo|lo|zo)\p{L}{3,}/giu;
/** "Mpe Bakari Urio gari T 676 DLG", "liendeshwe na …", "hand T 676 DLG to …": somebody shall do something. */
const SHALL_GET =
  /(?<!\p{L})(?:u?mpe|(?:u?m|a|li|i|u?wa|uli)\p{L}{2,12}e)(?!\p{L})|\b(?:give|hand|assign|attach|link|connect|pair)\b/iu;
const OF_DRIVER: readonly Meaning[] = ['trucks', 'drivers', 'staff', 'noDriver', 'noTruck', 'that', 'records'];
const OF_OTHERS = /\b(?:position|location|invoice|ankara|statement|safari|trip|pdf|excel|whatsapp)\b/i;

const INVOICE = /\b[a-z]{1,6}-\d{2,}\b/i;
/** What an invoice says, but not that it is paid. */
const OF_INVOICE =
  /^(?!.*(?:lip|\bpa(?:id|y)))(?=.*\b(?:bei|price|kiasi|amount|total|jumla|iwe|tarehe|date|mteja|customer|currency|sarafu)\b)/is;
/** "The total is wrong, make it …" */
const IS_WRONG =
  /\b(?:(?:is|are) wrong|should be|make it|si sahihi|sio sahihi|imekosewa|(?:ina|li)(?:takiwa|paswa) (?:kuwa|iwe))\b/i;

const MODULES: ReadonlyMap<string, string> = new Map([
  ['customer', 'customers'],
  ['supplier', 'suppliers'],
  ['owner', 'truck-owners'],
  ['employee', 'employees'],
  ['driver', 'employees'],
]);

type Place = Pick<AssistantAction<'navigate_module'>, 'moduleId' | 'searchQuery'>;

/** Whose phone number, address or name shall be another one. */
async function partyToChange(turn: Turn, hasValue: boolean): Promise<Place | null> {
  const { words, session } = turn;
  // "Email yao x@y.example weka pia": theirs of whom the talk is
  const isTheirs = hasValue && PUTS.test(words) && THEIRS.test(words);
  const isOrder = ORDERS_CHANGE.test(words) || isTheirs || (IS_NEW.test(words) && (hasValue || PUTS.test(words)));
  if (!isOrder || !DETAIL.test(words)) return null;
  const named = (await readMessage(turn)).names;
  const spoken = isTheirs ? mentionsOf(session.conversationMemory.lastAsked ?? { names: [] }) : [];
  const names = named.length > 0 ? named : spoken;
  // Who drives may own trucks, too.
  const isDriver = /\b(?:dereva|driver)\b/i.test(words);
  const places = names.flatMap(({ meant }) =>
    meant.flatMap(({ kind, name }) => {
      const moduleId = MODULES.get(kind);
      return moduleId && (!isDriver || moduleId === 'employees') ? { moduleId, searchQuery: name } : [];
    }),
  );
  const [place = null, ...others] = places;
  const isSame = ({ moduleId, searchQuery }: Place) =>
    moduleId === place?.moduleId && searchQuery === place.searchQuery;
  if (others.every(isSame)) return place;
  // "Furaha anasema namba ya Baobab Timber …": whose it is stands behind it.
  const [whose, another] = places.filter(({ searchQuery }) =>
    new RegExp(`\\b(?:ya|za|of|mteja|supplier|customer) ${literally(searchQuery)}`, 'i').test(words),
  );
  return whose && !another ? whose : null;
}

/** Who is named beside a truck, and nothing else, shall drive it. */
async function givesToDriver(turn: Turn): Promise<boolean> {
  if (!SHALL_GET.test(turn.words)) return false;
  const { names, says } = await readMessage(turn);
  const isStaff = ({ meant }: Mention) => meant.some(({ kind }) => kind === 'employee' || kind === 'driver');
  return names.length === 1 && names.every(isStaff) && [...says].every((said) => OF_DRIVER.includes(said));
}

/** The record that shall say something else. */
async function recordToChange(turn: Turn): Promise<Place | null> {
  const { words } = turn;
  const [invoice] =
    OF_INVOICE.test(words) && (ORDERS_CHANGE.test(words) || IS_WRONG.test(words)) ? (INVOICE.exec(words) ?? []) : [];
  if (invoice) return { moduleId: 'invoices', searchQuery: invoice.toUpperCase() };
  // A phone number is no amount.
  const rest = words.replace(PHONE, ' ').replace(EMAIL, ' ');
  if (hasMoney(rest) || OF_OTHERS.test(words) || newPartyIn(words) || parseCrudCreateRequest(words)) return null;
  const whole = await withWholePlates(words, turn.options.token);
  if (tellsPosition(whole)) return null;
  const [plate, another] = platesIn(whole);
  if (!plate) return partyToChange(turn, rest !== words);
  if (another || namesCostOfTruck(words)) return null;
  const isOfDriver = GIVES_DRIVER.test(words.replace(RELATIVE, '')) || (await givesToDriver(turn));
  return isOfDriver ? { moduleId: 'trucks', searchQuery: formatSystemTruckPlate(plate) } : null;
}

export const NOT_CHANGED = 'Sijabadilisha kitu: hilo unalibadilisha mwenyewe kwenye rekodi yake.';

/** "Karanga Oils wamebadilisha simu, weka hii mpya …", "mpangie T 125 DEF dereva …": the record is opened for it. */
export async function openToChange(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  if (!options.token || isAnythingOpen(session) || hasQuestionWord(words) || words.includes('?')) return null;
  const record = await recordToChange(turn);
  if (!record) return null;
  const opened = await confirmOrRun({ kind: 'navigate_module', ...record, hint: 'edit_row' }, turn);
  const { conversationMemory } = opened.session;
  const lastAsked = spokenOf(await readMessage(turn)) ?? conversationMemory.lastAsked;
  const known = { ...opened.session, conversationMemory: { ...conversationMemory, lastAsked } };
  return { ...opened, session: known, message: `${NOT_CHANGED} ${opened.message}` };
}
