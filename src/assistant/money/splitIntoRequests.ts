import { beginsWithCommand } from '../language/commandWords';
import { isQuestionMessage } from '../language/questionChecks';
import { completeShortPlates } from '../lists/completePlates';
import { applyCorrections } from '../reading/applyCorrections';
import { canBePurpose, readPurposeText } from '../reading/canBePurpose';
import { mentionsBalanceOrDebt } from '../reading/findUnusedClauses';
import { mentionsFixedCost } from '../reading/fixedCosts';
import { maskNames } from '../reading/maskNames';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { hasMoneyVerb, mentionsIncomingPayment } from '../reading/moneyVerbs';
import { moveBreakdownToNote } from '../reading/moveBreakdownToNote';
import { readNote } from '../reading/readNote';
import { findPlateRanges } from '../reading/readReplyPlate';
import { removeLeadingAmount, standardizeMoneyWords } from '../reading/standardizeMoneyWords';
import { splitCompoundRequest } from '../requests/compoundCommand';
import type { Turn } from '../turn/turn';
import { isBankMessage } from './bankMessage';
import { mentionsAmount } from './commandChecks';
import { splitPaymentAcrossInvoices } from './invoice-payment/splitPaymentAcrossInvoices';
import { loadUnpaidInvoicesOnce } from './invoice-payment/unpaidInvoices';
import { loadPartyNames, type PartyNames } from './knownNames';
import { type CommandPart, readCommandParts } from './namedParties';

const JOINING = 'na pia|and then|na|and|pia|plus|also|kisha|halafu|alafu|then|&|\\+';
const JOINT = new RegExp(String.raw`\s*[\n;]\s*|\s*[,.]\s+(?:(?:${JOINING})\s+)?|\s+(?:${JOINING})\s+`, 'gi');
/** Numbers and bullets at the beginning of a line */
const NUMBERED = /^\s*(?:\d{1,2}[.)]|[-*•])\s+/gm;
/** Numbers within a line, as in "1) … 2) …" */
const NEXT_NUMBER = /[\s,;.]+(?:[2-9]|1\d)[.)]\s+(?=\p{L})/gu;
const withLines = (words: string) => (/^\s*1[.)]\s/.test(words) ? words.replace(NEXT_NUMBER, '\n') : words);
const LABELS = /^(?:(?:kwa|kwenda|to|for|supplier|benki?|bank|lori|truck|invoice|mmiliki)\s+)*/i;
const SOURCE = /\b(?:kutoka|from|kupitia|via)\b/i;
const EACH =
  /[\s,]*\b(?:kwa\s+)?(?:kila\s+(?:mmoja|moja|mtu|gari|lori)|(?:each|every|per)\s+truck|each(?:\s+one)?|apiece)\b(?:\s+wao)?/i;

export const startsWithMoneyCommand = (words: string) =>
  beginsWithCommand(words) ||
  /^(?:take|top up|move|send|pay|give|transfer|put)\s/i.test(words) ||
  (hasMoneyVerb(words.split(/\s/)[0] ?? '') && !/^ku/i.test(words));

/** In "1.2m, Twiga wamelipa HC-0902" (Twiga have paid HC-0902), the amount belongs to the order behind it. */
const isOnlyAmount = (words: string) => !/\p{L}/u.test(removeLeadingAmount(words.trim()));

/**
 * Splits "toa 100000 NMB, topup PUMA 300000" (withdraw 100000 from NMB, top up PUMA with 300000): each order has its
 * own verb and amount.
 */
function chainedIn(words: string): readonly string[] {
  const orders: string[] = [];
  let from = 0;
  for (const { 0: joint, index } of words.matchAll(JOINT)) {
    const [before, behind] = [words.slice(from, index), words.slice(index + joint.length)];
    // "Pwani Clearing & Forwarding" is one customer.
    const isPayment = !joint.includes('&') && PAYS_INVOICE.test(behind);
    const isOrder =
      isPayment || ((startsWithMoneyCommand(behind) || NAMES_KIND.test(behind)) && mentionsAmount(behind));
    if (!isOrder || !mentionsAmount(before) || isOnlyAmount(before) || mentionsBalanceOrDebt(before)) continue;
    // A note goes on until the end of the line.
    const isNoted = !joint.includes('\n') && readNote(before).note !== null;
    if (isNoted) continue;
    const isSlip = applyCorrections(words.slice(from)) !== words.slice(from);
    if (isSlip) continue;
    orders.push(before);
    from = index + joint.length;
  }
  return [...orders, words.slice(from)];
}

/** A customer has paid an invoice: "Tanganyika HL-0321 wamelipa yote" (Tanganyika have paid all of HL-0321). */
const PAYS_INVOICE = /^(?=[^,;]*(?:lip|maliz|paid))[^,;\d]{0,40}\b[a-z]{1,6}-\d{2,}\b/i;

interface Share {
  readonly text: string;
  readonly parties: readonly CommandPart[];
  readonly hasPurpose: boolean;
}

const giverIn = (parties: readonly CommandPart[]) => parties.find(({ party }) => party?.side === 'from');

/** The places of "na" (and), commas and the like that stand right before a name or an amount. */
function jointsIn(
  words: string,
  pieces: readonly CommandPart[],
): readonly { readonly from: number; readonly to: number }[] {
  return [...words.matchAll(JOINT)].flatMap(({ 0: joint, index }) => {
    const to = index + joint.length;
    const [label = ''] = LABELS.exec(words.slice(to)) ?? [];
    return pieces.some(({ from }) => from === to + label.length) ? { from: index, to } : [];
  });
}

/** Words for "all". What follows applies to each order, as in "both from operations". */
const OF_ALL = /(?:^|[\s,]+)(?:zote|yote|wote|both|all)\s+/i;
const BEFORE_SOURCE = new RegExp(`${OF_ALL.source}(?=${SOURCE.source})`, 'i');

const isReceiver = ({ party }: CommandPart) => party?.side !== 'from' && party?.sorts.join() !== 'account';

/** "Topup Gurudumu 1m na 500k kwa Kibaha" (with 1m, and Kibaha with 500k) has two amounts, and not one of 1.5m. */
function withAmountsApart(words: string, pieces: readonly CommandPart[]): readonly CommandPart[] {
  const receivers = pieces.filter((piece) => piece.is === 'party' && isReceiver(piece));
  const isShort = receivers.length > pieces.filter(({ is }) => is === 'amount').length;
  return pieces.flatMap((piece) => {
    const [, first = '', joint = ''] =
      /^([^\s]*\d[^\s]*)(\s+(?:na|and)\s+)\S*\d\S*$/i.exec(words.slice(piece.from, piece.to)) ?? [];
    if (!isShort || piece.is !== 'amount' || !first) return piece;
    const end = piece.from + first.length;
    return [
      { ...piece, to: end },
      { ...piece, from: end + joint.length },
    ];
  });
}

/**
 * Splits "topup PUMA 300000 na SELCOM 200000 kutoka NMB" (and SELCOM with 200000, from NMB) into two orders. NMB pays
 * both.
 */
function pairsIn(words: string, found: readonly CommandPart[]): readonly string[] | null {
  const pieces = withAmountsApart(words, found);
  const amounts = pieces.filter(({ is }) => is === 'amount');
  const parties = pieces.filter(({ is }) => is === 'party');
  const known = jointsIn(words, pieces);
  const joints = amounts.slice(1).flatMap(({ from }, at) => {
    const between = known.filter((joint) => joint.from >= (amounts[at]?.to ?? 0) && joint.to <= from);
    const end = amounts[at]?.to ?? 0;
    const beside = parties.find((party) => party.from > end && words.slice(end, party.from).trim() === '');
    // "Gurudumu 300,000 Mizani 200,000" is a list without commas.
    const next = between.length === 0 && beside && beside.to <= from ? [{ from: beside.from, to: beside.from }] : [];
    return between.length === 1 ? between : next;
  });
  const [first, last] = [amounts[0], amounts.at(-1)];
  if (!first || !last || amounts.length < 2 || joints.length !== amounts.length - 1) return null;
  const isAmountFirst = joints.every(({ to }) => amounts.some(({ from }) => from === to));
  const before = parties.findLast(({ to, party }) => to <= first.from && party?.side !== 'from');
  const receivers = parties.filter(isReceiver);
  // One part may begin with the name, and the next one with the amount: "Esther Swai 300000 na 150000 kwa Agnes Maro"
  // (and 150000 for Agnes Maro).
  const isMixed = isAmountFirst && before === receivers[0] && receivers.length === amounts.length;
  const start = isAmountFirst && !isMixed ? first : before;
  const end = isAmountFirst ? parties.find(({ from }) => from >= last.to) : last;
  if (!start || !end) return null;
  const [head, tail] = [
    words.slice(0, start.from),
    words.slice(end.to).replace(new RegExp(`^${OF_ALL.source}`, 'i'), ' '),
  ];
  const shares = [...joints, { from: end.to }].map(({ from: to }, at): Share => {
    const from = joints[at - 1]?.to ?? start.from;
    const isInside = (piece: CommandPart) => from <= piece.from && piece.to <= to;
    const hasPurpose = (isMixed || !isAmountFirst) && (amounts[at]?.to ?? to) < to;
    return { text: words.slice(from, to), parties: parties.filter(isInside), hasPurpose };
  });
  if (shares.some((share) => share.parties.length === 0)) return null;
  const giver = giverIn(shares.flatMap((share) => share.parties))?.party;
  const common = SOURCE.test(tail) ? tail.slice(tail.search(SOURCE)) : '';
  return shares
    .map(({ text, parties: own, hasPurpose }, at) => {
      if (at === shares.length - 1 && (giverIn(own) || common || !giver)) return head + text + tail;
      if (giverIn(own)) return head + text;
      const isOwn = hasPurpose || /\s(?:[yz]a|kwa ajili ya|for)\s+\p{L}/iu.test(text);
      const behind = isOwn ? ` ${common}` : tail;
      return `${head}${text}${behind}${giver && !common ? ` kutoka ${giver.name}` : ''}`;
    })
    .map((order) => order.replace(BEFORE_SOURCE, ' '));
}

export function findPartiesAndTrucks(words: string, names: PartyNames): readonly CommandPart[] {
  const trucks = findPlateRanges(words).map(({ from, to }): CommandPart => ({ from, to, is: 'party' }));
  return [...readCommandParts(words, names), ...trucks].toSorted((a, b) => a.from - b.from);
}

/**
 * Makes two orders of "lipa Esther Swai na Agnes Maro 50000 kila mmoja" (pay Esther Swai and Agnes Maro 50000 each).
 */
function eachIn(words: string, names: PartyNames): readonly string[] | null {
  const order = words.replace(EACH, '');
  const parties = order === words ? [] : findPartiesAndTrucks(order, names).filter(({ is }) => is === 'party');
  const joints = jointsIn(order, parties);
  const named = parties.filter(({ from, to }) =>
    joints.some((joint) => joint.from === to || LABELS.exec(order.slice(joint.to))?.[0].length === from - joint.to),
  );
  const [first] = named;
  // In "T 810 DVD na T 202 DMW, petty cash", the account isn't one of the receivers.
  const alike = named.filter(({ party }) => party?.sorts.join() === first?.party?.sorts.join());
  const last = alike.at(-1);
  // Several trucks are handled as one shared cost, so they aren't split here.
  if (!first?.party || !last || alike.length < 2) return null;
  return alike.map(({ from, to }) => order.slice(0, first.from) + order.slice(from, to) + order.slice(last.to));
}

const ITEM_JOINT = /\s*(?:[\n;:]|,(?=\s))\s*(?:(?:na|and)\s+)?|\s+(?:na|and|&|\+)\s+/i;

/** The number in "gharama mbili" (two expenses) */
const COUNTS =
  /(?<=\p{L})\s+(?:mbili|tatu|nne|tano|mawili|matatu)(?=\s*$)|(?<!\p{L})(?:two|three|four|five)\s+(?=\p{L}+\s*$)/iu;
const NAMES_KIND = /^(?:matumizi|mapato|gharama|expense|revenue)\b/i;
const KIND_BEHIND = /[\s,]+(?:matumizi binafsi|personal expenses?|mapato binafsi|personal revenues?)\s*$/i;

/** "Petty cash Dar: maji 60,000, umeme 45,000" (water 60,000, electricity 45,000): each amount has its own purpose. */
function itemsIn(order: string, names: PartyNames): readonly string[] | null {
  const [kind = ''] = KIND_BEHIND.exec(order) ?? [];
  const words = kind ? `${kind.trim()} ${order.slice(0, -kind.length)}` : order;
  const pieces = findPartiesAndTrucks(words, names);
  const [party, another] = pieces.filter(({ is }) => is === 'party');
  const amounts = pieces.filter(({ is }) => is === 'amount');
  if (!party || another || amounts.length < 2) return null;
  // In "120,000 petty cash ya umeme" (120,000 from petty cash for electricity), the account stands between the amount
  // and its purpose.
  const joint = /^\s*(?:[yzwl]a|cha|kwa ajili ya|for)\s/i.test(words.slice(party.to)) ? '' : '\n';
  const parts = `${words.slice(0, party.from)}${joint}${words.slice(party.to)}`
    .split(ITEM_JOINT)
    .map((part) => part.trim())
    .filter((part) => /[\p{L}\d]/u.test(part));
  // "Ingiza gharama mbili: dawa 90,000 na nauli 60,000" (record two expenses: medicine 90,000 and fare 60,000)
  const count = Math.max(parts.findIndex(mentionsAmount), 1);
  const [first, others] = [parts.slice(0, count).join(' '), parts.slice(count)];
  const [, verb = '', item = first] = startsWithMoneyCommand(first) ? (/^(\p{L}+)\s+(\S.*)$/u.exec(first) ?? []) : [];
  const items = mentionsAmount(first) ? [item, ...others] : others;
  const before = words
    .slice(0, words.indexOf(others[0] ?? ''))
    .replace(/[\s,;:]+$/, '')
    .replace(COUNTS, '');
  const head =
    mentionsAmount(first) || before.length < party.to
      ? `${mentionsAmount(first) ? verb : first} ${words.slice(party.from, party.to)}`
      : before;
  const tellsWhat = (item: string) => {
    const [amount, more] = readMentionedAmounts(item).filter(({ isDoubtful }) => !isDoubtful);
    const what = amount && readPurposeText(`${item.slice(0, amount.from)} ${item.slice(amount.to)}`);
    // "Mapato ya crane 500000" (revenue from the crane) begins with the kind of payment.
    return Boolean(what) && !more && (NAMES_KIND.test(item) || canBePurpose(what ?? ''));
  };
  if (items.length !== amounts.length || !items.every(tellsWhat)) return null;
  return items.map((item) => `${head} ${item}`);
}

const SETTLED = /\b(?:paid|cleared|settled)\b/i;
/** The amount in "HC-0343 (2,100 dollars) and …" */
const IN_BRACKETS = /\s*\(((?:usd|tzs|dola)?\s*\d[^()]{0,20})\)/gi;

/** Splits a message into its requests, so that each can be read alone. */
export async function splitIntoRequests(turn: Turn): Promise<readonly string[]> {
  if (isBankMessage(turn.typedText)) return [turn.typedText];
  // "Insurance 506 400k, 202 350k" names trucks by their digits.
  const plain = turn.typedText.replace(IN_BRACKETS, ' $1');
  const words = mentionsFixedCost(plain) ? await completeShortPlates(plain, turn.options.token) : plain;
  const requests = splitCompoundRequest(words);
  const isOne = moveBreakdownToNote(words) !== words;
  if (isOne || isQuestionMessage(words) || !mentionsAmount(words)) return requests;
  const names = await loadPartyNames(turn);
  const paid = await splitPaymentAcrossInvoices(standardizeMoneyWords(words), names, () =>
    loadUnpaidInvoicesOnce(turn),
  );
  if (paid) return paid;
  const orders = requests.flatMap((request) => chainedIn(withLines(request).replace(NUMBERED, '')));
  return orders.flatMap((order) => {
    const { rest } = readNote(order);
    const pieces = findPartiesAndTrucks(rest, names);
    // A list of invoices, such as a customer's statement, pays none of them.
    const said = maskNames(rest, names.customers);
    const isPaid = hasMoneyVerb(said) || mentionsIncomingPayment(said) || SETTLED.test(said);
    if (!isPaid && pieces.some(({ party }) => party?.sorts.includes('invoice'))) return order;
    const note = order.trim().slice(rest.length);
    return (eachIn(rest, names) ?? pairsIn(rest, pieces) ?? itemsIn(rest, names) ?? [rest]).map((each) =>
      (each + note).trim(),
    );
  });
}
