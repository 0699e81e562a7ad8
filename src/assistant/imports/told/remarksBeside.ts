import type { Fact, Told } from '../../uploads/told/fact';
import type { ExpenseImportSession } from '../importTypes';
import { linesOf } from './linesTold';

const THOUSAND = 1000;
const CLAUSE_END = /[,;.]\s/;

/** "…, yaani parking 15,000" says in figures what was told before. */
const THAT_IS = /^\D*[\s,;.]+(?:yaani|that is|i\.e\.|meaning|in other words)[\s,:]+(?=\D*\d)/iu;
export const withoutToldOtherwise = (words: string) => words.replace(THAT_IS, '');

/**
 * "Parking iwe 20,000, nilimuongezea 5 jioni", where it was 15,000: the difference between what a line has and shall have only tells
 * why, where its clause says nothing else.
 */
export function withoutDifferences({ facts, rest }: Told, words: string, open: ExpenseImportSession): Told {
  const amounts = linesOf(facts, open).map(({ row }) => row.file.total);
  const figures = facts.flatMap((fact) => (fact.is === 'figure' ? fact.value : []));
  const differences = amounts.flatMap((old) =>
    figures
      .flatMap((value) => [value, value * THOUSAND])
      .flatMap((next) => (next >= THOUSAND ? Math.abs(next - old) : [])),
  );
  const isAlone = (fact: Fact) =>
    facts.every(
      (other) =>
        other === fact ||
        // "…, the 30,000 she'll bring tomorrow"
        other.is === 'day' ||
        CLAUSE_END.test(words.slice(Math.min(fact.to, other.to), Math.max(fact.from, other.from))),
    );
  const isWhy = (fact: Fact) =>
    fact.is === 'figure' &&
    fact !== facts.find(({ is }) => is === 'figure') &&
    isAlone(fact) &&
    (differences.includes(fact.value) || differences.includes(fact.value * THOUSAND));
  return { facts: facts.filter((fact) => !isWhy(fact)), rest };
}
