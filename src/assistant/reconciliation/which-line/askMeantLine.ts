import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { whySettled } from '@/assistant/reconciliation/line-fixes/lineFixes';
import { LEAVES_OUT, parseBankReconLineFixCommand } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { tellOfOthers, tellOfSame } from '@/assistant/reconciliation/matching/tellingWords';
import { LINE_NUMBERS, lineToTakeIn } from '@/assistant/reconciliation/reconciliationCommands';
import { findingAt, lineText } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { formatWithCents } from '@/core/money/moneyText';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { asksAboutLines, spoken, tellsAmountOf } from './lineWords';
import type { Told } from './whichLine';

type Lines = readonly BankReconLine[];

const NUMBERED = new RegExp(LINE_NUMBERS, 'gi');
const figuresIn = (list = ''): readonly number[] => list.match(/\d+/g)?.map(Number) ?? [];
export const lineNumbersIn = (words: string) => [...words.matchAll(NUMBERED)].flatMap(([, list]) => figuresIn(list));

/** "Ni bank charge", "ilienda petty cash Tunduma" */
const SAYS_WHAT = /(?:^|\s)(?:ni|is|was|(?:i|zi|ya)(?:li|me)\p{L}+|went|came|paid)\s/iu;
const CLAUSE_END = /[,.;]\s/;
const MOST_CHIPS = 3;

/** With its amount: whatever else is said, no other line is meant. */
const surely = ({ number, debit, credit }: BankReconLine) => `mstari ${number} (${formatWithCents(debit || credit)})`;
const SURELY = /(\b(?:mstari|line)\s+\d{1,3}) \([\d,.]+\)/gi;
export const withoutSurely = (words: string) => words.replace(SURELY, '$1');

const plain = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '');

/** The lines that the words beside a number name, where the numbered ones have nothing of it. */
function othersNamed(numbered: Lines, beside: string, { uploadedLines, findings, currency }: BankReconDraft): Lines {
  const tellsAmount = (line: BankReconLine) => tellsAmountOf(beside, [spoken(line)], currency);
  if (numbered.some(tellsAmount)) return [];
  const ofAmount = readNamedAmounts(beside).length === 1 ? uploadedLines.filter(tellsAmount) : [];
  if (ofAmount.length > 0) return ofAmount;

  // "Mstari 2 ni bank charge" says what it is, and names no other.
  const names = LEAVES_OUT.test(beside) ? beside : (beside.split(SAYS_WHAT)[0] ?? '');
  const invoices = invoiceNumbersIn(beside).map(plain);
  // The bank's words, and what the report has made of them.
  const textOf = ({ id, narration }: BankReconLine) =>
    plain(`${narration} ${findings.find(({ bankLine }) => bankLine?.id === id)?.note}`);
  const isNamed = (line: BankReconLine) =>
    tellOfSame(names, spoken(line).words) || invoices.some((number) => textOf(line).includes(number));
  return numbered.some(isNamed) ? [] : uploadedLines.filter(isNamed);
}

/** "Mstari 3 ni mafuta", of money for an invoice that the bank names: another line is meant, or the bank is wrong. */
function isOfOther(line: BankReconLine, behind: string, { findings, currency }: BankReconDraft): boolean {
  const invoices = findings.find(({ bankLine }) => bankLine?.id === line.id)?.invoices ?? [];
  const isNamed = invoices.some(({ number }) => plain(line.narration).includes(plain(number)));
  const fix = isNamed ? parseBankReconLineFixCommand(`mstari ${line.number} ${behind}`) : null;
  const about = fix?.kind === 'about' ? (fix.ref ?? '') : '';
  return tellOfOthers(about, line.narration) && !tellsAmountOf(behind, [spoken(line)], currency);
}

/** "Ya pili ndo ya kumalizia QT-0378", where the only line that is open pays this invoice already. */
function changesNothing([line, another]: Lines, behind: string, before: string, draft: BankReconDraft): boolean {
  const [invoice, second] = (line && findingAt(draft, line.number)?.invoices) ?? [];
  if (!line || another || !invoice || second) return false;
  const fix = parseBankReconLineFixCommand(`mstari ${line.number} ${behind}`);
  const isSame = fix?.kind === 'invoice_payment' && fix.ref === invoice.number;
  const saysMore = /\d/.test(behind.replace(invoice.number, ''));
  const isOfAmount = readNamedAmounts(before).length === 0 || tellsAmountOf(before, [spoken(line)], draft.currency);
  return isSame && !saysMore && isOfAmount;
}

/** Whoever counts otherwise than the statement tells it by what he says beside the number: he is asked which line he means. */
export function askMeantLine(said: string, draft: BankReconDraft): Told | null {
  // "Mstari wa 4 ni nini?" tells nothing of it.
  const places = lineToTakeIn(said) || asksAboutLines(said) ? [] : [...said.matchAll(NUMBERED)];
  for (const [at, { 0: group, 1: list, index }] of places.entries()) {
    const numbers = figuresIn(list);
    const behind = said.slice(index + group.length, places[at + 1]?.index);
    const beside = at === 0 ? `${behind} ${said.slice(0, index)}` : behind;
    const numbered = draft.uploadedLines.filter(({ number }) => numbers.includes(number));
    const others = othersNamed(numbered, beside, draft);
    if (others.length === 0 && !numbered.some((line) => isOfOther(line, behind, draft))) continue;
    const open = [...numbered, ...others].filter(({ number }) => findingAt(draft, number));
    const order = LEAVES_OUT.test(beside) ? 'puuza' : (behind.split(CLAUSE_END)[0]?.trim() ?? '');
    const texts = [...numbered, ...others].map((line) => {
      const finding = findingAt(draft, line.number);
      return finding ? lineText(finding) : whySettled(draft, line.number);
    });
    return {
      message: ['Sijabadilisha kitu. Ni mstari upi?', ...texts].join('\n'),
      lines: changesNothing(open, behind, said.slice(0, index), draft) ? [] : open.map(({ number }) => number),
      suggestions: [...open.slice(0, MOST_CHIPS).map((line) => `${surely(line)} ${order}`), 'Onyesha mistari'],
    };
  }
  return null;
}
