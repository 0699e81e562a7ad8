import { wrapped } from '@/core/text/wrapped';

/**
 * What stands around a figure says what it is: a word, a verb ("moved"), whoever gets it ("given"), a quantity and its price
 * ("product"). Of a column whose labels and figures don't fit each other, it is "unclear".
 */
export type FigureRole = keyof typeof SAID | 'moved' | 'given' | 'product' | 'unclear';

const VAT = String.raw`(?:tax|vat|tva|kodi)\b(?! invoice)`;
/** Money given back; "Oil change 65,000" and "Change air valve 65,000" were bought. */
const CHANGE = String.raw`(?<!\b(?!(?:cash|your|total|less|and)\b)[a-z]+[^\S\n]+)(?:change|chenji)(?![^\S\n]+(?!(?:due|given|returned|back|amount|cash|yako|[a-z]?shs?|tzs|k|[a-z]{2}[dfkwsx])\b)[a-z])`;
const EXCEPT = String.raw`(?:excl\w*\.?(?: of)?|before|without|bila)`;
const WITH = String.raw`(?:incl\w*\.?(?: of)?|with|na)`;
/** "Charges (VAT included)", "makato pamoja na VAT": the VAT is the fee's. */
const WITH_VAT = String.raw`(?:[^\w\n]*(?:pamoja )?(?:${WITH}|plus|and|[+&]|ikiwemo) ${VAT}|[^\w\n]*${VAT}[^\w\n]*(?:incl\w*|ikiwemo|imejumuishwa))?`;

/** Of those that stand at the same place, the first counts. */
const SAID = {
  net: `${EXCEPT} ${VAT}|${VAT}\\W*(?:excl|exempt)\\w*|sub total|taxable|net(?! (?:pay|paid|payable|salary))`,
  debited: 'total (?:amount )?(?:debit(?:ed)?|deducted)',
  due: '(?:balance|amount|total) due|billed amount|amount billed|kiasi cha (?:bili|ankara)|(?:(?:balance|amount|total) )?to pay|outstanding|unatakiwa kulipa|to repay|net (?:pay|paid|payable|salary)|take home|(?:mshahara|malipo|kiasi) halisi',
  total: `${WITH} ${VAT}(?: and levy)?|(?:total|jumla)\\W*(?:no|hakuna) ${VAT}|(?:total|amount)\\W*${VAT}\\W*incl\\w*|total|jumla|payable|gross`,
  // "Fee 28 2,360.00 (VAT incl.)" says of no figure that it is the VAT.
  tax: `${VAT}(?!\\W*incl\\w*\\.?\\))(?:\\W*(?:(?:contained|included) )?in (?:the )?(?:total|price|amount))?`,
  fee: `(?:fees?|frais|(?:sur)?charges?|chgs?|comm(?:ission)?|kamisheni|tozo|makato|ada(?:ya)?|gharama|levy|duty|transaction cost)${WITH_VAT}`,
  balance:
    '(?<!\\b(?:(?:from|out of|of(?= (?:your|our|their) )|transfer of|kutoka|kwenye) (?:(?:your|our|the|their) )?(?:[a-z]+ )?|hamisha |transfer |move ))bal(?:ance)?|solde|(?:salio )?jipya|salio|deposit now|(?<!\\b(?:from|against|off|out of|on) (?:your|our|the) )(?:deposit|funds|float) with us|[a-z]*baki|bakaa|reste(?! [aà] payer)|opening|closing|remaining|(?:before|after|kabla|baada)(?=\\W*(?:(?:tzs|tshs?|usd)\\W*)?(?:\\d[\\d,]*,\\d{3}|$))',
  advance: 'acompte|less[a-z ]* advance[a-z ]*|(?:advance|kianzio|awali)(?:\\s\\w+)?(?=\\s*[-–—−]\\s*$)',
  off: `(?:covered|paid) by (?:the )?(?:insurance|insurer|nhif|bima)|(?:insurance|nhif) (?:covers?|share|pays|paid)|failed|${CHANGE}|(?:monnaie )?rendue?|discount|punguzo|withholding(?: tax)?|wht|less`,
  /** "Total paid (cash)" only says how. */
  handed:
    'tendered|(?:montant )?re[cç]u (?:en )?esp[eè]ces|esp[eè]ces re[cç]ues?|(?<!paid \\()cash(?! (?:deposit|withdrawal|amount|sale|paid))',
  /** Neither paid nor part of it. */
  beside:
    'items?|units?|exchange rate[a-z ]*|qty|odo(?:meter)?|mileage|reading|usomaji|(?:price|rate)(?! agreed)|tarif|bei|insured|(?:limit|kikomo|excess|minimum|maximum)(?: (?:of|ya|is|ni))?|limited to|thamani|of premium|any one [a-z]+|amount you can|bonus|bonasi|points(?: [a-z]+)?|(?:customs|declared|cargo|goods) value|(?<=[a-z], )value|value of (?:the )?(?:goods|cargo|consignment)',
  name: 'number|namba|no|id',
  amount:
    'agreed (?:rate|price|freight)|(?:rate|price|freight) agreed|amount|this cheque|kiasi|montant|nauli|fare|rejesho|instal(?:l)?ment',
} as const;

const ROLES = Object.keys(SAID).filter((name): name is keyof typeof SAID => name in SAID);
const groups = Object.values(SAID).map((words) => `(${words.replaceAll(' ', String.raw`[\s-]*`)})`);
const EACH_ROLE = new RegExp(`(?<![a-z])(?:${groups.join('|')})(?:[^\\S\\n]+(?:amount|kiasi))?(?![a-z])`, 'gi');
const LONGEST_LABEL = 64;

/** "EXCL. TAX" goes on. */
const SENTENCE_END = /(?<=\w{5}|\d)[.;]\s+(?=[A-Z])/;

/** "Umetuma" (and not "umeme"), "imelipwa (benki)", "umefanikiwa kutuma", "you have sent", "vous avez envoyé", "has been debited with", "Paid: 2,000,000" */
const DONE_BEFORE = new RegExp(
  wrapped`
    \b(?:
      (?:u|ni|tu|i|zi)me[a-z]{3,}(?:\s+ku[a-z]{3,}|\s*\([^)\n]{3,20}\))?|
      (?:you(?=\s+(?:sent|paid|[a-z]+ed|withdrew)\b)|have|been|successfully)\s+(?!have\b|been\b)[a-z]+(?:\s+with)?
    )\s*$|\bpaid\W*$|\bvous avez [a-zé]+\s*$
  `,
  'i',
);
/**
 * What somebody did is no longer about the label before it: "Rent receipt. Nimepokea 300,000", "This payment (2nd instalment)",
 * "Amount paid now - Term I"
 */
const SOMEBODY_DID = new RegExp(
  wrapped`
    \bamount paid (?:now|today)\b[^\d\n]{0,30}$|\bthis (?:payment|instal?lment)(?:\s*\([^)\n]*\))?\W*$|
    \b(?:amount|balance|kiasi|instal?lment)[\s;]+(?:paid|received|sent|transferred|kili[a-z]+wa)\W*$|
    (?:^|\n|\d)\W*paid(?:\s*\([^)\n]*\))?\W*$|
    \b(?:(?:paid|received)\s+(?:now|today|so\s+far|leo|sasa)|part\s+payment|(?:ame|ime|tume)lip(?:w?a)\s+(?:leo|sasa))\W*$|
    \b(?:ali|wali|tuli|ili|zili|kili)(?:yo|zo|cho)lip(?:w?a)(?:\s+(?:leo|jana|sasa))?\W*$|
    \b(?:u|ni|tu|a)me(?!baki)[a-z]{3,}(?:\s+ku[a-z]{3,})?(?:\s+(?:pesa|fedha|leo|jana|tayari))?\s*$|
    \byou\s+have\s+[a-z]+(?:\s+money)?\s*$
  `,
  'i',
);
/** "Imetumwa", "sent", "was debited" */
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

const UNITS = /(?<![a-z])(?:lita|lit(?:re|er)s?|lts?|ltrs?|pcs)(?![a-z])/gi;

/** "Bei/Lita", "Ada": it says what a figure is, and names no thing. */
export function isOnlyLabel(words: string): boolean {
  return !/\p{L}{2}/u.test(words.replace(UNITS, ' ').replace(EACH_ROLE, ' '));
}

/** "Petty cash voucher", "Total" */
const HEADINGS: readonly FigureRole[] = ['amount', 'total', 'due', 'handed', 'beside'];

/** The word nearest to the figure decides: "Total tax", "Overload charge, amount payable". */
function roleBefore({ before, isMoney, isFactor }: Surroundings): FigureRole | undefined {
  // Columns stand far from each other.
  const label = (before.split(SENTENCE_END).at(-1) ?? '').replace(/[^\S\n]{2,}/g, ' ');
  const isNear = ({ from }: SaidRole) => from >= label.length - LONGEST_LABEL;
  const { role, to } = rolesIn(label).findLast((said) => isNear(said) && (!isMoney || said.role !== 'name')) ?? {};
  const rest = label.slice(to);
  // Behind the heading of a paper or a column, on another line, stands the figure of an item.
  const isOfItem = role && HEADINGS.includes(role) && (role === 'handed' || isFactor ? /\n/ : /\n.*[a-z]/i).test(rest);
  const isOfOther = /[a-z]/i.test(rest) ? !isMoney || isOfItem : isOfItem && isFactor;
  return isOfOther ? undefined : role;
}

/** "TZS 500 fee." But a word before another figure speaks of that one. */
function roleBehind(between: string, isLast: boolean): FigureRole | undefined {
  const [sentence = '', another] = between.split(SENTENCE_END);
  const [first] = isLast || another !== undefined ? rolesIn(sentence) : [];
  return first && !/[a-z\n]/i.test(sentence.slice(0, first.from)) ? first.role : undefined;
}

interface Surroundings {
  /** Up to the figures next to it. */
  readonly before: string;
  readonly behind: string;
  readonly isLast: boolean;
  /** A bare number may count anything, and only means what stands right before it. */
  readonly isMoney: boolean;
  /** Another figure is so many times this one. */
  readonly isFactor: boolean;
  /** The paper has no other money, and counts no days. */
  readonly isOnly?: boolean;
}

/** "Deni lako ni", "your limit is": how things stand, and nothing that was paid. */
const IS_SO =
  /\b(?:hadi|mpaka|up\s?to|above|exceeding|(?:more|less) than|(?:zaidi|chini) ya)\W*$|\b(?:lako|yako|unacho\w+|your)\b[^.]*\s(?:ni|is)\s*$/i;
/** "Supplier balance. Please move TZS 2,400,000 from our balance": so much is moved, whatever the heading is about. */
const TO_MOVE = /\b(?:move|transfer|shift|hamisha|hamishia|hamisheni)\W*$/i;
const FROM_OR_TO = /^\W*(?:from|to|out of|kutoka|toka|kwenda|kwenye)\b/i;
/** "After due date add 25%: TZS 37,500", "ikilipwa baada ya siku 7": nobody has paid that yet. */
const IF_LATE = new RegExp(
  wrapped`
    \b(?:
      after (?:the )?due date|(?:if|when) (?:paid |settled )?(?:after|late)|late payment amount|
      (?:iki|uki)(?:chelew|lipwa baada)[a-z]*|baada ya (?:tarehe|muda)
    )\b[^\d]{0,30}$
  `,
  'i',
);
/** "300.00 L x K28.50", "three days at TZS 250,000"; alone on a line, photos see the tick of an app as "@". */
const IS_PRICE = /(?:[@×*](?<!\n\s*@(?=\s*\n))|(?<![a-z])(?:x|at))\s*$/i;
/** "USD 100 per day", "15,00 $US par nuit" */
const IS_RATE = new RegExp(
  wrapped`
    ^\s*(?:\/=)?\s*(?:(?:us\s?\$|\$\s?us|\$|usd|tzs|tshs?|[kzmc][a-z]{2})\s*)?(?:per|a|par|kwa|each|\/)\s*
    (?:day|night|km|tonne|ton|litre|lita|siku|usiku|tani|trip|safari|jour|nuit|tonne)\b
  `,
  'i',
);
/** On a ticket, the only money was paid for that one night. */
const FOR_ONE = /^\W*(?:per|a|par|kwa|each)\s+(?:day|night|siku|usiku|trip|safari|jour|nuit)\b/i;
const IS_COUNT = /^\s*(?:l(?:ts?)?|pcs)?\s*(?:[@×*]|x)\s*(?:$|\d)/i;

/** "PAY TO: OMARY BAKARI TZS 1,450,000" */
const TO_PAYEE =
  /(?:^|\n)\W*(?:pa(?:y|id|yable) to(?! date\b)|payee|lipa(?: kwa)?|alipwe|mlipwaji|mpokeaji|received by|(?:ame|ali)pokea)\b\W*([a-z][^\n\d]{2,50})\n?\W*$/i;

/** "Partner A 2,700,000, your share 1,800,000", said to whoever is paid */
const YOUR_SHARE = /\b(?:your (?:share|part)|(?:mgao|gawio|sehemu) (?:wako|lako|yako))\W*$/i;
/** "Instructed amount 4,900, charges 20, amount credited 4,880": so much has reached the account. */
const CREDITED = new RegExp(
  wrapped`
    \b(?:
      credited(?: amount| to (?:your |the )?(?:account|a\/c))?|
      (?:recipient|beneficiary|payee|receiver) (?:gets|receives|received|will (?:get|receive))|
      kiasi kilicho(?:ingia|ingizwa|mfikia)|(?:mpokeaji|mlipwaji) (?:ata|ana|ame)pokea
    )\W*$
  `,
  'i',
);

function isGiven(before: string): boolean {
  if (YOUR_SHARE.test(before) || CREDITED.test(before)) return true;
  const [, name] = TO_PAYEE.exec(before) ?? [];
  return name !== undefined && rolesIn(name).length === 0;
}

/** "HC-0344 (balance) 1,350,000", among the bills that were paid: so much was left of that one, and not of the money. */
const ROW_OF_BILL = /(?:^|\n)\W*[a-z]{1,4}[-/]\d{3,6}\b[^\d\n]{0,20}\n?\W*$/i;

/** "Being balance of invoice 19/12, TZS 132,500": the rest of a bill was paid, and isn't left on any account. */
const REST_OF_BILL = new RegExp(
  wrapped`
    \bbal(?:ance)? (?:of|for|on) (?:[a-z]+ ){0,2}?
    (?:inv(?:oice)?|bill|debit note|work|job|repairs?|service|toll|clearance|escort|tyres?|spares?|diesel|fuel)\b[^\n]{0,30}\n?
    \W*(?:tzs|tshs?|usd)?\W*$
  `,
  'i',
);

export function roleAmong(around: Surroundings): FigureRole | undefined {
  const { before, behind, isLast, isMoney, isOnly } = around;
  const isRate = IS_RATE.test(behind) && !(isOnly && FOR_ONE.test(behind));
  if (IF_LATE.test(before) || IS_PRICE.test(before) || IS_COUNT.test(behind) || isRate) return 'beside';
  if (isMoney && isGiven(before)) return 'given';
  if (isMoney && (SOMEBODY_DID.test(before) || (TO_MOVE.test(before) && FROM_OR_TO.test(behind)))) return 'moved';
  const isMoved = isMoney && (DONE_BEFORE.test(before) || DONE_BEHIND.test(behind));
  const role = roleBefore(around);
  if (!role && IS_SO.test(before)) return 'beside';
  if (role === 'balance' && [ROW_OF_BILL, REST_OF_BILL].some((rest) => rest.test(before))) return undefined;
  return role ?? roleBehind(behind, isLast) ?? (isMoved ? 'moved' : undefined);
}

const LEDGER =
  /^\D*\b(?:debit|credit|withdrawals?|deposits?|amount|kiasi|(?:paid|money) (?:in|out))\b\D*\b(?:balance|salio)\W*$/i;

/** Below "Date Details Debit Credit Balance", the last figure of each row is what was left, and the others went or came. */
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

const DUE_AND_PAID = new RegExp(
  wrapped`
    ^\D*\b(?:due|amount|fees?|charged?|billed|cost|total|kiasi|deni|ada|gharama)\W+
    (?:(?:amount )?paid|(?:ime|ili|kili\w*)lipwa)(?:\W+(balance|bal|outstanding|salio|baki|deni|due))?\W*$
  `,
  'i',
);

/** Below "Item Due Paid Balance", the last row has what was paid in all; the others are parts of it. */
function rolesOfDues(text: string, found: readonly { readonly from: number }[]): readonly [number, FigureRole][] {
  const lines = text.split('\n');
  const at = lines.findIndex((line) => DUE_AND_PAID.test(line));
  const [, balance] = DUE_AND_PAID.exec(lines[at] ?? '') ?? [];
  const columns: readonly FigureRole[] = balance ? ['due', 'moved', 'balance'] : ['due', 'moved'];
  let start = 0;
  const rows = lines.flatMap((line, place) => {
    // Rows may be numbered.
    const own = found.filter(({ from }) => from >= start && from < start + line.length).slice(-columns.length);
    start += line.length + 1;
    return at >= 0 && place > at && own.length === columns.length ? [{ line, own }] : [];
  });
  const whole = rows.length === 1 ? rows[0] : rows.find(({ line }) => /\b(?:total|jumla)\b/i.test(line));
  const rolesOf = (row: (typeof rows)[number]) =>
    row.own.map(({ from }, place): [number, FigureRole] => [from, (row === whole && columns[place]) || 'beside']);
  return whole ? rows.flatMap(rolesOf) : [];
}

const BEFORE_AND_AFTER = /\b(?:before|kabla)\W+(?:change|(?:ma)?badiliko|moved)\W+(?:after|baada|now|sasa)\b/i;

/** Below "Before Change After", the middle one of three figures was moved. */
function rolesOfChange(text: string, found: readonly { readonly from: number }[]): readonly [number, FigureRole][] {
  const head = BEFORE_AND_AFTER.exec(text);
  const own = head ? found.filter(({ from }) => from > head.index) : [];
  return own.length % 3 === 0 ? own.map(({ from }, at) => [from, at % 3 === 1 ? 'moved' : 'balance']) : [];
}

const OF_GOODS: readonly (FigureRole | undefined)[] = ['beside', 'name'];

/** "Gross WHT Net paid", and "Total 17,200,000 860,000 16,340,000" below it: so many labels, and as many figures. */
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

/** Labels and figures are often read as two columns: first all labels, then all figures. */
export function rolesOfColumns(
  text: string,
  found: readonly { readonly digits: string; readonly from: number }[],
): ReadonlyMap<number, FigureRole> {
  const roles = new Map<number, FigureRole>();
  let labels: FigureRole[] = [];
  let figures: number[] = [];
  let hasValues = false;
  const close = () => {
    // With one missing, nobody knows whose figure each is.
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
    // A label with its own value, or one below the values, belongs to no column above it.
    else if ((only && !isAlone) || (isInWords && (figures.length > 0 || /\d{3}/.test(line)))) close();
    else if (role && hasValues) close();
    hasValues ||= !isInWords && /\d/.test(line);
    // "Outstanding loan", "balance TZS": what goes on in small letters is no label of its own.
    if (role && !only) labels.splice(/^\s*[a-z]/.test(line) ? -1 : labels.length, 1, role);
  }
  close();
  return new Map([
    ...roles,
    ...rolesInRows(text, found),
    ...rolesInLedger(text, found),
    ...rolesOfDues(text, found),
    ...rolesOfChange(text, found),
  ]);
}
