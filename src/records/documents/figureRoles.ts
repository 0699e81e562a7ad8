/**
 * What a figure is, according to the text around it. `moved`: a verb says that it was paid. `product`: a quantity times
 * its price. `unclear`: labels and figures are in columns that don't match.
 */
export type FigureRole = keyof typeof SAID | 'moved' | 'product' | 'unclear';

const VAT = String.raw`(?:tax|vat|tva|kodi)\b(?! invoice)`;
const EXCEPT = String.raw`(?:excl\w*\.?(?: of)?|before|without|bila)`;
const WITH = String.raw`(?:incl\w*\.?(?: of)?|with|na)`;
/** VAT that belongs to a fee, as in "Charges (VAT included)" or "makato pamoja na VAT" (deductions including VAT). */
const WITH_VAT = String.raw`(?:[^\w\n]*(?:pamoja )?(?:${WITH}|plus|and|[+&]|ikiwemo) ${VAT}|[^\w\n]*${VAT}[^\w\n]*(?:incl\w*|ikiwemo|imejumuishwa))?`;

/** Words for each role. If several match at the same place, the first one counts. */
const SAID = {
  net: `${EXCEPT} ${VAT}|${VAT}\\W*(?:excl|exempt)\\w*|sub total|taxable|net(?! (?:pay|paid|payable|salary))`,
  debited: 'total (?:amount )?(?:debit(?:ed)?|deducted)',
  due: '(?:balance|amount|total) due|outstanding|unatakiwa kulipa|to repay|net (?:pay|paid|payable|salary)|take home|mshahara halisi',
  total: `${WITH} ${VAT}(?: and levy)?|(?:total|amount)\\W*${VAT}\\W*incl\\w*|total|jumla|payable|gross`,
  tax: `${VAT}(?:\\W*(?:contained|included) in (?:the )?(?:total|price|amount))?`,
  fee: `(?:fees?|frais|(?:sur)?charges?|commission|kamisheni|tozo|makato|ada|gharama|levy|duty|transaction cost)${WITH_VAT}`,
  balance: 'bal(?:ance)?|solde|(?:salio )?jipya|salio|(?:[a-z]*li)?baki|bakaa|opening|closing',
  advance: 'less[a-z ]* advance[a-z ]*',
  off: 'failed|change|chenji|discount|punguzo|withholding(?: tax)?|wht|less',
  handed: 'tendered|cash(?! (?:deposit|withdrawal|amount|sale|paid))',
  /** Figures that weren't paid and aren't part of a payment. */
  beside:
    'items?|exchange rate[a-z ]*|qty|odo(?:meter)?|mileage|reading|usomaji|price|bei|rate|insured|limit|kikomo|thamani|of premium|any one [a-z]+|amount you can|bonus|bonasi|points(?: [a-z]+)?|(?:customs|declared) value',
  name: 'number|namba|no|id',
  amount: 'agreed (?:rate|price|freight)|amount|this cheque|kiasi|montant|nauli|fare|rejesho|instal(?:l)?ment',
} as const;

const ROLES = Object.keys(SAID).filter((name): name is keyof typeof SAID => name in SAID);
const groups = Object.values(SAID).map((words) => `(${words.replaceAll(' ', String.raw`[\s-]*`)})`);
const EACH_ROLE = new RegExp(`(?<![a-z])(?:${groups.join('|')})(?:\\s+(?:amount|kiasi))?(?![a-z])`, 'gi');
const LONGEST_LABEL = 64;

/** The full stop of a short word such as "EXCL." doesn't end a sentence. */
const SENTENCE_END = /(?<=\w{5}|\d)[.;]\s+(?=[A-Z])/;

/** Verbs before an amount that was paid, such as "umetuma" (you have sent) or "has been debited with". */
const DONE_BEFORE =
  /\b(?:(?:u|ni|tu|i|zi)me[a-z]{2,}(?:\s+ku[a-z]{3,})?|(?:you(?=\s+(?:sent|paid|[a-z]+ed|withdrew)\b)|have|been|successfully)\s+(?!have\b|been\b)[a-z]+(?:\s+with)?)\s*$|\bpaid\W*$|\bvous avez [a-zé]+\s*$/i;
/**
 * Verbs that count more than a label before them, as in "Rent receipt. Nimepokea 300,000" (I have received 300,000).
 */
const SOMEBODY_DID =
  /\b(?:amount|balance|kiasi|instal?lment)\s+(?:paid|received|sent|transferred|kili[a-z]+wa)\W*$|(?:^|\n|\d)\W*paid(?:\s*\([^)\n]*\))?\W*$|\b(?:ali|wali|tuli|ili|zili|kili)(?:yo|zo|cho)lip(?:w?a)(?:\s+(?:leo|jana|sasa))?\W*$|\b(?:u|ni|tu|a)me(?!baki)[a-z]{2,}(?:\s+ku[a-z]{3,})?(?:\s+(?:leo|jana|tayari))?\s*$|\byou\s+have\s+[a-z]+\s*$/i;
/** Verbs after an amount that was paid, such as "imetumwa" (was sent). */
const DONE_BEHIND =
  /^\s*(?:(?:i|zi)me[a-z]{2,}|(?:(?:was|has been|have been)\s+)?(?:[a-z]{3,}ed|sent|paid|withdrawn))\b/;

interface SaidRole {
  readonly role: FigureRole | undefined;
  readonly from: number;
  readonly to: number;
}

function rolesIn(text: string): readonly SaidRole[] {
  return [...text.matchAll(EACH_ROLE)].map((match) => ({
    role: ROLES[match.slice(1).findIndex((group) => group !== undefined)],
    from: match.index,
    to: match.index + match[0].length,
  }));
}

/** Roles whose words may also be the title of a document or column, as in "Petty cash voucher". */
const HEADINGS: readonly FigureRole[] = ['amount', 'total', 'due', 'handed', 'beside'];

/** The word nearest to the figure decides: "Total tax" is a tax. */
function roleBefore({ before, isMoney, isFactor }: Surroundings): FigureRole | undefined {
  const label = (before.split(SENTENCE_END).at(-1) ?? '').slice(-LONGEST_LABEL);
  const { role, to } = rolesIn(label).findLast((said) => !isMoney || said.role !== 'name') ?? {};
  const rest = label.slice(to);
  // After the title of a document or column, a figure on another line belongs to an item.
  const isOfItem = role && HEADINGS.includes(role) && (role === 'handed' || isFactor ? /\n/ : /\n.*[a-z]/i).test(rest);
  const isOfOther = /[a-z]/i.test(rest) ? !isMoney || isOfItem : isOfItem && isFactor;
  return isOfOther ? undefined : role;
}

/** The word after a figure, as in "TZS 500 fee". If another figure follows, the word belongs to that one. */
function roleBehind(between: string, isLast: boolean): FigureRole | undefined {
  const [sentence = '', another] = between.split(SENTENCE_END);
  const [first] = isLast || another !== undefined ? rolesIn(sentence) : [];
  return first && !/[a-z\n]/i.test(sentence.slice(0, first.from)) ? first.role : undefined;
}

interface Surroundings {
  /** The text between this figure and its neighbours. */
  readonly before: string;
  readonly after: string;
  readonly isLast: boolean;
  /** False for a number without a currency. Only the word directly before it applies. */
  readonly isMoney: boolean;
  /** Another figure is a multiple of this one. */
  readonly isFactor: boolean;
}

/** Phrases for debts and limits, which nobody has paid, such as "Deni lako ni" (your debt is) or "your limit is". */
const IS_SO =
  /\b(?:hadi|mpaka|up\s?to|above|exceeding|(?:more|less) than|(?:zaidi|chini) ya)\W*$|\b(?:lako|yako|unacho\w+|your)\b[^.]*\s(?:ni|is)\s*$/i;
/** What stands before a unit price, as in "300.00 L x K28.50" or "three days at TZS 250,000". */
const IS_PRICE = /(?:[@×*]|(?<![a-z])(?:x|at))\s*$/i;
/** What stands after a rate, as in "USD 100 per day". */
const IS_RATE = /^\s*(?:\/=)?\s*(?:(?:per|a|kwa|\/)\s*(?:day|km|tonne|ton|litre|lita|siku|tani|trip|safari)\b)/i;
const IS_COUNT = /^\s*(?:l(?:ts?)?|pcs)?\s*(?:[@×*]|x)\s*(?:$|\d)/i;

export function findFigureRole(around: Surroundings): FigureRole | undefined {
  const { before, after, isLast, isMoney } = around;
  if (IS_PRICE.test(before) || IS_COUNT.test(after) || IS_RATE.test(after)) return 'beside';
  if (isMoney && SOMEBODY_DID.test(before)) return 'moved';
  const isMoved = isMoney && (DONE_BEFORE.test(before) || DONE_BEHIND.test(after));
  const role = roleBefore(around);
  if (!role && IS_SO.test(before)) return 'beside';
  return role ?? roleBehind(after, isLast) ?? (isMoved ? 'moved' : undefined);
}

const LEDGER =
  /^\D*\b(?:debit|credit|withdrawals?|deposits?|amount|kiasi|(?:paid|money) (?:in|out))\b\D*\b(?:balance|salio)\W*$/i;

/** Below "Date Details Debit Credit Balance", the last figure of a row is the balance. */
function rolesInLedger(text: string, found: readonly { readonly from: number }[]): readonly [number, FigureRole][] {
  const lines = text.split('\n');
  const head = lines.findIndex((line) => LEDGER.test(line));
  let start = 0;
  return lines.flatMap((line, at): readonly [number, FigureRole][] => {
    const own = found.filter(({ from }) => from >= start && from < start + line.length);
    start += line.length + 1;
    if (head < 0 || at <= head || own.length < 2) return [];
    return own.map(({ from }, place) => [from, place === own.length - 1 ? 'balance' : 'moved']);
  });
}

const OF_GOODS: readonly (FigureRole | undefined)[] = ['beside', 'name'];

/** Matches headings such as "Gross WHT Net paid" with as many figures on the line below. */
function rolesInRows(text: string, found: readonly { readonly from: number }[]): readonly [number, FigureRole][] {
  let start = 0;
  let head: readonly (FigureRole | undefined)[] = [];
  return text.split('\n').flatMap((line): readonly [number, FigureRole][] => {
    const own = found.filter(({ from }) => from >= start && from < start + line.length);
    const figures = line.slice((own[0]?.from ?? start) - start);
    start += line.length + 1;
    if (own.length === 0 && /[a-z]/i.test(line)) head = rolesIn(line).map(({ role }) => role);
    const isRow = own.length > 1 && own.length === head.length && !/[a-z]/i.test(figures);
    return isRow && !head.some((role) => OF_GOODS.includes(role))
      ? own.map(({ from }, place) => [from, head[place] ?? 'unclear'])
      : [];
  });
}

/** OCR often reads labels and figures as two columns: first all labels, then all figures. */
export function findColumnFigureRoles(
  text: string,
  found: readonly { readonly digits: string; readonly from: number }[],
): ReadonlyMap<number, FigureRole> {
  const roles = new Map<number, FigureRole>();
  let labels: FigureRole[] = [];
  let figures: number[] = [];
  let hasValues = false;
  const close = () => {
    // If one is missing, we can't tell which label belongs to which figure.
    const areAll = labels.length === figures.length;
    if (labels.length > 0 && labels.length + figures.length > 2) {
      for (const [at, from] of figures.entries()) roles.set(from, (areAll && labels[at]) || 'unclear');
    }
    [labels, figures, hasValues] = [[], [], false];
  };
  let start = 0;
  for (const line of text.split('\n')) {
    const own = found.filter(({ from }) => from >= start && from < start + line.length);
    const role = rolesIn(line).findLast((said) => said.role !== 'name' && said.role !== 'beside')?.role;
    start += line.length + 1;
    const [only, another] = own;
    const isInWords = /[a-z]/i.test(line);
    const isAlone = only && !another && !isInWords;
    if (isAlone && /\D/.test(only.digits)) figures.push(only.from);
    // A label with its own value, or one below the values, doesn't belong to the column above it.
    else if ((only && !isAlone) || (isInWords && (figures.length > 0 || /\d{3}/.test(line)))) close();
    else if (role && hasValues) close();
    hasValues ||= !isInWords && /\d/.test(line);
    // A line that begins in lower case continues the label above it, as in "Outstanding loan" and "balance TZS".
    if (role && !only) labels.splice(/^\s*[a-z]/.test(line) ? -1 : labels.length, 1, role);
  }
  close();
  return new Map([...roles, ...rolesInRows(text, found), ...rolesInLedger(text, found)]);
}
