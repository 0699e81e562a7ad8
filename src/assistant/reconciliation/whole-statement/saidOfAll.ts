import { monthIn, withoutMonth } from '@/assistant/reading/amounts-days/months';
import { isOfAnyPayment } from '@/assistant/reconciliation/matching/tellingWords';
import { reviewableInOrder } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { spoken } from '@/assistant/reconciliation/which-line/lineWords';
import type { Told } from '@/assistant/reconciliation/which-line/whichLine';
import { tellingWords } from '@/assistant/uploads/which-line/toldAgain';
import { wrapped } from '@/core/text/wrapped';

/** "Hii ni …", "hizi zote ni …", "these are …", with nothing else beside it */
const OF_ALL = new RegExp(
  wrapped`
    ^\W*(?:hii|hizi|hizo|haya|this|these|those|they|zote|yote|all)
    (?:\s+(?:zote|yote|all|mistari|miamala|lines|statement|faili|file))*\s+
    (?:ni|is|are)\s+([^,;.?]+)\W*$
  `,
  'i',
);

/** Its day tells the month. */
function isOfMonth(told: string, line: BankReconLine): boolean {
  const month = monthIn(told);
  return month === null || [Number(line.date.slice(5, 7)), monthIn(line.narration)].includes(month);
}

/** Does a line say by itself what is told of it, but for the month? */
function saysItself(told: string, line: BankReconLine): boolean {
  const own = new Set(
    spoken(line)
      .words.toLowerCase()
      .match(/\p{L}+/gu),
  );
  const said = tellingWords(
    withoutMonth(told)
      .toLowerCase()
      .match(/\p{L}+/gu) ?? [],
  );
  const telling = said.filter((word) => !isOfAnyPayment(word));
  return telling.length > 0 && telling.every((word) => own.has(word));
}

/** What is told of all lines but the bank's own charges, where each of them says so itself, but for the month. */
function toldOfAll(words: string, { findings, askedLine }: BankReconDraft) {
  const [, told = ''] = (askedLine === undefined && !words.includes('?') && OF_ALL.exec(words)) || [];
  const lines = reviewableInOrder(findings).flatMap(({ status, bankLine }) =>
    bankLine && status !== 'bank_charge' ? bankLine : [],
  );
  return told && lines.length > 0 && lines.every((line) => saysItself(told, line)) ? { told, lines } : null;
}

/** "Hii ni mishahara ya Desemba": where all lines say so themselves, there is nothing to change. */
export function allToldAgain(words: string, draft: BankReconDraft): Told | null {
  const { told = '', lines = [] } = toldOfAll(words, draft) ?? {};
  if (lines.length === 0 || !lines.every((line) => isOfMonth(told, line))) return null;
  const message = `✓ Mistari ${lines.length} inasema hivyo yenyewe: hakuna cha kubadilisha. Sema **Post zote** kuiweka.`;
  return { message, suggestions: ['Post zote', 'Onyesha mistari'] };
}

/** "Hii ni mishahara ya Novemba", of salaries that were paid in December and name no month: all of them are noted so. */
export function withLinesOfMonth(words: string, draft: BankReconDraft): string {
  const { told = '', lines = [] } = toldOfAll(words, draft) ?? {};
  const isOpen = lines.length > 0 && lines.every((line) => monthIn(line.narration) === null && !isOfMonth(told, line));
  return isOpen ? `mstari ${lines.map(({ number }) => number).join(' na ')} ni ${told}` : words;
}
