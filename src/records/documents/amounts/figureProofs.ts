import type { FigureRole } from './figureRoles';
import { agree, partsOf, sumOf, withoutPrices } from './figureSums';
import type { PrintedFigure } from './printedFigures';

/** What figures of a paper prove that add up to each other. */
export interface FigureProof {
  readonly paid: number;
  /** The others: none of them was paid. */
  readonly others: readonly number[];
  readonly beforeVat?: number;
  /** What a bank or a wallet took. */
  readonly fee?: number;
}

/** What a paper is of. */
export interface PaperKind {
  /** What a bank or a wallet takes comes on top of the amount. */
  readonly isTransfer: boolean;
  /** Then an amount that stands there without a word was moved, and one with a word was bought. */
  readonly mayBeTransfer: boolean;
  /** Its whole amount counts: what was paid of it already, and what is left, are none. */
  readonly isBill: boolean;
  /** People write there what they like, and what they say later may put the first right. */
  readonly isChat: boolean;
}

/** Of the countries on the company's roads. */
const VAT_RATES = [0.18, 0.16, 0.165, 0.15];
/** The totals stand at the end. More figures would take long to prove. */
const MOST_FIGURES = 80;

/** A wallet or a bank takes no more of an amount. */
const MOST_FEE = 0.1;

export function isVatOf(vat: number, net: number): boolean {
  return VAT_RATES.some((rate) => agree(vat, net * rate));
}

/** Not even for the smallest amount. "Seal 150,000, late exit fee 75,000" were both bought. */
export const MOST_FEE_ON_TOP = 1 / 3;

/** Whether a fee came on top of this amount: a shop's is part of its price. */
function isMoved({ role, isItem, amount }: PrintedFigure, { isTransfer, mayBeTransfer }: PaperKind, fee = 0): boolean {
  return fee < MOST_FEE_ON_TOP * amount && (isTransfer || (mayBeTransfer && (role === 'moved' || (!role && !isItem))));
}

/** Neither bought nor clearly sent: a fee beside it may be part of a price, or come on top. */
function mayBeEither({ role, isItem }: PrintedFigure): boolean {
  return role === 'amount' || (!role && !isItem);
}

/** `part` and `rest` add up to `whole`: what the part is called tells which of them was paid. */
function proofOfSum(
  { role, amount: part }: PrintedFigure,
  left: PrintedFigure,
  { role: wholeRole, amount: whole, line }: PrintedFigure,
  kind: PaperKind,
): readonly FigureProof[] {
  const { role: restRole, amount: rest } = left;
  const ofRest = { paid: rest, others: [part, whole] };
  const ofWhole = { paid: whole, others: [part, rest] };
  if (role === 'due' && restRole === 'moved') return [kind.isBill ? ofWhole : ofRest];
  // An invoice is for its whole amount, whatever was paid of it before.
  if (role === 'advance') return [kind.isBill ? ofWhole : ofRest];
  if (role === 'off' || role === 'balance') return [ofRest];
  // Goods with VAT, and those without
  if (role === 'total' && restRole === 'total' && wholeRole === 'total') return [ofWhole];
  if (role === 'fee') {
    // Nor is a fee part of what was given back.
    if (wholeRole === 'balance' || restRole === 'balance' || restRole === 'off' || part >= rest) return [];
    // "Remittance 4,600, charges 15, net 4,585": what the banks have left of it stands below.
    const isNetOfFee = restRole === 'net' && line < left.line;
    if (wholeRole === 'debited' || isNetOfFee || isMoved(left, kind, part)) return [{ ...ofRest, fee: part }];
    // Else nobody can tell whose fee it is.
    return mayBeEither(left) || wholeRole === 'moved'
      ? [ofRest, ofWhole].map((proof) => ({ ...proof, others: [] }))
      : [ofWhole];
  }
  // "Umelipa 250,000, huduma 3,500, imetoka 253,500": what an app takes on top may be called anything.
  if (!role && restRole === 'moved' && kind.mayBeTransfer && part < MOST_FEE * rest) return [{ ...ofRest, fee: part }];
  // A bank has VAT on its fee only.
  const isOfBank = wholeRole === 'debited' || (kind.isTransfer && !isVatOf(part, rest));
  if (role === 'tax' && isOfBank && part < MOST_FEE * rest) return [{ ...ofRest, fee: part }];
  const isVat = isVatOf(part, rest) || (role === 'tax' && part < rest);
  return isVat && restRole !== 'balance' && restRole !== 'fee' ? [{ ...ofWhole, beforeVat: rest }] : [];
}

/** Net and VAT, amount and fee, the price and the change. */
function sumsOfTwo(figures: readonly PrintedFigure[], kind: PaperKind): readonly FigureProof[] {
  return figures.flatMap((whole) =>
    figures.flatMap((part) => {
      const left = whole.amount - part.amount;
      const rests = left > 0 ? figures.filter((rest) => rest !== part && agree(rest.amount, left)) : [];
      return rests.flatMap((rest) => proofOfSum(part, rest, whole, kind));
    }),
  );
}

/** What is left of the old balance once amount and fees are off. */
function betweenBalances(figures: readonly PrintedFigure[]): readonly FigureProof[] {
  const balances = figures.filter(({ role }) => role === 'balance').map(({ amount }) => amount);
  const fee = sumOf(figures, 'fee', 'tax');
  const moved = figures.filter(({ role }) => role !== 'balance' && role !== 'fee' && role !== 'tax');
  return balances.flatMap((before) =>
    balances.flatMap((after) =>
      moved
        .filter(({ amount }) => fee > 0 && agree(before - after, amount + fee))
        .map(({ amount }) => ({ paid: amount, others: [before, after], fee })),
    ),
  );
}

const SUMS: readonly (FigureRole | undefined)[] = ['total', 'due', 'moved', 'net', 'debited'];

/** Without a label, or with one that may not be its own, only the last one is sure to be no part of another sum. */
function mayBeSum({ role }: PrintedFigure, isLast: boolean): boolean {
  return !role || role === 'unclear' ? isLast : SUMS.includes(role);
}

/** "Received in cash 185,000", below all that it was for, where nothing else is called a total */
function isCashForAll({ role, amount }: PrintedFigure, above: readonly PrintedFigure[]): boolean {
  const hasTotal = above.some((figure) => figure.role && SUMS.includes(figure.role));
  return role === 'handed' && !hasTotal && above.length > 1 && agree(sumOf(above), amount);
}

/** A total below all that it is made of. */
function sumsAbove(figures: readonly PrintedFigure[], kind: PaperKind): readonly FigureProof[] {
  return figures.flatMap((whole, at): FigureProof | readonly FigureProof[] => {
    if (!mayBeSum(whole, at === figures.length - 1) && !isCashForAll(whole, figures.slice(0, at))) return [];
    const above = figures.slice(0, at);
    const parts = [above, withoutPrices(above)]
      .map((lines) => partsOf(whole.amount, lines))
      .find(({ length }) => length > 0);
    if (!parts) return [];
    // With what was owed before, it is no longer the sum of this paper.
    if (parts.some(({ role }) => role === 'balance')) return [];
    const [moved, another] = parts.filter(({ role }) => role !== 'fee' && role !== 'tax');
    const fee = sumOf(parts, 'fee');
    const isWithFee = fee > 0 && moved && !another && fee < moved.amount;
    if (isWithFee && (whole.role === 'debited' || isMoved(moved, kind, fee))) {
      return { paid: moved.amount, others: [whole.amount], fee: whole.amount - moved.amount };
    }
    if (isWithFee && mayBeEither(moved)) return [];
    const vat = sumOf(parts, 'tax');
    const others = parts.map(({ amount }) => amount);
    const [largest = 0] = [...others].sort((a, b) => b - a);
    const isRestSmall = whole.amount - largest < MOST_FEE * largest;
    // "Amount 27,500,000, commission 25,000, SWIFT 35,400"
    if (kind.isTransfer && fee > 0 && isRestSmall) {
      return { paid: largest, others: [whole.amount, ...others], fee: whole.amount - largest };
    }
    // "Transfer charge 3,000, VAT on charge 540": a small part with its VAT is what a bank takes.
    const [part = 0, its = 0, more] = others.filter((amount) => amount !== largest);
    const isFeeWithVat = more === undefined && (isVatOf(its, part) || isVatOf(part, its));
    if (kind.isTransfer && isRestSmall && isFeeWithVat) {
      return { paid: largest, others: [whole.amount, ...others], fee: whole.amount - largest };
    }
    const mayHaveFee = whole.role === 'debited' || (isMoved(parts[0] ?? whole, kind) && !fee && !vat);
    if (mayHaveFee && isRestSmall) {
      // Nobody can tell whether the small one is a fee.
      return [largest, whole.amount].map((paid) => ({ paid, others: [] }));
    }
    return { paid: whole.amount, others, ...(vat > 0 && { beforeVat: whole.amount - vat }) };
  });
}

const NAMED_OTHERWISE: readonly (FigureRole | undefined)[] = [
  'fee',
  'tax',
  'balance',
  'off',
  'handed',
  'net',
  'debited',
];

/** VAT that is printed as part of the only other amount, or of a total. */
function vatWithin(figures: readonly PrintedFigure[]): readonly FigureProof[] {
  const isTax = ({ role }: PrintedFigure) => role === 'tax';
  const prices = new Set(figures.filter((figure) => !isTax(figure)).map(({ amount }) => amount));
  return figures.flatMap(({ amount, role }) => {
    if (role !== 'total' && role !== 'amount' && (NAMED_OTHERWISE.includes(role) || prices.size > 1)) return [];
    return figures
      .filter((tax) => (isTax(tax) || tax.role === 'total') && isVatOf(tax.amount, amount - tax.amount))
      .map(({ amount: vat }) => ({ paid: amount, others: [vat], beforeVat: amount - vat }));
  });
}

/** "Gross 8,000,000, less advance 2,000,000, less fuel 1,500,000, net 4,500,000" */
function afterDeductions(figures: readonly PrintedFigure[], { isBill }: PaperKind): readonly FigureProof[] {
  return figures.flatMap((whole, at) => {
    if (whole.role && !['amount', 'product', 'unclear', ...SUMS].includes(whole.role)) return [];
    const below = figures.slice(at + 1);
    // A single one has to be marked so: any two figures may come to a third.
    const least = below[0]?.isTakenOff ? 1 : 2;
    const end = below.findIndex(
      (rest, count) => count >= least && agree(whole.amount - sumOf(below.slice(0, count)), rest.amount),
    );
    const parts = below.slice(0, end);
    const isOff = ({ role, isTakenOff }: PrintedFigure) =>
      isTakenOff || !role || ['off', 'advance', 'fee', 'unclear'].includes(role);
    const rest = below[end];
    // What is left to pay was not paid.
    const isRest = rest && (rest.role === 'balance' ? isBill : rest.role !== 'unclear' || rest === figures.at(-1));
    // Nobody is left with a tax: it is the last part of a sum.
    if (!isRest || rest.role === 'tax' || !parts.every(isOff)) return [];
    // "We have moved 2,500,000", above "17,600,000 - 2,500,000 15,100,000": what is left may be a balance.
    const isMoved = ({ amount }: PrintedFigure) =>
      figures.some((other) => other.role === 'moved' && other.amount === amount);
    const moved = isBill ? undefined : parts.find(isMoved);
    if (moved) return [moved, rest].map(({ amount }) => ({ paid: amount, others: [] }));
    // A bill comes to what a discount leaves, but to its whole amount where a part was paid before.
    const [first, another] = parts;
    const isDiscount = first?.isTakenOff && !another && first.role !== 'advance' && first.role !== 'moved';
    const [paid, left] = isBill && !isDiscount ? [whole, rest] : [rest, whole];
    return { paid: paid.amount, others: [left, ...parts].map(({ amount }) => amount) };
  });
}

/** "Chalinze 17,600,000 - 2,500,000 15,100,000, Makambako 9,240,000 + 2,500,000 11,740,000": what one has lost, the other has got. */
function betweenAccounts(figures: readonly PrintedFigure[]): readonly FigureProof[] {
  const amounts = figures.map(({ amount }) => amount);
  const changes = amounts.flatMap((_, at) => {
    const row = amounts.slice(at, at + 3);
    return row.flatMap((moved, place) => {
      const [before = 0, after = 0] = row.filter((_, other) => other !== place);
      return row.length === 3 && agree(Math.abs(after - before), moved)
        ? { at, row, moved, isLess: after < before }
        : [];
    });
  });
  return changes.flatMap((one) => {
    const other = changes.find(
      ({ at, moved, isLess }) => at > one.at + 2 && moved === one.moved && isLess !== one.isLess,
    );
    const balances = other ? [...one.row, ...other.row].filter((amount) => amount !== one.moved) : [];
    return balances.length === 4 ? { paid: one.moved, others: balances } : [];
  });
}

const WHOLE_ROLES: readonly (FigureRole | undefined)[] = [undefined, 'moved', 'total', 'amount', 'debited'];
/** Two may add up by chance. */
const LEAST_PARTS = 3;
const OF_PRICE: readonly (FigureRole | undefined)[] = [undefined, 'product', 'net', 'tax', 'fee'];

/** "Paid 100,000", above "electricity 81,967.21, VAT 14,754.10, EWURA 819.67, REA 2,459.02": what the whole was made of. */
function sumBelow(figures: readonly PrintedFigure[], { isTransfer }: PaperKind): readonly FigureProof[] {
  return figures.flatMap((whole, at): FigureProof | readonly FigureProof[] => {
    const below = figures.slice(at + 1);
    const end = below.findIndex(({ role }) => !OF_PRICE.includes(role));
    const row = end < 0 ? below : below.slice(0, end);
    const parts = row.slice(0, row.findIndex((_, last) => agree(sumOf(row.slice(0, last + 1)), whole.amount)) + 1);
    const isMadeOfThem = parts.length >= LEAST_PARTS && parts.some(({ role }) => role === 'tax');
    if (!isMadeOfThem || !WHOLE_ROLES.includes(whole.role)) return [];
    const others = parts.map(({ amount }) => amount);
    const largest = Math.max(...others);
    const fee = whole.amount - largest;
    // What a bank takes comes on top of the amount.
    return isTransfer && fee < MOST_FEE * largest
      ? { paid: largest, others: [whole.amount, ...others], fee }
      : { paid: whole.amount, others };
  });
}

/** "380 x 10,000 = 3,800,000, 20 x 5,000 = 100,000": so many notes were counted for the amount above them. */
function sumOfProducts(figures: readonly PrintedFigure[]): readonly FigureProof[] {
  // The bank's copy below it says the same.
  const products = [...new Set(figures.flatMap(({ role, amount }) => (role === 'product' ? amount : [])))];
  const counted = products.reduce((sum, amount) => sum + amount, 0);
  const whole = products.length > 1 ? figures.find(({ amount }) => agree(amount, counted)) : undefined;
  return whole ? [{ paid: whole.amount, others: products }] : [];
}

const MAY_BE_KEPT: readonly (FigureRole | undefined)[] = [undefined, 'fee', 'amount', 'unclear'];

/** "Instructed 4,900, 20, credited 4,880": what the banks on the way have kept of it. */
function keptOf(figures: readonly PrintedFigure[], given: number): number | undefined {
  const isRest = (part: number) => figures.some(({ amount }) => agree(amount - part, given));
  return figures.find(
    ({ amount, role }) => MAY_BE_KEPT.includes(role) && amount > 0 && amount < MOST_FEE * given && isRest(amount),
  )?.amount;
}

/** What its payee gets was paid, whatever it is a share of. "Pay to Fundi 450,000, 800,000, total 1,250,000" goes on. */
function givenTo(
  figures: readonly PrintedFigure[],
  proofs: readonly FigureProof[],
  { isBill }: PaperKind,
): FigureProof | null {
  const [given, another] = new Set(figures.flatMap(({ role, amount }) => (role === 'given' ? amount : [])));
  const behind = figures.slice(figures.findLastIndex(({ role }) => role === 'given') + 1);
  const goesOn = proofs.some(
    ({ paid, others }) => others.includes(given ?? 0) && behind.some(({ amount }) => amount === paid),
  );
  return given && !another && !goesOn && !isBill
    ? {
        paid: given,
        others: figures.flatMap(({ amount }) => (amount === given ? [] : amount)),
        fee: keptOf(figures, given),
      }
    : null;
}

const OF_WALLET: readonly (FigureRole | undefined)[] = ['fee', 'tax', 'balance', 'off', 'handed'];

export function proofsIn(all: readonly PrintedFigure[], kind: PaperKind): readonly FigureProof[] {
  const figures = all.slice(-MOST_FIGURES);
  // "350,000 sent. Total fee 4,850 (M-Pesa fee 4,000 + levy 850)"
  const isMoneyThere = figures.some(({ role }) => !OF_WALLET.includes(role));
  const onlyFee = ({ paid }: FigureProof) =>
    isMoneyThere && figures.every(({ role, amount }) => amount !== paid || role === 'fee');
  // "Total 40,000, paid 50,000, change 10,000"
  const isHandedOver = ({ paid }: FigureProof) =>
    figures.some(
      (off) =>
        off.role === 'off' && figures.some(({ role, amount }) => role === 'total' && agree(amount, paid - off.amount)),
    );
  const sums = [
    ...sumsOfTwo(figures, kind),
    ...betweenBalances(figures),
    ...sumsAbove(figures, kind),
    ...sumBelow(figures, kind),
    ...afterDeductions(figures, kind),
    ...sumOfProducts(figures),
  ].filter((proof) => !onlyFee(proof) && !isHandedOver(proof));
  const given = givenTo(figures, sums, kind);
  if (given) return [given];
  const between = betweenAccounts(figures);
  if (between.length > 0) return between;
  return sums.length > 0 ? sums : vatWithin(figures);
}
