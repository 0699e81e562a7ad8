import { isOfNoTruck } from '@/assistant/imports/cost-kinds/officeCosts';
import { companyIn, isStoreOrder, OF_STORE_ORDER, saysStore } from '@/assistant/imports/cost-kinds/storeGoods';
import { POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { plateNamedIn } from '@/records/trucks/plates';
import type { ExpenseImportRow, ExpenseImportSession } from '../importTypes';
import { type Line, thoseThatSay } from './line';
import { linesOf } from './linesTold';

const NUMBERED = /\bmstari (\d+)/gi;

/** Goods that nobody has on a truck, or of which it was asked who has ordered them */
const mayBeOfStore = (row: ExpenseImportRow) =>
  row.supplierId !== undefined && !isStoreOrder(row) && (row.ofStore !== undefined || isOfNoTruck(row));

/** Those that the words name, else all that may be meant. */
function linesMeant(words: string, lines: readonly Line[]): readonly Line[] {
  const numbers = [...words.matchAll(NUMBERED)].map(([, number]) => Number(number));
  if (numbers.length > 0) return lines.filter(({ line }) => numbers.includes(line));
  const named = thoseThatSay(words, lines);
  return named.length > 0 ? named : lines;
}

/** "Zile 4 ni za stoo", "mali ya ghala", "ya HARBO LOGISTICS" where that was asked: goods that are ordered for the store. */
export function storeTold(words: string, open: ExpenseImportSession): readonly string[] {
  const lines = linesOf([], open).filter(({ row }) => mayBeOfStore(row));
  const isAsked = lines.some(({ row }) => row.ofStore);
  const isOrdered = open.rows.some(isStoreOrder);
  if (words.includes('?') || plateNamedIn('', words) || !(saysStore(words) || isAsked)) return [];
  if (lines.length === 0) return isOrdered && saysStore(words) ? [POST_ALL] : [];
  const { label } = companyIn(words, open.companies);
  if (!saysStore(words) && !label) return [];
  return linesMeant(words, lines).map(({ line }) => `mstari ${line} ${OF_STORE_ORDER} ${label}`.trim());
}
