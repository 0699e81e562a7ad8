import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { type ExpenseImportSession, isSettled } from '@/assistant/imports/importTypes';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { sharesWord } from '@/assistant/imports/told/sharesWord';

import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import { wholeFigures } from '@/records/documents/expenseFileRow';
import { noteOfCost } from '@/records/documents/receiptCosts';
import type { BoughtItem } from '@/records/documents/receipts/itemsOnPaper';
import { costKindIn } from '@/records/expenses/costKind';

/** "Futa soda ibaki parking" says two things. */
const CLAUSES = /[;.!]\s+|,\s+|\s+(?=(?:i|zi|ya)baki\s+\p{L})/iu;
/** "Dizeli tu", "baki na mafuta", "just the 249,600" */
const ONLY = /(?<!\p{L})(?:tuu?|pekee|peke yake|only|just|alone|(?:i|zi|ya)?bak(?:i|ia|isha|iza)|keep)(?!\p{L})/iu;
const DENIED = /(?<!\p{L})(?:sio|siyo|si|not|usi(?!ku\b)\p{L}{3,})\s.*$/iu;
const JOINS = /\s*[,;](?!\d)\s*|\s+(?:na|and)\s+/i;

function namesItem(words: string, { name, total }: BoughtItem): boolean {
  const kind = costKindIn(words);
  const isAmount = readNamedAmounts(words).some(({ value }) => value === total);
  return isAmount || (kind !== null && kind === costKindIn(name)) || sharesWord(words, name);
}

/** "Bila soda", "except the drinks": what stands behind it */
const WITHOUT = /(?<!\p{L})(?:bila|isipokuwa|kasoro|without|except|excluding)(?!\p{L}).*$/iu;
/** "…, kwa hiyo itoe", "…, so skip it" */
const LEAVES_IT =
  /(?<!\p{L})(?:(?:i|zi|ya)(?:toe|ondoe|ache|ruke|fute)|usi(?:i|zi|ya)?(?:weke|andike|ingize)|(?:skip|leave|drop|remove|ignore) (?:it|that|them|those))(?!\p{L})/iu;

/** What is left out, clause by clause: "ile soda alilipa dereva, itoe" says it of the soda. Nothing where a word isn't clear. */
function itemsLeft(words: string, items: readonly BoughtItem[]): readonly BoughtItem[] {
  const left: BoughtItem[] = [];
  let before: readonly BoughtItem[] = [];
  for (const clause of words.split(CLAUSES)) {
    const [without] = WITHOUT.exec(clause) ?? [];
    const isLeft = without !== undefined || LEAVES.test(clause);
    const parts = (without ?? clause).split(JOINS).map((part) => items.filter((item) => namesItem(part, item)));
    const isClear = parts.every(({ length }) => length > 0);
    const named = isClear ? parts.flat() : LEAVES_IT.test(clause) && parts.flat().length === 0 ? before : [];
    if (isLeft && named.length === 0) return [];
    if (isLeft) left.push(...named);
    before = parts.flat();
  }
  return left;
}

/** What the company shall pay of a receipt; all of it, or nothing, where words don't tell them apart. */
function itemsKept(words: string, items: readonly BoughtItem[]): readonly BoughtItem[] {
  const chosen = words.split(CLAUSES).filter((clause) => ONLY.test(clause));
  const named = chosen.flatMap((clause) => clause.replace(DENIED, '').split(JOINS));
  const kept = items.filter((item) => named.some((part) => namesItem(part, item)));
  if (kept.length > 0) return kept;
  const left = itemsLeft(words, items);
  return left.length > 0 ? items.filter((item) => !left.includes(item)) : [];
}

/**
 * "Weka dizeli tu", of a receipt that has the driver's drinks as well: the cost is what is left of it. `rest` is what else was
 * said.
 */
export function withPartBought(open: ExpenseImportSession, words: string) {
  const unchanged = { open, rest: words };
  const [row, another] = open.rows;
  const { items = [], ...file } = row?.file ?? {};
  if (!row || another || items.length === 0 || row.dollars || isSettled(row)) return unchanged;
  const kept = itemsKept(words, items);
  if (kept.length === 0 || kept.length === items.length) return unchanged;
  const total = kept.reduce((sum, item) => sum + item.total, 0);
  const qty = kept.some(({ name }) => costKindIn(name) === 'fuel') ? row.file.qty : 1;
  const description = noteOfCost(kept.map(({ name }) => name).join(', '), row.file.documentNumber);
  const figures = wholeFigures({ qty, unitPrice: total / qty, total }, row.file.currency);
  const own = { ...row, file: { ...row.file, ...file, ...figures, items: undefined, description } };
  const tellsMore = (clause: string) =>
    platesIn(clause).length > 0 || payerPlacesIn(clause, open.payers ?? []).length > 0;
  return { open: analyseRows({ ...open, rows: [own] }), rest: words.split(CLAUSES).filter(tellsMore).join(', ') };
}
