import { isTown } from '../../answers/logistics/places';
import type { Fact, Told } from '../../uploads/told/fact';
import type { ExpenseImportSession } from '../importTypes';
import { linesOf } from './linesTold';

const THOUSAND = 1000;
const CLAUSE_END = /[,;.]\s/;

/** "…, yaani parking 15,000" says in figures what was told before. */
const THAT_IS = /^\D*[\s,;.]+(?:yaani|that is|i\.e\.|meaning|in other words)[\s,:]+(?=\D*\d)/iu;
export const withoutToldOtherwise = (words: string) => words.replace(THAT_IS, '');

/** "…, ile T 103 DQC ipo Tunduma": where another truck is says nothing of any cost. */
const WHEREABOUTS =
  /(?<=\S)[,;.]\s+(?:(?:na|and|but|ila|lakini|ile|hiyo|the|that|gari|lori|truck)\s+)*T \d{3} [A-Z]{3}\s+(?:(?:bado|still|sasa|now)\s+)?(?:(?:i|li|yu)(?:po|ko|mo)|is|was|ilikuwa)\s+(?:(?:bado|still|at|in|on|near|kwenye|huko|pale)\s+)*(\p{L}{3,})\W*$/iu;
export const withoutWhereabouts = (words: string) =>
  words.replace(WHEREABOUTS, (said, place: string) => (isTown(place) ? '' : said));

/** "Madereva waliorudi leo", "the drivers who came back today": what people did that day says nothing of when a cost was. */
const DID =
  /(?<!\p{L})(?:(?:wali|wana|waliy|wame)o\p{L}{3,}|(?:ali|ana)ye\p{L}{3,}|(?:ambao|ambaye|who)\s+\p{L}+(?:\s+(?:back|home|in|out|off))?)(?:\s+(?:hapa|ofisini|nyumbani|here))?\s+$/iu;
export const withoutDaysOfPeople = (facts: readonly Fact[], words: string) =>
  facts.filter(({ is, from }) => is !== 'day' || !DID.test(words.slice(0, from)));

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
