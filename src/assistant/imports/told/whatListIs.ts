import { lacksKind, lacksTruck } from '@/assistant/imports/whole-file/setForAll';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { isTown } from '../../answers/logistics/places';
import type { Fact, Told } from '../../uploads/told/fact';
import { type Lines, mayName, thoseThatSay } from './line';
import { CALLED, kindOfLine, onlyRecord } from './partsOfLine';

interface WhatListIs {
  readonly truck?: string;
  readonly kind?: string;
  /** The facts that tell no more than that, or only how the costs came about. */
  readonly settled: readonly Fact[];
}

type Party = Extract<Fact, { is: 'party' }>;

const driverIn = (fact: Fact): Party | null =>
  fact.is === 'party' && fact.named.driver && !fact.named.account && !fact.isDenied ? fact : null;

/** "Hii ni ya Charles Mkumbo": whose costs they are, and not who has paid, or told it */
const OF_HIM = new RegExp(
  wrapped`
    (?<!\p{L})(?:[yzwl]a|of|for|(?:ma)?dereva|drivers?|expenses?|costs?|(?:spent|used|incurred) by|(?:(?:zi|i)(?:me|li)tumi\p{L}+) na)
    \s+(?:(?:ma)?dereva\s+|drivers?\s+)?$
  `,
  'iu',
);
/** "Jackson katumia …", "Charles spent this" */
const HAS_SPENT = /^\s+(?:(?:ame|ali|ka|a)tumia|(?:has |had )?(?:spent|used))(?!\p{L})/iu;
const HIS = /['’]s?$/iu;

/** Of lines without any, the only truck that is named, or that of the driver whose costs they are. */
function truckIn(facts: readonly Fact[], words: string, lines: Lines): string | undefined {
  const lacking = lines.filter(({ row }) => lacksTruck(row));
  const plates = facts.flatMap((fact) => (fact.is === 'truck' && !fact.isDenied ? fact.plate : []));
  const drivers = facts.flatMap((fact) => {
    const driver = driverIn(fact);
    const isHis =
      OF_HIM.test(words.slice(0, fact.from)) ||
      HIS.test(words.slice(fact.from, fact.to)) ||
      HAS_SPENT.test(words.slice(fact.to));
    return driver?.named.driver && isHis ? [driver.named.driver.records] : [];
  });
  const his = fieldText((drivers.length > 0 ? onlyRecord(drivers) : null)?.row.registration_number);
  const [truck, another] = new Set(plates.length > 0 ? plates : his ? [his] : []);
  return lacking.length > 1 && truck && !another && /[a-z]{2,}$/i.test(truck) ? truck : undefined;
}

/** The only kind that is named, where no line says what it was for. */
function kindIn(facts: readonly Fact[], lines: Lines): string | undefined {
  const [kind, another] = new Set(facts.flatMap((fact) => (fact.is === 'cost' && !fact.isDenied ? fact.kind : [])));
  const areUnknown = lines.every(({ row }) => lacksKind(row) && kindOfLine(row) === null);
  return kind && !another && areUnknown ? CALLED[kind] : undefined;
}

const OF_OTHERS: readonly string[] = ['customer', 'company'];

/** "Siku 2 za ziada", "hizi nne", "kwa M-Pesa" beside the till that has paid: it changes nothing of the lines. */
function isBeside(fact: Fact, facts: readonly Fact[], words: string, lines: Lines): boolean {
  if (fact.is === 'party') {
    const isPlace = !fact.named.account && isTown(words.slice(fact.from, fact.to));
    return isPlace || Object.keys(fact.named).every((sort) => OF_OTHERS.includes(sort));
  }
  if (fact.is === 'wallet') return facts.some(({ is }) => is === 'party');
  const sum = lines.reduce((all, { row }) => all + row.file.total, 0);
  return fact.is === 'figure' && (fact.measure === 'time' || [lines.length, sum].includes(fact.value));
}

const withoutTowns = (words: string) => words.replace(/\p{L}+/gu, (word) => (isTown(word) ? '' : word));

/** "Matumizi ya Amani Mkumbo T 876 DGX", "posho za madereva": whose costs a list has, and what they were for. */
export function whatListIs({ facts, rest }: Told, words: string, lines: Lines): WhatListIs {
  // "Chakula ni ya T 876 DGX" is said of that line.
  const isOfSome = thoseThatSay(withoutTowns(rest), lines).length > 0;
  const truck = isOfSome ? undefined : truckIn(facts, words, lines);
  const kind = isOfSome ? undefined : kindIn(facts, lines);
  const namesNone = (fact: Fact) => !fact.isDenied && !mayName(fact, lines);
  const settled = facts.filter(
    (fact) =>
      (truck && fact.is === 'truck' && namesNone(fact)) ||
      (driverIn(fact) && namesNone(fact)) ||
      (kind && fact.is === 'cost') ||
      isBeside(fact, facts, words, lines),
  );
  const isNamed = truck !== undefined && facts.some((fact) => fact.is === 'truck' && mayName(fact, lines));
  return { truck: isNamed ? undefined : truck, kind, settled };
}
