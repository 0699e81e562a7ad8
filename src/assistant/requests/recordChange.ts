/*
 * Turns an order to change a stored detail into opening the record concerned, with a notice that
 * nothing was changed. A message without a token, with a draft open or with a question in it is
 * turned away first. Then an invoice number is looked for, then a single truck plate with wording
 * about its driver, and only without a plate a named party. Null at any step means that no single
 * record was made out, and nothing is opened.
 */
import { hasQuestionWord } from '../language/questionTests';
import { withWholePlates } from '../lists/wholePlates';
import { hasMoney } from '../money/orderTests';
import { platesIn } from '../reading/readReplyPlate';
import { namesCostOfTruck } from '../reading/standingCosts';
import { verbForms } from '../reading/verbStems';
import { isAnythingOpen } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { confirmOrRun } from './answerRequest';
import type { AssistantAction } from './assistantAction';
import { EMAIL, PHONE, parseCrudCreateRequest } from './newParty';
import { readMessage } from './readMessage';

/**
 * The outer group matters because GIVES_DRIVER appends more pattern to it: without it, a Swahili
 * change verb alone would match there, with no driver mentioned.
 */
const CHANGES = `(?:${verbForms('badil-, badilish-, badilik-, rekebish-, sahihish-, sasish-')}|\\b(?:change|update|edit|correct)\\b)`;
const ORDERS_CHANGE = new RegExp(CHANGES, 'iu');
const IS_NEW = /\b(?:mpya|new)\b/i;
/** How somebody is reached, and what he is called by. */
const DETAIL =
  /\b(?:simu|phone|mobile|namba|nambari|number|e-?mail|barua pepe|address|anwani|tin|vrn|contact|jina|name)\b/i;
const PUTS = new RegExp(`${verbForms('wek-, andik-, ingiz-')}|\\b(?:put|set|save)\\b`, 'iu');
/** "Mpangie Fatuma", "weka dereva mwingine", "mpe Fatuma aendeshe", but not "mpe dereva posho" */
const GIVES_DRIVER = new RegExp(
  `${CHANGES}.*\\b(?:dereva|driver)\\b|${verbForms('pang-, kabidh-')}|\\bassign\\b|${verbForms('wek-')}\\s+(?:dereva|driver)\\b|` +
    '\\b(?:dereva|driver)\\s+(?:wa|of)\\s+t?\\s?\\d{3}\\s?[a-z]{3}\\s*,?\\s*(?:weka|awe|put|set)\\b|' +
    '\\b(?:mpe|apewe|give|let)\\b.*\\b(?:a?endesh[ae]|drive)\\b',
  'iu',
);
const OF_OTHERS = /\b(?:position|location|invoice|ankara|statement|safari|trip|pdf|excel|whatsapp)\b/i;

const INVOICE = /\b[a-z]{1,6}-\d{2,}\b/i;
/** What an invoice says, but not that it is paid. */
const OF_INVOICE =
  /^(?!.*(?:lip|\bpa(?:id|y)))(?=.*\b(?:bei|price|kiasi|amount|tarehe|date|mteja|customer|currency|sarafu)\b)/is;

/**
 * Drivers and employees share one module, so a name known as both gives the same place twice and
 * still counts as one.
 */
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
  const { words } = turn;
  // "New" alone orders nothing: it needs a phone number or email in the message (hasValue), or a
  // verb of putting.
  const isOrder = ORDERS_CHANGE.test(words) || (IS_NEW.test(words) && (hasValue || PUTS.test(words)));
  if (!isOrder || !DETAIL.test(words)) return null;
  const { names } = await readMessage(turn);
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
  // Two different parties give null rather than a guess. With no party at all, the empty list
  // passes and place is null anyway.
  return others.every(isSame) ? place : null;
}

/** The record that shall say something else. */
async function recordToChange(turn: Turn): Promise<Place | null> {
  const { words } = turn;
  // This runs before the checks below, which would turn away an order that names an amount or the
  // word "invoice". "Change price of inv-204" gives INV-204.
  const [invoice] = OF_INVOICE.test(words) && ORDERS_CHANGE.test(words) ? (INVOICE.exec(words) ?? []) : [];
  if (invoice) return { moduleId: 'invoices', searchQuery: invoice.toUpperCase() };
  // A phone number is no amount.
  const rest = words.replace(PHONE, ' ').replace(EMAIL, ' ');
  // Only the money test reads the text without phone and email; the other two need the full
  // message.
  if (hasMoney(rest) || OF_OTHERS.test(words) || parseCrudCreateRequest(words)) return null;
  const [plate, another] = platesIn(await withWholePlates(words, turn.options.token));
  if (!plate) return partyToChange(turn, rest !== words);
  // Once a plate is found, names are no longer tried: a second plate, or no wording about a
  // driver, ends in null.
  return !another && GIVES_DRIVER.test(words) && !namesCostOfTruck(words)
    ? { moduleId: 'trucks', searchQuery: plate }
    : null;
}

export const NOT_CHANGED = 'Sijabadilisha kitu: hilo unalibadilisha mwenyewe kwenye rekodi yake.';

/** "Karanga Oils wamebadilisha simu, weka hii mpya …", "mpangie T 125 DEF dereva …": the record is opened for it. */
export async function openToChange(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  if (!options.token || isAnythingOpen(session) || hasQuestionWord(words) || words.includes('?')) return null;
  const record = await recordToChange(turn);
  if (!record) return null;
  const opened = await confirmOrRun({ kind: 'navigate_module', ...record, hint: 'edit_row' }, turn);
  return { ...opened, message: `${NOT_CHANGED} ${opened.message}` };
}
