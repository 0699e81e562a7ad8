import { inCurrencySaid, inShillingsSaid } from '@/assistant/imports/amounts/saidShillings';
import { readList } from '@/assistant/imports/books/books';
import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { STANDING } from '@/assistant/imports/cost-kinds/monthlyLines';
import { heardOfCosts } from '@/assistant/imports/heardOfCosts';
import { carryOut, handleExpenseImportTurn } from '@/assistant/imports/importTurn';
import { changeRow, type ExpenseImportSession } from '@/assistant/imports/importTypes';
import { readLineNumber } from '@/assistant/imports/importWords';
import { commandIn, ordersIn } from '@/assistant/imports/line-orders/lineCommand';
import { withDayPaid } from '@/assistant/imports/payers/dayPaid';
import { saysPart } from '@/assistant/imports/payers/paidInPart';
import { withBillSaid } from '@/assistant/imports/split-join/billSaid';
import { sharersNamed } from '@/assistant/imports/split-join/sharedCost';
import { supplierNamed } from '@/assistant/imports/suppliers/namedSuppliers';
import { MOST_COUNTED } from '@/assistant/imports/told/figuresOfLine';
import { ordersTold } from '@/assistant/imports/told/told';
import { PAID_BY, PAID_SOMEHOW, saidOfFile } from '@/assistant/imports/whole-file/saidOfFile';
import { tidy } from '@/assistant/language/phrases';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { withoutPartOfDebt } from '@/assistant/reading/costs/paidFor';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { createTurn, type Turn } from '@/assistant/turn/turn';
import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import { moneyPartOf } from '@/records/documents/amounts/printedFigures';
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';
import { extractLitersFromText, isLitrePrice } from '@/records/documents/fuelWords';
import { noteOfCost } from '@/records/documents/receiptCosts';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';
import { onlyMarked } from './markedOnPicture';

/** "Hii risiti ya pancha ya jana, imetoka petty cash" is about a "pancha". */
function boughtIn(said: string): string {
  return tidy(
    said.replace(/\b(?:tzs|tshs?)\b|\d{1,3}(?:,\d{3})+|\d{4,}|\b\d+(?:\.\d+)?\s?(?:k|m|laki|elfu|milioni)\b/gi, ' '),
  )
    .replace(/\s*\b(?:pls|please|plz|tafadhali|naomba)\b/gi, '')
    .replace(
      /^(?:(?:weka|ingiza|andika|rekodi|ongeza|add|put|record|book|post|hii|hizi|hiyo|ni|risiti|receipt|slip|invoice|ankara|bili|bill|matumizi|gharama|monthly|expenses?|(?:(?:tu|ni|wa|a)(?:me|li)(?:sha)?)?lip(?:a|ia)|we(?:'ve)? paid|malipo|pay(?:ment)?|this|is|the|ya|za|for|of)\s+)+/i,
      '',
    )
    .replace(
      /\s(?:tu(?:me|li)\w+|(?:i|zi)me\w+|paid|toa|toka|kutoka|from|salio|balance|petty|leo|jana|today|yesterday)\b.*$/i,
      '',
    )
    .replace(/(?:\s+(?:ya|za|wa|kwa|for|of|to|hii|hizi|hiyo|this))+$/i, '');
}

/** "Jumla yote kama Repair, usigawanye" */
const HOW_TO_RECORD = /^.*\b(?:kama|as|iwe|under)\s+(?=\S+$)/i;

/** "Spare" and "Repair" only say of which kind it is: what was bought, the paper knows. */
function thingBought(said: string, { description }: ExpenseFileRow): string {
  const [printed = ''] = description.split(/ · |^Receipt\b.*/);
  return /\s/.test(said) || !/\p{L}{3}/u.test(printed) ? said : printed;
}

const OF_TRUCK = /(?:\s+(?:ya|za|wa|la|kwa|kwenye|katika|of|for|on|to|the|lori|gari|truck))+\s*$/i;

/** A photo makes a plate of nobody's: "T 160 DX)" is the truck that the words name. */
async function isTruckOfCompany(plate: string, token: string): Promise<boolean> {
  const trucks = await readTruckList(token).catch(() => []);
  const isIt = ({ registration_number }: (typeof trucks)[number]) =>
    formatSystemTruckPlate(registration_number) === plate;
  return trucks.length === 0 || trucks.some(isIt);
}

const ON_ACCOUNT_OF = new RegExp(
  wrapped`
    \b(?:
      i?(?:andikwe|andike|ingie|wekwe|katwe)|charge[d]?(?: it)?|book(?:ed)?(?: it)?|supplier(?: ni| is)?|on account|
      deni|kwa mkopo
    )\s+(?:(?:kwa|kwenye|ya|to|of|with|under|akaunti|account|supplier)\s+)*([^,;.]+)
  `,
  'i',
);

/** "Iandikwe kwa QIM" */
async function supplierSaid(words: string, token: string): Promise<string> {
  const name = ON_ACCOUNT_OF.exec(words)?.[1] ?? '';
  const found = name ? supplierNamed(await readList(token, '/suppliers'), name) : {};
  return (found.supplierId && found.supplierLabel) || '';
}

const EACH = /\b(?:each|kila|per)\b|@/i;

const amountsSaid = (words: string) =>
  readNamedAmounts(moneyPartOf(words)).flatMap(({ value, isDoubtful }) => (isDoubtful ? [] : (value ?? [])));

/** "Tairi tatu, 655,000 kila moja": how many there were stands beside what they are. */
function countSaid(words: string): number {
  const plain = readNamedAmounts(words).reduceRight(
    (left, { from, to, isDoubtful }) => (isDoubtful ? left : `${left.slice(0, from)} ; ${left.slice(to)}`),
    words,
  );
  const said = withoutDays(plain).match(/[\p{L}\d]+|[^\p{L}\d\s]/gu) ?? [];
  const isThing = (word = '') => costKindIn(word) !== null;
  const counts = said.flatMap((word, at) =>
    isThing(said[at - 1]) || isThing(said[at + 1]) ? (countWord(word) ?? []) : [],
  );
  const [count, another] = new Set(counts);
  return count && !another && count < MOST_COUNTED ? count : 1;
}

/** What could hardly be read, or not at all, is what its user says it is. */
function withAmountSaid(row: ExpenseFileRow, words: string): ExpenseFileRow {
  const { total, qty, currency, doubt, amounts = [] } = row;
  const [said, another] = amountsSaid(words);
  const isPossible = total === 0 && amounts.length === 0 ? said !== undefined : [total, ...amounts].includes(said ?? 0);
  if (!said || another || currency || saysPart(words) || doubt !== 'amount' || !isPossible) return row;
  // "3,110 kwa lita", "45,000 each", beside a delivery note that has only how many there were
  const litres = qty > 1 ? qty : (extractLitersFromText(words) ?? (EACH.test(words) ? countSaid(words) : 1));
  const isPrice = total === 0 && litres > 1 && (isLitrePrice(said) || EACH.test(words));
  // "45,000 each", and nobody says how many
  if (total === 0 && !isPrice && EACH.test(words)) return { ...row, unitPrice: said };
  const figures = isPrice
    ? wholeFigures({ qty: litres, unitPrice: said, total: litres * said })
    : wholeFigures({ qty, unitPrice: said / qty, total: said });
  return { ...row, ...figures, doubt: undefined, amounts: undefined };
}

/** The truck that words name, where its paper has none of the company's; of two of them, the user is asked. */
async function withTruckSaid(row: ExpenseFileRow, truck: string, token: string): Promise<ExpenseFileRow> {
  if (!truck) return row;
  const isPrinted = row.truckHint !== '' && (await isTruckOfCompany(row.truckHint, token));
  return isPrinted && !truckPlatesMatch(truck, row.truckHint)
    ? { ...row, truckHint: '', truckChoices: [truck, row.truckHint] }
    : { ...row, truckHint: isPrinted ? row.truckHint : truck };
}

/** Several trucks share a cost, but a truck and its trailer are one. */
async function onlyTruckIn(words: string, token: string): Promise<string> {
  const [first = '', ...others] = new Set(platesIn(withoutDenied(words)));
  if (others.length === 0) return first;
  const areTrucks = await Promise.all([first, ...others].map((plate) => isTruckOfCompany(plate, token)));
  const [only = first, another] = [first, ...others].filter((_, at) => areTrucks[at]);
  return another ? '' : only;
}

/** "Posho ya Frank 810 DVD", beside a receipt that names neither the truck nor what was bought. */
export async function withSaid(read: readonly ExpenseFileRow[], words: string, token: string) {
  if (!words) return read;
  const rows = onlyMarked(read, words);
  const [row, another] = rows;
  if (!row) return rows;
  const said = await withWholePlates(words, token);
  const [plate = ''] = platesIn(said);
  const truck = formatSystemTruckPlate(await onlyTruckIn(said, token));
  if (another) {
    // A list may have each of them, and the words mean one.
    const isOfOne = new Set(rows.map(({ truckHint }) => truckHint)).size === 1;
    const isOpen = ({ truckHint }: ExpenseFileRow) => isOfOne || truckHint === '';
    return Promise.all(rows.map((each) => (isOpen(each) ? withTruckSaid(each, truck, token) : each)));
  }
  const names = (text: string) => costKindIn(text) !== null || STANDING.test(text);
  // "Tairi 2 za T 742 DZG kabla hajaondoka"
  const [before = '', ...behind] = plate ? said.split(plate) : [said];
  const about = [before.replace(OF_TRUCK, ''), ...behind].join(' ');
  const part = about.split(/[,;.]\s+/).find(names) ?? about;
  // "Risiti imefifia: diesel" says something of the photo before.
  const bought = boughtIn(names(part.split(/:\s/)[0] ?? '') ? part : part.replace(/^[^:]*:\s+/, '')).replace(
    HOW_TO_RECORD,
    '',
  );
  const isNamed = names(words);
  // "Injector job", beside a garage's bill for its work
  const isWork = costKindIn(row.expenseTypeName) === 'repair' && costKindIn(bought) === 'spares';
  const supplierName = await supplierSaid(words, token);
  return [
    {
      // "402 DAB" is no amount.
      ...withAmountSaid(inShillingsSaid(inCurrencySaid(await withTruckSaid(row, truck, token), words), words), said),
      // On whose account it goes, the paper doesn't know.
      ...(supplierName && { supplierName, letterhead: '' }),
      ...(isNamed && {
        description: noteOfCost(thingBought(bought, row), row.documentNumber),
        expenseTypeName: isWork ? row.expenseTypeName : bought,
      }),
    },
  ];
}

/** "140,000 baada ya punguzo" */
const SAYS_LESS = /(?<!\p{L})(?:\p{L}*pungu\p{L}+|disc(?:ount)?\p{L}*)(?!\p{L})/iu;
const PAYS_PART = new RegExp(`^(?:${PAID_BY}|${PAID_SOMEHOW}imelipwa )\\d`);

/** "Alternator 350k", beside a receipt of 305,000: which of them was paid is asked, unless its user says why they differ. */
function withAmountAsked(open: ExpenseImportSession, words: string, told: readonly string[] | null) {
  const [row, another] = open.rows;
  if (!row || another || row.dollars || row.file.currency) return open;
  const { total, unitPrice, amounts = [], partPaid = 0, handed = [] } = row.file;
  const [said, other] = amountsSaid(words);
  const isOfEach = said !== undefined && EACH.test(words) && total % said === 0;
  const isExplained = told !== null && (SAYS_LESS.test(words) || told.some((order) => PAYS_PART.test(order)));
  const printed = [total, unitPrice, partPaid, ...amounts, ...handed];
  if (!said || other || saysPart(words) || isOfEach || isExplained || printed.includes(said)) return open;
  const doubt = { doubt: 'amount', amounts: [total, said].filter(Boolean) } as const;
  return analyseRows(changeRow(open, 0, (own) => ({ ...own, file: { ...own.file, ...doubt } })));
}

/** What is said of receipts beside them is heard as it is below them. */
export async function heardBeside(
  read: ExpenseImportSession,
  typed: string,
  turn: Turn,
): Promise<ExpenseImportSession> {
  return withDayPaid(await withOrdersBeside(read, typed, turn), typed);
}

async function withOrdersBeside(
  read: ExpenseImportSession,
  typed: string,
  { session, options }: Turn,
): Promise<ExpenseImportSession> {
  // Of two trucks, nobody knows which is right.
  if (!typed || read.rows.some(({ file }) => file.truckChoices)) return read;
  const token = options.token ?? '';
  // "Nusu ya deni" is all that this paper has paid.
  const paying = read.rows.some(({ file }) => file.paidFor?.isPart) ? withoutPartOfDebt(typed) : typed;
  const { open: settled, words: said } = heardOfCosts(await withWholePlates(paying, token), read);
  const { open, rest: words } = withBillSaid(settled, said);
  if (!words) return open;
  const told = await ordersTold(createTurn(words, session, options), open);
  const asked = withAmountAsked(open, words, told);
  if (asked !== open) return asked;
  // "Hiyo puncture ni repair", of several, or "moja T 948 DHV, moja T 976 DKF"
  const orders = told ?? saidOfFile(words, open) ?? ordersIn(words, open);
  const isOfLine = orders.some((order) => readLineNumber(commandIn(order, open))?.rest);
  if (!told && !isOfLine && !sharersNamed(words, open)) return open;
  const heard = told ? await carryOut(told, open, token) : await handleExpenseImportTurn(words, open, token);
  return heard.session ?? open;
}
