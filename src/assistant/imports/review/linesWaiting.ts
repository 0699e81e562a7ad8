/*
 * Writes the part of the review about lines that a yes won't book: repeated ones, and those that
 * wait for an answer. For a waiting line, issueLine puts together number, day, truck or words,
 * amount and status, and reasonOf adds why it waits, mostly with the sentence that would settle
 * it. The two depend on each other: the label is left out where the reason already says it, and
 * some reasons are worded to follow right after the label.
 */
import { moduleTitle } from '@/assistant/actions/moduleAccess';
import { ownersCostReason } from '@/assistant/imports/cost-kinds/ownersCosts';
import { storeReason } from '@/assistant/imports/cost-kinds/storeGoods';
import { anotherCost } from '@/assistant/imports/line-orders/readRowEdit';
import { IS_DEBT, isCashAlone } from '@/assistant/imports/payers/linePayer';
import { isPaidInOtherMoney, lacksPayer } from '@/assistant/imports/payers/paymentKnown';
import { isOfUnknownTruck } from '@/assistant/imports/trucks/othersTrucks';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { isPayoutWallet, WALLET_PAYS_ALONE } from '@/assistant/money/names/accounts';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { isLitrePrice } from '@/records/documents/fuelWords';
import { amountOfLine, DOUBTS, dayOfLine, STATUS_LABELS, tellTypes, truckOf } from '../importTexts';
import { currencyOfAmounts, type ExpenseImportRow, type ExpenseImportSession, lineAt } from '../importTypes';
import { kindOfLine } from '../told/partsOfLine';
import { firstLines, isAsked, type Positions, rowsAt } from './bulkPlan';
import { bulkLineLabel, undatedLines } from './linesReady';

/**
 * Cuts the list alone; the counts by status above it are taken from all waiting lines.
 */
const MOST_ISSUES = 15;
const MOST_AMOUNTS = 3;

/**
 * Gives one reason, the first that fits, so the order of the checks is the order of what to ask
 * first: words not understood, then the payer, then status, then doubts about the amounts. Later
 * checks rely on earlier ones having returned.
 */
function reasonOf(row: ExpenseImportRow, number: number): string {
  const { status, file, routeCandidates, likelyTruck, possibleTrucks = [], maybeBooked, unheard } = row;
  const line = `mstari ${number}`;
  if (unheard !== undefined) {
    return ` — sikuelewa "${unheard}": rekebisha ("${line} jumla …"), au sema "${line} ni sawa"`;
  }
  if (isPaidInOtherMoney(row)) {
    const kept = row.dollars ? 'gharama za mwezi huandikwa na kulipwa kwa shilingi tu' : 'gharama hii ni ya shilingi';
    return ` — ${row.paidBy?.label} ni akaunti ya dola, na ${kept}`;
  }
  if (lacksPayer(row)) {
    if (isPayoutWallet(file.paidFrom ?? '')) return ` — ${WALLET_PAYS_ALONE}`;
    // Zero is not the same as undefined here: it says that nothing was paid of this line, while
    // undefined says nothing about a part.
    if (file.partPaid === 0) return ' — ni ya bili hiyohiyo, itabaki deni';
    if (file.mayBePaid && !file.isPaid)
      return ` — haijulikani kama imelipwa, yote au sehemu, mf. "imelipwa 100,000 na petty cash Tunduma, iliyobaki ni deni"`;
    if (row.paidBy) return ' — imelipwa kutoka salio letu kwa supplier gani?';
    // Told just for a real part: 100,000 paid of 300,000 is named, 300,000 of 300,000 reads as
    // simply paid.
    const part = file.partPaid && file.partPaid < file.total ? `${formatMoneyWhole(file.partPaid)} ` : '';
    // If the supplier's label is nothing but cash, it is taken as the source of the money in place
    // of paidFrom.
    const source = isCashAlone(row.supplierLabel ?? '') ? row.supplierLabel : file.paidFrom;
    // A source that speaks of debt is no account, so the question is whose debt it is.
    if (source && IS_DEBT.test(source)) return ' — ni deni la nani?';
    if (source) return ` — ${part}imelipwa kutoka "${source}": ni akaunti gani?`;
    return file.isPaid || part ? ` — ${part}imelipwa. Kutoka akaunti gani?` : ' — haijulikani nani amelipa';
  }
  if (status === 'missing_route' && likelyTruck) {
    return ` — lori hili halipo. Ni ${likelyTruck}? Sema "${line} lori ${likelyTruck}"`;
  }
  // Begins with a colon because issueLine puts the status label right before it.
  if (status === 'maybe_posted') return `: ${maybeBooked}. Ni nyingine? Sema "${anotherCost(number)}"`;
  if (status === 'pick_route' && routeCandidates) return ` (${routeCandidates.length} routes)`;
  // Several trucks may fit, and all are named, but the sentence to copy takes the first as its
  // example.
  if (status === 'missing_route' && !plateOfLine(file) && possibleTrucks[0]) {
    const written = file.truckHint ? `"${file.truckHint}" ni` : 'ni ya';
    return ` — ${written} ${possibleTrucks.join(' au ')}? Sema "${line} lori ${possibleTrucks[0]}"`;
  }
  if (status === 'missing_route' && row.isOwnMoney)
    return ` — ni pesa ya akaunti yenu, si gharama: uhamisho uandike kwenye ${moduleTitle('cash-transfers')}`;
  if (status === 'missing_route' && row.ofOwner) return ownersCostReason(row);
  if (status === 'missing_route' && row.ofStore) return storeReason(row, number);
  if (status === 'missing_route' && !plateOfLine(file)) return ' — haina lori';
  if (status === 'missing_route' && isOfUnknownTruck(row)) {
    return ` — lori hili si la kampuni. Ni lori gani? Sema "${line} lori …"`;
  }
  // Reached with a plate that is known and a truck that isn't unknown, as the checks above have
  // returned for the rest. What is left is a day outside the truck's trips.
  if (status === 'missing_route') return ` — tarehe ${file.expenseDate} haiko ndani ya route yoyote ya lori`;
  if (status === 'missing_type') return ` ("${file.expenseTypeName}"): sema "${line} aina …"`;
  if (file.currency) return ` — iko kwa ${file.currency}, andika bei kwa TZS`;
  // Without a doubt nothing is added, and the status label stands alone.
  if (!file.doubt) return '';
  // What can be answered instead of "ni gharama", for the doubts that share the last sentence of
  // this method. Doubts about day, currency, amount and product return before it and have no
  // entry, so a new doubt needs either an entry here or a branch of its own.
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
    'beyond usual': 'kiasi …',
  };
  if (file.doubt === 'no day') return ` — ${DOUBTS['no day']}: sema "${line} tarehe …"`;
  if (file.doubt === 'currency') return ` — ${DOUBTS.currency}: sema "ni TZS", "ni USD" …`;
  if (file.doubt === 'amount') {
    const maybe = file.amounts
      ?.slice(0, MOST_AMOUNTS)
      .map((amount) => formatMoneyWithCents(amount, currencyOfAmounts(row)));
    // Two amounts that contradict each other can both be read.
    const [, another] = maybe ?? [];
    // With a price but a total of 0, the quantity is what's missing; with a quantity above 1 and
    // no price, the price is. If neither is there, the general question about the amount follows.
    const lacking = file.unitPrice > 1 ? 'idadi' : file.qty > 1 ? 'bei' : undefined;
    if (file.total === 0 && !maybe && lacking) return ` — haina ${lacking}: sema "${line} ${lacking} …"`;
    // The first amount is then the sum of the goods and the second the one written: 90,000 and
    // 95,000 ask which of them was paid. Requiring a second amount also keeps two missing values
    // from passing as equal.
    const isAddedWrongly = another && file.amounts?.[0] === file.totalBelow?.read;
    const why = isAddedWrongly
      ? `vitu vyake ni jumla ${maybe?.[0]}, lakini imeandikwa ${another}. Kipi kililipwa?`
      : another
        ? `kiasi ni ${maybe?.join(' au ')}?`
        : `${DOUBTS.amount}${maybe?.[0] ? ` (${maybe[0]}?)` : ''}:`;
    // The capital follows a question mark, the small letter a colon; both hang on whether there
    // were two amounts.
    return ` — ${why} ${another ? 'Sema' : 'sema'} "${line} kiasi …"`;
  }
  // Shows the sum worked out beside the written one: 3 × 50,000 is 150,000, but 160,000 is
  // written.
  if (file.doubt === 'product') {
    const product = formatMoneyWhole(file.qty * file.unitPrice);
    return ` — ${file.qty} × ${formatMoneyWhole(file.unitPrice)} ni ${product}, imeandikwa ${formatMoneyWhole(file.total)}. Kipi ni sahihi? Sema "${line} jumla …"`;
  }
  // Fuel with a quantity of 1 and a total that could be the price of one litre: asking for litres
  // gets further than asking whether the amount is right.
  if (file.doubt === 'beyond usual' && kindOfLine(row) === 'fuel' && file.qty === 1 && isLitrePrice(file.total)) {
    return ` — ${formatMoneyWhole(file.total)} huenda ni bei ya lita moja. Zilikuwa lita ngapi? Sema "${line} lita …"`;
  }
  const other = answers[file.doubt];
  return ` — ${formatMoneyWhole(file.total)} ${DOUBTS[file.doubt]}: sema "${line} ni gharama" au "${line} ${other}"`;
}

function issueLine(open: ExpenseImportSession, position: number): string {
  const { rows } = open;
  const row = rows[position];
  if (!row) return '';
  const line = lineAt(rows, position);
  // Only its payer is open: its user reads what it will be booked as.
  if (row.unheard === undefined && lacksPayer(row)) return `  ${bulkLineLabel(open, position)}${reasonOf(row, line)}`;
  const hasNoTruck = !plateOfLine(row.file) || isOfUnknownTruck(row);
  // In these cases the reason says by itself what is wrong, and the label would say it twice. A
  // line with a likely truck keeps its label.
  const isTold =
    row.unheard !== undefined ||
    (row.status === 'missing_route' && hasNoTruck && !row.likelyTruck) ||
    (row.status === 'file_math_error' && isAsked(row));
  const label = isTold ? '' : ` — ${STATUS_LABELS[row.status]}`;
  const { description } = row.file;
  // Without a truck of its own, only its words tell which line it is.
  const amount = amountOfLine(row);
  // Lines that are a sum, or one of several, are shown by their words even if they have a plate.
  const isTruckEnough = plateOfLine(row.file) && row.file.doubt !== 'sum' && row.file.doubt !== 'one of several';
  const what = isTruckEnough ? truckOf(row) : description;
  const payer = row.paidBy ? ` · ${row.paidBy.label}` : '';
  return `  ${line}. ${dayOfLine(row)} · ${what} · ${amount}${payer}${label}${reasonOf(row, line)}`;
}

/** Names lines that count as one with another. */
export function repeatedLines({ rows }: ExpenseImportSession, positions: Positions): readonly string[] {
  if (positions.length === 0) return [];
  // sameAs is a position like those passed in, so it goes through lineAt before anybody reads it.
  const pairs = positions.map(
    (position) => `${lineAt(rows, position)} (= ${lineAt(rows, rows[position]?.sameAs ?? 0)})`,
  );
  return [
    '',
    `⚠ Haitarekodiwa, ni sawa na mstari mwingine wa faili: ${pairs.join(', ')}.`,
    `Ni gharama mbili kweli? Sema **${anotherCost(lineAt(rows, positions[0] ?? 0))}**, nao utarekodiwa pia.`,
  ];
}

/** Lines that wait, each with its reason. */
export function issueLines(open: ExpenseImportSession, issues: Positions): readonly string[] {
  // Cut before the undated lines are added, so a long list can't push that warning out.
  const told = issues.map((position) => issueLine(open, position));
  // Where the day is the reason, its line says so.
  const ofOthers = issues.filter((position) => open.rows[position]?.file.doubt !== 'no day');
  return [...firstLines(told, MOST_ISSUES), ...undatedLines(open, ofOthers)];
}

/** Of a lone line, they are offered to tap. */
export function typesOffered(open: ExpenseImportSession, issues: Positions): readonly string[] {
  // Hides the imported isAsked within this method: here it is a flag, not a test of a row.
  const isAsked = open.rows.length > 1 && rowsAt(open, issues).some(({ status }) => status === 'missing_type');
  return isAsked && open.types ? [`  ${tellTypes(open.types)}`] : [];
}
