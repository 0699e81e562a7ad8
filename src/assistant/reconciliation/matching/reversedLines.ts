import { dayNumber } from '@/assistant/money/booking/paymentsInBooks';
import { withoutParty } from '@/assistant/reconciliation/booked-as/namedPayments';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLine,
  findingKey,
} from '@/assistant/reconciliation/reconciliationTypes';
import { byTime, feeOfLine } from '@/assistant/reconciliation/statement-file/statementRows';
import { formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { tellOfOthers, tellOfSame } from './tellingWords';

const COMES_BACK = new RegExp(
  wrapped`
    \b(?:
      revers\w*|rev|rvr?sl|refund\w*|return(?:s|ed)?|rtn|rtd|retd|rtrn|recredit\w*|correct(?:ion|ed)|recall\w*|
      contra|marekebisho|rejected|bounced|unpaid|dishonou?red|cancell?ed|imerudi\w*|imefutwa|\w*rejesh\w+|
      \w*rudish\w+
    )\b
  `,
  'i',
);
/** A wallet may have a column for the kind of payment. */
export const saysItCameBack = ({ narration, words = '' }: BankReconLine) => COMES_BACK.test(`${narration} ${words}`);
const MOST_DAYS = 7;
/** Why it came back says nothing of what it was. */
const WHY = new RegExp(
  wrapped`
    \b(?:
      wrong|incorrect|invalid|closed|failed|duplicated?|double|twice|posted|entry|error|mismatch|benef\w*|accounts?|
      acc|numbers?|names?|details|insufficient|funds|original|due|to|muamala|miamala|namba|jina|akaunti|isiyo|lisilo|si|
      sahihi|makosa|kosa|\w*kose\w+
    )\b
  `,
  'gi',
);

/** Of a cheque, a transfer or a wallet's receipt: "4411", "ZP62A9M" */
const numbersIn = (text: string): readonly string[] =>
  text.match(/\b(?!20\d\d\b)\d{4,}|\b(?=[a-z]*\d)(?=\d*[a-z])[a-z\d]{6,}\b/gi) ?? [];

/** Money comes back under the number with which it went, which may stand in a column of its own. */
function haveNumber({ narration }: BankReconLine, other: BankReconLine): boolean {
  const known = numbersIn(`${other.narration} ${other.words ?? ''}`);
  return numbersIn(narration).some((number) => known.includes(number));
}

/** The id of the supplier whom a text names. */
type PayeeIn = (text: string) => string;

const areOne = (back: BankReconLine, other: BankReconLine) =>
  haveNumber(back, other) ||
  !tellOfOthers(back.narration.replace(new RegExp(COMES_BACK, 'gi'), ' ').replace(WHY, ' '), other.narration);

/** What a wallet took for a payment, which is a line of its own. */
const feeReader =
  (findings: readonly BankReconFinding[]) =>
  ({ bankLine: line }: BankReconFinding): BankReconFinding | undefined =>
    findings.find(
      ({ bankLine: fee }) => line && fee?.narration === feeOfLine(line.narration) && fee.date === line.date,
    );

/** As much the other way, at most some days before it; it may have come back with its fee. */
function mayUndo(line: BankReconLine, other: BankReconLine, fee = 0): boolean {
  const days = dayNumber(line.date) - dayNumber(other.date);
  const isOpposite =
    (line.debit > 0 && other.credit === line.debit) ||
    (line.credit > 0 && other.debit > 0 && [0, fee].some((beside) => other.debit + beside === line.credit));
  return isOpposite && days >= 0 && days <= MOST_DAYS && !saysItCameBack(other);
}

/** What a line that comes back undoes: a line that it may undo, and of the same payment. */
function undoneBy(
  back: BankReconFinding,
  findings: readonly BankReconFinding[],
  payeeIn: PayeeIn,
  feeIn: ReturnType<typeof feeReader>,
): BankReconFinding | undefined {
  const { bankLine: line } = back;
  if (!line) return undefined;
  const isCalledSo = saysItCameBack(line);
  // No supplier pays the company: from them only its own money comes, whatever the bank calls it.
  const payee = payeeIn(line.narration);
  if (!isCalledSo && !(payee && line.credit > 0)) return undefined;
  const undone = findings.filter((finding) => {
    const { bankLine: other } = finding;
    if (!other || !mayUndo(line, other, feeIn(finding)?.bankLine?.debit)) return false;
    const paid = payeeIn(other.narration);
    const isOfPayee = payee && (paid || !isCalledSo);
    return isOfPayee ? paid === payee || (isCalledSo && haveNumber(line, other)) : areOne(line, other);
  });
  const numbered = undone.findLast(({ bankLine: other }) => other && haveNumber(line, other));
  const payees = new Set(undone.map(({ bankLine: other }) => payeeIn(other?.narration ?? '')));
  // "Refund", below payments to two suppliers, may be of either.
  if (numbered || payees.size > 1) return numbered;
  const latest = undone.reduce((day, { bankLine: other }) => (other && other.date > day ? other.date : day), '');
  const near = undone.filter(({ bankLine: other }) => other?.date === latest);
  // It may have been sent again on the same day.
  const before = near.filter((each) => findings.indexOf(each) < findings.indexOf(back));
  const sent = before.at(-1) ?? near.at(-1);
  const isOfAny = before.some(({ bankLine: other }) =>
    tellOfOthers(other?.narration ?? '', sent?.bankLine?.narration ?? ''),
  );
  return isOfAny && !tellOfSame(line.narration, sent?.bankLine?.narration ?? '') ? undefined : sent;
}

/** While nobody knows what has come back, a payment that it may have been waits with it. */
function doubtsBeside(
  back: BankReconFinding,
  findings: readonly BankReconFinding[],
  payeeIn: PayeeIn,
): readonly (readonly [BankReconFinding, BankReconFinding])[] {
  const { bankLine: line } = back;
  const payee = payeeIn(line?.narration ?? '');
  const undone = findings.filter(({ bankLine: other }) => {
    if (!line || !other || !mayUndo(line, other)) return false;
    return !payee || payeeIn(other.narration) === payee;
  });
  const doubted = undone.map((finding) => {
    const { narration = '', debit = 0, credit = 0, number } = finding.bankLine ?? {};
    const both = `"mstari ${number} na ${line?.number} puuza"`;
    const note = `${narration.slice(0, 50)} ${formatWithCents(debit || credit)} — ilirudi kwa mstari ${line?.number}? Kama ndiyo, sema ${both}.`;
    return [finding, { ...finding, isDoubtful: true, near: 'iliyorudi', note }] as const;
  });
  return doubted.length > 0 ? [[back, withoutParty(back)], ...doubted] : [];
}

/** Nothing comes back before it was sent, on whichever end the bank begins. */
function inTime(findings: readonly BankReconFinding[]): readonly BankReconFinding[] {
  const lines = byTime(findings.flatMap(({ bankLine }) => bankLine ?? []));
  return lines.flatMap((line) => findings.find(({ bankLine }) => bankLine === line) ?? []);
}

/** A payment and its reversal, both unknown to the books, leave the account as it was: neither is booked. */
export function withoutReversed(
  findings: readonly BankReconFinding[],
  payeeIn: PayeeIn,
  said: BankReconDraft['said'],
): readonly BankReconFinding[] {
  const undone = new Set<BankReconFinding>();
  const lacking = inTime(findings).filter(
    ({ status, isDoubtful }) => (status === 'unmatched_bank' || status === 'bank_charge') && !isDoubtful,
  );
  const feeIn = feeReader(findings);
  for (const back of lacking) {
    const open = lacking.filter((each) => !undone.has(each));
    const other = undoneBy(back, open, payeeIn, feeIn);
    if (!other) continue;
    undone.add(other).add(back);
    const rest = (back.bankLine?.credit ?? 0) - (other.bankLine?.debit ?? 0);
    const fees = open.filter(({ status, bankLine }) => status === 'bank_charge' && bankLine?.debit === rest);
    // Of equal fees, the books may have this one.
    const [fee] = fees.toSorted((a, b) => Number(b === feeIn(other)) - Number(a === feeIn(other)));
    if (fee) undone.add(fee);
  }
  const left = lacking.filter(
    (each) => !undone.has(each) && each.status === 'unmatched_bank' && !said[findingKey(each)],
  );
  const returns = left.filter(({ bankLine: line }) => line && saysItCameBack(line));
  const doubts = new Map(returns.flatMap((back) => doubtsBeside(back, left, payeeIn)));
  return findings.map((finding) =>
    undone.has(finding)
      ? { ...finding, status: 'matched', note: '', isUndone: true }
      : (doubts.get(finding) ?? finding),
  );
}
