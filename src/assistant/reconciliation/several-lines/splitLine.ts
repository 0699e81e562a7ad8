import { withoutSharing } from '@/assistant/imports/split-join/sharedCost';
import { sharesSaid } from '@/assistant/imports/split-join/sharesSaid';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { truckCostIn } from '@/assistant/reconciliation/booked-as/namedPayments';
import { ordersAll } from '@/assistant/reconciliation/reconciliationCommands';
import { findingAt, reviewableInOrder } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { chequeOf, linesByWords } from '@/assistant/reconciliation/which-line/lineFacts';
import { costPlacesIn } from '@/assistant/uploads/told/costPlaces';
import { type PartsTold, partsTold } from '@/assistant/uploads/which-line/partsTold';
import { costKindIn } from '@/records/expenses/costKind';
import { plateNamedIn } from '@/records/trucks/plates';

/** What a payment was made of, as its user says. */
export interface SplitTold extends Omit<PartsTold, 'line'> {
  readonly line: BankReconLine;
}

export function splitTold(words: string, draft: BankReconDraft): SplitTold | null {
  if (ordersAll(words)) return null;
  // Invoices tell by themselves how much of a deposit is theirs.
  const isOfInvoices = invoiceRefsIn(words).length > 0;
  const lines = reviewableInOrder(draft.findings).flatMap(({ bankLine, status }) =>
    bankLine && (bankLine.debit > 0 || !isOfInvoices) && status !== 'bank_charge' ? bankLine : [],
  );
  const shared = sharedByTrucks(words, lines, draft);
  if (shared) return shared;
  const named = linesByWords(words, lines, draft);
  const open = lines.map((line) => ({
    ...{ line: line.number, size: sizeOf(line), isNamed: named.length === 1 && named.includes(line) },
  }));
  const sizes = draft.uploadedLines.map(sizeOf);
  const told = partsTold(words, { open, sizes, isInDollars: draft.currency === 'USD' });
  const line = lines.find(({ number }) => number === told?.line);
  return told && line ? { ...told, line } : null;
}

/** "Hiyo 1,240,000 ni T 977 DCF na T 160 DXJ, nusu kwa nusu": what was paid for several trucks, with the share of each. */
function sharedByTrucks(words: string, lines: readonly BankReconLine[], draft: BankReconDraft): SplitTold | null {
  const plates = [...new Set(platesIn(words))];
  if (plates.length < 2 || hasQuestionWord(words)) return null;
  const paid = lines.filter(({ debit }) => debit > 0);
  const amounts = readNamedAmounts(words).map(({ value }) => value);
  const numbers: readonly string[] = words.match(/\d+/g) ?? [];
  const ofAmount = paid.filter((line) => amounts.includes(line.debit) || numbers.includes(chequeOf(line)));
  const [line, another] = ofAmount.length > 0 ? ofAmount : linesByWords(words, paid, draft);
  if (!line || another) return null;
  const [, ...others] = plates;
  const share = Math.floor(line.debit / plates.length);
  const areEqual = withoutSharing(words) !== words;
  const equal = areEqual ? [line.debit - share * others.length, ...others.map(() => share)] : null;
  const shares = sharesSaid(words, plates, line.debit) ?? equal;
  const [kind] = costPlacesIn(words);
  const parts = shares?.map((amount, at) => ({
    amount,
    said: [kind?.said, `ya ${plates[at]}`].filter(Boolean).join(' '),
  }));
  return parts ? { line, parts, rest: '' } : null;
}

/** What a line has moved, in or out. */
const sizeOf = ({ debit, credit }: BankReconLine) => debit || credit;

const idOfPart = ({ id }: BankReconLine, at: number) => (at === 0 ? id : `${id}/${at}`);
export const isPartOf = (line: BankReconLine, id: string) => id === line.id || id.startsWith(`${line.id}/`);

/** The statement with the parts as lines of their own: the first keeps the number, the others follow behind the last one. */
export function withLineSplit(draft: BankReconDraft, split: SplitTold): BankReconDraft {
  const { line, parts } = split;
  const last = Math.max(...draft.uploadedLines.map(({ number }) => number));
  // The books may have as much for another truck.
  const trucks = saidOfParts(split, draft).map((text) => plateNamedIn('', text));
  const lines = parts.map(({ amount }, at) => ({
    ...{ ...line, id: idOfPart(line, at), ...(line.debit > 0 ? { debit: amount } : { credit: amount }) },
    ...(at > 0 && { number: last + at, balance: undefined }),
    ...(trucks[at] && { truck: trucks[at] }),
  }));
  const uploadedLines = draft.uploadedLines.flatMap((each) => (each.id === line.id ? lines : each));
  const { [line.id]: earlier, ...others } = draft.said;
  // What a part leaves of the line is still what it was.
  const said = earlier && parts[0]?.said === '' ? draft.said : others;
  return { ...draft, uploadedLines, said };
}

const OF_ALL = /(?<!\p{L})(?:zote|yote|both|all)(?!\p{L})/iu;
const THAT_TRUCK =
  /\s+(?:(?:[yzwl]a|of|for)\s+(?:gari|lori|(?:the\s+)?(?:same|that)\s+\p{L}+)|[yzwl]ake)(?:\s+hi[yl]o)*$/iu;

/** "90,000 clearance na 10,000 parking ya gari hiyo hiyo": costs without a truck of their own are that of the whole line. */
export function saidOfParts({ line, parts }: SplitTold, draft: BankReconDraft): readonly string[] {
  const finding = findingAt(draft, line.number);
  const told = parts.flatMap(({ said }) => platesIn(said));
  const [only, another] = new Set(told);
  const isOfAll = parts.some(({ said }) => OF_ALL.test(said));
  const own = finding ? truckCostIn(finding).plate : '';
  const plate = only && !another && (isOfAll || !own) ? only : own;
  return parts.map(({ said }) =>
    plate && line.debit > 0 && costKindIn(said) !== null && platesIn(said).length === 0
      ? `${said.replace(THAT_TRUCK, '')} ya ${plate}`
      : said,
  );
}
