import { clausesWithRates, rateFor } from '@/assistant/imports/amounts/exchangedLines';
import { tellsExchange } from '@/assistant/imports/amounts/worthSaid';
import { feesAdded } from '@/assistant/imports/cost-kinds/tillCharges';
import { isLineOrder, namesLine, waitingIn } from '@/assistant/imports/line-orders/lineCommand';
import { changesNothing } from '@/assistant/imports/line-orders/orderOfLine';
import { readRowEdit } from '@/assistant/imports/line-orders/readRowEdit';
import { withOwnFunds } from '@/assistant/imports/payers/fundsSaid';
import { asksOfAccount } from '@/assistant/imports/payers/linePayer';
import { hasPaid, ofLinesAsked } from '@/assistant/imports/payers/paymentKnown';
import { withReceivedSaid } from '@/assistant/imports/payers/receivedSaid';
import { addsToFile, costsAdded } from '@/assistant/imports/split-join/addedCosts';
import { withBillSaid } from '@/assistant/imports/split-join/billSaid';
import { sharersNamed } from '@/assistant/imports/split-join/sharedCost';
import { lineOfTruckOnTrip } from '@/assistant/imports/trucks/likelyTruck';
import { saysNoTrip } from '@/assistant/imports/trucks/noTripSaid';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { linesOfWrongTruck } from '@/assistant/imports/trucks/wrongTruck';
import { truckAsked } from '@/assistant/imports/whole-file/saidOfBill';
import { ADDS_COSTS, KIND_OF_ALL, PAID_BY, POST_ALL, TRUCK_OF_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { OF_SOME } from '@/assistant/imports/whole-file/wordsOfFile';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { withTruckSaidAgain } from '@/assistant/reading/names/truckSaidAgain';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { isTown } from '../../answers/logistics/places';
import { beginsWithRequest, beginsWithVerb } from '../../language/commandWords';
import { asksForRecords } from '../../language/questionTests';
import { withWholePlates } from '../../lists/wholePlates';
import { type NamedRecord, readRecordNames } from '../../money/order-frame/recordNames';
import type { Turn } from '../../turn/turn';
import type { Fact, Told } from '../../uploads/told/fact';
import { factsIn } from '../../uploads/told/factsIn';
import { NOT_RIGHT, restMatters } from '../../uploads/told/restMatters';
import { tellsWhereabouts } from '../../uploads/told/whereabouts';
import { type ExpenseImportSession, isRowAlreadyPosted, lineAt, positionOf, rowOf } from '../importTypes';
import { readLineNumber, readSupplierCommand } from '../importWords';
import { allTold } from './allTold';
import { isAsListed, isCalledSo } from './asListed';
import { withLinesCalled } from './calledInList';
import { currencyTold } from './currencyTold';
import { withDigitsRead, withSignsSpelt } from './digitsSaid';
import { withPriceOfLitre } from './figuresOfLine';
import { groupsPaid } from './groupsPaid';
import { thoseThatSay } from './line';
import { linesOf, linesTold, pricesTold } from './linesTold';
import { areKindsSo, withKindsGiven, withoutSellersOfOthers, withWorkNamed } from './namesOfLines';
import { officeTold } from './officeTold';
import { mayNameDebt, namesDebtPaid, withoutDayOfDebt, withoutOldBalanceSaid } from './oldDebts';
import { othersTold } from './othersTold';
import { withoutOwnStories } from './ownStories';
import { paidAndOwed } from './paidAndOwed';
import { isOfLine } from './partsOfLine';
import { rateOrder, rateTold } from './rateTold';
import { withoutDaysOfPeople, withoutDifferences, withoutToldOtherwise, withoutWhereabouts } from './remarksBeside';
import { withoutRestOwed } from './restOwed';
import { storeTold } from './storeTold';
import { withoutTakenBackSaid } from './takenBackSaid';
import { withoutWhatStays } from './whatStays';
import { wholeListTold } from './wholeListTold';

const NAMES_SELLER = /(?<!\p{L})(?:supplier|msambazaji)(?!\p{L})/iu;

/** "Tumelipa kutoka QIM": the company's own fund pays like an account, unless it is called the supplier. */
export const withOwnFund = (records: readonly NamedRecord[], words: string, { payers = [] }: ExpenseImportSession) =>
  records.map((record) =>
    record.sort === 'supplier' &&
    !NAMES_SELLER.test(words) &&
    payers.some(({ id, isOwnFund }) => isOwnFund && id === record.row.id)
      ? { ...record, sort: 'account' as const }
      : record,
  );

/** "Ni DNG", "ondoa DVC": of the trucks that a list has, or may mean, each is named by its letters. "DAR" is a town, too. */
export function withTrucksOfList(words: string, { rows }: ExpenseImportSession): string {
  const trucks = new Set(
    rows.flatMap(({ file, possibleTrucks = [] }) => [...possibleTrucks, ...platesIn(file.truckHint)]),
  );
  const isClear = (letters: string) =>
    !isTown(letters) && [...trucks].filter((truck) => truck.endsWith(letters)).length === 1;
  return [...trucks]
    .filter((truck) => isClear(truck.slice(-3)))
    .reduce(
      (said, truck) => said.replace(new RegExp(`(?<![A-Z\\d]|\\d )${truck.slice(-3)}(?![A-Z\\d])`), truck),
      words,
    );
}

/** "T 876 DPT siyo DGX": behind a whole plate, a part of a wrong one says no more. */
const PART_DENIED =
  /(?<=(?<!\p{L})T ?\d{3} ?[A-Z]{3}),?\s+(?:si|sio|siyo|not)\s+(?:[yw]a\s+)?(?:\d{3}|[A-Z]{3})(?![\p{L}\d,.]*\d|\p{L}|\s\p{Lu}{3}(?!\p{L}))/gu;

/** "Tafadhali onyesha kwamba imelipwa" asks for no list. */
const SHOWS_THAT = /(?<!\p{L})(?:onyesha|andika|show|note|record)\s+(?:kwamba|kuwa|that)\s/iu;

/** "Si imeandikwa PAID hapo chini?" says that it is. */
const SURELY = /^\W*si\s+(?=[^,;.?]*\?)/iu;

/** "… kwa sababu muuzaji alitupa punguzo la 12,000": why something is so changes nothing more. "Maana yake" says what it is. */
const REASONS =
  /[\s,;]*(?<!\p{L})(?:kwa sababu|kwa kuwa|kwa vile|kwani|maana(?!\s+yake)|because|since(?!\s+\d))\s(?:(?!\s(?:kwa hiyo|hivyo|so)\s)[^,;.]|[.,]\d)*/giu;
/** "Ni T 742 DZG, wamekosea namba": behind what is right, that they were wrong says why. */
const WERE_WRONG =
  /(?<=(?<!\p{L})(?:ni|iwe|ilikuwa|was|is)\s+(?:[^\s,;.]+\s+){0,4}[^\s,;]+)[\s,;]+(?:(?:wa|a|ni|tu)me(?:kose|changany)a|they (?:got|mixed|wrote) \p{L}+)(?:\s+\p{L}+){0,2}(?=\W*$)/iu;
const withoutReasons = (words: string) => words.replace(REASONS, '').replace(WERE_WRONG, '');

/** "Kigali agent's list. All paid from …": what the file is says nothing of its lines. */
const WHAT_IT_IS =
  /^\W*[^\d,;.]*(?<!\p{L})(?:list|file|faili|sheet|orodha|statement|form|fomu|karatasi)\s*[.:]\s+(?=\S)/iu;

/** Verbs with which people say what shall be changed, or not be done; whoever begins with another one wants something else. */
const CHANGES = new RegExp(
  wrapped`
    ^\W*(?:(?:tafadhali|please|naomba)\W+)*(?:
      toa|weka|ongeza|add|lipa|lipia|pay|rekodi|andika|record|badilisha|rekebisha|edit|update|change|post|ondoa|
      futa|ruka|delete|remove|usi\p{L}{3,}
    )(?!\p{L})
  `,
  'iu',
);

/** "Toa repair za mwezi huu" wants a list. */
const WANTS_LIST = /^\W*toa\s\D*(?<!\p{L})(?:mwezi|wiki|mwaka)\s+(?:huu|hii|huo|hiyo|jana|uliopita|iliyopita)\W*$/iu;

/** Does it begin with what shall be done with something else than the lines? */
export const ordersOther = (words: string) => (beginsWithVerb(words) && !CHANGES.test(words)) || WANTS_LIST.test(words);

function asksForOther(words: string): boolean {
  return ordersOther(words) || asksOfLines(words) || asksForRecords({ text: words, words }) || beginsWithRequest(words);
}

const OF_FIGURE = /^(?:idadi|lita|jumla|bei|tarehe)\b/i;
/** "Mstari 2 lita 390" is one, and "mstari 2 lita moja ni 3,050" or "mstari 2 tarehe 30 ni ya T 742 DZG" only begins so. */
function isCommand(words: string): boolean {
  const order = readLineNumber(words)?.rest ?? '';
  const isRight = !OF_FIGURE.test(order) || (readRowEdit(order) !== null && platesIn(order).length === 0);
  return isLineOrder(words) && isRight && !NOT_RIGHT.test(words);
}

/** "Cash ni ya petty cash Dar" is said of all lines that have "cash". */
const WHICH_CASH = /(?<!petty )(?<!\p{L})cash\s+(?:ni|is|means|was|ilikuwa)(?!\p{L})/iu;

/** "Ongeza Jackson Shirima T 103 DQC 50,000" changes nothing of another Jackson's line. */
const addsLine = (words: string, open: ExpenseImportSession) =>
  addsToFile(words) && feesAdded(words, open.rows).length === 0 && costsAdded(words, open) !== null;

/** What commands say, how a bill is to be booked, and which trucks share it, is read to its last word. */
const isRead = (words: string, open: ExpenseImportSession) =>
  isCommand(words) ||
  (readSupplierCommand(words) !== null && !/[,;.]\s/.test(words)) ||
  (open.rows.length > 1 && WHICH_CASH.test(words)) ||
  withBillSaid(open, words).open !== open ||
  addsLine(words, open) ||
  mayNameDebt(words, open) ||
  saysNoTrip(words, open) ||
  sharersNamed(words, open) !== null;

/** "Mafuta ya jana na leo", of a file that has both days: that is what they are called, and changes none. */
function withoutDaysOfFile(facts: readonly Fact[], { rows }: ExpenseImportSession): readonly Fact[] {
  const said = new Set(facts.flatMap((fact) => (fact.is === 'day' && !fact.isDenied ? [fact.day] : [])));
  const own = new Set(rows.map(({ file }) => file.expenseDate));
  const isWhole = said.size > 1 && said.size === own.size && [...said].every((day) => own.has(day));
  return isWhole ? facts.filter(({ is }) => is !== 'day') : facts;
}

/** "Ya Jackson, yule aliyeko Tunduma" tells the truck, and changes nothing of what has paid. */
export function withoutWhereaboutsOf(
  facts: readonly Fact[],
  words: string,
  { rows }: ExpenseImportSession,
): readonly Fact[] {
  const open = rows.filter(({ isSkipped }) => !isSkipped);
  const isPaid = open.every(({ paidBy, supplierId }) => hasPaid(paidBy, supplierId));
  const hasTrucks = open.every(({ file }) => plateOfLine(file) !== '');
  const asked = !isPaid ? 'account' : hasTrucks ? null : 'other';
  return facts.filter((fact) => !tellsWhereabouts(fact, words, asked));
}

const TELLS_MORE: readonly Fact['is'][] = ['party', 'paid', 'owed', 'funds', 'wallet', 'truck', 'out'];
const withoutFigure = ({ facts, rest }: Told, value: number): Told => ({
  facts: facts.filter((fact) => fact.is !== 'figure' || fact.value !== value),
  rest,
});

/** "Sijui rate yake, dereva alipewa 270,000": what a cost was worth makes up for it. */
const RATE_UNKNOWN = new RegExp(
  wrapped`
    (?:^|[,;.]\s*)(?:ha(?:tu|wa)?ju[ai]|sijui|sina|hatuna|sikumbuki|(?:i |we )?(?:don['’]?t|do not) (?:know|have)|no)\s
    [^,;.]*?(?<!\p{L})(?:rate|kursi?|kiwango)(?!\p{L})[^,;.]*[,;.]?\s*(?:(?:ila|lakini|but)\s)?
  `,
  'iu',
);

/** "Chakula" is no canteen called so. */
export const isOnlyWord = (fact: Fact) =>
  fact.is === 'party' && Object.values(fact.named).every(({ doubt }) => doubt >= 2);
const isListed = (facts: readonly Fact[], open: ExpenseImportSession) =>
  linesOf(facts, open).some(({ row, line }) =>
    facts.every((fact) => isOnlyWord(fact) || (!fact.isDenied && isOfLine(fact, row, line))),
  );

/** "Ya T 402 DAB ni spare", where that is what it is. */
const isSoAlready = (facts: readonly Fact[], open: ExpenseImportSession) => facts.length > 1 && isListed(facts, open);

/** "Parking tu" may say for which line alone something holds. */
export const MORE_THAN_NAME = /^(?!.*(?<!\p{L})(?:tu|pekee|only|just)(?!\p{L})).*\p{L}{4}/isu;
/** "Posho ya Jackson ni ya gari lingine" */
const OF_ANOTHER = /(?<!\p{L})(?:\p{L}{0,2}ingine|(?:an)?other|\p{L}*kose\p{L}+|wrong)(?!\p{L})/iu;

const OF_LINE = /^mstari (\d+) /;
const IS = /\s(?:ni|iwe|ziwe|i?likuwa|zilikuwa|is|are|was|were)\s/iu;

/** "The alignment and the bearing were 60,000 each": whatever is told of one of them is told of the other. */
function missesName(orders: readonly string[], words: string, open: ExpenseImportSession): boolean {
  const [subject = '', told] = words.split(IS);
  const names = told ? subject.split(/\s(?:na|and)\s/iu) : [];
  const lines = names.map((name) => linesNamedIn(name, waitingIn(open)).flatMap((named) => named.lines));
  const isOrdered = ([line = 0, another]: readonly number[]) => {
    const row = rowOf(open.rows, line);
    // One of them may have it already.
    const isSo = row && orders.every((order) => changesNothing(order.replace(OF_LINE, ''), row));
    return !row || another !== undefined || isSo || orders.some((order) => order.startsWith(`mstari ${line} `));
  };
  return names.length > 1 && orders.every((order) => OF_LINE.test(order)) && !lines.every(isOrdered);
}

/** What a sentence whose trucks are written whole tells of the lines. */
export function ordersIn(said: string, records: readonly NamedRecord[], open: ExpenseImportSession) {
  const words = withoutToldOtherwise(said);
  const lines = open.rows.map((_, at) => lineAt(open.rows, at));
  const { facts: all, rest } = factsIn(words, records, lines);
  const ofCosts = withoutOwnStories(withoutDaysOfPeople(all, words), words, open.rows);
  const waiting = linesOf(ofCosts, open);
  const called = withKindsGiven(withoutSellersOfOthers(ofCosts, words, waiting), words, waiting);
  const ofLines = withWorkNamed(called, words, waiting);
  const facts = withoutWhereaboutsOf(ofLines, words, open);
  const namesPayer = facts.some((fact) => fact.is === 'funds' || (fact.is === 'party' && fact.named.account));
  if (namesPayer && lines.length > 1 && OF_SOME.test(words)) return null;
  const priced = { facts: withoutDaysOfFile(facts, open).map((fact) => withPriceOfLitre(fact, open.rows)), rest };
  const told = withoutDifferences(priced, words, open);
  const prices = pricesTold(told, words, open);
  if (prices.length > 0) return prices;
  const ofOthers = groupsPaid(told, words, open) ?? othersTold(told, words, open);
  if (ofOthers) return ofOthers;
  if (restMatters(told, open.rows.length > 1)) return null;
  // "Hii ni list ya jana na leo"
  const isOfFile = all.length > 0 && told.facts.length === 0;
  const isSo = isCalledSo(told, words, open) || isAsListed(told, words, open) || areKindsSo(told.facts, words, waiting);
  if (isOfFile || isSo) return [POST_ALL];
  const ofWhole = wholeListTold(told, words, open);
  if (ofWhole) return ofWhole;
  const rate = rateTold(told, words, open);
  const besides = rate === null ? told : withoutFigure(told, rate);
  // "2600 kwa dola" alone says nothing of the lines.
  if (rate !== null && !besides.facts.some(({ is }) => TELLS_MORE.includes(is))) return [rateOrder(rate, open)];
  const found = allTold(besides, words, open) ?? paidAndOwed(besides, words, open) ?? linesTold(besides, words, open);
  const orders = found && missesName(found, words, open) ? null : found;
  if (rate === null) return orders;
  return orders || isSoAlready(besides.facts, open) ? [rateOrder(rate, open), ...(orders ?? [])] : null;
}

const DOLLAR_RATE = /^\W*(?:na\s+|and\s+)?(?:ya\s+)?(?:dola|dollars?|usd)\s+([23][,.]?\d{3})\W*$/iu;

/** "Rate 108, petty cash ya Tunduma": what another currency is worth stands apart from what is said of lines. */
function ordersBesideRates(words: string, records: readonly NamedRecord[], open: ExpenseImportSession) {
  const clauses = clausesWithRates(words);
  const known = clauses.filter((clause) => rateFor(clause, open) !== null);
  // "Kwacha 115, dola 2600": beside another rate, it is one, too.
  const asRate = (clause: string) => (known.length > 0 ? clause.replace(DOLLAR_RATE, 'rate $1') : clause);
  const rates = clauses.flatMap((clause) =>
    known.includes(clause) || asRate(clause) !== clause ? asRate(clause) : [],
  );
  const others = clauses.filter(
    (clause) =>
      !known.includes(clause) && asRate(clause) === clause && !(known.length > 0 && tellsExchange(clause, open)),
  );
  if (rates.length > 0 && others.length === 0) return rates;
  const orders = rates.length > 0 && others.length > 0 ? ordersIn(others.join(', '), records, open) : null;
  return orders && [...rates, ...orders];
}

const SENTENCES = /[.;!]\s+/;
const CLAUSES = /[,.;!]\s+/;
const sentencesOf = (words: string, ends = SENTENCES) => words.split(ends).filter((each) => /\p{L}/u.test(each));
const OF_LIST = [PAID_BY, TRUCK_OF_ALL, KIND_OF_ALL];
const isRate = (order: string) => order.startsWith('rate ');

/** "Parking ilikuwa ya usiku", behind what has paid all of it, is no other account. */
function tellsNothingNew(
  sentence: string,
  records: readonly NamedRecord[],
  open: ExpenseImportSession,
  isRemark: boolean,
): boolean {
  const numbers = open.rows.map((_, at) => lineAt(open.rows, at));
  const told = factsIn(sentence, records, numbers);
  const facts = told.facts.filter((fact) => fact.is !== 'figure' || fact.measure !== 'time');
  if (OF_ANOTHER.test(told.rest)) return false;
  return (
    isSoAlready(told.facts, open) ||
    (isRemark && MORE_THAN_NAME.test(told.rest) && !restMatters(told, true) && isListed(facts, open))
  );
}

/**
 * "Ya T 402 DAB ni spare. Mstari 6 ni ya T 876 DPT": each sentence is about the lines that it names itself. Null where one of
 * them only makes sense beside the others.
 */
function ordersOfSentences(
  words: string,
  records: readonly NamedRecord[],
  open: ExpenseImportSession,
  ends = SENTENCES,
) {
  const sentences = open.rows.length > 1 ? sentencesOf(words, ends) : [];
  if (sentences.length < 2) return null;
  // "Kwacha ni 100"
  const isOfRate = (order: string) => isRate(order) || rateFor(order, open) !== null;
  const ofEach = sentences.map((each) => {
    // "Mstari 1 ni road toll" is a command as it stands.
    const ofLine = isCommand(each) ? [each] : null;
    const orders = ordersBesideRates(each, records, open) ?? ordersIn(each, records, open) ?? ofLine;
    // What a sentence tells may be so already.
    return orders?.join() === POST_ALL ? [] : orders;
  });
  // "Zimetoka petty cash Tunduma" is said of all lines, whatever the next sentence tells of some, or leaves open.
  const isPaid = ofEach.find((orders) => !orders?.every(isOfRate))?.[0]?.startsWith(PAID_BY) === true;
  const isKnown = (orders: readonly string[]) =>
    orders.every((order) => OF_LINE.test(order) || isOfRate(order) || OF_LIST.some((of) => order.startsWith(of)));
  const told = ofEach.map((orders, at) => {
    const sentence = sentences[at] ?? '';
    if (orders) return isKnown(orders) ? orders : null;
    return tellsNothingNew(sentence, records, open, isPaid && at > 0)
      ? []
      : isPaid && ends === SENTENCES
        ? [sentence]
        : null;
  });
  if (told.includes(null)) return null;
  const orders = told.flatMap((each) => each ?? []);
  const lines = told.flatMap((each) => [...new Set(each?.flatMap((order) => OF_LINE.exec(order)?.[1] ?? []))]);
  return orders.length > 0 && new Set(lines).size === lines.length ? orders : null;
}

/** The truck of one sentence isn't that of a line which only another sentence names. */
function mixesTrucks(orders: readonly string[], words: string, open: ExpenseImportSession): boolean {
  const sentences = sentencesOf(words);
  return (
    sentences.length > 1 &&
    orders.some((order) => {
      const [, line = '', truck = ''] = /^mstari (\d+) lori (.+)$/.exec(order) ?? [];
      const row = open.rows[positionOf(open.rows, Number(line))];
      const said = sentences.find((each) => each.includes(truck)) ?? '';
      const names = factsIn(said, [], [Number(line)]).facts.some((fact) => row && isOfLine(fact, row, Number(line)));
      // "Parking ya Ubungo ni ya T 617 DAR. Chai …"
      const called = thoseThatSay(said, linesOf([], open));
      const isOfOther = called.length > 0 && !called.some((each) => each.row === row);
      return truck !== '' && row !== undefined && ((plateOfLine(row.file) !== '' && !names) || isOfOther);
    })
  );
}

/** "Ile ya 617 …" means the line that has this truck, also where the books have it: it is no new truck of another one. */
const takesTruckOfBooked = (orders: readonly string[], { rows }: ExpenseImportSession) =>
  orders.some((order) => {
    const [, line = '', truck = ''] = /^mstari (\d+) lori (.+)$/.exec(order) ?? [];
    const own = rows[positionOf(rows, Number(line))];
    const isOfBooked = rows.some((row) => isRowAlreadyPosted(row) && truckPlatesMatch(plateOfLine(row.file), truck));
    return truck !== '' && own !== undefined && plateOfLine(own.file) !== '' && isOfBooked;
  });

const FIRST_CLAUSE = /^([^,.;]+),\s+(?=[^,.;]+?\s(?:ni|is|are|was|were)\s)/iu;

/** "Harbo dollars, amende ni road toll": an account alone stands in front of what is said of one line, and has paid all of them. */
const withPayerApart = (words: string, records: readonly NamedRecord[], open: ExpenseImportSession) =>
  words.replace(FIRST_CLAUSE, (typed, first: string) =>
    ordersIn(first, records, open)?.every((order) => order.startsWith(PAID_BY)) ? `${first}. ` : typed,
  );

/** What sentences tell of the lines, and of what money is worth. */
export function toldIn(
  typed: string,
  records: readonly NamedRecord[],
  open: ExpenseImportSession,
): readonly string[] | null {
  const words = open.rows.length > 1 ? withPayerApart(typed, records, open) : typed;
  const { orders: ofOffice, rest } = officeTold(words, open);
  if (ofOffice.length > 0) {
    const others = rest ? toldIn(rest, records, open) : [];
    return others && [...others, ...ofOffice];
  }
  const money = currencyTold(words, open);
  if (money) {
    const others = money.rest ? toldIn(money.rest, records, open) : [];
    return others && [...money.orders, ...others.filter((order) => order !== POST_ALL)];
  }
  const ofSentences = ordersOfSentences(words, records, open);
  const orders =
    ofSentences ??
    ordersBesideRates(words, records, open) ??
    ordersIn(words, records, open) ??
    // "Bei zote ni 3,060, toa kwenye balance yetu"
    ordersOfSentences(words, records, open, CLAUSES);
  return orders && !mixesTrucks(orders, words, open) && !takesTruckOfBooked(orders, open) ? orders : null;
}

/** "Ndio", where "Ni T 103 DQC?" is asked, names that truck. */
function withTruckAgreed(words: string, open: ExpenseImportSession): string {
  const truck = truckAsked(open);
  const { says, rest } = readOpening(words);
  return truck && says === 'yes' && platesIn(rest).length === 0 ? `lori ni ${truck}, ${rest}` : words;
}

/** What a message tells of the lines of an open file, whatever its words, as commands; null where it isn't clear. */
export async function ordersTold(turn: Turn, open: ExpenseImportSession): Promise<readonly string[] | null> {
  const received = withSignsSpelt(withDigitsRead(withReceivedSaid(turn.words, open), open));
  if (received !== turn.words) return ordersTold({ ...turn, words: received }, open);
  const plates = withTrucksOfList(turn.words, open);
  const here = withoutWhereabouts(plates);
  if (here !== plates) return ordersTold({ ...turn, words: here }, open);
  const ofStore = storeTold(turn.words, open);
  if (ofStore.length > 0) return ofStore;
  const ofTrip = lineOfTruckOnTrip(turn.words, open);
  if (ofTrip) return [ofTrip];
  const ofRightTruck = linesOfWrongTruck(turn.words, open);
  if (ofRightTruck.length > 0) return ofRightTruck;
  const asked = withTruckAgreed(turn.words.replace(SHOWS_THAT, '').replace(SURELY, '').replace(RATE_UNKNOWN, ''), open);
  const ofLines = withoutRestOwed(withoutOldBalanceSaid(asked, open), open);
  const heard = withoutTakenBackSaid(ofLines, open);
  if (heard === '' || namesDebtPaid(heard, open)) return [POST_ALL];
  const typed = withoutDayOfDebt(heard, open);
  // "No 3" is a line.
  const said = withoutWhatStays((/^\W*no\W*\d/i.test(typed) ? '' : afterNo(typed)) || typed);
  if (asksOfAccount(said, open.payers ?? [])) return null;
  // "Ya T 810 DVD …, iache" lets go of that one.
  const isAnswer = readAnswer(said) !== null && !namesLine(said);
  if (isAnswer || asksForOther(said) || isRead(withoutDayOfDebt(turn.words, open), open)) return null;
  const plated = withTruckSaidAgain(await withWholePlates(withTrucksOfList(said, open), turn.options.token));
  const words = withLinesCalled(plated.replace(PART_DENIED, ''), open);
  // What has no trip is called by a name of its own: "leseni ya LATRA".
  if (namesStandingCost(words) && !open.rows.every(({ monthly }) => monthly)) return null;
  const records = withOwnFund(await readRecordNames({ ...turn, words }), words, open);
  const whole = withOwnFunds(words, open);
  const plain = withoutReasons(whole).replace(WHAT_IT_IS, '');
  const found = toldIn(plain, records, open) ?? (plain === whole ? null : ordersIn(whole, records, open));
  const told = found && ofLinesAsked(found, words, open);
  // "Petty cash Dar, na ile ada pia"
  return told && feesAdded(words, open.rows).length > 0 ? [ADDS_COSTS + words, ...told] : told;
}
