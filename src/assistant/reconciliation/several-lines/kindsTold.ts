import { CALLED, IS_KIND } from '@/assistant/imports/told/partsOfLine';
import { FOR_NO_TRUCK, truckCostIn } from '@/assistant/reconciliation/booked-as/namedPayments';
import { BEGUN_PLATE } from '@/assistant/reconciliation/booked-as/trucksNamed';
import { findingAt } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { hasFact, isMoney, linesByWords, withoutOwnFees } from '@/assistant/reconciliation/which-line/lineFacts';
import { tellsWhose } from '@/assistant/reconciliation/which-line/lineWords';
import type { Fact, Told } from '@/assistant/uploads/told/fact';
import { restMatters } from '@/assistant/uploads/told/restMatters';
import { costKindIn } from '@/records/expenses/costKind';

const CLAUSE_ENDS = /(?:[,;]|(?<=\p{L}{2}|\d)[.!])\s+(?:(?:na|and)\s+)?|\s+(?:na|and)\s+/giu;

const OF_KIND: readonly Fact['is'][] = ['line', 'truck', 'cost', 'figure', 'party', 'day'];
type Cost = Extract<Fact, { is: 'cost' }>;

interface Clause {
  readonly from: number;
  readonly text: string;
  readonly facts: readonly Fact[];
}

/** The clauses that speak of one line: only the first has its name. */
interface Said {
  readonly line: BankReconLine;
  readonly clauses: readonly Clause[];
}

const isGiven = (fact: Fact, words: string): fact is Cost =>
  fact.is === 'cost' && !fact.isDenied && (fact.isGiven === true || IS_KIND.test(words.slice(0, fact.from)));

const blanked = (words: string, facts: readonly Fact[], from: number, to: number) =>
  facts
    .reduce((left, fact) => left.slice(0, fact.from) + ' '.repeat(fact.to - fact.from) + left.slice(fact.to), words)
    .slice(from, to);

/**
 * The only line that a clause names, by anything but what is told of it: its new kind, and the truck, which another line may have
 * already.
 */
function lineNamed(from: number, to: number, facts: readonly Fact[], words: string, draft: BankReconDraft) {
  const own = facts.filter((fact) => fact.from >= from && fact.to <= to);
  const pointing = own.filter(
    (fact) =>
      fact.is === 'line' ||
      (fact.is === 'party' && !fact.named.account && !tellsWhose(words.slice(from, fact.from))) ||
      isMoney(fact, draft),
  );
  const pointed = pointing.reduce<readonly BankReconLine[]>((left, fact) => {
    const having = left.filter((line) => hasFact(fact, words, line, draft));
    return having.length > 0 ? having : left;
  }, draft.uploadedLines);
  const told = own.filter((fact) => fact.is === 'truck' || isGiven(fact, words));
  const name = blanked(words, told, from, told.find((fact) => isGiven(fact, words))?.from ?? to);
  const found = pointed.length < draft.uploadedLines.length ? pointed : linesByWords(name, draft.uploadedLines, draft);
  const [line, another] = withoutOwnFees(found);
  return another ? undefined : line;
}

const JOINS_COST = /^(?:\W|(?:ni|ya|za|la|wa|kwa|for|of|on|the|an?|it|is|was)(?!\p{L}))*$/iu;

/** "…, tyre for T 491 DFG", right behind what names a line, tells what that was for: no other line that has the word is meant. */
const tellsOnlyCost = (facts: readonly Fact[], rest: string) =>
  JOINS_COST.test(rest) &&
  (['truck', 'cost'] as const).every((is) => facts.some((fact) => fact.is === is && !fact.isDenied));

function eachSaid({ facts }: Told, words: string, draft: BankReconDraft): readonly Said[] | null {
  const ends = [...words.matchAll(CLAUSE_ENDS)];
  const said: Said[] = [];
  for (const [at, from] of [0, ...ends.map(({ 0: end, index }) => index + end.length)].entries()) {
    const to = ends[at]?.index ?? words.length;
    const clause = {
      from,
      text: words.slice(from, to),
      facts: facts.filter((fact) => fact.from >= from && fact.to <= to),
    };
    const last = said.at(-1);
    const line =
      last && tellsOnlyCost(clause.facts, blanked(words, clause.facts, from, to))
        ? last.line
        : lineNamed(from, to, facts, words, draft);
    if (line && line !== last?.line) said.push({ line, clauses: [clause] });
    else if (last) said[said.length - 1] = { ...last, clauses: [...last.clauses, clause] };
    // "Poa. Gate fee …"
    else if (clause.facts.length > 0) return null;
  }
  return said;
}

/** "540,000 ni kodi ya yard" has told what its line was. */
const TELLS_OWN = /(?<!\p{L})(?:ni|is|was|were|are|ilikuwa|zilikuwa|weka|iwe|kama|for)\s+\p{L}/iu;

/** "60,000 ya Charles ni", before what it was for */
const SUBJECT = /^.*?\s(?:ni|ilikuwa|zilikuwa|is|was|are|were)\s+/iu;

/** What a clause tells, said of the line that another one names: whose name stands before it is no part of that. */
function toldOf({ from: start, text: name, facts: names }: Clause, { from, text, facts }: Clause): Clause {
  const [{ length } = ''] = SUBJECT.exec(text) ?? [];
  if (length === 0) return { from, text, facts };
  const told = text.slice(length).replace(/^(?:[yzwl]a|for|of)\s+/i, '');
  return {
    from: start,
    text: `${name}, ${told}`,
    facts: [...names, ...facts.filter((fact) => fact.from >= from + length)],
  };
}

/** "Gate fee na offloading boys weka kama parking": a mere name shares what is told behind it. */
function withShared(said: readonly Said[], words: string): readonly Said[] {
  const isBare = ({ clauses }: Said) =>
    clauses.length === 1 &&
    !clauses.some(
      ({ text, facts }) => TELLS_OWN.test(text) || facts.some((fact) => fact.is === 'truck' || isGiven(fact, words)),
    );
  return said.map((each, at) => {
    const told = isBare(each) && said.slice(at).find((other) => !isBare(other));
    const [name] = each.clauses;
    return told && name ? { ...each, clauses: told.clauses.map((clause) => toldOf(name, clause)) } : each;
  });
}

const trucksIn = (facts: readonly Fact[]) =>
  facts.flatMap((fact) => (fact.is === 'truck' && !fact.isDenied ? fact.plate : []));

/** Somebody whom the bank doesn't name: who has sold it, or who got it. "Tunduma" is a till, unless the bank names a station's firm. */
function isOther(fact: Fact, words: string, line: BankReconLine, draft: BankReconDraft): boolean {
  if (fact.is !== 'party' || fact.isDenied || hasFact(fact, words, line, draft)) return false;
  const said = line.narration.toLowerCase();
  const isOfFirm = fact.named.supplier?.records.some(({ names: [name] }) => name?.[0] && said.includes(name[0]));
  return isOfFirm === true || !fact.named.account;
}

/** As the command that says so; null where its truck or what it was for isn't clear. Only the clause with its truck tells what for. */
function commandFor({ line, clauses }: Said, words: string, draft: BankReconDraft): string | null {
  const finding = findingAt(draft, line.number);
  const facts = clauses.flatMap((clause) => clause.facts);
  const [truck, another] = new Set(trucksIn(facts));
  const plate = truck ?? (finding ? truckCostIn(finding).plate || finding.bankLine?.driven : '');
  if (!finding || line.debit === 0 || another || !plate) return null;
  // Whoever got it drives a truck, and it was for none.
  if (!truck && clauses.some(({ text }) => FOR_NO_TRUCK.test(text))) {
    const what = clauses.find(({ text }) => costKindIn(text) !== null)?.text.replace(FOR_NO_TRUCK, '');
    return what ? `mstari ${line.number} ni ${what.replace(SUBJECT, '').trim()} ya ofisi` : null;
  }
  const given = facts.findLast((fact) => isGiven(fact, words));
  const work =
    clauses.find(({ facts: own }) => trucksIn(own).length > 0 && !(given && own.includes(given)))?.text ?? '';
  const kind = costKindIn(work);
  const others = facts.filter((fact) => isOther(fact, words, line, draft));
  const names = others.map(({ from, to }) => `, ${words.slice(from, to)}`).join('');
  // "Ya Fatuma ni posho ya Frank Makame": it is his truck, and not hers.
  const isOfOther = !truck && others.some((fact) => fact.is === 'party' && fact.named.driver && !fact.named.supplier);
  if (given?.is === 'cost' && kind !== given.kind)
    return `mstari ${line.number} ni ${CALLED[given.kind]}${isOfOther ? '' : ` ya ${plate}`}${names}`;
  if (kind !== null) return `mstari ${line.number} ni ${work}`;
  return truck && costKindIn(line.narration) !== null ? `mstari ${line.number} ni ya ${truck}` : null;
}

export interface KindsTold {
  /** With the numbers of their lines */
  readonly commands: readonly string[];
  /** These have a new kind, too, and nobody knows of which truck. */
  readonly unheard: readonly number[];
}

/**
 * "Gate fee weka kama parking, na offloading boys iwe posho", "Joseph ni fundi, alitengeneza taa za T 103 DQC": what lines that are
 * named were for. Null where a clause tells anything else.
 */
export function kindsTold(told: Told, words: string, draft: BankReconDraft): KindsTold | null {
  // Litres, and how it was paid, are told in the user's own words.
  const isMore = told.facts.some(
    (fact) => !OF_KIND.includes(fact.is) || (fact.is === 'figure' && !isMoney(fact, draft)),
  );
  if (isMore || restMatters(told, false)) return null;
  const said = withShared(eachSaid(told, words, draft) ?? [], words);
  const heard = said.map((each) => ({ each, command: commandFor(each, words, draft) }));
  const commands = heard.flatMap(({ command }) => command ?? []);
  const others = heard.flatMap(({ each, command }) => (command === null ? each : []));
  // "Hamisi ni posho, wakala ni clearance ya Juma": of which Juma, nobody knows.
  const areKinds = others.every(({ clauses }) =>
    clauses.some(({ facts }) => facts.some((fact) => isGiven(fact, words))),
  );
  // "The fine is road toll", of a truck without its letters: whose it is has to be told before it is booked.
  const lackTruck = others.length > 0 && others.every(({ line }) => BEGUN_PLATE.test(line.narration));
  return (commands.length > 0 || lackTruck) && areKinds
    ? { commands, unheard: others.map(({ line }) => line.number) }
    : null;
}
