import { loadOwners } from '@/assistant/lists/moneyLists';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { chosenNamesake } from '@/assistant/money/talk/names-notes/openChoice';
import { toRemember } from '@/assistant/requests/followUp';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { CompanyName, Mention } from '@/records/matching/mentions';
import { readTruckList } from '@/records/trucks/truckList';

const KINDS = {
  customer: 'mteja',
  supplier: 'supplier',
  bank: 'benki',
  owner: 'mmiliki',
  driver: 'dereva',
  company: 'kampuni yetu',
  employee: 'mfanyakazi',
  job: 'kazi',
  item: 'stoo',
  make: 'aina ya lori',
  truck: 'lori',
  number: 'namba',
  place: 'mahali',
  origin: 'mahali',
  destination: 'mahali',
} as const;

/** As they stand before a name in a question. */
const LABELS = {
  customer: 'mteja ',
  supplier: 'supplier ',
  bank: 'benki ',
  owner: 'mmiliki ',
  driver: 'dereva ',
  company: 'kampuni ',
  employee: 'mfanyakazi ',
  job: '',
  item: '',
  make: '',
  truck: '',
  number: '',
  place: '',
  origin: '',
  destination: '',
} as const;

/** One of those whom a name may mean. */
export interface Choice {
  readonly name: CompanyName;
  /** Whatever tells him from the others. */
  readonly known: string;
}

const MOST_SHOWN = 10;
const MOST_OFFERED = 4;

/** How people tell two of one name apart: by their phones, and by their trucks. */
async function factsOf({ kind, id }: CompanyName, token: string): Promise<readonly string[]> {
  if (kind !== 'owner' && kind !== 'driver') return [];
  const trucks = await readTruckList(token).catch((): readonly JsonRecord[] => []);
  const { owners } = kind === 'owner' ? await loadOwners(token).catch(() => ({ owners: [] })) : { owners: [] };
  const own = trucks.filter(
    (truck) => id !== '' && id === truck[kind === 'owner' ? 'owner_id' : 'driver_phone_number'],
  );
  const phone = kind === 'driver' ? id : fieldText(owners.find((owner) => owner.id === id)?.phone_number);
  return [phone, ...own.map((truck) => fieldText(truck.registration_number))].filter(Boolean);
}

/** Asks whom a name means that several have. The question is kept: it is answered as soon as one of them is chosen. */
export async function askWhich(
  { from, to, meant }: Mention,
  read: ReadRequest,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const { words } = read;
  const isTyped = from < to;
  const facts = await Promise.all(meant.map((name) => factsOf(name, turn.options.token ?? '')));
  const choices = meant.map((name, at) => {
    const isOther = (other: number) =>
      other !== at && meant[other]?.kind === name.kind && meant[other].name === name.name;
    const others = facts.filter((_, other) => isOther(other));
    const own = others.length > 0 ? facts[at]?.find((fact) => !others.flat().includes(fact)) : '';
    const [before, behind] = isTyped ? [words.slice(0, from), words.slice(to)] : ['', ''];
    const label = before.endsWith(LABELS[name.kind]) ? '' : LABELS[name.kind];
    return {
      name,
      chip: `${before}${label}${joinFilled([name.name, own], ' ')}${behind}`,
      known: joinFilled([name.kind, KINDS[name.kind], name.name, ...(facts[at] ?? [])], ' '),
    };
  });
  const lines = choices.map(({ name: { name, kind } }, at) =>
    joinFilled([`• ${name} (${KINDS[kind]})`, ...(facts[at] ?? []).slice(0, 3)], ' · '),
  );
  const { session } = turn;
  const { conversationMemory } = session;
  const kept = choices.map(({ name, known }): Choice => ({ name, known }));
  // Beside another name, the one who is meant is no whole question.
  const lastAsked =
    read.names.length === 1 ? { ...toRemember(read), names: meant, choices: kept } : conversationMemory.lastAsked;
  return {
    message: [`"${isTyped ? words.slice(from, to) : meant[0]?.name}" ni yupi?`, ...lines.slice(0, MOST_SHOWN)].join(
      '\n',
    ),
    session: { ...session, conversationMemory: { ...conversationMemory, lastAsked } },
    suggestions: choices.slice(0, MOST_OFFERED).map(({ chip }) => chip),
  };
}

const PLATE = /\b([a-z])\s?(\d{3})\s?([a-z]{3})\b/gi;

const ALL_OF_THEM =
  /^\W*(?:(?:hao|ni|both|all)\s+)*(?:[wyz]ote|both|all)(?:\s+(?:wawili|mawili|mbili|watatu|matatu|tatu|of them|hao|hayo|hizo))*\W*$/i;

/** "There are two? The one on T 790" */
const OF_TRUCK =
  /(?<!\p{L})(?:the one|him|yule|huyo|mwenye|wa(?= (?:gari|lori|T\s?)?\d))(?:\s(?:on|in|with|of|from|who drives|driving|wa|mwenye|anayeendesha|gari|lori|truck))*\s+T?\s?(\d{3})(?:\s?[A-Z]{3})?\W*$/iu;

/** "Mwenye 945 DUC", "dereva", "wa pili": the question that waited, with him of whom it was asked. */
export async function withChosen({ words, options }: Turn, before: AskedBefore): Promise<AskedBefore | null> {
  const { choices = [] } = before;
  if (choices.length === 0) return null;
  if (ALL_OF_THEM.test(words)) return { ...before, choices: undefined };
  const known = choices.map((choice) => choice.known);
  const meant = chosenNamesake(
    { namesakes: known },
    await withWholePlates(words.replace(PLATE, '$1 $2 $3'), options.token),
  );
  const [, digits] = OF_TRUCK.exec(words) ?? [];
  const [ofTruck, another] = digits ? choices.filter((choice) => choice.known.includes(` T ${digits} `)) : [];
  const chosen = choices.find((choice) => choice.known === meant) ?? (another ? undefined : ofTruck);
  return chosen ? { ...before, names: [chosen.name], choices: undefined } : null;
}
