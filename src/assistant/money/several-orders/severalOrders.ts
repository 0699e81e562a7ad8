import { beginsWithCommand } from '@/assistant/language/commandWords';
import { tidy } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { invoicesOfTotal } from '@/assistant/money/invoice-payment/customerPayment';
import { withNumbersAsWritten } from '@/assistant/money/invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from '@/assistant/money/invoice-payment/unpaidInvoices';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { type Piece, piecesIn } from '@/assistant/money/names/namedParties';
import { namesDeed } from '@/assistant/money/order-frame/orderWords';
import { paysPartOf } from '@/assistant/money/order-frame/partOfDebt';
import { isBankMessage } from '@/assistant/money/orders/bankMessage';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { withFeeApart } from '@/assistant/money/slips/said-beside/feeOfPayment';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { costCalledIn, namesCostOfTruck, namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { withoutSlips } from '@/assistant/reading/left-out/withoutSlips';
import { movesMoney, tellsIncome } from '@/assistant/reading/moneyVerbs';
import { asMeant } from '@/assistant/reading/moneyWords';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platePlacesIn, platesIn } from '@/assistant/reading/names/readReplyPlate';
import { tellsFunds } from '@/assistant/reading/words-left/clausesLeftOut';
import { mayBePurpose, purposeIn } from '@/assistant/reading/words-left/mayBePurpose';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { withPartsNoted } from '@/assistant/reading/words-left/withPartsNoted';
import { deedPutRight } from '@/assistant/reading/yes-no/undoing';
import { requestsIn } from '@/assistant/requests/several-questions/compoundCommand';
import type { Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { costsOfTrucks } from './costsOfTrucks';

const JOINING = 'na pia|and then|na|and|pia|plus|also|kisha|halafu|alafu|then|&|\\+';
const JOINT = new RegExp(String.raw`\s*[\n;]\s*|\s*[,.]\s+(?:(?:${JOINING})\s+)?|\s+(?:${JOINING})\s+`, 'gi');
/** "1. Toa 500000 …" */
const NUMBERED = /^\s*(?:\d{1,2}[.)]|[-*•])\s+/gm;
/** The same on one line: "1) toa 50000 … 2) topup …" */
const NEXT_NUMBER = /[\s,;.]+(?=(?:[2-9]|1\d)[.)]\s+\p{L})/gu;
const withLines = (words: string) => (/^\s*1[.)]\s/.test(words) ? words.replace(NEXT_NUMBER, '\n') : words);
const LABELS = /^(?:(?:kwa|kwenda|to|for|supplier|benki?|bank|lori|truck|invoice|mmiliki)\s+)*/i;
const SOURCE = /\b(?:kutoka|from|kupitia|via)\b/i;
const EACH =
  /[\s,]*\b(?:kwa\s+)?(?:kila\s+(?:mmoja|moja|mtu|gari|lori)|(?:each|every|per)\s+truck|each(?:\s+one)?|apiece)\b(?:\s+wao)?/i;

export const beginsOrder = (words: string) =>
  beginsWithCommand(words) ||
  /^(?:take|top up|move|send|pay|give|transfer|put)\s/i.test(words) ||
  (movesMoney(words.split(/\s/)[0] ?? '') && !/^ku/i.test(words));

/** "1 petty cash dar 60,000 …" on a line of its own */
const ITEM = /^\s*(?:(\d{1,2})[.):]?|[-*•])\s+(?=\p{L})/u;

/** The lines of a list that are orders, each with what stands above them all; null where it is no such list. */
function listedIn(words: string): readonly string[] | null {
  const lines = withLines(words).split(/\n+/);
  const first = lines.findIndex((line) => ITEM.test(line));
  const items = lines.slice(first);
  const isCounted = items.every((line, at) => Number(ITEM.exec(line)?.[1] ?? at + 1) === at + 1);
  const heading = lines.slice(0, Math.max(first, 0)).join(' ');
  if (items.length < 2 || first < 0 || !isCounted || hasMoney(heading)) return null;
  const isOrder = (item: string) => hasMoney(item) || beginsOrder(item);
  if (!items.every((line) => ITEM.test(line) && isOrder(line.replace(ITEM, '')))) return null;
  const [day] = dayPlacesIn(heading);
  // "Mambo matatu ya jana" says when, and "topup za jana" what they are.
  const common = namesDeed(heading) ? `${heading.replace(/[\s:,]+$/, '')} ` : '';
  const when = day && !common ? `, ${heading.slice(day.from, day.to)}` : '';
  return items.map((line) => {
    const item = line.replace(ITEM, '').trim();
    return `${common}${item}${dayPlacesIn(item).length > 0 ? '' : when}`;
  });
}

/** "Toa 100000 NMB, topup PUMA 300000 kutoka CRDB": each has a verb and an amount of its own. */
function chainedIn(words: string): readonly string[] {
  const orders: string[] = [];
  let from = 0;
  for (const { 0: joint, index } of words.matchAll(JOINT)) {
    const [before, behind] = [words.slice(from, index), words.slice(index + joint.length)];
    // Only a new line ends a note.
    const isNoted = !joint.includes('\n') && readNote(before).note !== null;
    // "Pwani Clearing & Forwarding" is one customer.
    const isPayment = !joint.includes('&') && PAYS_INVOICE.test(behind);
    const isOrder = (hasMoney(behind) && beginsOrder(behind)) || isPayment;
    const isWhole = hasMoney(before) || (invoiceRefsIn(before).length > 0 && ORDERS_TOO.test(behind));
    if (isNoted || !isWhole || tellsFunds(before) || paysPartOf(before, behind) || !isOrder) continue;
    const isSlip = withoutSlips(words.slice(from)) !== words.slice(from);
    if (isSlip) continue;
    orders.push(before);
    from = index + joint.length;
  }
  return [...orders, words.slice(from)];
}

/** "…, toa pia 60k", but "wametuma pia 1m" */
const ORDERS_TOO = /^(?!\p{L}{1,2}(?:me|li)\p{L}{2})\p{L}+\s+(?:pia|also|too)\s/iu;

/** "… na Tanganyika HL-0321 wamelipa yote" */
const PAYS_INVOICE = /^[^,;\d]{0,40}\b[a-z]{1,6}-\d{2,}\b[^,;]*(?:lip|maliz|paid)/i;

interface Share {
  readonly text: string;
  readonly parties: readonly Piece[];
  readonly hasPurpose: boolean;
}

const giverIn = (parties: readonly Piece[]) => parties.find(({ party }) => party?.side === 'from');

/** Where "na" or a comma stands right before a name or an amount. */
function jointsIn(words: string, pieces: readonly Piece[]): readonly { readonly from: number; readonly to: number }[] {
  return [...words.matchAll(JOINT)].flatMap(({ 0: joint, index }) => {
    const to = index + joint.length;
    const [label = ''] = LABELS.exec(words.slice(to)) ?? [];
    return pieces.some(({ from }) => from === to + label.length) ? { from: index, to } : [];
  });
}

/** "…, zote Bima Salama", "both from operations": what follows belongs to each, and this word to none. */
const OF_ALL = /(?:^|[\s,.;]+)(?:zote|yote|wote|both|all)\s+/i;
const BEGINS_WITH_ALL = new RegExp(`^${OF_ALL.source}`, 'i');
const BEFORE_SOURCE = new RegExp(`${OF_ALL.source}(?=${SOURCE.source})`, 'i');

const isReceiver = ({ party }: Piece) => party?.side !== 'from' && party?.sorts.join() !== 'account';

/** "Topup Gurudumu 1m na 500k kwa Kibaha": beside two receivers, these are two amounts. */
function withAmountsApart(words: string, pieces: readonly Piece[]): readonly Piece[] {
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

/** "Topup PUMA 300000 na SELCOM 200000 kutoka NMB": what stands around the pairs belongs to each of them. */
function pairsIn(words: string, found: readonly Piece[]): readonly string[] | null {
  const pieces = withAmountsApart(words, found);
  const amounts = pieces.filter(({ is }) => is === 'amount');
  const parties = pieces.filter(({ is }) => is === 'party');
  const joints = amounts.slice(1).flatMap(({ from }, at) => {
    const between = jointsIn(words, pieces).filter((joint) => joint.from >= (amounts[at]?.to ?? 0) && joint.to <= from);
    const end = amounts[at]?.to ?? 0;
    const beside = parties.find((party) => party.from > end && words.slice(end, party.from).trim() === '');
    // "Gurudumu 300,000 Mizani 200,000" are lines of a list.
    const next = between.length === 0 && beside && beside.to <= from ? [{ from: beside.from, to: beside.from }] : [];
    return between.length === 1 ? between : next;
  });
  const [first, last] = [amounts[0], amounts.at(-1)];
  if (!first || !last || amounts.length < 2 || joints.length !== amounts.length - 1) return null;
  const isAmountFirst = joints.every(({ to }) => amounts.some(({ from }) => from === to));
  const before = parties.findLast(({ to, party }) => to <= first.from && party?.side !== 'from');
  const receivers = parties.filter(isReceiver);
  // "Esther Swai 300000 ada na 150000 kwa Agnes Maro": one begins with the name, the other with the amount.
  const isMixed = isAmountFirst && before === receivers[0] && receivers.length === amounts.length;
  const start = isAmountFirst && !isMixed ? first : before;
  const end = isAmountFirst ? parties.find(({ from }) => from >= last.to) : last;
  if (!start || !end) return null;
  const behindAll = words.slice(end.to);
  const [head, tail] = [words.slice(0, start.from).replace(OF_ALL, ' '), behindAll.replace(BEGINS_WITH_ALL, ' ')];
  const shares = [...joints, { from: end.to }].map(({ from: to }, at): Share => {
    const from = joints[at - 1]?.to ?? start.from;
    const isInside = (piece: Piece) => from <= piece.from && piece.to <= to;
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
      // "… both for the funeral"
      const isOwn =
        !BEGINS_WITH_ALL.test(behindAll) &&
        (hasPurpose || /\s(?:[yz]a|kwa ajili ya|for)\s+(?!shilingi|tzs|tsh|usd|dola|[a-z]{1,6}-?\d)\p{L}/iu.test(text));
      const behind = isOwn ? ` ${common}` : tail;
      return `${head}${text}${behind}${giver && !common ? ` kutoka ${giver.name}` : ''}`;
    })
    .map((order) => order.replace(BEFORE_SOURCE, ' '));
}

export function partiesAndTrucksIn(words: string, names: PartyNames): readonly Piece[] {
  const trucks = platePlacesIn(words).map(({ from, to }): Piece => ({ from, to, is: 'party' }));
  return [...piecesIn(words, names), ...trucks].toSorted((a, b) => a.from - b.from);
}

/** "1.2m nusu kwa nusu", "split equally" */
const IN_PARTS = new RegExp(
  wrapped`
    [\s,]*(?<!\p{L})(?:
      nusu (?:kwa )?nusu|half (?:and )?half|half each|fifty[ -]?fifty|
      (?:(?:wa|tu)?gaw(?:a|ane|anye) )?sawa kwa sawa|(?:split )?(?:equally|evenly)
    )(?!\p{L})
  `,
  'iu',
);

/** "Lipa Esther Swai na Agnes Maro 50000 kila mmoja"; of what they share, each owner has his part. */
function eachIn(words: string, names: PartyNames): readonly string[] | null {
  const isInParts = IN_PARTS.test(words);
  const order = words.replace(isInParts ? IN_PARTS : EACH, '');
  const parties = order === words ? [] : partiesAndTrucksIn(order, names).filter(({ is }) => is === 'party');
  const joints = jointsIn(order, parties);
  // "HL-0370 HL-0321, kila moja 2.7m"
  const touches = (to: number, from: number) => to < from && order.slice(to, from).trim() === '';
  const named = parties.filter(
    ({ from, to }) =>
      parties.some((other) => touches(to, other.from) || touches(other.to, from)) ||
      joints.some((joint) => joint.from === to || LABELS.exec(order.slice(joint.to))?.[0].length === from - joint.to),
  );
  const [first] = named;
  // "T 810 DVD na T 202 DMW, petty cash": the account pays for each.
  const alike = named.filter(({ party }) => party?.sorts.join() === first?.party?.sorts.join());
  const last = alike.at(-1);
  // Trucks share one cost, each with its amount.
  if (!first?.party || !last || alike.length < 2) return null;
  const orders = alike.map(({ from, to }) => order.slice(0, first.from) + order.slice(from, to) + order.slice(last.to));
  if (!isInParts) return orders;
  const [amount, another] = readNamedAmounts(order).filter(({ isDoubtful }) => !isDoubtful);
  const part = (amount?.value ?? 0) / alike.length;
  const isOfOwners = first.party.sorts.join() === 'owner';
  if (!amount || another || !isOfOwners || part === 0 || !Number.isInteger(part)) return null;
  return orders.map((each) => each.replace(order.slice(amount.from, amount.to), String(part)));
}

const ONLY_JOINS = /^[\s,;.+&/|-]*(?:(?:na|and|pia|also|plus|then)\s+)?(?:(?:[ylz]a|kwa|for|lori|gari|truck)\s+)*$/i;

/** "Insurance T 948 DHV Bima Salama 450k + T 928 DVC 470k": each truck with its amount, and all that is said of the first. */
function trucksIn(words: string): readonly string[] | null {
  const trucks = platePlacesIn(words);
  const parts = words.split(/[,;]\s+/);
  const isWholeCost = (part: string) => platesIn(part).length === 1 && hasMoney(part) && namesCostOfTruck(part);
  // "Bima T 693 DPT 460k Bima Salama, gps T 575 DRU 45k Ulinzi"
  if (parts.length > 1 && parts.every(isWholeCost)) return parts;
  const amounts = readNamedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
  const pairs = trucks.flatMap((truck, at) => {
    const [amount] = amounts.filter(({ from }) => truck.to <= from && from < (trucks[at + 1]?.from ?? words.length));
    return amount ? { truck, amount } : [];
  });
  const [first, ...others] = pairs;
  const isPaired = others.length > 0 && pairs.length === trucks.length && pairs.length === amounts.length;
  // Who is named beside another truck sells that one's cost.
  const isBare = others.every(
    ({ truck, amount }, at) =>
      words.slice(truck.to, amount.from).trim().length < 3 &&
      ONLY_JOINS.test(words.slice(pairs[at]?.amount.to, truck.from)),
  );
  const isWhole = words.slice(0, trucks[0]?.from).trim() !== '' || words.slice(amounts.at(-1)?.to).trim() !== '';
  if (!first || !isPaired || !isBare || !isWhole) return null;
  return pairs.map(
    ({ truck, amount }) =>
      words.slice(0, first.truck.from) +
      words.slice(truck.from, truck.to) +
      words.slice(first.truck.to, first.amount.from) +
      words.slice(amount.from, amount.to) +
      words.slice(amounts.at(-1)?.to),
  );
}

const ITEM_JOINT = /\s*(?:[\n;:]|,(?=\s))\s*(?:(?:na|and)\s+)?|\s+(?:na|and|&|\+)\s+/i;

/** "Gharama mbili", "two expenses" */
const COUNTS =
  /(?<=\p{L})\s+(?:mbili|tatu|nne|tano|mawili|matatu)(?=\s*$)|(?<!\p{L})(?:two|three|four|five)\s+(?=\p{L}+\s*$)/iu;
const NAMES_KIND = /^(?:matumizi|mapato|gharama|expense|revenue)\b/i;
const KIND_BEHIND = /[\s,]+(?:matumizi binafsi|personal expenses?|mapato binafsi|personal revenues?)\s*$/i;

/** "Petty cash Dar: maji 60,000, umeme 45,000": what each amount is for stands beside it. */
function itemsIn(order: string, names: PartyNames): readonly string[] | null {
  const [kind = ''] = KIND_BEHIND.exec(order) ?? [];
  const words = kind ? `${kind.trim()} ${order.slice(0, -kind.length)}` : order;
  const pieces = partiesAndTrucksIn(words, names);
  const [party, another] = pieces.filter(({ is }) => is === 'party');
  const amounts = pieces.filter(({ is }) => is === 'amount');
  if (!party || another || amounts.length < 2) return null;
  // "Toa 120,000 petty cash ya umeme na 80,000 ya maji": the party stands between an amount and what it is for.
  const joint = /^\s*(?:[yzwl]a|cha|kwa ajili ya|for)\s/i.test(words.slice(party.to)) ? '' : '\n';
  const parts = `${words.slice(0, party.from)}${joint}${words.slice(party.to)}`
    .split(ITEM_JOINT)
    .map((part) => part.trim())
    .filter((part) => /[\p{L}\d]/u.test(part));
  // "Kwa Mwajuma Mbilinyi ingiza gharama mbili: dawa 90,000 na nauli 60,000"
  const count = Math.max(parts.findIndex(hasMoney), 1);
  const [first, others] = [parts.slice(0, count).join(' '), parts.slice(count)];
  const [, verb = '', item = first] = beginsOrder(first) ? (/^(\p{L}+)\s+(\S.*)$/u.exec(first) ?? []) : [];
  const items = hasMoney(first) ? [item, ...others] : others;
  const before = words
    .slice(0, words.indexOf(others[0] ?? ''))
    .replace(/[\s,;:]+$/, '')
    .replace(COUNTS, '');
  const head =
    hasMoney(first) || before.length < party.to
      ? `${hasMoney(first) ? verb : first} ${words.slice(party.from, party.to)}`
      : before;
  const tellsWhat = (item: string) => {
    const [amount, more] = readNamedAmounts(item).filter(({ isDoubtful }) => !isDoubtful);
    const what = amount && purposeIn(`${item.slice(0, amount.from)} ${item.slice(amount.to)}`);
    // "Mapato ya crane 500000"
    return Boolean(what) && !more && (NAMES_KIND.test(item) || mayBePurpose(what ?? ''));
  };
  if (items.length !== amounts.length || !items.every(tellsWhat)) return null;
  return items.map((item) => `${head} ${item}`);
}

const PAYS =
  /^((?:(?:naomba|tafadhali|please|leo)\s+)*(?:(?:tu|u|ni)?lip(?:a|e|ia)|kulipa|pay|clear|settle)\s+)(\S.*)$/isu;
const COST_JOINT = /\s*(?:,(?!\d{3})|[+&])\s*(?:(?:na|and)\s+)?|\s+(?:na|and)\s+/i;

/** "Lipa latra ya T 504 DWS na bima ya T 476 DMU": each cost with its own trucks, and what follows the last is of all. */
function costsIn(words: string): readonly string[] | null {
  const [, verb = '', rest = ''] = PAYS.exec(words) ?? [];
  const costs: string[] = [];
  for (const part of rest.split(COST_JOINT)) {
    const isCost = namesCostOfTruck(part) || costCalledIn(part) !== '';
    if (isCost || costs.length === 0) costs.push(part);
    else costs.push(`${costs.pop()} na ${part}`);
  }
  if (costs.length < 2 || !costs.every((cost) => platesIn(cost).length > 0 && costCalledIn(cost))) return null;
  const behind = (cost: string) =>
    cost.slice(Math.max(...[...platePlacesIn(cost), ...readNamedAmounts(cost)].map(({ to }) => to))).trim();
  const common = behind(costs.at(-1) ?? '');
  return costs.map((cost) => `${verb}${cost}${common && !behind(cost) ? ` ${common}` : ''}`);
}

const PAYS_TOO = /[\s,;.]+(?:(?:na|pia|and|also|then)\s+)*(?=(?:lipa|pay|clear|settle)\s)/giu;
const TOO = /(?<!\p{L})(?:pia|also|too)(?!\p{L})/iu;
const TRUCK = /(?<![\d-])\d{3}\s?[a-z]{3}(?!\p{L})/iu;

const JOINS_COST = /[\s,;.]+(?:na|and|halafu|then|plus)\s+(?:(?:pia|also)\s+)?/giu;
const SHALL_BE_PAID =
  /[\s,]+(?:(?:i|zi)(?:na)?lipwe|(?:i|zi)melipwa|(?:should|must|to) be paid|(?:is |was )?paid)(?:\s+(?:pia|too|also))?(?=\W*$)/iu;

/** "HC-0319 imelipwa ops, na weighbridge ya 617 DAR ilipwe": no customer pays what a truck costs. */
function withCostBehindInvoice(order: string): readonly string[] | null {
  if (readNote(order).note !== null) return null;
  for (const { 0: joint, index } of order.matchAll(JOINS_COST)) {
    const [before, behind] = [order.slice(0, index), order.slice(index + joint.length)];
    const cost = behind.replace(SHALL_BE_PAID, '');
    const isCost = TRUCK.test(cost) && costCalledIn(cost) !== '' && !TRUCK.test(before);
    const isPaid = cost !== behind || !hasMoney(cost);
    if (isCost && invoiceRefsIn(before).length > 0 && invoiceRefsIn(cost).length === 0) {
      return [before, isPaid ? `lipa ${cost}` : cost];
    }
  }
  return null;
}

/** "…, lipa pia weighbridge ya 617 DAR" is an order of its own, and never what the one before it is for. */
function withCostApart(order: string): readonly string[] {
  const ofInvoice = withCostBehindInvoice(order);
  if (ofInvoice) return ofInvoice;
  for (const { 0: joint, index } of order.matchAll(PAYS_TOO)) {
    const [before, behind] = [order.slice(0, index), order.slice(index + joint.length)];
    // "Toa 60k petty cash, lipa weighbridge ya 617 DAR" takes it out for just that.
    const isBesides = invoiceRefsIn(before).length > 0 || (hasMoney(before) && TOO.test(joint + behind));
    const isCost = (TRUCK.test(behind) || TOO.test(behind)) && costCalledIn(behind) !== '' && !TRUCK.test(before);
    if (isBesides && isCost && readNote(before).note === null)
      return [before, tidy(behind.replace(TOO, ' ')).replace(/,$/, '')];
  }
  return [order];
}

const SETTLED = /\b(?:paid|cleared|settled)\b/i;
/** "HC-0343 (2,100 dollars) and …" */
const IN_BRACKETS = /\s*\(((?:usd|tzs|dola)?\s*\d[^()]{0,20})\)/gi;
/** "6.6m = HC-0283 3.9m + HL-0271 2.7m" */
const asList = (words: string) =>
  words
    .replace(IN_BRACKETS, ' $1')
    .replace(/\s+=\s+(?=[a-z]{1,4}-\d)/gi, ', ')
    .replace(/\s+\+\s+(?=[a-z]{1,4}-\d)/gi, ' na ');

/** The requests of a message, each as if it stood alone. */
export async function ordersIn(turn: Turn): Promise<readonly string[]> {
  if (isBankMessage(turn.words) || deedPutRight(turn.words)) return [turn.words];
  // "Insurance 506 400k, 202 350k"
  const plain = await withNumbersAsWritten(asList(turn.words), () => unpaidInvoicesFor(turn));
  const words = namesStandingCost(plain) ? await withWholePlates(plain, turn.options.token) : plain;
  const requests = requestsIn(words).flatMap(withCostApart);
  const isOne = withPartsNoted(words) !== words;
  const costs = isOne || hasQuestionWord(words) ? null : costsIn(words);
  if (costs) return costs;
  if (isOne || hasQuestionWord(words) || !hasMoney(words)) return requests;
  const names = await partyNames(turn);
  const accountIn = (text: string) =>
    piecesIn(text, names).find(({ party }) => party?.sorts.join() === 'account')?.party?.name;
  const apart = withFeeApart(words, accountIn);
  if (apart) return apart;
  const paid = await invoicesOfTotal(asMeant(words), names, () => unpaidInvoicesFor(turn));
  if (paid) return paid;
  const orders = listedIn(words) ?? requests.flatMap((request) => chainedIn(withLines(request).replace(NUMBERED, '')));
  return orders.flatMap((order) => {
    const { rest } = readNote(order);
    const pieces = partiesAndTrucksIn(rest, names);
    // A customer's statement lists invoices, and pays none.
    const hasAccount = pieces.some(({ party }) => party?.sorts.join() === 'account');
    const isPaid = hasAccount || movesMoney(rest) || tellsIncome(rest) || SETTLED.test(rest);
    if (!isPaid && pieces.some(({ party }) => party?.sorts.includes('invoice'))) return order;
    const note = order.trim().slice(rest.length);
    return (
      costsOfTrucks(rest, names) ??
      trucksIn(rest) ??
      eachIn(rest, names) ??
      pairsIn(rest, pieces) ??
      itemsIn(rest, names) ?? [rest]
    ).map((each) => (each + note).trim());
  });
}
