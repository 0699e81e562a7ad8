import { officeSaid } from '@/assistant/imports/cost-kinds/officeCosts';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { isTown } from '../../answers/logistics/places';
import { withWholePlates } from '../../lists/wholePlates';
import { readRecordNames } from '../../money/order-frame/recordNames';
import type { Turn } from '../../turn/turn';
import type { Fact } from '../../uploads/told/fact';
import { factsIn } from '../../uploads/told/factsIn';
import { restMatters } from '../../uploads/told/restMatters';
import { MAY_CHANGE } from '../../uploads/told/talk';
import { importIn } from '../importState';
import { lineAt } from '../importTypes';
import { withLinesCalled } from './calledInList';
import type { Lines } from './line';
import { linesOf } from './linesTold';
import { IS_KIND, isOfLine, kindOfLine } from './partsOfLine';
import { isOnlyWord, MORE_THAN_NAME, withOwnFund, withoutWhereaboutsOf, withTrucksOfList } from './told';

/** "Ni ya mke wa bosi", "was for the generator", but not "ni ya kawaida", "ni ya kuvuka": perhaps it is no cost of that truck. */
const IS_OF_OTHERS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|si|i?likuwa|zilikuwa)\s+(?:(?:gharama|gari|kazi)\s+)?(?:[yzwlv]a|kwa ajili ya)|(?:is|was|were|are)\s+for
    )\s+(?!(?:kawaida|lazima|haraka|dharura|usiku|mchana|asubuhi|jioni|siku|wiki|mwezi|ku\p{L}{3,}|\p{L}+ni)(?!\p{L}))\p{L}{3,}
  `,
  'iu',
);

const OF_SOMEBODY = /(?<!\p{L})(?:[yzwl]a|ni|na|kwa|kutoka|of|by|from|with|is)\s+$/iu;

/** A line has it, or has nothing of what is denied: "these are tolls, not parking". Another kind may stand there in passing. */
function isSo(fact: Fact, { row, line }: Lines[number], words: string): boolean {
  const isInPassing = fact.is === 'cost' && !fact.isDenied && !IS_KIND.test(words.slice(0, fact.from));
  // "Iliyopasuka Rusumo" is where it was; "ni ya Rusumo" may be a supplier.
  const said = words.slice(fact.from, fact.to);
  const isSomebody = OF_SOMEBODY.test(words.slice(0, fact.from));
  // "Mizani" is what was paid for, though a supplier is called so.
  const isKind = costKindIn(said) !== null && costKindIn(said) === kindOfLine(row);
  const isNoParty = fact.is === 'party' && !isSomebody && (isTown(said) || isKind);
  const isOfTime = fact.is === 'figure' && fact.measure === 'time';
  return isNoParty || isOnlyWord(fact) || isInPassing || isOfTime || isOfLine(fact, row, line) !== fact.isDenied;
}

/**
 * "Ya 315 ni ile iliyopasuka Rusumo", "bei ya 249 ni kubwa mbona": whatever is told of costs, they have all of it that the books
 * could know, and nothing else in it could change them. Then none has to wait until it is cleared up.
 */
export async function tellsOnlyWhatIs(turn: Turn): Promise<boolean> {
  const open = importIn(turn.session);
  if (!open || officeSaid(turn.words, open).length > 0) return false;
  const plated = await withWholePlates(withTrucksOfList(turn.words, open), turn.options.token);
  const words = withLinesCalled(plated, open);
  const records = withOwnFund(await readRecordNames({ ...turn, words }), words, open);
  const numbers = open.rows.map((_, at) => lineAt(open.rows, at));
  const { facts: all, rest } = factsIn(words, records, numbers);
  const facts = withoutWhereaboutsOf(all, words, open);
  const lines = linesOf(facts, open);
  // "Levy ni ya T 919 DBP" is said of the levy, whichever line has that truck.
  const [first] = facts;
  const called = first?.is === 'cost' ? lines.filter(({ row, line }) => isOfLine(first, row, line)) : [];
  const isListed = (called.length > 0 ? called : lines).some((line) => facts.every((fact) => isSo(fact, line, words)));
  const mayChange = MAY_CHANGE.test(rest) || IS_OF_OTHERS.test(rest) || restMatters({ facts, rest }, true);
  return isListed && MORE_THAN_NAME.test(rest) && !mayChange;
}
