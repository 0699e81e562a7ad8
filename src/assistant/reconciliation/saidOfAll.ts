import { wrapped } from '@/core/text/wrapped';

import { monthIn, withoutMonth } from '../reading/months';
import { tellingWords } from '../uploads/toldAgain';
import type { Told } from './lineSaid';
import { spoken } from './lineWords';
import { reviewableInOrder } from './reconciliationReport';
import type { BankReconDraft, BankReconLine } from './reconciliationTypes';
import { isOfAnyPayment } from './tellingWords';

/** "Hii ni …", "hizi zote ni …", "these are …", with nothing else beside it */
const OF_ALL = new RegExp(
  wrapped`
    ^\W*(?:hii|hizi|hizo|haya|this|these|those|they|zote|yote|all)
    (?:\s+(?:zote|yote|all|mistari|miamala|lines|statement|faili|file))*\s+
    (?:ni|is|are)\s+([^,;.?]+)\W*$
  `,
  'i',
);

/** Does a line say by itself what is told of it? Its day tells the month. */
function saysItself(told: string, line: BankReconLine): boolean {
  const month = monthIn(told);
  const isOfMonth = month === null || [Number(line.date.slice(5, 7)), monthIn(line.narration)].includes(month);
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
  return isOfMonth && telling.length > 0 && telling.every((word) => own.has(word));
}

/** "Hii ni mishahara ya Desemba": where all lines but the bank's own charges say so themselves, there is nothing to change. */
export function allToldAgain(words: string, { findings, askedLine }: BankReconDraft): Told | null {
  const [, told = ''] = (askedLine === undefined && !words.includes('?') && OF_ALL.exec(words)) || [];
  const lines = reviewableInOrder(findings).flatMap(({ status, bankLine }) =>
    bankLine && status !== 'bank_charge' ? bankLine : [],
  );
  if (!told || lines.length === 0 || !lines.every((line) => saysItself(told, line))) return null;
  const message = `✓ Mistari ${lines.length} inasema hivyo yenyewe: hakuna cha kubadilisha. Sema **Post zote** kuiweka.`;
  return { message, suggestions: ['Post zote', 'Onyesha mistari'] };
}
