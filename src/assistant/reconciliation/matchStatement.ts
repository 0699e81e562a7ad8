/*
 * Pairs the lines of a bank statement with the entries of the books and describes in findings what
 * matched and what didn't. Lines go by date, and each is treated either as a bank charge or as an
 * ordinary payment. It looks among the entries that are close in amount and date, and takes the
 * best one out of reach of later lines through the shared set `used`. So the order of the lines
 * decides who gets an entry that suits several. Entries that nobody took become findings at the
 * end.
 */
import { formatWithCents } from '@/core/money/moneyText';
import { parseTime } from '@/core/time/parseTime';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { createPhraseRegex } from '../language/phrases';
import {
  formatTzsVatRuleShort,
  suggestVatGapForUnmatchedBank,
  TZS_INVOICE_VAT_MULTIPLIER,
} from '../money/invoice-payment/bankVat';
import { isBookedBankCharge, isPostableBankCharge } from './bankCharges';
import { customerNamesAlignForRecon } from './depositCustomer';
import type { BankReconFinding, BankReconLine, BankReconSystemLine } from './reconciliationTypes';

/** How well two amounts match, from best to worst. */
type MatchKind = 'exact' | 'near' | 'vat_gross';
const RANK: Readonly<Record<MatchKind, number>> = { exact: 3, near: 2, vat_gross: 1 };

const TOLERANCE = 0.015;
const DAYS_APART = 3;

const SUPPLIERS = createPhraseRegex('qim, selcom, puma, afroil, mirlo, nuvik, velmora, equity, stanbic');
const IN_DOLLARS = /\b(?:usd|dollar|forex|swift|wire)\b|\b\$\b/i;
const USD_ADVANCE = createPhraseRegex('advance, partial, deposit, down payment, kwanza, awali');
const USD_FINAL = createPhraseRegex('final, balance, salio, mwisho, remaining, clearance');

/** Below 0 if money left the account. */
export function bankLineAmount({ debit, credit }: Pick<BankReconLine, 'debit' | 'credit'>): number {
  // A debit wins if both are filled in, and a credit below 0 counts as 0. So a debit of 500 gives
  // -500 and a credit of -200 gives 0, for which `reconcileBankStatement` returns no finding.
  return debit > 0 ? -debit : Math.max(0, credit);
}

/** Customers may have paid with VAT what is booked without it. */
export function amountsMatch(
  bank: number,
  booked: number,
  { tolerancePct = TOLERANCE, allowVatGross = true } = {},
): MatchKind | null {
  // Signs are dropped, so callers must compare them themselves. Cents are rounded away: 999.60 and
  // 1,000.40 are exact.
  const [a, b] = [Math.round(Math.abs(bank)), Math.round(Math.abs(booked))];
  // Also keeps the shares below from being divided by 0, as 0.40 rounds to 0.
  if (a <= 0 || b <= 0) return null;
  if (a === b) return 'exact';
  // The difference is a share of the wanted amount. With the default tolerance, 1,010 for 1,000 is
  // 1% off and near, but 1,020 is 2% off and isn't.
  const isNear = (amount: number, wanted: number) => Math.abs(amount - wanted) / wanted <= tolerancePct;
  if (isNear(a, b)) return 'near';
  if (!allowVatGross) return null;
  const [gross, net] = [Math.round(b * TZS_INVOICE_VAT_MULTIPLIER), Math.round(a / TZS_INVOICE_VAT_MULTIPLIER)];
  return isNear(a, gross) || isNear(net, b) ? 'vat_gross' : null;
}

export function suggestSupplierFromNarration(text: string): string | undefined {
  return SUPPLIERS.exec(text)?.[0].toUpperCase();
}

const USD_NOTES = {
  advance: 'Malipo ya USD (advance) kwenye benk — hakikisha invoice/supplier zina partial payment.',
  final: 'Malipo ya USD (final) — linganisha na advance iliyotangulia.',
};

/** Payments in dollars often come in two parts. */
function usdRemark(narration: string): string | undefined {
  if (!IN_DOLLARS.test(narration)) return undefined;
  // An advance is looked for first, so a narration that mentions both an advance and a balance
  // gets the advance note.
  if (USD_ADVANCE.test(narration)) return USD_NOTES.advance;
  return USD_FINAL.test(narration) ? USD_NOTES.final : undefined;
}

interface Entry {
  readonly line: BankReconSystemLine;
  readonly time: number;
  readonly size: number;
}

/** VAT is exact to the shilling. */
function isWithVat(amount: number, { size }: Entry): boolean {
  // `amountsMatch` lets VAT be off by its tolerance, so `findEntry` checks again here with
  // unrounded amounts.
  return Math.abs(Math.abs(amount) - size * TZS_INVOICE_VAT_MULTIPLIER) <= 1;
}

interface Held extends Entry {
  readonly kind: MatchKind;
  readonly isNamed: boolean;
}

const DAY_MS = 86_400_000;
/** How far a line's amount can be above or below an entry's that `amountsMatch` accepts. */
const FURTHEST = { above: 1.25, below: 1.05 };

/** Matches lines with similar entries. Returns a finding for each line and for each entry that is left. */
export function reconcileBankStatement(
  bankLines: readonly BankReconLine[],
  systemLines: readonly BankReconSystemLine[],
  currency: AccountCurrency = 'TZS',
  isOfOther: (bankLine: BankReconLine, entry: BankReconSystemLine) => boolean = () => false,
): readonly BankReconFinding[] {
  const entries = systemLines.map((line) => ({
    line,
    time: parseTime(line.date.slice(0, 10)),
    size: Math.abs(line.amount),
  }));
  // Ids of the entries already taken. They must be unique, or taking one entry would hide another
  // with the same id.
  const used = new Set<string>();
  const money = (amount: number) => `${currency} ${formatWithCents(Math.abs(amount))}`;
  const inShillings = currency === 'TZS';

  /** Cheap checks come first, because a statement can have thousands of lines and entries. */
  function near(bankLine: BankReconLine): readonly Entry[] {
    // Without the time of day, the distance is in whole days. If it is NaN, the negated comparison
    // below lets the entry through.
    const time = parseTime(bankLine.date.slice(0, 10));
    const amount = Math.abs(bankLineAmount(bankLine));
    // For 1,000 this lets through 798 to 1,052, and the 2 leaves room for rounding small amounts.
    // A wider tolerance or a higher VAT rate needs wider limits here, or matches are lost before
    // `amountsMatch` sees them.
    const [least, most] = [amount / FURTHEST.above - 2, amount * FURTHEST.below + 2];
    return entries.filter(
      (entry) =>
        entry.size >= least &&
        entry.size <= most &&
        // A date that can't be read doesn't prevent a match.
        !(Math.abs(entry.time - time) > DAYS_APART * DAY_MS) &&
        !used.has(entry.line.id),
    );
  }

  function findCharge(bankLine: BankReconLine): BankReconSystemLine | undefined {
    let held: BankReconSystemLine | undefined;
    for (const { line } of near(bankLine)) {
      const kind = line.amount < 0 ? amountsMatch(bankLine.debit, line.amount, { allowVatGross: false }) : null;
      if (!kind || !isBookedBankCharge(line.narration)) continue;
      if (kind === 'exact') return line;
      // Near amounts replace each other, so without an exact one the last in the order of the
      // books is returned.
      held = line;
    }
    return held;
  }

  function findEntry(bankLine: BankReconLine): Held | undefined {
    const amount = bankLineAmount(bankLine);
    let held: Held | undefined;
    for (const entry of near(bankLine)) {
      const kind = amountsMatch(amount, entry.line.amount, { allowVatGross: inShillings });
      const isOther =
        Math.sign(entry.line.amount) !== Math.sign(amount) || (kind === 'vat_gross' && !isWithVat(amount, entry));
      if (!kind || isOther || (held && RANK[kind] < RANK[held.kind]) || isOfOther(bankLine, entry.line)) continue;
      const isNamed = amount > 0 && customerNamesAlignForRecon(bankLine.narration, entry.line.narration);
      // The kind counts before the name, and on a tie the first entry stays unless a later one is
      // named. So an exact entry without the customer's name beats a near one with it.
      if (!held || RANK[kind] > RANK[held.kind] || (isNamed && !held.isNamed)) held = { ...entry, kind, isNamed };
      // Nothing can beat this one, so the rest needn't be checked.
      if (kind === 'exact' && isNamed) break;
    }
    return held;
  }

  function chargeFinding(bankLine: BankReconLine): BankReconFinding {
    const { narration, debit } = bankLine;
    const systemLine = findCharge(bankLine);
    if (systemLine) {
      used.add(systemLine.id);
      const note = `Imelingana (bank charge): ${systemLine.narration.slice(0, 50)}`;
      return { status: 'matched', bankLine, systemLine, note };
    }
    return {
      status: 'bank_charge',
      bankLine,
      note: `Bank charge: ${narration.slice(0, 60)} — ${money(debit)}`,
      postAmount: debit,
      postNotes: bankChargeNotes(narration),
    };
  }

  function matchFinding(bankLine: BankReconLine): BankReconFinding {
    const found = findEntry(bankLine);
    if (!found) return { status: 'unmatched_bank', bankLine, note: lackNote(bankLine) };
    const { line: systemLine, kind } = found;
    used.add(systemLine.id);
    const note = `Imelingana na mfumo: ${systemLine.narration.slice(0, 50)}`;
    return kind === 'vat_gross'
      ? { status: 'matched_vat_gross', bankLine, systemLine, note: `${note} (${formatTzsVatRuleShort()})` }
      : { status: 'matched', bankLine, systemLine, note };
  }

  function lackNote(bankLine: BankReconLine): string {
    const { narration, debit } = bankLine;
    // An empty narration stays empty, and the filter or `trim` below removes the gap it would
    // leave.
    const said = narration && `Maelezo: ${narration.slice(0, 55)}.`;
    if (!(debit > 0)) return `Credit benk isiyo kwenye mfumo — ${money(bankLine.credit)}. ${said}`.trim();
    const supplier = suggestSupplierFromNarration(narration);
    return [
      `Pesa imetoka benk (debit ${money(debit)}) — haijaonekana kwenye mfumo.`,
      said,
      supplier && `Inawezekana ni malipo ya ${supplier} — angalia supplier ledger.`,
      inShillings && suggestVatGapForUnmatchedBank(debit),
    ]
      .filter(Boolean)
      .join(' ');
  }

  // Entries go to the line that asks first: if lines of 3 and 5 March suit one entry of 4 March
  // equally, the earlier line gets it. Comparing dates as text needs the year first, then month
  // and day.
  const inOrder = bankLines.toSorted((a, b) => (a.date < b.date ? -1 : a.date > b.date ? 1 : 0));
  const findings = inOrder.flatMap((bankLine): readonly BankReconFinding[] => {
    const amount = bankLineAmount(bankLine);
    // The limit for small charges is in shillings.
    const size = inShillings ? -amount : Number.POSITIVE_INFINITY;
    // Charges are sorted out first and never reach `findEntry`. Without a booked charge they
    // become a proposal to post the debit.
    if (amount < 0 && isPostableBankCharge(bankLine.narration, size)) return [chargeFinding(bankLine)];
    return amount === 0 ? [] : [{ ...matchFinding(bankLine), remark: usdRemark(bankLine.narration) }];
  });
  // Must come after all lines have had their turn, because `used` fills up while they are matched.
  const left = systemLines.filter(({ id }) => !used.has(id));
  return [...findings, ...left.map((line) => buildUnmatchedEntryFinding(line, currency))];
}

export function buildUnmatchedEntryFinding(
  systemLine: BankReconSystemLine,
  currency: AccountCurrency,
): BankReconFinding {
  const { amount, date } = systemLine;
  // The sign picks the word for money paid or received, and 0 counts as received.
  const what = `${amount < 0 ? 'malipo' : 'mapokezi'} ${currency} ${formatWithCents(Math.abs(amount))} (${date})`;
  return { status: 'unmatched_system', systemLine, note: `Mfumo una ${what} — haionekani kwenye statement ya benk.` };
}

const LONGEST_WORDS = 80;

/** Shows the file's own words, because only the user can say whether the money came in or went out. */
export function buildUnclearFinding(bankLine: BankReconLine, currency: AccountCurrency): BankReconFinding {
  // A line without unclear details gets a size of 0 and empty words instead of failing.
  const { size = 0, words = '' } = bankLine.unclear ?? {};
  const note = `Iliingia au ilitoka? ${currency} ${formatWithCents(size)} — "${words.slice(0, LONGEST_WORDS)}"`;
  return { status: 'unclear', bankLine, note };
}

export function bankChargeNotes(narration: string): string {
  // `findCharge` accepts an entry only if `isBookedBankCharge` recognises its narration, so a
  // changed prefix must still pass that check for posted charges to be found later.
  return `BANK CHARGES — ${narration.slice(0, 120)}`;
}
