/*
 * Sorts the lines of an import by what one yes would do with them, and writes the Swahili message
 * that asks for that yes. `startBulkReview` finds the trips again, builds the plan, formats it and
 * sets which answer the session waits for. The plan holds positions from 0, while texts show them
 * from 1, since the user's commands name lines that way. It is worked out from the rows whenever
 * it is needed and never stored, so a changed row moves to its new group by itself. The posting
 * step builds the same plan, and so agrees with what was shown.
 */
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { readCostKind } from '@/records/expenses/costKind';

import { TODAY_USED_WARNING } from '../uploads/upload';
import { isBankChargeRow } from './bankChargeRows';
import { reResolveRoutesInSession } from './expenseComparison';
import { formatExchangeRateNote } from './importExchangeRates';
import {
  COST_DOUBT_TEXTS,
  countRowsBySupplier,
  formatAmountMismatches,
  IMPORT_STATUS_LABELS,
  importTruckLabel,
} from './importTexts';
import { type ExpenseImportRow, type ExpenseImportSession, type ImportReply, isRowAlreadyPosted } from './importTypes';
import { formatOfficeCosts } from './officeCosts';
import { readLinePlate } from './routeResolution';
import { separateCostCommand } from './rowEdits';

type Positions = readonly number[];

/** Positions of lines, from 0, by what a yes will do with them. */
interface BulkReviewPlan {
  readonly alreadyPosted: Positions;
  readonly ready: Positions;
  /** Duplicates of a line above them. They aren't sent. */
  readonly repeated: Positions;
  /** Left out by the user, or refused according to the file. */
  readonly skipped: Positions;
  /**
   * Everything else: these lines need an answer or a correction before they can be sent.
   */
  readonly issues: Positions;
}

const MOST_READY = 25;
const MOST_ISSUES = 15;
const MOST_AMOUNTS = 3;

/**
 * The order of the checks decides. A booked line counts as posted even if it was also skipped or
 * repeats another, and a skipped duplicate counts as skipped.
 */
function placeOf(row: ExpenseImportRow): keyof BulkReviewPlan {
  if (isRowAlreadyPosted(row)) return 'alreadyPosted';
  if (row.isSkipped) return 'skipped';
  if (row.sameAs !== undefined) return 'repeated';
  // A line has a place if it is a monthly cost, has both a route and an expense type, or is a bank
  // charge. A `not_posted` line without one is an issue, not ready.
  const hasPlace = row.monthly ?? ((row.routeId && row.expenseTypeId) || isBankChargeRow(row));
  return row.status === 'not_posted' && hasPlace ? 'ready' : 'issues';
}

export function buildBulkReviewPlan({ rows }: Pick<ExpenseImportSession, 'rows'>): BulkReviewPlan {
  // Each row gets exactly one place, so the five lists don't overlap and their lengths add up to
  // the number of rows.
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

/**
 * Positions outside the rows are left out, so the result may be shorter than the list of
 * positions.
 */
export function selectImportRows({ rows }: ExpenseImportSession, positions: Positions): readonly ExpenseImportRow[] {
  return positions.flatMap((position) => rows[position] ?? []);
}

export function countIssuesByStatus(open: ExpenseImportSession, positions: Positions): string {
  const counts = new Map<string, number>();
  // The map keeps the order in which the issues first occur, and so does the text.
  for (const row of selectImportRows(open, positions)) counts.set(issueOf(row), (counts.get(issueOf(row)) ?? 0) + 1);
  return [...counts].map(([issue, count]) => `${count} ${issue}`).join(', ');
}

/**
 * The plate is compared again because the line may have been given another truck since: an old
 * `unknownPlate` then no longer applies.
 */
const isOfUnknownTruck = ({ file, unknownPlate }: ExpenseImportRow) =>
  unknownPlate !== undefined && readLinePlate(file) === unknownPlate;

/** True if the line's currency or another doubt is the problem, and not its arithmetic. */
const isAsked = ({ file }: ExpenseImportRow) => file.currency !== undefined || file.doubt !== undefined;

/**
 * Names the issue for the counts. Two statuses are split further, since an unknown truck isn't a
 * wrong date, and a line that waits for an answer has no error in its sums.
 */
function issueOf(row: ExpenseImportRow): string {
  if (row.status === 'missing_route' && isOfUnknownTruck(row)) return 'lori halijulikani';
  return row.status === 'file_math_error' && isAsked(row) ? 'inahitaji jibu lako' : IMPORT_STATUS_LABELS[row.status];
}

/**
 * Shows at most `most` lines and says how many were cut: 30 lines with a limit of 25 end with a
 * note of 5 more.
 */
function firstLines(lines: readonly string[], most: number): readonly string[] {
  const more = lines.length > most ? [`  … na ${lines.length - most} zingine`] : [];
  return [...lines.slice(0, most), ...more];
}

function bulkLineLabel({ rows }: ExpenseImportSession, position: number): string {
  const row = rows[position];
  if (!row) return '';
  const { file, routeDetail, routeLabel, expenseTypeLabel: type, monthly, paidBy, dollars } = row;
  // Bank charges have neither truck nor trip, so they are described by the account that was
  // charged.
  if (isBankChargeRow(row)) {
    const facts = [file.expenseDate, file.description, formatMoneyWhole(file.total), `makato ya ${paidBy?.label}`];
    return `${position + 1}. ${facts.join(' · ')}`;
  }
  const route = monthly ? `gharama ya mwezi ${monthly.month}` : (routeDetail ?? routeLabel ?? 'route?');
  // Fuel is shown by its litres, as in "300L". Other costs show their type, and a quantity just
  // when it is above 1.
  const what = readCostKind(type) === 'fuel' ? `${file.qty}L` : `${type}${file.qty > 1 ? ` ×${file.qty}` : ''}`;
  const money = formatMoneyWhole(file.total) + (dollars ? ` (${formatMoneyWithCents(dollars.total, 'USD')})` : '');
  const facts = [file.expenseDate, importTruckLabel(row), what, money, route];
  return `${position + 1}. ${facts.join(' · ')}`;
}

/**
 * Explains one issue and, where it can, gives the exact words that would settle it. The order
 * matters: the most specific suggestion comes first, and later branches rely on the earlier ones
 * having returned.
 */
function reasonOf(row: ExpenseImportRow, at: number): string {
  const { status, file, routeCandidates, likelyTruck, possibleTrucks = [], maybeBooked } = row;
  if (status === 'missing_route' && likelyTruck) {
    return ` — lori hili halipo. Ni ${likelyTruck}? Sema "mstari ${at + 1} lori ${likelyTruck}"`;
  }
  if (status === 'maybe_posted') return `: ${maybeBooked}. Ni nyingine? Sema "${separateCostCommand(at)}"`;
  if (status === 'pick_route' && routeCandidates) return ` (${routeCandidates.length} routes)`;
  // Reached when no plate can be read from the line but there are guesses. The command names the
  // first guess, while the text lists them all.
  if (status === 'missing_route' && !readLinePlate(file) && possibleTrucks[0]) {
    const written = file.truckHint ? `"${file.truckHint}" ni` : 'ni ya';
    return ` — ${written} ${possibleTrucks.join(' au ')}? Sema "mstari ${at + 1} lori ${possibleTrucks[0]}"`;
  }
  if (status === 'missing_route' && !readLinePlate(file)) return ' — haina lori';
  if (status === 'missing_route' && isOfUnknownTruck(row)) {
    return ` — lori hili si la kampuni. Ni lori gani? Sema "mstari ${at + 1} lori …"`;
  }
  // By now the line has a readable plate that isn't known to be foreign, so the date is what
  // remains to blame.
  if (status === 'missing_route') return ` — tarehe ${file.expenseDate} haiko ndani ya route yoyote ya lori`;
  if (status === 'missing_type') return ` ("${file.expenseTypeName}"): sema "mstari ${at + 1} aina …"`;
  // A foreign currency is asked about before any other doubt, as the price has to be given in
  // shillings first.
  if (file.currency) return ` — ni ya ${file.currency}, andika bei kwa TZS`;
  if (!file.doubt) return '';
  const line = `mstari ${at + 1}`;
  // The second answer offered for each doubt, beside "ni gharama", which confirms the line as a
  // cost. "no day" and "amount" are missing here because they are answered with a value and return
  // before the lookup. A new kind of doubt needs an entry or a branch of its own.
  const answers = {
    sum: 'ni jumla',
    summary: 'ruka',
    'left over': 'ruka',
    'several trucks': 'ruka',
    refused: 'ruka',
    planned: 'ruka',
    'too small': 'bei …',
  };
  if (file.doubt === 'no day') return ` — ${COST_DOUBT_TEXTS['no day']}: sema "${line} tarehe …"`;
  if (file.doubt === 'amount') {
    // At most three possible amounts are offered, in the currency of the line. Without any, the
    // brackets are left out too.
    const maybe = file.amounts?.slice(0, MOST_AMOUNTS).map((amount) => formatMoneyWhole(amount, file.currency));
    return ` — ${COST_DOUBT_TEXTS.amount}${maybe?.length ? ` (${maybe.join(' au ')}?)` : ''}: sema "${line} kiasi …"`;
  }
  const other = answers[file.doubt];
  return ` — ${formatMoneyWhole(file.total)} ${COST_DOUBT_TEXTS[file.doubt]}: sema "${line} ni gharama" au "${line} ${other}"`;
}

function issueLine({ rows }: ExpenseImportSession, position: number): string {
  const row = rows[position];
  if (!row) return '';
  const hasNoTruck = !readLinePlate(row.file) || isOfUnknownTruck(row);
  // In these cases `reasonOf` already states the whole problem, so the general label would say it
  // twice. With a likely truck the label stays.
  const isTold =
    (row.status === 'missing_route' && hasNoTruck && !row.likelyTruck) ||
    (row.status === 'file_math_error' && isAsked(row));
  const label = isTold ? '' : ` — ${IMPORT_STATUS_LABELS[row.status]}`;
  const { expenseDate, description, total, currency } = row.file;
  // Without a truck, a line is only recognised by its description and amount.
  const what = readLinePlate(row.file)
    ? importTruckLabel(row)
    : `${description} · ${formatMoneyWithCents(total, currency)}`;
  return `  ${position + 1}. ${expenseDate} · ${what}${label}${reasonOf(row, position)}`;
}

/** Names duplicate lines, and says how to book them anyway. */
export function formatDuplicateLines({ rows }: ExpenseImportSession, positions: Positions): readonly string[] {
  if (positions.length === 0) return [];
  // Both numbers are raised by 1 for the user: position 4 with `sameAs` 1 is written as "5 (= 2)".
  const pairs = positions.map((position) => `${position + 1} (= ${(rows[position]?.sameAs ?? 0) + 1})`);
  return [
    '',
    `⚠ Mstari huu hautarekodiwa, kwa sababu ni sawa na mstari mwingine kwenye faili: ${pairs.join(', ')}.`,
    `Kama ni gharama mbili tofauti, sema **${separateCostCommand(positions[0] ?? 0)}**, nao utarekodiwa pia.`,
  ];
}

function supplierLines(ready: readonly ExpenseImportRow[]): readonly string[] {
  const suppliers = countRowsBySupplier(ready);
  // When one supplier covers all ready lines, the count is dropped, because it would repeat the
  // number of ready lines.
  const isOne = suppliers.length === 1 && suppliers[0]?.count === ready.length;
  return suppliers.map(({ label, isKnown, count }) => {
    const lines = isOne ? '' : ` · mistari ${count}`;
    return isKnown
      ? `Supplier: ${label} (itaonekana chini ya supplier huyu)${lines}`
      : `⚠ Supplier "${label}" haijulikani — zitaonekana kwenye route tu, si chini ya supplier${lines}`;
  });
}

function payerLines(ready: readonly ExpenseImportRow[]): readonly string[] {
  const sums = new Map<string, { count: number; sum: number }>();
  for (const { paidBy, file } of ready) {
    if (!paidBy) continue;
    // Sums are grouped by the label of the account, so payers with equal labels share one line.
    const { count, sum } = sums.get(paidBy.label) ?? { count: 0, sum: 0 };
    sums.set(paidBy.label, { count: count + 1, sum: sum + file.total });
  }
  return [...sums].map(
    ([label, { count, sum }]) => `Imelipwa kutoka ${label}: ${formatMoneyWhole(sum)} · mistari ${count}`,
  );
}

/** Warns that unpaid lines are booked as debt, and shows how to name the account that has paid. */
function owedLines({ rows, payers = [] }: ExpenseImportSession, ready: Positions): readonly string[] {
  const owed = ready.filter((at) => !rows[at]?.paidBy);
  const [first] = owed;
  // Compared with undefined because 0 is a valid position: a plain truth test would hide a debt on
  // the first line.
  if (first === undefined) return [];
  const sum = owed.reduce((total, at) => total + (rows[at]?.file.total ?? 0), 0);
  // The example names a till if there is one, then the first payer, then a fixed text, so that the
  // sentence is complete even without payers.
  const till = (payers.find(({ isCash }) => isCash) ?? payers[0])?.label ?? 'petty cash Tunduma';
  const paid = owed.length > 1 && owed.length === ready.length ? 'zote zimelipwa' : `mstari ${first + 1} umelipwa`;
  return [
    `Zitarekodiwa kama deni, kwa sababu hujasema zimelipwa: ${formatMoneyWhole(sum)} · mistari ${owed.length}. ` +
      `Kama zimelipwa, sema mf. "${paid} na ${till}".`,
  ];
}

/** Says which accounts have paid, and which lines are booked as debt. */
export function formatPayersAndDebts(open: ExpenseImportSession, ready: Positions): readonly string[] {
  return [...payerLines(selectImportRows(open, ready)), ...owedLines(open, ready)];
}

/**
 * Whole words in any case: "Petty Cash" matches and "cashier" doesn't.
 */
const IS_CASH = /\b(?:cash|petty|till)\b/i;

/** "Cash" in a file doesn't say which till has paid, so the user has to name the till. */
function unknownTill({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  // The first such line serves as the example. Lines that already have a payer are passed over, as
  // their account is known.
  const at = ready.find((position) => !rows[position]?.paidBy && IS_CASH.test(rows[position]?.file.paidFrom ?? ''));
  const text = rows[at ?? -1]?.file.paidFrom;
  return at === undefined
    ? []
    : [
        `⚠ "${text}" ni akaunti gani? Sema mf. "mstari ${at + 1} imelipwa na petty cash Tunduma". Usiposema, itabaki deni.`,
      ];
}

/** Warns that undated lines are booked with today's date. */
function undatedLines({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  // Monthly costs are left out because their label shows a month in place of a trip. Numbers are
  // from 1 here, so the test for a missing first one below can't mistake the first line for none.
  const undated = ready.flatMap((at) => (rows[at]?.file.isUndated && !rows[at].monthly ? at + 1 : []));
  const [first, another] = undated;
  if (!first) return [];
  // The short text for all lines needs at least two, and every row of the file must be ready and
  // undated. Otherwise the lines are listed by number.
  return another && undated.length === rows.length
    ? [`${TODAY_USED_WARNING} kwa mistari yote. Kama siyo, sema "zote ni za tarehe …".`]
    : [`${TODAY_USED_WARNING}: mstari ${undated.join(', ')}. Kama siyo, sema "mstari ${first} tarehe …".`];
}

const HEAD = 'Ukaguzi wa pamoja';

/**
 * A review is recognised by its first words, so the message must go on beginning with `HEAD`.
 */
export function isBulkReviewMessage(message: string): boolean {
  return message.startsWith(HEAD);
}

function formatBulkReviewMessage(open: ExpenseImportSession, plan: BulkReviewPlan): string {
  const { alreadyPosted, ready, repeated, skipped, issues } = plan;
  const readyRows = selectImportRows(open, ready);
  // Adds up all ready lines, including those that the shortened list doesn't show.
  const sum = readyRows.reduce((total, { file }) => total + file.total, 0);
  const other = formatAmountMismatches(open);
  // Splits the skipped lines into those refused according to the file and the rest. With positions
  // 1, 4 and 6 skipped and 6 refused, false gives "2, 5" and true gives "7".
  const numbers = (isRefused: boolean) =>
    skipped
      .filter((at) => (open.rows[at]?.file.doubt === 'refused') === isRefused)
      .map((at) => at + 1)
      .join(', ');
  // An empty group is filtered out, so that no separator stands alone.
  const leftOut = [numbers(false), numbers(true) && `${numbers(true)} (${COST_DOUBT_TEXTS.refused})`]
    .filter(Boolean)
    .join('; ');
  return [
    `${HEAD} — ${open.fileName}`,
    `Mistari: ${open.rows.length} · ✓ tayari imepost (mfumo/DONE): ${alreadyPosted.length} · → zinaweza kuchapishwa: ` +
      `${ready.length} · ⚠ tatizo: ${issues.length}`,
    ...(ready.length > 0
      ? [
          `Jumla ya zisizokuwa: ${formatMoneyWhole(sum)}`,
          '',
          'Zitachapishwa (route + tarehe sahihi):',
          ...supplierLines(readyRows),
          ...formatPayersAndDebts(open, ready),
          ...unknownTill(open, ready),
          ...firstLines(
            ready.map((position) => `  ${bulkLineLabel(open, position)}`),
            MOST_READY,
          ),
          ...undatedLines(open, ready),
        ]
      : ['', 'Hakuna zisizokuwa zinazoweza kuchapishwa kiotomatiki.']),
    ...formatExchangeRateNote(open),
    ...(other.length > 0 ? ['', ...other] : []),
    ...formatDuplicateLines(open, repeated),
    ...(skipped.length > 0 ? ['', `Imerukwa, haitachapishwa: ${leftOut}.`] : []),
    ...(issues.length > 0
      ? [
          '',
          `Mistari yenye tatizo (${countIssuesByStatus(open, issues)}):`,
          ...firstLines(
            issues.map((position) => issueLine(open, position)),
            MOST_ISSUES,
          ),
        ]
      : []),
    ...formatOfficeCosts(open),
    ...(ready.length > 0
      ? ['', 'Jibu **ndio** kuchapisha zote mara moja. **mstari mmoja** = ukaguzi wa moja moja. **ghairi** = acha.']
      : []),
  ].join('\n');
}

/** Finds all trips again, and shows what one yes will book. */
export async function startBulkReview(
  imported: ExpenseImportSession,
): Promise<ImportReply & { session: ExpenseImportSession }> {
  // The trips must be found before the plan is made, because the plan reads the route and the
  // status of each row.
  const open = await reResolveRoutesInSession(imported);
  const plan = buildBulkReviewPlan(open);
  const hasReady = plan.ready.length > 0;
  // A yes is awaited just when something is ready. With issues alone the import moves to one line
  // at a time, from the first issue. The other pending questions are cleared, so that the next
  // answer can't be taken for one of them.
  return {
    message: formatBulkReviewMessage(open, plan),
    session: {
      ...open,
      awaitingBulkConfirm: hasReady,
      isUnclear: undefined,
      awaitingRouteConfirm: false,
      awaitingConfirm: false,
      oneByOneMode: !hasReady && plan.issues.length > 0,
      index: hasReady ? 0 : (plan.issues[0] ?? 0),
    },
  };
}
