import { isTown } from '@/assistant/answers/logistics/places';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isOfAccount,
  isRowAlreadyPosted,
  lineAt,
} from '@/assistant/imports/importTypes';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { isOrdinaryWord } from '@/assistant/reading/ordinaryWords';
import type { EndedDraft } from '@/assistant/turn/turn';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { saysSum } from '@/records/documents/sheets/sheetCells';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { onlyMoves } from './movedMoney';
import { saysStore } from './storeGoods';

/** What was owed before is no new cost. */
const DEBT = /\b(?:deni|salio|balance|debt|arrears)\b/i;

const LENT = /\b\p{L}*kopesh\p{L}*|\b(?:loan|lent|mkopo)\b/iu;
/** Whoever works on trucks, too; an agent who only hands out cash ("kutoa kwa wakala") is none of them. */
const OF_WORKERS =
  /(?<!\p{L})(?:ma|vi|wa|m)?(?:fundi|dereva|drivers?|mechanics?|turnboy|u?tingo|kibarua|(?<=vi)barua|(?<!toa kwa )wakala|wash|kuosha)(?!\p{L})/iu;
const OF_OFFICE = /(?<!\p{L})(?:ofisi(?:ni)?|office)(?!\p{L})/iu;

const ERRAND = wrapped`
  (?:kupeleka|kuleta|kufuata|deliver(?:y of|ing)?|collect(?:ing)?|drop(?:ping)?)\s+
  (?:docs?|documents?|nyaraka|barua|letters?|cheques?|hundi)
`;
/** "Boda kupeleka documents Pwani Clearing" went there, and has cleared nothing. */
const WHERE_TO = new RegExp(String.raw`(?<=(?<!\p{L})${ERRAND})(?:(?!\s(?:na|and)\s)[^,;&+])+`, 'iu');

const FOR_WHAT = /\s(?:[yz]a|kwa|for|of|to|kupeleka|kuleta|kufuata)\s/iu;

/** "Photocopy za T1" has cleared nothing: what was bought stands first. */
function boughtAs(description: string): string {
  const [thing = ''] = description.split(FOR_WHAT);
  return OF_DESK.test(thing) ? thing : description.replace(WHERE_TO, '');
}

/** No truck's costs are called so, and no debts. */
const mayBeOfOffice = ({ description }: ExpenseImportRow['file']) =>
  costKindIn(boughtAs(description)) === null && ![LENT, DEBT, OF_WORKERS].some((other) => other.test(description));

/** On the road, a truck or its driver gets fines; cargo is a trip's, and whoever works for the company has his payroll. */
const OF_OTHERS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      faini|fines?|penalt(?:y|ies)|amendes?|poli(?:ce|si)|(?:off)?loading|\p{L}*(?:pakia|pakua|shusha)|mi?zigo|cargo|
      salar(?:y|ies)|mi?shahara
    )(?!\p{L})
  `,
  'iu',
);
/** Its papers and errands, its rent, and what comes through its wires: on the road, nobody buys them. */
const OF_DESK = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:photo|foto)?(?:cop(?:y|ies|ying)|kopi)|photostat|(?:ku)?print\p{L}*|laminat\p{L}+|station[ae]ry|envelopes?|bahasha|pens?|
      kalamu|staplers?|toners?|cartridges?|folders?|(?:ma)?daftari|mi?huri|courier|posta|postage|parcels?|vi?furushi|newspapers?|
      (?:ma)?gazeti|${ERRAND}|
      boda(?:\s?boda|\s+(?:ya\s+)?(?:kwenda|kupeleka|kuleta|kufuata))|luku|umeme|electricity|internet|wi-?fi|subscriptions?|pango|flowers|maua|sadaka
    )(?!\p{L})
  `,
  'iu',
);
const OF_HOME = /(?<!\p{L})(?:nyumbani|home|binafsi|personal|bosi|boss|owners?|(?:m|wa)miliki)(?!\p{L})/iu;
/** What is served there */
const SERVED =
  /(?<!\p{L})(?:water|tea|coffee|sugar|milk|biscuits?|(?:ma)?andazi|wageni|visitors?|guests?|tissues?|choo|taka(?:taka)?)(?!\p{L})/iu;

/** "Hotel yangu ya Tunduma": whoever says so has been there for the office. */
const OF_SPEAKER = /(?<!\p{L})(?:[yzlw]angu|my)(?!\p{L})/iu;

/** "Chai na sukari", "vocha", "boda kupeleka docs": what no truck needs. */
function isBoughtForOffice(file: ExpenseImportRow['file']): boolean {
  const { description } = file;
  if (OF_SPEAKER.test(description) && costKindIn(description) === 'allowance') return true;
  // "Mlinzi wa ofisi" is paid for no truck, whoever he is.
  if (saysOffice(description)) return ![LENT, DEBT].some((other) => other.test(description));
  const isFed = costKindIn(description) === 'allowance' && !OF_WORKERS.test(description);
  if (OF_OFFICE.test(description)) return isFed || mayBeOfOffice(file);
  const isNamed =
    OF_DESK.test(description) || SERVED.test(description) || description.split(/[^\p{L}]+/u).some(isOrdinaryWord);
  return isNamed && !OF_OTHERS.test(description) && mayBeOfOffice(file);
}

/** "Internet", "umeme": enough to know whose a bill is that names no truck. */
export const namesDeskCost = (words: string) =>
  OF_DESK.test(words) && costKindIn(words) === null && !OF_HOME.test(words);

/**
 * "Photocopy", below the line of a truck, says nothing of that one, and "LUKU", below lines that all have their truck, is neither
 * their sum nor an old debt. Where a line may lack its truck, only what a trip needs is of the one above it.
 */
export function asBoughtForDesk(file: ExpenseImportRow['file']): ExpenseImportRow['file'] {
  const { description, expenseTypeName, isTruckAbove, mayLackTruck, doubt, truckHint } = file;
  const isOfTrip = OF_OTHERS.test(description) || !IN_HOUSE.includes(costKindIn(`${expenseTypeName} ${description}`));
  if (mayLackTruck && !isOfTrip) return { ...file, truckHint: '' };
  if (!OF_DESK.test(description) || saysSum(description) || !isBoughtForOffice(file)) return file;
  return { ...file, truckHint: isTruckAbove ? '' : truckHint, doubt: doubt === 'sum' ? undefined : doubt };
}

/** It leaves the account that has paid it, as a withdrawal: the books keep no other costs of the office. */
export function isOfficeCost({ file, paidBy, supplierId, dollars, isOfOffice, ...row }: ExpenseImportRow): boolean {
  const isInItsMoney = Boolean(paidBy?.isInDollars) === Boolean(dollars);
  const isPaid = isOfAccount(paidBy) && isInItsMoney && !paidBy.part && !file.currency;
  const mayBeOfTruck =
    plateOfLine(file) || row.likelyTruck || row.possibleTrucks || row.monthly || row.order || row.ofStore;
  const isClear = (isOfOffice || !supplierId) && !file.doubt && file.total > 0;
  return isPaid && isClear && !mayBeOfTruck && row.ofOwner?.id !== '' && (isOfOffice ?? isBoughtForOffice(file));
}

/** "Ni ya ofisi", "iweke ofisi" */
const SAYS_OFFICE =
  /(?<!\p{L})(?:(?:[yzlw]a|for|of)\s+(?:the\s+)?|(?:(?:i|zi)?wek[ae]|ni|iwe|put|to|is|are|was|were)\s+(?:(?:kwenye|ya|it|to|in|under|the|an?)\s+)*(?:matumizi ya\s+)?)(?:ofisi(?:ni)?|office)(?!\p{L})/iu;
export const saysOffice = (words: string) => SAYS_OFFICE.test(words) && !/\d/.test(words) && !DENIES.test(words);
const DENIES = /(?<!\p{L})(?:si|sio|siyo|not)(?!\p{L})/iu;
/** As corrections say it */
export const OF_OFFICE_ORDER = 'aina ofisi';

/** Of no truck, as far as the file tells: the office's, or one whose truck has to be named. */
export function isOfNoTruck(row: ExpenseImportRow): boolean {
  const isOpen = row.status === 'missing_route' && !row.isSkipped && !isRowAlreadyPosted(row);
  const isDebt = DEBT.test(row.file.description);
  const mayBeOfTruck = plateOfLine(row.file) || row.likelyTruck || row.possibleTrucks;
  return isOpen && !mayBeOfTruck && !row.file.currency && !isDebt && !row.ofStore && !row.ofOwner && !row.isOwnMoney;
}

const OF_ALL = new RegExp(
  wrapped`
    ^(?:(?:zote|yote|hizi|hizo|haya|hayo|(?:zi|nyi|me)ngine(?:zo|yo)?|zilizobaki|all|these|those|they|the|rest|others?|
      ni|are|is|matumizi|gharama|expenses?|costs?)\s+)*
    (?:[yz]a|of|for)\s+(?:the\s+)?(?:ofisi(?:ni)?|office)$
  `,
  'i',
);

/** "Hizo hazina gari, ni za ofisi", "sio ya gari yoyote", "zisizo na gari ni za yadi" */
export const HAVE_NO_TRUCK = new RegExp(
  wrapped`
    [\s,]*(?<!\p{L})(?:
      (?:ha(?:zi|i)(?:na|husu)|siy?o? (?:za|ya)|(?:they |it )?ha(?:ve|s) no|no|not for(?: any)?)\s+
      (?:ma)?(?:gari|lori|trucks?)(?:\s+(?:[yl]o\s?[yl]ote|lolote))?(?!\p{L})|
      (?:\p{L}{1,2}si(?:zo|yo|vyo)\s+na|without(?:\s+an?)?)\s+(?:ma)?(?:gari|lori|trucks?)\s+(?:ni|are|is)(?!\p{L})
    )[\s,]*
  `,
  'iu',
);

/** "Zote ni za ofisi": also what a truck might have cost */
const OF_EACH = /^(?:zote|yote|all)(?!\p{L})/iu;

const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}{4,}/gu) ?? [];

/** "Ni kazi ya yard, haina gari", below the question whose they are: of all of them, unless it names some. */
function deniesTrucks(words: string, rows: readonly ExpenseImportRow[]): boolean {
  const besides = wordsOf(words.replace(HAVE_NO_TRUCK, ' '));
  const named = rows.filter(({ file }) => wordsOf(file.description).some((word) => besides.includes(word)));
  const isOfAll = named.length === 0 || named.length === rows.length;
  return rows.length > 0 && !saysStore(words) && HAVE_NO_TRUCK.test(words) && !/[\d?]/.test(words) && isOfAll;
}

/** Whatever else tells what the costs were for, that they have no truck answers whose they are. */
export function withNoTruckAlone(words: string, { rows }: ExpenseImportSession): string {
  const [denied] = deniesTrucks(words, rows.filter(isOfNoTruck)) ? (HAVE_NO_TRUCK.exec(words) ?? []) : [];
  return denied?.trim() || words;
}

/** "Zingine ni za ofisi": all that names no truck and may be the office's. */
export function officeSaid(words: string, { rows }: ExpenseImportSession): readonly string[] {
  const areDenied = deniesTrucks(words, rows.filter(isOfNoTruck));
  if (!areDenied && !OF_ALL.test(words.replace(HAVE_NO_TRUCK, ' ').trim())) return [];
  const areAll = areDenied || OF_EACH.test(words);
  const isMeant = (row: ExpenseImportRow) => isOfNoTruck(row) && (areAll || mayBeOfOffice(row.file));
  return rows.flatMap((row, at) => (isMeant(row) ? `mstari ${lineAt(rows, at)} ${OF_OFFICE_ORDER}` : []));
}

/** The same beside the account that has paid: "petty cash Dar, ya ofisi". */
export function withOfficeSaid(
  rows: readonly ExpenseImportRow[],
  said: string,
  payers: ExpenseImportSession['payers'] = [],
): readonly ExpenseImportRow[] {
  const besides = payerPlacesIn(said, payers).reduceRight(
    (left, { from, to }) => `${left.slice(0, from)}${left.slice(to)}`,
    said,
  );
  if (!besides.split(/[,;.]/).some((clause) => OF_ALL.test(clause.trim()))) return rows;
  return rows.map((row) => (!plateOfLine(row.file) && mayBeOfOffice(row.file) ? { ...row, isOfOffice: true } : row));
}

/** What lies in a store, or is done in a yard: a truck on the road needs it, too. */
const IN_HOUSE: readonly (CostKind | null)[] = [null, 'spares', 'oil', 'repair'];

const OF_YARD = /(?<!\p{L})(?:yadi|yard|gereji|garage|workshop|karakana)(?!\p{L})/iu;
const OF_CREW = /(?<!\p{L})(?:ma)?(?:dereva|drivers?|turn ?boys?|u?tingo)(?!\p{L})/iu;
/** "Hassan Kileo" says who got it, "Kibaha" where that was, and neither what it was for. */
const ONLY_NAMES = /^\p{Lu}\p{Ll}+(?:\s+\p{Lu}\p{Ll}+)+$/u;
const saysNothing = (description: string) =>
  ONLY_NAMES.test(description) || isTown(description) || /^Expense\b/.test(description);

const HOW_MOVED =
  /^(?:benki?|bank|ya|kutoka|toka|from|akaunti|account|cash|pesa|fedha|received|imepokelewa|na|to|kwenda)$/i;

/** "HARBO operations, Benki ya Pwani", where others say what they have bought */
function onlyNamesAccount(description: string, payers: ExpenseImportSession['payers'] = []): boolean {
  const said = (description.toLowerCase().match(/\p{L}+/gu) ?? []).filter((word) => !HOW_MOVED.test(word));
  const isOf = (words: readonly string[]) => said.every((word) => words.some((each) => each.toLowerCase() === word));
  return said.length > 1 && payers.some(({ id, words }) => id !== '' && isOf(words));
}

interface Around {
  readonly payers?: ExpenseImportSession['payers'];
  /** Above the lines, and the file's name. */
  readonly title?: string;
  readonly drivers?: readonly string[];
}

/**
 * "Taxi to port", and "grisi ndoo 1" of a yard or a workshop: nothing there speaks of a truck, a trip or a driver. What trucks on the
 * road cost, too, still lacks its truck below any other title, and what owners have spent is none of the office's.
 */
export function withOfficesOwn(
  rows: readonly ExpenseImportRow[],
  { title = '', drivers = [], payers }: Around = {},
): readonly ExpenseImportRow[] {
  const named = new Set(drivers.flatMap(wordsOf));
  const isOwn = (row: ExpenseImportRow): boolean | undefined => {
    const { file, supplierId, likelyTruck, possibleTrucks, expenseTypeLabel = '' } = row;
    const { letterhead = title, description } = file;
    if (OF_HOME.test(letterhead)) return false;
    const kind = costKindIn(description) ?? costKindIn(expenseTypeLabel);
    // What an office has paid, drivers may have got.
    const isOfPlace = OF_YARD.test(`${letterhead} ${description}`) || OF_OFFICE.test(description);
    // It has guards, and whoever works there eats, too.
    const isOfWorkers = OF_WORKERS.test(description) && !OF_CREW.test(description);
    const isInHouse = [...IN_HOUSE, 'escort', isOfWorkers && 'allowance'].includes(kind);
    const isOther = [LENT, DEBT, OF_OTHERS, OF_HOME].some((other) => other.test(description)) || onlyMoves(description);
    const isOfSomebody = saysNothing(description) || wordsOf(description).some((word) => named.has(word));
    // What a single receipt was for, its reader may have missed.
    const isPlain = kind === null && !isOfSomebody && rows.length > 1;
    const mayBeOfTruck = plateOfLine(file) || likelyTruck || possibleTrucks || supplierId;
    return (!mayBeOfTruck && !isOther && (isOfPlace ? isInHouse : isPlain)) || undefined;
  };
  return rows.map((row) =>
    !plateOfLine(row.file) && onlyNamesAccount(row.file.description, payers)
      ? { ...row, isOfOffice: false, isOwnMoney: true }
      : { ...row, isOfOffice: row.isOfOffice ?? isOwn(row) },
  );
}

/** What takes such a cost out of the account that has paid it, else of petty cash. */
function withdrawal({ file, paidBy, dollars }: ExpenseImportRow): string {
  const account = isOfAccount(paidBy) ? paidBy.label : 'petty cash';
  const amount = paidBy?.isInDollars && dollars ? `usd ${dollars.total}` : file.total;
  return `toa ${amount} ${account} tarehe ${file.expenseDate} maelezo ${file.description}`;
}

const NO_TRUCK = 'hazina lori';

/** Only after what the file itself books. */
export function officeChip({ rows, awaitingBulkConfirm, isStatement }: ExpenseImportSession): readonly string[] {
  const hasReady = awaitingBulkConfirm || rows.some(({ status }) => status === 'not_posted');
  // What a supplier bills is owed to them, or paid from their funds.
  const [first, another] = hasReady || isStatement ? [] : rows.filter(isOfNoTruck);
  if (!first || first.supplierId) return [];
  if (!another) return [withdrawal(first)];
  return isOfAccount(first.paidBy) ? [NO_TRUCK] : [];
}

function ofOfficeText(row: ExpenseImportRow, line: number, isOnly: boolean): string {
  // What a shop is owed for was bought for trucks, or for the store.
  if (row.supplierId) return `• Ya store? Sema "mstari ${line} ni ya store".`;
  if (isOfAccount(row.paidBy)) return `• Ya ofisi? Sema "mstari ${line} ni ya ofisi".`;
  return isOnly
    ? `• Ya ofisi? Itoe petty cash: "${withdrawal(row)}".`
    : '• Za ofisi? Sema zimelipwa kutoka akaunti gani.';
}

/** What can be done with costs of which nobody knows whose they are. */
export function officeText({ rows, isStatement }: ExpenseImportSession): readonly string[] {
  const costs = rows.filter(isOfNoTruck);
  const [first] = costs;
  if (!first) return [];
  const sum = formatMoneyWhole(costs.reduce((all, { file }) => all + file.total, 0));
  return [
    '',
    `Mistari ${costs.length} (${sum}) haina lori, na haijulikani ni ya nani.`,
    `• Ya lori? Sema "mstari ${lineAt(rows, rows.indexOf(first))} lori T 123 ABC".`,
    ...(isStatement && !first.supplierId
      ? []
      : [ofOfficeText(first, lineAt(rows, rows.indexOf(first)), costs.length === 1)]),
    ...(isOfAccount(first.paidBy) && costs.length > 1 ? [`• Zote ni za ofisi? Sema "${NO_TRUCK}".`] : []),
  ];
}

/** A cost that was taken out of petty cash just now is done with, and so is a receipt that was booked as something else. */
export function withoutPaid(
  open: ExpenseImportSession,
  { slot, draft, outcome }: EndedDraft,
): ExpenseImportSession | null {
  if (outcome !== 'booked' || !isJsonRecord(draft)) return open;
  const [only, another] = open.rows;
  if (only && !another && isOfNoTruck(only) && only.file.total === draft.amount) return null;
  const paid = isJsonRecord(draft.expense) ? draft.expense.id : undefined;
  if (paid !== undefined && open.rows.some((row) => row.matchedExpenseId === paid)) {
    const rows = open.rows.map((row) => (row.matchedExpenseId === paid ? { ...row, systemUnpaid: undefined } : row));
    return another ? { ...open, rows } : null;
  }
  if (slot !== 'cashWithdrawDraft') return open;
  const at = open.rows.findIndex(
    (row) => isOfNoTruck(row) && row.file.total === draft.amount && row.file.description === draft.notes,
  );
  if (at < 0) return open;
  const rows = open.rows.map((row, place) => (place === at ? { ...row, isSkipped: true as const } : row));
  return { ...open, rows, skipped: open.skipped + 1 };
}
