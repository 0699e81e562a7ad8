/*
 * Builds the chat texts, in Swahili and English, that show an expense import to the user and say
 * what can be answered. The functions only read the row or session they are given and return a
 * string, or a list of lines that the caller joins with newlines. Three texts are put together
 * from shared blocks: a summary of the whole file, a prompt for one row, and the last question
 * before posting. Quoted words in the hints, such as "ruka" or "post", are what the user is told
 * to type, so they have to stay in step with the commands that the turn handler reads.
 */
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import type { CostDoubt, StatedTotal } from '@/records/documents/expenseFileRow';
import { inferExpenseMonthFromFileName } from '@/records/documents/sheetDates';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { INCOMPLETE_BOOKS_MESSAGE } from './books';
import type { ExpenseImportRow, ExpenseImportSession, ImportRowStatus } from './importTypes';
import { readLinePlate } from './routeResolution';

/**
 * Uses `||` and not `??`, so an empty label also falls through to the hint from the file and then
 * to the dash.
 */
export function importTruckLabel({ truckLabel, file }: ExpenseImportRow): string {
  return truckLabel || file.truckHint || '—';
}

/**
 * Accepts undefined because `askWhich` looks rows up by number. A number without a row then gives
 * an empty text instead of an error.
 */
export function formatImportRow(row: ExpenseImportRow | undefined): string {
  if (!row) return '';
  const { expenseDate, description, total, currency } = row.file;
  return [expenseDate, importTruckLabel(row), description, formatMoneyWithCents(total, currency)].join(' · ');
}

/**
 * Prints the three figures as they are held and multiplies nothing. A row with quantity 10, price
 * 5 and total 60 shows 10 × 5 = 60, so the user sees the mismatch that `endingOf` then explains.
 */
export function formatRowCalculation({ file: { qty, unitPrice, total, currency } }: ExpenseImportRow): string {
  return `Qty ${qty} × ${formatMoneyWithCents(unitPrice, currency)} = ${formatMoneyWithCents(total, currency)}`;
}

/** Why a line may not be a cost of this amount. */
export const COST_DOUBT_TEXTS: Readonly<Record<CostDoubt, string>> = {
  sum: 'huenda ni jumla ya mistari iliyo juu yake',
  summary: 'ni muhtasari wa gharama kadhaa, si gharama moja',
  'left over': 'huenda ni pesa iliyobaki na kurudishwa',
  'several trucks': 'ni ya malori kadhaa, lakini hapa yote ingerekodiwa kwa lori la kwanza',
  'no day': 'ina tarehe isiyosomeka, au ambayo bado haijafika',
  amount: 'ina kiasi kisichosomeka vizuri',
  planned: 'ni makadirio au quotation, huenda haijalipwa',
  refused: 'haikufanyika au ilikataliwa, kulingana na faili',
  'too small': 'ni ndogo mno kwa shilingi: huenda ni lita, maelfu au fedha nyingine',
};

/**
 * The full record type makes the compiler ask for a label as soon as `ImportRowStatus` gets a new
 * member.
 */
export const IMPORT_STATUS_LABELS: Readonly<Record<ImportRowStatus, string>> = {
  not_posted: 'bado haijarekodiwa',
  posted_ok: 'imerekodiwa tayari',
  maybe_posted: 'huenda imerekodiwa tayari',
  pick_route: 'chagua route (GOING/RETURN zote zinalingana)',
  missing_route: 'hakuna route kwa tarehe hiyo',
  missing_type: 'aina haijulikani',
  file_math_error: 'hitilafu ya hesabu',
};

interface SupplierShare {
  readonly label: string;
  /**
   * Whether the row counted last under this label had a supplier id.
   */
  readonly isKnown: boolean;
  readonly count: number;
}

/** Counts lines by supplier. Lines without a supplier are left out. */
export function countRowsBySupplier(rows: readonly ExpenseImportRow[]): readonly SupplierShare[] {
  // A map keeps the order in which keys were first set, so suppliers are listed in the order they
  // first appear in the rows.
  const shares = new Map<string, SupplierShare>();
  for (const { supplierId, supplierLabel: label } of rows) {
    // Each row replaces the entry of its label with a count one higher. Rows labelled A, B, A give
    // A: 2 and B: 1, still with A first, since setting an existing key doesn't move it.
    if (label) shares.set(label, { label, isKnown: Boolean(supplierId), count: (shares.get(label)?.count ?? 0) + 1 });
  }
  return [...shares.values()];
}

/**
 * Tests the cases from specific to general: several suppliers among the rows, a label without an
 * id, a label with an id, then no label at all. The order matters because the third test relies on
 * the second having caught the labels without an id.
 */
function supplierLine({ supplierId, supplierLabel, rows }: ExpenseImportSession): string {
  const suppliers = countRowsBySupplier(rows);
  if (suppliers.length > 1) {
    const shares = suppliers.map(
      ({ label, isKnown, count }) => `${label}${isKnown ? '' : ' (⚠ haijulikani)'}: ${count}`,
    );
    return `Kwenye Excel kila mstari una supplier wake: ${shares.join(' · ')}`;
  }
  if (supplierLabel && !supplierId) {
    return (
      `⚠ Supplier kutoka Excel: "${supplierLabel}" — haijulikani kwenye mfumo. Weka jina sahihi kwenye seli karibu na ` +
      '"SUPPLIER NAME" (mf. GRUNDAVO CO LTD) au sema "supplier Grundavo".'
    );
  }
  if (supplierLabel) {
    return `Supplier kutoka Excel: ${supplierLabel} — zitaonekana chini ya supplier huyu baada ya kuchapisha.`;
  }
  // A missing supplier is only worth a warning if some row is diesel. Otherwise the empty string
  // is returned, which the summary filters out.
  const isDiesel = rows.some(({ file }) => normalizeAssistantText(file.expenseTypeName).includes('diesel'));
  return isDiesel
    ? '⚠ Hakuna jina la supplier kwenye Excel — weka kwenye seli karibu na "SUPPLIER NAME" (row 1) au sema "supplier Grundavo".'
    : '';
}

function totalLine({ stated, read }: StatedTotal): string {
  // A difference below one unit counts as equal, so cents lost in rounding raise no warning: 1,000
  // against 1,000.60 is the same, 1,000 against 1,001 is not.
  const isSame = Math.abs(stated - read) < 1;
  return isSame
    ? `✓ Jumla ya mistari iliyosomeka ni sawa na jumla ya faili: ${formatMoneyWhole(stated)}.`
    : `⚠ Jumla kwenye faili ni ${formatMoneyWhole(stated)}, lakini jumla ya mistari iliyosomeka ni ${formatMoneyWhole(read)}. Angalia kama kuna mstari ambao haukusomeka.`;
}

/** Lists unread lines that name a truck, so that none is missing unnoticed. */
function unreadLines(rows: ExpenseImportSession['rows']): readonly string[] {
  // `unread` is optional on a row's file. The lists of all rows are merged into one, in row order,
  // before the limit is applied.
  const unread = rows.flatMap(({ file }) => file.unread ?? []);
  // Tells how many lines the limit hides. With 13 unread lines, 10 are shown and this says 3 more.
  const more = unread.length > MOST_OTHER ? [`  … na mengine ${unread.length - MOST_OTHER}.`] : [];
  // Returns no heading without lines below it; spreading the empty array adds nothing to the
  // summary.
  return unread.length === 0
    ? []
    : [
        '⚠ Mistari hii kwenye faili inataja lori, lakini haikusomeka kama gharama. Iangalie:',
        ...unread.slice(0, MOST_OTHER).map((text) => `  • ${text.replace(/\s+/g, ' ').trim().slice(0, LONGEST_LINE)}`),
        ...more,
      ];
}

/**
 * Gives only the totals that differ, with the same tolerance as `totalLine`, and an empty string
 * if all agree. `flatMap` takes both results here: an empty array drops the total, a plain string
 * is kept as one line.
 */
export function formatTotalMismatches({ totals = [] }: ExpenseImportSession): string {
  return totals.flatMap((total) => (Math.abs(total.stated - total.read) < 1 ? [] : totalLine(total))).join('\n');
}

/**
 * Limits the unread lines and the differing amounts separately. It may stand below `unreadLines`
 * because the function body reads it only when called.
 */
const MOST_OTHER = 10;
/**
 * Counted in characters, after runs of whitespace have been reduced to single spaces.
 */
const LONGEST_LINE = 120;

/**
 * Asks only for `rows`, so it can be called without a full session. The result is a heading with
 * its lines, or an empty array.
 */
export function formatAmountMismatches({ rows }: Pick<ExpenseImportSession, 'rows'>): readonly string[] {
  const other = rows.flatMap((row, at) => {
    const { file, systemTotal = 0, isBooked } = row;
    // Leaves out rows that are booked, rows in another currency, whose figure can't be compared
    // with the system's, and rows without a system total, which defaults to 0. A difference of
    // exactly 1 still passes: 50,000 against 50,001 is skipped, against 50,002 it is listed.
    if (isBooked || file.currency || systemTotal === 0 || Math.abs(systemTotal - file.total) <= 1) return [];
    const amounts = `faili ${formatMoneyWhole(file.total)}, mfumo ${formatMoneyWhole(systemTotal)}`;
    // `at` is the position among all rows, not among the differing ones, so the printed number is
    // the one the user can name in "mstari 3".
    return `  ${at + 1}. ${importTruckLabel(row)} · ${file.expenseDate}: ${amounts}`;
  });
  const more = other.length > MOST_OTHER ? [`  … na ${other.length - MOST_OTHER} zingine`] : [];
  return other.length > 0
    ? [
        '⚠ Mistari hii ipo kwenye mfumo, lakini kiasi ni tofauti. Muulize supplier:',
        ...other.slice(0, MOST_OTHER),
        ...more,
      ]
    : [];
}

export function formatExpenseImportSummary(open: ExpenseImportSession): string {
  const {
    fileName,
    supplierLabel,
    rows,
    repeatedSheets = [],
    reversed = [],
    credits = [],
    totals = [],
    missingCredits = [],
  } = open;
  // Skipped rows are not counted, and `maybe_posted` and `pick_route` are not asked for below. The
  // figures in the "Rows" line therefore need not add up to `rows.length`.
  const count = (...statuses: readonly ImportRowStatus[]) =>
    rows.filter(({ status, isSkipped }) => !isSkipped && statuses.includes(status)).length;
  // Collects the one-based numbers of the refused rows, filtering and mapping in one pass.
  const refused = rows.flatMap(({ file }, at) => (file.doubt === 'refused' ? at + 1 : []));
  // Entries may be false, undefined or empty, and `filter(Boolean)` at the end removes them. That
  // is why optional lines can be written as `condition && text`, and also why an empty string
  // can't serve as a blank line here.
  return [
    supplierLabel ? `Supplier statement: ${supplierLabel}` : `Expense file: ${fileName}`,
    supplierLabel && `Supplier: ${supplierLabel}`,
    `File: ${fileName}`,
    `Rows: ${rows.length} — ✓ posted OK: ${count('posted_ok')}, ✗ not posted: ${count('not_posted')}, ` +
      `zenye hitilafu ya hesabu: ${count('file_math_error')}, ` +
      `bila route au aina: ${count('missing_route', 'missing_type')}`,
    repeatedSheets.length > 0 &&
      `Sheet hizi hazitaingizwa, kwa sababu zinarudia au kujumlisha mistari hii: ${repeatedSheets.map((name) => `"${name}"`).join(', ')}.`,
    reversed.length > 0 && `Hazitaingizwa, kwa sababu kwenye faili zimefutwa: ${reversed.join(' · ')}.`,
    refused.length > 0 && `Hazitaingizwa: mstari ${refused.join(', ')} (${COST_DOUBT_TEXTS.refused}).`,
    credits.length > 0 && `Hizi hazitaingizwa, kwa sababu ni pesa zilizoingia au kurudishwa: ${credits.join(' · ')}.`,
    missingCredits.length > 0 &&
      `⚠ Supplier amepokea malipo haya, lakini hayako kwenye mfumo: ${missingCredits.join(' · ')}. Yalitoka akaunti gani? Sema mf. "ilitoka fuel float" na kiasi chake.`,
    ...totals.map(totalLine),
    ...unreadLines(rows),
    ...formatAmountMismatches(open),
    !open.booksAreWhole && INCOMPLETE_BOOKS_MESSAGE,
    'Nitakagua mistari yote kwa pamoja: zilizopost tayari, zisizopost, na zile zenye tatizo (route/type).',
    'Route inachaguliwa tu ikiwa tarehe ya expense iko kati ya siku ilipoanza na siku ilipoisha (si route nyingine ya lori).',
    // Only files named after a month take their dates from the name.
    inferExpenseMonthFromFileName(fileName) !== undefined &&
      rows.some(({ file }) => file.expenseTypeName === 'Diesel') &&
      'Faili ya diesel (TRUCK/LITERS/RATE/AMOUNT): tarehe inachukuliwa kutoka jina la file (mf. APRIL 2026 → 2026-04-15). ' +
        'Sema "tarehe 2026-04-20" kubadilisha mstari wa sasa.',
    supplierLine(open),
    'Supplier: soma kutoka Excel — seli karibu na "SUPPLIER NAME" (mf. B1/C1), column Supplier, au sema hapa "supplier QIM".',
    'Sema "diesel expense" au "post zote" — nitakagua zote, kisha **ndio** moja tu kuchapisha zisizokuwa (si moja moja).',
    'Mistari tayari kwenye mfumo au STATUS=DONE kwenye Excel hairudiwi tena.',
    'Kwa ukaguzi wa mstari mmoja sema "mstari mmoja". Au "ghairi" kuacha.',
  ]
    .filter(Boolean)
    .join('\n');
}

/**
 * Shared by the row prompt, the route question and the last confirmation, so that all three show
 * the route in the same words.
 */
function formatTruckRouteBlock(row: ExpenseImportRow): readonly string[] {
  const route = row.routeDetail || row.routeLabel || 'Route haijulikani bado.';
  return [`Tarehe ${row.file.expenseDate}, lori ${importTruckLabel(row)}:`, `→ ${route}`];
}

function formatTruckExpenseCheckBlock(row: ExpenseImportRow): readonly string[] {
  const { file, expenseTypeLabel, similarOnDate = [] } = row;
  const type = expenseTypeLabel || file.expenseTypeName;
  // The empty first entry becomes a blank line in `formatRowPrompt`. `formatConfirmPost` filters
  // it out.
  const head = ['', 'Ukaguzi kwenye lori:'];
  // Without a truck or a route there is nothing to check against. A route alone is enough to go
  // on, and the truck is then shown as a dash.
  if (!row.truckLabel && !file.truckHint && !row.routeId) {
    return [...head, 'Ongeza Truck kwenye file ili nikague kama expense ipo kwenye lori husika.'];
  }
  const where = `kwenye lori ${importTruckLabel(row)} tarehe ${file.expenseDate}.`;
  if (row.onTruck) {
    const { systemQty, systemUnitPrice = 0, systemTotal = 0 } = row;
    const held = `  Mfumo: ${type} · ${systemQty}L × ${formatMoneyWhole(systemUnitPrice)} = ${formatMoneyWhole(systemTotal)}`;
    // The calculation from the system is shown only if its quantity is known; otherwise the user
    // just reads that the expense is there.
    return [...head, `✓ Ipo ${where}`, ...(systemQty === undefined ? [] : [held])];
  }
  // An expense takes one line, or two if it has route details. `at` counts expenses and not lines,
  // so the numbering stays 1, 2, 3 either way.
  const others = similarOnDate.flatMap(({ truck, typeLabel, qty, unitPrice, supplierName, routeDetail }, at) => [
    `  ${at + 1}. Lori ${truck} · ${typeLabel} · ${qty}L × ${formatMoneyWhole(unitPrice)}${supplierName && ` · ${supplierName}`}`,
    ...(routeDetail ? [`     ${routeDetail}`] : []),
  ]);
  return [
    ...head,
    `✗ Haipo ${where}`,
    ...(others.length > 0
      ? [`  Ipo kwa lori nyingine kwa tarehe hii (liter ${file.qty} au aina sawa):`, ...others]
      : [`  Hakuna expense inayofanana (liter ${file.qty} / aina ${type}) kwa tarehe hii.`]),
    '',
    'Unaweza kuendelea kuchapisha kwenye lori hili — thibitisha route kisha sema post, jibu ndio.',
  ];
}

/**
 * Gives the end of the row prompt: the state of the row and the answers it allows.
 */
function endingOf(row: ExpenseImportRow): readonly string[] {
  const { status, file, routeCandidates = [] } = row;
  if (row.sameAs !== undefined) {
    return [
      `⚠ Mstari huu ni sawa na mstari ${row.sameAs + 1}, kwa hiyo hautarekodiwa. ` +
        'Kama ni gharama nyingine, sema "ni gharama nyingine". Kama siyo, sema "ruka".',
    ];
  }
  // Has a case for each status and no default. With strict null checks, a new status without a
  // case fails to compile, as the function could then end without a return.
  switch (status) {
    case 'posted_ok':
      return [
        '✓ Tayari imepost kwenye mfumo — hairudiwi tena.',
        ...(file.fileMarkedPosted && !row.matchedExpenseId ? ['  (STATUS kwenye file = DONE / posted)'] : []),
        'Nitaenda mstari unaofuata — sema "endelea".',
      ];
    case 'maybe_posted':
      return [
        `⚠ Huenda imerekodiwa tayari: ${row.maybeBooked}. Kama ni gharama nyingine, sema "ni gharama nyingine". Kama siyo, sema "ruka".`,
      ];
    case 'pick_route':
      return [
        'Kuna zaidi ya route moja kwa tarehe hii — chagua namba:',
        ...routeCandidates.map(({ label }) => `  ${label}`),
        '',
        'Jibu "1", "2", … kuchagua route, au "ruka".',
      ];
    // This status covers three reasons, tested in this order: another currency, a doubt about the
    // cost, and figures that don't multiply out. Only the last one shows the calculation.
    case 'file_math_error':
      if (file.currency) {
        return [
          `⚠ Mstari huu ni wa ${file.currency}, lakini hapa zinarekodiwa shilingi tu. Andika bei kwa TZS: "badilisha bei …" · au "ruka"`,
        ];
      }
      if (file.doubt) {
        return [
          `⚠ ${formatMoneyWhole(file.total)} ${COST_DOUBT_TEXTS[file.doubt]}. Kama ni gharama kweli, sema "ni gharama". Unaweza pia kusema "badilisha bei …" au "ruka"`,
        ];
      }
      return [
        `⚠ Hitilafu kwenye file: ${file.qty} × ${formatMoneyWhole(file.unitPrice)} ≠ jumla ${formatMoneyWhole(file.total)}`,
        'Rekebisha: "badilisha idadi …" · "badilisha bei …" · "badilisha jumla …" · au "ruka"',
      ];
    case 'missing_route':
      // Without a plate the row is asked for its truck, and the advice to change the date is kept
      // for rows that have one.
      if (!readLinePlate(file)) {
        return [
          '⚠ Mstari huu hauna lori, lakini hapa zinarekodiwa gharama za malori tu. Sema "lori T 123 ABC", au "ruka".',
        ];
      }
      return [
        '⚠ Hakuna route ambayo tarehe ya expense iko kati ya siku ilipoanza na siku ilipoisha. Badilisha tarehe (mf. ' +
          '"tarehe 2026-04-12") au sema "ruka".',
      ];
    case 'missing_type':
      return ['⚠ Ni aina gani ya gharama? Sema mf. "aina Repair", au "ruka".'];
    case 'not_posted':
      return [
        row.routeConfirmed
          ? 'Route imethibitishwa.'
          : 'Thibitisha route hii ni sahihi — sema "sawa" au "ndio", kisha "post" kuchapisha.',
        '• "post" — nitaonyesha uthibitisho wa mwisho kisha unajibu ndio',
        '• "ruka" · "ghairi"',
      ];
  }
}

/**
 * `position` is zero-based, so position 2 of 8 reads "Expense 3 / 8". Empty strings are kept here
 * as blank lines, which is why the optional supplier is spread as an array and not left as a falsy
 * entry.
 */
export function formatRowPrompt(row: ExpenseImportRow, position: number, count: number): string {
  return [
    `Expense ${position + 1} / ${count}`,
    `${row.file.description} · ${row.expenseTypeLabel || row.file.expenseTypeName}`,
    formatRowCalculation(row),
    '',
    ...formatTruckRouteBlock(row),
    ...(row.supplierLabel ? [`Supplier: ${row.supplierLabel}`] : []),
    ...formatTruckExpenseCheckBlock(row),
    '',
    ...endingOf(row),
  ].join('\n');
}

export function formatRouteConfirmPrompt(row: ExpenseImportRow): string {
  return [
    'Angalia route kwa tarehe na lori:',
    '',
    ...formatTruckRouteBlock(row),
    '',
    'Route hii ni sahihi? Jibu ndio / sawa kuendelea, au ruka.',
  ].join('\n');
}

/** Asks for the last yes before a line is posted. `payment` says which account has paid. */
export function formatConfirmPost(row: ExpenseImportRow, payment: readonly string[]): string {
  // Unlike the row prompt, this list is filtered, so the blank lines of the blocks disappear along
  // with an empty supplier. `payment` stands right above the question that the yes answers.
  return [
    'Thibitisha kuchapisha expense kwenye route hii:',
    ...formatTruckRouteBlock(row),
    ...formatTruckExpenseCheckBlock(row),
    `${row.file.description} · ${row.expenseTypeLabel}`,
    formatRowCalculation(row),
    row.supplierLabel && `Supplier: ${row.supplierLabel}`,
    ...payment,
    'Jibu ndio kuchapisha, ghairi kuacha.',
  ]
    .filter(Boolean)
    .join('\n');
}
