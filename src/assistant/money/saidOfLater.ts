import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { hasQuestionWord } from '../language/questionTests';
import { withPlacesNamed } from '../reading/chosenPlace';
import { IS_LEFT_OUT, LEAVES_OUT } from '../reading/leavesOut';
import { readNamedAmounts } from '../reading/namedAmounts';
import { readAnswer, readOpening } from '../reading/readAnswer';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { readNote } from '../reading/readNote';
import { isYesToAnother } from '../reading/yesToAnother';
import { openDrafts, waitingIn } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { Turn } from '../turn/turn';
import { type PartyNames, partyNames } from './knownNames';
import { piecesIn } from './namedParties';
import { clausesOf } from './talk/clausesOf';

const NOT_THERE =
  'ha(?:wa)?ku(?:ja|fika)|ha(?:yu|wa)[pm]o|ha(?:wa)?husiki|(?:a|wa|i|zi)subiri|(?:should|can|must) wait';
/** Also of people: "hakuja, mtoe". */
const SAYS_WHO_NOT = new RegExp(
  `(?<!\\p{L})(?:${LEAVES_OUT}\\s|(?:${IS_LEFT_OUT}|(?:u?(?:mu?|wa))(?:to|ondo|ach|ruk)e|${NOT_THERE})(?!\\p{L}))`,
  'iu',
);

const wordsOf = (text: string) => text.toLowerCase().split(/[^\p{L}]+/u);

/** "Ndio zote", where one yes books several, or others follow: each of these comes with its own summary. */
export function asPlainYes(words: string, session: AssistantSession): string {
  const { laterRequests, batchInvoicePayDraft, monthlyExpenseDraft } = session;
  const { says, rest } = readOpening(words);
  const isOfSeveral =
    laterRequests.length > 0 ||
    [batchInvoicePayDraft, monthlyExpenseDraft].some((draft) => recordsIn(draft?.payments).length > 1);
  const isForAll =
    readAnswer(words) === 'yes' ||
    (says === 'yes' && /^(?:zote|yote|all|both|(?:zote )?mbili|yote mawili)\W*$/i.test(rest));
  const isExplained = waitingIn(session) !== null && isYesToAnother(words);
  return (isOfSeveral && isForAll) || isExplained ? 'ndio' : words;
}

/** What a reply says of the requests that wait behind a draft. */
export interface SaidOfLater {
  readonly requests: readonly string[];
  /** They are dropped. Else they come in their turn, and never take the place of the draft. */
  readonly isOut: boolean;
  /** "HC-0365 bado, iondoe" below its summary */
  readonly isOpenOut: boolean;
}

const DROPS = new RegExp(
  `(?<!\\p{L})(?:(?:u?(?:mu?|wa|i|zi|li|ya))?(?:to|ondo|ach|ruk|fut)[ea]|achana|leave|skip|remove|drop|exclude|${NOT_THERE})(?!\\p{L})`,
  'iu',
);
/** "Sio Nassoro, ni Ibrahim" puts one in the place of the other. */
const PUTS_IN_PLACE = /(?<!\p{L})(?:sio|siyo|not|badala ya|instead of)(?!\p{L})/iu;

/** "Ya Kasumbalesa tu" */
const ONLY = /^(?=.*(?<!\p{L})(?:tu|pekee|peke yake|only|just)(?!\p{L}))\W*(?:[\p{L}\d’'-]+\W+){0,4}[\p{L}’']+\W*$/iu;

/** Who or what an open draft is for */
const isFor = (draft: JsonRecord) =>
  [draft.invoiceNumber, draft.ownerLabel, draft.supplierLabel, draft.toSupplierLabel].map(fieldText).filter(Boolean);

/**
 * Whoever, or whichever invoice, tells one request from all others is meant by its name, that of the open draft included,
 * and so is "ya pili". Each clause of a reply may speak of another one: "ya pili bado, weka ya kwanza tu".
 */
export async function saidOfLater(later: readonly string[], turn: Turn): Promise<SaidOfLater | null> {
  const { words, session } = turn;
  if (later.length === 0 || hasQuestionWord(words) || readNote(words).note !== null) return null;
  // A yes, or a no, needs no lists.
  const names = readAnswer(words) === 'yes' ? null : await partyNames(turn).catch(() => null);
  if (!names) return null;
  const [open] = openDrafts(session).flatMap((slot) => isFor(session[slot] ?? {}));
  const nameOf = (request = '') =>
    invoiceRefsIn(request)[0] ?? piecesIn(request, names).find(({ party }) => party && !isAccount(party))?.party?.name;
  // Once the first is booked, nobody knows from where it is counted.
  const isCounted = session.lastOrder?.isNew !== true;
  const said = isCounted ? withPlacesNamed(words, [open, ...later.map(nameOf)]) : words;
  const clauses = clausesOf(said);
  const each = clauses.flatMap((clause) => saidIn(clause, later, names, session) ?? []);
  if (clauses.length < 2 || each.length < clauses.length || !each.every(({ isOut }) => isOut)) {
    return saidIn(said, later, names, session);
  }
  const isNamed = (request: string) => each.some(({ requests }) => requests.includes(request));
  return { requests: later.filter(isNamed), isOut: true, isOpenOut: each.some(({ isOpenOut }) => isOpenOut) };
}

const isAccount = ({ sorts }: { readonly sorts: readonly string[] }) => sorts.join() === 'account';

function saidIn(
  words: string,
  later: readonly string[],
  names: PartyNames,
  session: AssistantSession,
): SaidOfLater | null {
  const partiesIn = (text: string) => piecesIn(text, names).flatMap(({ party }) => party ?? []);
  const hasAmount = readNamedAmounts(words).some(({ isDoubtful }) => !isDoubtful);
  const isOut = SAYS_WHO_NOT.test(words) && !hasAmount;
  const isOnly = ONLY.test(words) && !isOut && !hasAmount;
  const invoicesIn = (text: string) => invoiceRefsIn(text).map(normalizeAssistantText);
  /** A part of a name is enough to leave somebody out, or all others. */
  const signsOf = (text: string) => [
    ...invoicesIn(text),
    ...partiesIn(text).flatMap(({ name, sorts }) => {
      if (isOut || isOnly) return wordsOf(name).filter((word) => word.length > 2);
      return isAccount({ sorts }) ? [] : name.toLowerCase();
    }),
  ];
  const said = [...(isOut || isOnly ? wordsOf(words) : []), ...signsOf(words)];
  const drafts = openDrafts(session).map((slot) => session[slot] ?? {});
  const ofOpen = drafts.flatMap((draft) =>
    Object.values(draft).flatMap((value) => {
      const text = fieldText(value);
      return [...wordsOf(text), text.toLowerCase(), normalizeAssistantText(text)];
    }),
  );
  const requests = later.filter((request) => {
    const ofOthers = [...ofOpen, ...later.filter((other) => other !== request).flatMap(signsOf)];
    return signsOf(request).some((sign) => said.includes(sign) && !ofOthers.includes(sign));
  });
  const own = drafts.flatMap(({ invoiceNumber, ownerLabel, supplierLabel }) =>
    [
      ...wordsOf([ownerLabel, supplierLabel].map(fieldText).join(' ')),
      normalizeAssistantText(fieldText(invoiceNumber)),
    ].filter((word) => word.length > 2 && !later.flatMap(signsOf).includes(word)),
  );
  const namesOpen = own.some((word) => said.includes(word));
  const isOpenOut = namesOpen && DROPS.test(words);
  const isClear = namesOpen ? isOpenOut && requests.length === 0 : requests.length > 0;
  if (PUTS_IN_PLACE.test(words) && (namesOpen || !isOut)) return null;
  if (isOut && isClear) return { requests, isOut, isOpenOut };
  if (isOnly && namesOpen !== requests.length > 0) {
    return { requests: later.filter((request) => !requests.includes(request)), isOut: true, isOpenOut: !namesOpen };
  }
  const isWaiting = waitingIn(session) !== null && readOpening(words).says !== 'yes';
  return requests.length > 0 && isWaiting ? { requests, isOut: false, isOpenOut: false } : null;
}
