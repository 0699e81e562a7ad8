/*
 * Works out what a message means once its words are weighed together. The meanings found so far
 * are copied, cleared of mere examples, then passed once down a single list joined from the
 * sibling files. A rule acts when its pattern fits the text and its condition holds for the set as
 * it stands by then.
 */
import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import type { Meaning } from '@/assistant/requests/meanings';
import { OF_BALANCES } from './balances';
import { OF_CHOICES } from './choices';
import { OF_COSTS } from './costs';
import { OF_DAYS } from './days';
import { OF_DEBTS } from './debts';
import { OF_FILES } from './files';
import { OF_MONEY_MOVED } from './moneyMoved';
import { TOLD_BY_NO_RECORD } from './noRecord';
import { OF_NOTHING } from './nothing';
import { OF_NUMBERS } from './numbers';
import { OF_PAPERS } from './papers';
import { OF_PEOPLE } from './people';
import { OF_RANKS } from './ranks';
import { OF_REASONS } from './reasons';
import { OF_REPAIRS } from './repairs';
import { KINDS_OF_PAPER, type Settling } from './settling';
import { OF_STORE } from './store';
import { OF_TRIPS } from './trips';
import { OF_TRUCKS } from './trucks';

/** Each rule sees what those above it have settled: their order counts. */
const SETTLED: readonly Settling[] = [
  ...TOLD_BY_NO_RECORD,
  ...OF_MONEY_MOVED,
  ...OF_DAYS,
  ...OF_RANKS,
  ...OF_COSTS,
  ...OF_STORE,
  ...OF_PEOPLE,
  ...OF_BALANCES,
  ...OF_REPAIRS,
  ...OF_REASONS,
  ...OF_NUMBERS,
  ...OF_DEBTS,
  ...OF_PAPERS,
  ...OF_TRIPS,
  ...OF_TRUCKS,
  ...OF_NOTHING,
  ...OF_FILES,
  ...OF_CHOICES,
];

const AND_ALL_ELSE = /\b(?:kila kitu|everything|vyote|na kadhalika|n\.?k|etc)\b/i;
const KINDS_OF: readonly (readonly [all: Meaning, kinds: readonly Meaning[]])[] = [
  ['expenses', COST_TYPES],
  ['papers', [...KINDS_OF_PAPER, 'passports', 'licences']],
];

/** "Dizeli, posho, kila kitu", "documents, the insurance and everything": the kinds are examples, and choose nothing. */
function withoutExamples(words: string, says: Set<Meaning>): void {
  if (!AND_ALL_ELSE.test(words)) return;
  for (const [all, kinds] of KINDS_OF) {
    const examples = kinds.filter((kind) => says.has(kind));
    // One kind alone may be all that is wanted: insurance by itself stays, while papers with
    // insurance become papers, and two kinds make the general meaning even if it wasn't said.
    if (examples.length === 0 || (examples.length === 1 && !says.has(all))) continue;
    for (const kind of examples) says.delete(kind);
    says.add(all);
  }
}

/** What the words of a message mean beside each other. */
export function settled(words: string, said: ReadonlySet<Meaning>): Set<Meaning> {
  const says = new Set(said);
  withoutExamples(words, says);
  for (const { written, isSo, drops, adds } of SETTLED) {
    // The patterns are shared by all calls, so a g or y flag would carry lastIndex into the next
    // message.
    if (!written.test(words) || !isSo(says)) continue;
    // Dropping what isn't there does nothing, and the addition still happens. "Worst" with
    // customers and most leaves customers and least.
    if (drops) says.delete(drops);
    if (adds) says.add(adds);
  }
  return says;
}
