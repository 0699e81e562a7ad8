/*
 * Turns the text of a payment advice or voucher into a breakdown of principal, total debited and
 * costs, and that breakdown into a chat reply. Parsing reads the references from the full text,
 * then works on a copy without dates, account numbers and codes, so that their digits don't pass
 * for money. Labelled amounts come first, and guesses from the largest numbers or from the gap
 * between total and principal fill in what is lacking. Amounts are whole shillings, and doubts go
 * into the warnings instead of raising errors.
 */
import { formatWhole } from '@/core/money/moneyText';

import { createPhraseRegex, phrasePattern } from '../language/phrases';
import { parseAmountFromText } from '../reading/amounts';
import { isBankChargeNarration } from './bankCharges';

type CostKind = 'withholding' | 'swift' | 'commission' | 'vat' | 'bank_charge' | 'other';

export interface PaymentPaperCost {
  readonly label: string;
  readonly amount: number;
  /**
   * The kind "other" marks a cost that was inferred, either a fee found in free text or an
   * unexplained gap. Cost rows with a label of that kind are dropped in costsIn.
   */
  readonly kind: CostKind;
}

/** A payment with the costs that came with it, from a payment advice or voucher. */
export interface PaymentPaperAnalysis {
  readonly invoiceRef?: string;
  readonly supplierRef?: string;
  readonly principalAmount?: number;
  readonly totalDebited?: number;
  readonly costs: readonly PaymentPaperCost[];
  readonly warnings: readonly string[];
}

/** The first kind that matches the label wins. */
const KINDS: readonly (readonly [CostKind, RegExp])[] = [
  ['withholding', createPhraseRegex('withhold, withholding, kodi, tax deducted')],
  ['swift', createPhraseRegex('swift, wire, forex, exchange')],
  ['commission', createPhraseRegex('commission, com')],
  ['vat', createPhraseRegex('vat, value added')],
  ['bank_charge', createPhraseRegex('charge, charges, fee, fees, levy, tariff, tozo')],
];

/**
 * Order in KINDS decides where a label fits several kinds: "VAT on commission" is a commission,
 * because that row stands before the one for VAT. The bank's own narration test is asked last,
 * when no row matches.
 */
function classifyCostLabel(label: string): CostKind {
  const kind = KINDS.find(([, words]) => words.test(label))?.[0];
  return kind ?? (isBankChargeNarration(label) ? 'bank_charge' : 'other');
}

/**
 * Spaces and tabs may group the digits, but a line break ends the number, so amounts on
 * neighbouring lines don't run together.
 */
const NUMBER = String.raw`\d[\d, \t]*(?:\.\d{1,2})?`;
const CURRENCY = String.raw`(?:TZS|TSH|USD|\$)?`;
/**
 * The amount has to end the line. "Swift charge: TZS 25,000" gives the label "Swift charge" and
 * the number "25,000".
 */
const COST = new RegExp(String.raw`^(.+?)\s*(?:[:.–-]\s*)?${CURRENCY}\s*(${NUMBER})\s*${CURRENCY}\s*$`, 'i');
const INVOICE =
  /\b(?:invoice|ankara|inv)\s*(?:no|number|#)?\s*[:-]?\s*([a-z0-9][\w/-]{1,40})|\b(INV[-_]?[\w/-]{2,40})\b/i;
const RECIPIENT =
  /\b(?:payee|beneficiary|supplier|wasambazaji|pay to|paid to|to)\b\s*[:-]?\s*([a-z0-9][a-z0-9 ./&-]{2,50})/i;
/** Dates, account numbers and references. */
const NO_MONEY = /\b(?:\d{1,4}[-/]\d{1,2}[-/]\d{1,4}|\d{8,}|[a-z]+[-/]?\d+)\b/gi;
const PRINCIPAL = 'amount paid, payment amount, net amount, principal, invoice amount, kiasi cha malipo, malipo halisi';
const TOTAL = 'total debited, total paid, gross amount, amount debited, jumla, total';

/**
 * Drops separators and rounds to whole shillings, so "1,250.60" becomes 1251. Missing text, zero
 * and anything that isn't a number give undefined, which lets callers test an amount by its truth.
 */
function parseMoney(text = ''): number | undefined {
  const amount = Math.round(Number(text.replace(/[,\s]/g, '')));
  return amount > 0 ? amount : undefined;
}

/**
 * Takes the first labelled place in the text. If the amount there is zero, later ones aren't
 * tried.
 */
function extractLabeledAmount(text: string, labels: string): number | undefined {
  const labelled = new RegExp(String.raw`\b${phrasePattern(labels)}\b\s*[:-]?\s*(?:TZS|TSH)?\s*(${NUMBER})`, 'i');
  return parseMoney(labelled.exec(text)?.[1]);
}

function costsIn(text: string): readonly PaymentPaperCost[] {
  const costs = new Map<string, PaymentPaperCost>();
  for (const line of text.split('\n').map((each) => each.trim())) {
    const [, label = '', number] = line.length < 4 ? [] : (COST.exec(line) ?? []);
    const amount = parseMoney(number);
    const kind = classifyCostLabel(label);
    // The key joins label and amount, so a row that is printed twice counts once, while two
    // different fees under one label both stay.
    if (amount && kind !== 'other') costs.set(`${label} ${amount}`, { label: label.trim().slice(0, 80), amount, kind });
  }
  return [...costs.values()];
}

const inShillings = (amount: number) => `TZS ${formatWhole(amount)}`;
const sumOf = (costs: readonly PaymentPaperCost[]) => costs.reduce((sum, { amount }) => sum + amount, 0);

export function parsePaymentPaperText(paper: string): PaymentPaperAnalysis {
  const text = paper.replaceAll('\r\n', '\n').trim();
  if (!text) return { costs: [], warnings: ['Hakuna maandishi ya karatasi ya malipo.'] };
  const invoice = INVOICE.exec(text);
  // The " ; " also keeps the numbers on both sides apart, since NUMBER accepts spaces. Digits in a
  // run of eight or more count as an account number: 12500000 is dropped, 12,500,000 is kept.
  const money = text.replace(NO_MONEY, ' ; ');
  const costs = [...costsIn(money)];
  let principal = extractLabeledAmount(money, PRINCIPAL);
  let total = extractLabeledAmount(money, TOTAL);
  // Without a labelled principal, the largest number is taken as the total and the next one as the
  // principal: 1,005,000 and 1,000,000 give a principal of 1,000,000. A single number is the
  // principal, and the total stays as it was.
  if (!principal) {
    const numbers = money.match(new RegExp(NUMBER, 'g')) ?? [];
    const [most, second] = numbers.flatMap((each) => parseMoney(each) ?? []).sort((a, b) => b - a);
    principal = second ?? most;
    if (second) total = most;
  }
  const fee = costs.length === 0 ? parseAmountFromText(money) : null;
  if (fee && principal && fee < principal) costs.push({ label: 'Fee (kutoka maandishi)', amount: fee, kind: 'other' });

  const warnings: string[] = [];
  // Summed before the gap is added below, so the gap isn't reported as a cost that was seen on the
  // paper.
  const known = sumOf(costs);
  const count = costs.length;
  const gap = (total ?? 0) - (principal ?? 0);
  if (principal && total && gap > 500 && known === 0) {
    costs.push({ label: 'Tofauti (total vs principal)', amount: gap, kind: 'other' });
    warnings.push(
      `Jumla iliyotolewa (${inShillings(total)}) ni kubwa kuliko malipo (${inShillings(principal)}) — tofauti ${inShillings(gap)} inaweza kuwa gharama/fee.`,
    );
  }
  if (known > 0) {
    warnings.push(`Nimeona gharama/fee ${count}: jumla ${inShillings(known)} — angalia bank charges au withholding.`);
  }
  // Differences up to 1,000 shillings pass without a warning: 1,000,000 plus costs of 5,000
  // against a total of 1,005,800 is off by 800.
  if (principal && total && known > 0 && Math.abs(principal + known - total) > 1000) {
    warnings.push(
      `Principal + gharama (${inShillings(principal + known)}) hailingani na jumla (${inShillings(total)}) — tuangalie pamoja.`,
    );
  }
  // A principal of 1,000,000 with a total of 1,180,000 fits exactly. One shilling more or less
  // doesn't.
  if (principal && total && Math.round(principal * 1.18) === total) {
    warnings.push(
      `Jumla ya benk (${inShillings(total)}) = invoice TZS net (${inShillings(principal)}) × 1.18 VAT — hii ni kawaida kwa invoice TZS.`,
    );
  }
  return {
    invoiceRef: invoice?.[1] ?? invoice?.[2],
    supplierRef: RECIPIENT.exec(text)?.[1]?.trim(),
    principalAmount: principal,
    totalDebited: total,
    costs,
    warnings,
  };
}

const ICONS: Partial<Record<CostKind, string>> = { bank_charge: '💳', withholding: '📋' };

export function formatPaymentPaperAnalysis(analysis: PaymentPaperAnalysis): string {
  const { invoiceRef, supplierRef, principalAmount, totalDebited, costs, warnings } = analysis;
  const listed = costs.map(({ kind, label, amount }) => `${ICONS[kind] ?? 'ℹ️'} ${label}: ${inShillings(amount)}`);
  return [
    '📄 Karatasi ya malipo — uchambuzi:',
    ...(invoiceRef ? [`• Invoice: ${invoiceRef}`] : []),
    ...(supplierRef ? [`• Mpokeaji: ${supplierRef}`] : []),
    ...(principalAmount ? [`• Malipo halisi: ${inShillings(principalAmount)}`] : []),
    ...(totalDebited ? [`• Jumla iliyotoka benk: ${inShillings(totalDebited)}`] : []),
    ...(costs.length > 0 ? ['', 'Gharama / fees:', ...listed, `Jumla gharama: ${inShillings(sumOf(costs))}`] : []),
    ...(warnings.length > 0 ? ['', 'Maelezo:', ...warnings.map((warning) => `⚠️ ${warning}`)] : []),
    ...(costs.length + warnings.length > 0
      ? []
      : ['Sikupata gharama zilizofichwa — hakikisha maandishi yana fees/charges.']),
    '',
    'Bank charges → cash withdraw "BANK CHARGES". Sema "Post bank charges" ikiwa umeipa ruhusa.',
  ].join('\n');
}
