import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { isPictureFile } from '@/records/documents/pickedFile';
import { costKindIn } from '@/records/expenses/costKind';

import { isPayoutWallet, WALLET_PAYS_ALONE } from '../money/accounts';
import { beyondBalance } from './beyondBalance';
import { discountLines } from './creditNotes';
import { dayPaidOf } from './dayPaid';
import { debtBeside } from './debtsPaid';
import { oddRates, rateText } from './dollarLines';
import { reResolveRoutesInSession } from './expenseComparison';
import { FROM_THEIR_FUNDS, fundsThatMayPay } from './fundsSaid';
import {
  amountOfLine,
  DOUBTS,
  dayOfLine,
  otherAmounts,
  STATUS_LABELS,
  suppliersOf,
  tellTypes,
  truckOf,
} from './importTexts';
import {
  currencyOfAmounts,
  type ExpenseImportRow,
  type ExpenseImportSession,
  exchangedOf,
  type ImportReply,
  isRowAlreadyPosted,
  lineAt,
  rowOf,
  writtenCurrency,
} from './importTypes';
import { hasPaid, isCashAlone, isPaidInOtherMoney, isUnknownFunds, lacksPayer } from './linePayer';
import { HAS_NO_TRIP, mayHaveNoTrip } from './monthlyLines';
import { officeText } from './officeCosts';
import { besidePaper } from './onPaper';
import { paidOnPaper } from './otherRest';
import { isOfUnknownTruck } from './othersTrucks';
import { payOrders } from './payOrders';
import { withTotalsProven } from './provenLines';
import { plateOfLine, tripUnderWay } from './routeResolution';
import { anotherCost } from './rowEdits';
import { areOfOneBill } from './saidOfBill';
import { feesText, isTillCharge, leavesTill } from './tillCharges';

type Positions = readonly number[];

/** The lines by what becomes of them. */
interface BulkReviewPlan {
  readonly alreadyPosted: Positions;
  readonly ready: Positions;
  /** Equal to a line above them: they aren't sent, and not booked. */
  readonly repeated: Positions;
  /** Their user doesn't want them booked. */
  readonly skipped: Positions;
  readonly issues: Positions;
}

const MOST_READY = 25;
const MOST_ISSUES = 15;
const MOST_AMOUNTS = 3;
const MOST_LATE = 3;
const MOST_DEBTS = 3;

function placeOf(row: ExpenseImportRow): keyof BulkReviewPlan {
  if (isRowAlreadyPosted(row)) return 'alreadyPosted';
  if (row.isSkipped) return 'skipped';
  if (row.sameAs !== undefined) return 'repeated';
  if (row.unheard !== undefined) return 'issues';
  const hasPlace = row.paysOwed ?? row.monthly ?? ((row.routeId && row.expenseTypeId) || leavesTill(row));
  return row.status === 'not_posted' && hasPlace && !lacksPayer(row) ? 'ready' : 'issues';
}

export function buildBulkReviewPlan({ rows }: Pick<ExpenseImportSession, 'rows'>): BulkReviewPlan {
  const places = rows.map(placeOf);
  const at = (place: keyof BulkReviewPlan) => places.flatMap((each, position) => (each === place ? position : []));
  return {
    alreadyPosted: at('alreadyPosted'),
    ready: at('ready'),
    repeated: at('repeated'),
    skipped: at('skipped'),
    issues: at('issues'),
  };
}

export function rowsAt({ rows }: ExpenseImportSession, positions: Positions): readonly ExpenseImportRow[] {
  return positions.flatMap((position) => rows[position] ?? []);
}

export function countIssuesByStatus(open: ExpenseImportSession, positions: Positions): string {
  const counts = new Map<string, number>();
  for (const row of rowsAt(open, positions)) counts.set(issueOf(row), (counts.get(issueOf(row)) ?? 0) + 1);
  return [...counts].map(([issue, count]) => `${count} ${issue}`).join(', ');
}

/** Its truck is known, and not on which of its trips it was. */
export const lacksTrip = (row: ExpenseImportRow) =>
  row.status === 'pick_route' ||
  (row.status === 'missing_route' && plateOfLine(row.file) !== '' && !isOfUnknownTruck(row));

/** Its figures agree: something else is asked about it. */
const isAsked = ({ file }: ExpenseImportRow) => file.currency !== undefined || file.doubt !== undefined;

function issueOf(row: ExpenseImportRow): string {
  if (row.unheard !== undefined || lacksPayer(row)) return 'inahitaji jibu lako';
  if (row.status === 'missing_route' && isOfUnknownTruck(row)) return 'lori halijulikani';
  return row.status === 'file_math_error' && isAsked(row) ? 'inahitaji jibu lako' : STATUS_LABELS[row.status];
}

/** The first lines, and how many more there are. */
function firstLines(lines: readonly string[], most: number): readonly string[] {
  const more = lines.length > most ? [`  … na ${lines.length - most} zingine`] : [];
  return [...lines.slice(0, most), ...more];
}

function bulkLineLabel({ rows }: ExpenseImportSession, position: number): string {
  const row = rows[position];
  if (!row) return '';
  const { file, routeDetail, routeLabel, expenseTypeLabel: type, monthly, paidBy, owed, paysOwed, takenBack } = row;
  const line = lineAt(rows, position);
  const exchanged = exchangedOf(row);
  const written = exchanged && formatMoneyWithCents(exchanged.total, exchanged.currency);
  const inTheirs = written ? ` (${written})` : '';
  if (leavesTill(row)) {
    const what = isTillCharge(row) ? `makato ya ${paidBy?.label}` : `gharama ya ofisi, kutoka ${paidBy?.label}`;
    const facts = [file.expenseDate, file.description, formatMoneyWhole(file.total) + inTheirs, what];
    return `${line}. ${facts.join(' · ')}`;
  }
  const ofTruck = monthly?.isOffTrip ? 'lori halikuwa safarini: gharama ya lori' : `gharama ya mwezi ${monthly?.month}`;
  const ofTrip = monthly ? ofTruck : (routeLabel ?? routeDetail ?? 'route?');
  const route = paysOwed && owed ? `inalipa deni la ${owed.day}` : ofTrip;
  const isFuel = costKindIn(type) === 'fuel';
  const count = file.qty > 1 ? ` ×${file.qty}` : '';
  // Who pays by phone gets no litres on his message.
  const what = isFuel ? (count ? `${file.qty}L` : `${type}, lita hazijulikani`) : `${type}${count}`;
  const less = takenBack ? ` (credit note imetoa ${formatMoneyWhole(takenBack.total, writtenCurrency(row))})` : '';
  const money = formatMoneyWhole(file.total) + inTheirs + less + besidePaper(row);
  const day = paysOwed ? dayPaidOf(row) : file.expenseDate;
  const facts = [day, truckOf(row), what, money, route];
  return `${line}. ${facts.join(' · ')}`;
}

function reasonOf(row: ExpenseImportRow, number: number): string {
  const { status, file, routeCandidates, likelyTruck, possibleTrucks = [], maybeBooked, unheard } = row;
  const line = `mstari ${number}`;
  if (unheard !== undefined) {
    return ` — sikuelewa "${unheard}": rekebisha ("${line} jumla …"), au sema "${line} ni sawa"`;
  }
  if (isPaidInOtherMoney(row)) {
    const kept = row.dollars ? 'gharama za mwezi huandikwa na kulipwa kwa shilingi tu' : 'gharama hii ni ya shilingi';
    return ` — ${row.paidBy?.label} ni akaunti ya dola, na ${kept}. Imelipwa kutoka akaunti gani? Sema mf. "${line} imelipwa na petty cash Tunduma", au "${line} ni deni"`;
  }
  if (lacksPayer(row)) {
    if (isPayoutWallet(file.paidFrom ?? ''))
      return ` — ${WALLET_PAYS_ALONE} Kama si hivyo, sema "${line} imelipwa na …"`;
    const source = file.paidFrom ? ` kutoka "${file.paidFrom}": ni akaunti gani?` : '. Kutoka akaunti gani?';
    return ` — imelipwa${source} Sema mf. "${line} imelipwa na petty cash Tunduma", au "${line} ni deni"`;
  }
  if (status === 'missing_route' && likelyTruck) {
    return ` — lori hili halipo. Ni ${likelyTruck}? Sema "${line} lori ${likelyTruck}"`;
  }
  if (status === 'maybe_posted') return `: ${maybeBooked}. Ni nyingine? Sema "${anotherCost(number)}"`;
  if (status === 'pick_route' && routeCandidates) return ` (${routeCandidates.length} routes)`;
  if (status === 'missing_route' && !plateOfLine(file) && possibleTrucks[0]) {
    const written = file.truckHint ? `"${file.truckHint}" ni` : 'ni ya';
    return ` — ${written} ${possibleTrucks.join(' au ')}? Sema "${line} lori ${possibleTrucks[0]}"`;
  }
  if (status === 'missing_route' && !plateOfLine(file)) return ' — haina lori';
  if (status === 'missing_route' && isOfUnknownTruck(row)) {
    return ` — lori hili si la kampuni. Ni lori gani? Sema "${line} lori …"`;
  }
  if (status === 'missing_route') return ` — tarehe ${file.expenseDate} haiko ndani ya route yoyote ya lori`;
  if (status === 'missing_type') return ` ("${file.expenseTypeName}"): sema "${line} aina …"`;
  if (file.currency) return ` — iko kwa ${file.currency}, andika bei kwa TZS`;
  if (!file.doubt) return '';
  const answers = {
    sum: 'ni jumla',
    summary: 'ruka',
    'left over': 'ruka',
    'several trucks': 'gawa sawa',
    balance: 'jumla …',
    total: 'jumla …',
    refused: 'ruka',
    planned: 'ruka',
    'one of several': 'ruka',
    'seen before': 'ruka',
    'too small': 'bei …',
    'too large': 'bei …',
  };
  if (file.doubt === 'no day') return ` — ${DOUBTS['no day']}: sema "${line} tarehe …"`;
  if (file.doubt === 'amount') {
    const maybe = file.amounts
      ?.slice(0, MOST_AMOUNTS)
      .map((amount) => formatMoneyWithCents(amount, currencyOfAmounts(row)));
    // Two amounts that contradict each other can both be read.
    const [, another] = maybe ?? [];
    const lacking = file.unitPrice > 1 ? 'idadi' : file.qty > 1 ? 'bei' : 'kiasi';
    if (file.total === 0 && !maybe) return ` — haina ${lacking}: sema "${line} ${lacking} …"`;
    const isAddedWrongly = another && file.amounts?.[0] === file.totalBelow?.read;
    const why = isAddedWrongly
      ? `vitu vyake ni jumla ${maybe?.[0]}, lakini imeandikwa ${another}. Kipi kililipwa?`
      : another
        ? `kiasi ni ${maybe?.join(' au ')}?`
        : `${DOUBTS.amount}${maybe?.[0] ? ` (${maybe[0]}?)` : ''}:`;
    return ` — ${why} ${another ? 'Sema' : 'sema'} "${line} kiasi …"`;
  }
  if (file.doubt === 'product') {
    const product = formatMoneyWhole(file.qty * file.unitPrice);
    return ` — ${file.qty} × ${formatMoneyWhole(file.unitPrice)} ni ${product}, imeandikwa ${formatMoneyWhole(file.total)}. Kipi ni sahihi? Sema "${line} jumla …"`;
  }
  const other = answers[file.doubt];
  return ` — ${formatMoneyWhole(file.total)} ${DOUBTS[file.doubt]}: sema "${line} ni gharama" au "${line} ${other}"`;
}

function issueLine({ rows }: ExpenseImportSession, position: number): string {
  const row = rows[position];
  if (!row) return '';
  const hasNoTruck = !plateOfLine(row.file) || isOfUnknownTruck(row);
  const isTold =
    row.unheard !== undefined ||
    lacksPayer(row) ||
    (row.status === 'missing_route' && hasNoTruck && !row.likelyTruck) ||
    (row.status === 'file_math_error' && isAsked(row));
  const label = isTold ? '' : ` — ${STATUS_LABELS[row.status]}`;
  const { description } = row.file;
  // Without a truck of its own, only its words tell which line it is.
  const amount = amountOfLine(row);
  const isTruckEnough = plateOfLine(row.file) && row.file.doubt !== 'sum' && row.file.doubt !== 'one of several';
  const what = isTruckEnough ? truckOf(row) : description;
  const payer = row.paidBy ? ` · ${row.paidBy.label}` : '';
  const line = lineAt(rows, position);
  return `  ${line}. ${dayOfLine(row)} · ${what} · ${amount}${payer}${label}${reasonOf(row, line)}`;
}

/** Names lines that count as one with another. */
export function repeatedLines({ rows }: ExpenseImportSession, positions: Positions): readonly string[] {
  if (positions.length === 0) return [];
  const pairs = positions.map(
    (position) => `${lineAt(rows, position)} (= ${lineAt(rows, rows[position]?.sameAs ?? 0)})`,
  );
  return [
    '',
    `⚠ Haitarekodiwa, ni sawa na mstari mwingine wa faili: ${pairs.join(', ')}.`,
    `Ni gharama mbili kweli? Sema **${anotherCost(lineAt(rows, positions[0] ?? 0))}**, nao utarekodiwa pia.`,
  ];
}

function supplierLines(ready: readonly ExpenseImportRow[]): readonly string[] {
  const suppliers = suppliersOf(ready);
  const isOne = suppliers.length === 1 && suppliers[0]?.count === ready.length;
  return suppliers.map(({ label, isKnown, count }) => {
    const lines = isOne ? '' : ` · mistari ${count}`;
    if (isCashAlone(label)) return `⚠ "${label}" ni akaunti gani? Sema mfano "cash ni petty cash Tunduma"${lines}`;
    return isKnown
      ? `Supplier: ${label} (itaonekana chini ya supplier huyu)${lines}`
      : `⚠ Supplier "${label}" haijulikani — zitaonekana kwenye route tu, si chini ya supplier${lines}`;
  });
}

/** The tills and accounts that have paid, and what is owed: a clerk sees what his paper doesn't say. */
function payerLines(ready: readonly ExpenseImportRow[]): readonly string[] {
  const sums = new Map<string, { count: number; sum: number }>();
  for (const [state, amount] of ready.flatMap(paymentsOf)) {
    const { count, sum } = sums.get(state) ?? { count: 0, sum: 0 };
    sums.set(state, { count: count + 1, sum: sum + amount });
  }
  return [...sums].map(([state, { count, sum }]) => `${state}: ${formatMoneyWhole(sum)} · mistari ${count}`);
}

const OWED = 'Haijalipwa, itabaki deni';

/** Who has paid how much of a line, and what of it stays owed. */
function paymentsOf(row: ExpenseImportRow): readonly [string, number][] {
  const { paidBy, file, supplierId, supplierLabel } = row;
  if (!hasPaid(paidBy, supplierId)) return [[OWED, file.total]];
  const { label, isFunds, part = file.total } = paidBy;
  const day = dayPaidOf(row) === file.expenseDate ? '' : `, tarehe ${dayPaidOf(row)}`;
  const payment: [string, number] = [`Imelipwa kutoka ${label}${isFunds ? ` kwa ${supplierLabel}` : ''}${day}`, part];
  return part < file.total ? [payment, [OWED, file.total - part]] : [payment];
}

const IS_CASH = /\b(?:cash|petty|till)\b/i;

/** "Cash" may be that of any till: until somebody says which, the cost is owed. */
function unknownTill({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  const at = ready.find((position) => !rows[position]?.paidBy && IS_CASH.test(rows[position]?.file.paidFrom ?? ''));
  const text = rows[at ?? -1]?.file.paidFrom;
  return at === undefined
    ? []
    : [
        `⚠ "${text}" ni akaunti gani? Sema mf. "mstari ${lineAt(rows, at)} imelipwa na petty cash Tunduma", la sivyo inabaki deni.`,
      ];
}

/** What an office has spent is owed to nobody. */
function paidUnsaid(open: ExpenseImportSession, ready: Positions): readonly string[] {
  const isOwedToNobody = ({ paidBy, paysOwed, supplierLabel, file }: ExpenseImportRow) =>
    !paysOwed && !supplierLabel && (paidBy ? paidBy.isOwed === true : !file.paidFrom);
  const lines = ready.filter((at) => open.rows[at] && isOwedToNobody(open.rows[at]));
  const [first] = lines;
  if (first === undefined || ready.length < 2) return [];
  if (lines.length === ready.length)
    return [
      '⚠ Hakuna supplier anayedai. Zimelipwa kutoka akaunti gani? Sema mf. "zote zimelipwa na petty cash Tunduma", la sivyo ndio itaziandika kama deni.',
    ];
  const numbers = lines.map((at) => lineAt(open.rows, at));
  return [`⚠ Deni lisilo na supplier: mstari ${numbers.join(', ')}. Sema mf. "mstari ${numbers[0]} supplier …".`];
}

function fundsLines(open: ExpenseImportSession): readonly string[] {
  const funds = fundsThatMayPay(open);
  const told = `Kwa ${open.supplierLabel} tuna salio ${formatMoneyWhole(funds)}`;
  return funds > 0 ? [`${told}: kama ndilo limelipa, sema "${FROM_THEIR_FUNDS}".`] : [];
}

function unknownFunds({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  const at = ready.find((position) => {
    const { paidBy, supplierId } = rows[position] ?? {};
    return paidBy && isUnknownFunds(paidBy, supplierId);
  });
  const { supplierId, supplierLabel } = rows[at ?? -1] ?? {};
  const own = supplierId ? `Kama ni ${supplierLabel}, sema "${FROM_THEIR_FUNDS}". Kama siyo, sema` : 'Sema';
  return at === undefined
    ? []
    : [`⚠ Salio letu kwa supplier gani? ${own} "mstari ${lineAt(rows, at)} supplier …", la sivyo inabaki deni.`];
}

/** A receipt without a day that can be read is booked as of today: whoever says yes knows it. */
function undatedLines({ rows, fileName }: ExpenseImportSession, ready: Positions): readonly string[] {
  // A sheet of the month's costs has no days.
  const hasDay = ({ monthly }: ExpenseImportRow) => !monthly || isPictureFile({ uri: '', name: fileName });
  const undated = ready.flatMap((at) => (rows[at]?.file.isUndated && hasDay(rows[at]) ? lineAt(rows, at) : []));
  const [first, another] = undated;
  if (!first) return [];
  const days = new Set(
    undated.flatMap((line) => {
      const row = rowOf(rows, line);
      return row ? dayPaidOf(row) : [];
    }),
  );
  const areOfToday = days.size === 1 && days.has(businessDay());
  const told = `⚠ Tarehe ${areOfToday ? 'haikusomeka, nimeweka ya leo' : `si wazi, nimeweka ${[...days].join(', ')}`}`;
  return another && undated.length === rows.length
    ? [`${told} kwa mistari yote. Kama siyo, sema "zote ni za tarehe …".`]
    : [`${told}: mstari ${undated.join(', ')}. Kama siyo, sema "mstari ${first} tarehe …".`];
}

/** "Nimelipa leo", beside the receipt of another day */
function otherDaysSaid({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  return ready.flatMap((at) => {
    const { file, paidDay } = rows[at] ?? {};
    const line = `mstari ${lineAt(rows, at)}`;
    return file && paidDay?.isDoubted && paidDay.day !== file.expenseDate
      ? `⚠ Umesema ililipwa ${paidDay.day}, risiti inasema ${file.expenseDate}: nimechukua ya risiti. Kama siyo, sema "${line} tarehe ${paidDay.day}".`
      : [];
  });
}

/** A digit that a photo has lost puts a cost on a trip of another time. */
function lateLines({ fileName, rows, routesCatalog }: ExpenseImportSession, ready: Positions): readonly string[] {
  if (!isPictureFile({ uri: '', name: fileName })) return [];
  return ready.flatMap((at) => {
    const row = rows[at];
    const trip = row && !row.file.isUndated ? tripUnderWay(row, routesCatalog) : '';
    const line = `mstari ${lineAt(rows, at)}`;
    return trip
      ? `⚠ Safari ya ${line} imefungwa, na lori sasa liko safari ${trip}. Kama tarehe si sahihi, sema "${line} tarehe …".`
      : [];
  });
}

function copiedLines({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  const lines = ready.flatMap((at) => (rows[at]?.file.isTwice ? lineAt(rows, at) : []));
  return lines.length > 0
    ? [`Risiti ya mstari ${lines.join(', ')} iko mara mbili kwenye picha, nimeihesabu mara moja.`]
    : [];
}

function owedLines(open: ExpenseImportSession): readonly string[] {
  const [order, ...others] = payOrders(open);
  if (order && others.length > 0) {
    return [
      '',
      `Ziko kwenye vitabu, lakini ${others.length + 1} bado hazijalipwa. Kama zimelipwa, sema moja moja:`,
      ...firstLines([order, ...others], MOST_DEBTS).map((line) => `  ${line}`),
    ];
  }
  const isOwed = open.rows.some((row) => row.owed && isRowAlreadyPosted(row));
  const said = isOwed ? 'imelipwa na petty cash Tunduma' : order;
  return said ? ['', `Ipo kwenye vitabu, lakini bado haijalipwa. Kama imelipwa, sema "${said}".`] : [];
}

/** A cost that its supplier is still owed is paid, and never booked a second time without a word. */
function debtLines({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  const paying = ready.flatMap((at) => (rows[at]?.paysOwed ? lineAt(rows, at) : []));
  const [first] = paying;
  const beside = ready.flatMap((at) => (rows[at] ? debtBeside(rows[at], lineAt(rows, at)) : []));
  return [
    ...(first
      ? [
          `Mstari ${paying.join(', ')}: ipo kwenye vitabu kama deni, kwa hiyo inalipwa hiyo, haiandikwi tena. Kama ni nyingine, sema "${anotherCost(first)}".`,
        ]
      : []),
    ...firstLines(beside, MOST_DEBTS),
  ];
}

/** A bill's advance may be in no book yet: whoever pays all of it later pays that twice. */
function partLines({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  const paid = ready.flatMap((at) => {
    const { file, paidBy } = rows[at] ?? {};
    return file?.partPaid && (!paidBy || paidBy.isOwed) ? [{ line: lineAt(rows, at), part: file.partPaid }] : [];
  });
  const ofBill = [
    { line: paid.map(({ line }) => line).join(', '), part: paid.reduce((sum, { part }) => sum + part, 0) },
  ];
  return (paid.length > 1 && areOfOneBill(rows) ? ofBill : paid).map(
    ({ line, part }) =>
      `⚠ Mstari ${line}: karatasi inasema ${formatMoneyWhole(part)} imeshalipwa. Kutoka akaunti gani? Sema mf. "petty cash Tunduma".`,
  );
}

function oldBalanceLines(ready: readonly ExpenseImportRow[]): readonly string[] {
  return ready.flatMap(({ file: { oldBalance } }) =>
    oldBalance ? `Deni la nyuma (${formatMoneyWhole(oldBalance)}) halimo: si la bili hii.` : [],
  );
}

const IF_RIGHT = '    Kama jumla ya faili ndiyo yenye kosa, sema "mistari yote ni sahihi".';
const IF_OF_NO_TRIP = `  Ni gharama ya lori tu, ya nje ya safari? Jibu ndio, au sema "${HAS_NO_TRIP}".`;
const OF_ONE_DAY = '  Kama zote ni za siku moja, sema mf. "zote ni za tarehe 18" au "zote ni za leo".';
const HEAD = 'Ukaguzi wa pamoja';

export function isReview(message: string): boolean {
  return message.startsWith(HEAD);
}

/** What a yes books, who has paid it, and what its user may want to put right. */
export function readyLines(open: ExpenseImportSession, ready: Positions): readonly string[] {
  const readyRows = rowsAt(open, ready);
  return [
    ...supplierLines(readyRows),
    ...payerLines(readyRows),
    ...beyondBalance(open, readyRows),
    ...oddRates(readyRows),
    ...unknownTill(open, ready),
    ...paidOnPaper(open, ready),
    ...paidUnsaid(open, ready),
    ...unknownFunds(open, ready),
    ...fundsLines(open),
    ...firstLines(
      ready.map((position) => `  ${bulkLineLabel(open, position)}`),
      MOST_READY,
    ),
    ...undatedLines(open, ready),
    ...firstLines(otherDaysSaid(open, ready), MOST_LATE),
    ...firstLines(lateLines(open, ready), MOST_LATE),
    ...copiedLines(open, ready),
    ...partLines(open, ready),
    ...debtLines(open, ready),
    ...oldBalanceLines(readyRows),
    ...discountLines(open, ready),
  ];
}

/** Lines that wait, each with its reason. */
export function issueLines(open: ExpenseImportSession, issues: Positions): readonly string[] {
  const told = issues.map((position) => issueLine(open, position));
  // Where the day is the reason, its line says so.
  const ofOthers = issues.filter((position) => open.rows[position]?.file.doubt !== 'no day');
  return [...firstLines(told, MOST_ISSUES), ...undatedLines(open, ofOthers)];
}

/** Of a lone line, they are offered to tap. */
function typesOffered(open: ExpenseImportSession, issues: Positions): readonly string[] {
  const isAsked = open.rows.length > 1 && rowsAt(open, issues).some(({ status }) => status === 'missing_type');
  return isAsked && open.types ? [`  ${tellTypes(open.types)}`] : [];
}

function formatBulkReviewMessage(open: ExpenseImportSession, plan: BulkReviewPlan): string {
  const { alreadyPosted, ready, repeated, skipped, issues } = plan;
  const readyRows = rowsAt(open, ready);
  const sum = readyRows.reduce((total, { file }) => total + file.total, 0);
  const other = otherAmounts(open);
  const numbers = (isRefused: boolean) =>
    skipped
      .filter((at) => (open.rows[at]?.file.doubt === 'refused') === isRefused)
      .map((at) => lineAt(open.rows, at))
      .join(', ');
  const leftOut = [numbers(false), numbers(true) && `${numbers(true)} (${DOUBTS.refused})`].filter(Boolean).join('; ');
  return [
    `${HEAD} — ${open.fileName}`,
    `Mistari: ${open.rows.length} · ✓ tayari imepost (mfumo/DONE): ${alreadyPosted.length} · → zinaweza kuchapishwa: ` +
      `${ready.length} · ⚠ tatizo: ${issues.length}`,
    ...(ready.length > 0
      ? [
          `Jumla ya zisizokuwa: ${formatMoneyWhole(sum)}`,
          '',
          'Zitachapishwa (route + tarehe sahihi):',
          ...readyLines(open, ready),
          ...feesText(readyRows),
        ]
      : ['', 'Hakuna zisizokuwa zinazoweza kuchapishwa kiotomatiki.']),
    ...owedLines(open),
    ...rateText(open),
    ...(other.length > 0 ? ['', ...other] : []),
    ...repeatedLines(open, repeated),
    ...(skipped.length > 0 ? ['', `Imerukwa, haitachapishwa: ${leftOut}.`] : []),
    ...(issues.length > 0
      ? [
          '',
          `Mistari yenye tatizo (${countIssuesByStatus(open, issues)}):`,
          ...issueLines(open, issues),
          ...(rowsAt(open, issues).filter(({ file }) => file.doubt === 'no day').length > 1 ? [OF_ONE_DAY] : []),
          ...(rowsAt(open, issues).some(({ file }) => file.doubt === 'total') ? [IF_RIGHT] : []),
          ...(mayHaveNoTrip(open.rows) ? [IF_OF_NO_TRIP] : []),
          ...typesOffered(open, issues),
        ]
      : []),
    ...officeText(open),
    ...(ready.length > 0
      ? ['', 'Jibu **ndio** kuchapisha zote mara moja. **mstari mmoja** = ukaguzi wa moja moja. **ghairi** = acha.']
      : []),
  ].join('\n');
}

/** Finds all trips anew and shows what one yes will book. */
export function startBulkReview(imported: ExpenseImportSession): ImportReply & { session: ExpenseImportSession } {
  const open = reResolveRoutesInSession(withTotalsProven(imported));
  const plan = buildBulkReviewPlan(open);
  const hasReady = plan.ready.length > 0;
  return {
    message: formatBulkReviewMessage(open, plan),
    session: {
      ...open,
      awaitingBulkConfirm: hasReady,
      awaitingRouteConfirm: false,
      awaitingConfirm: false,
      oneByOneMode: false,
      index: hasReady ? 0 : (plan.issues[0] ?? 0),
    },
  };
}
