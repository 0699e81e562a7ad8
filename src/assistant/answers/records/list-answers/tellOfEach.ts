import { firstLines, WHOLE_LIST } from '@/assistant/answers/reading/answerTexts';
import { daysBetween } from '@/assistant/answers/reading/days';
import { normPlate } from '@/assistant/answers/reading/plates';
import {
  EACH,
  type Field,
  type HeededParts,
  isNameKind,
  moneyText,
  type RecordList,
  type Said,
  type Subject,
  sumText,
} from '@/assistant/answers/records/recordList';
import { type RecordsAnswer, rowsBehind, type ToldOf } from '@/assistant/answers/records/recordsAnswer';
import { trucks } from '@/assistant/answers/records/trucks-trips/trucks';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import type { ChosenRows } from './chosenRows';
import { countText } from './comparisons';
import { onScreen } from './onScreen';
import { groupsOf } from './recordGroups';

/** Who has written them down, or reported them. */
export const ENTERED_BY = 'enteredBy';
/** They say how somebody asks, and not for what. */
const ASKING: Said = ['which', 'who', 'that', 'each', 'count', 'or'];
/** To whom a record belongs, the likeliest first. */
const BELONGS_TO: readonly Subject[] = ['customer', 'supplier', 'employee', 'owner', 'driver'];

const OF_TRUCKS: Said = ['drivers', 'owners', 'trailers'];

/** "Lita ngapi kila gari?" */
export const LITRES = 'litres';

type Parts = HeededParts & Pick<RecordList<never>, 'ofShown' | 'litresOf'>;

const subjectOf = (said: string): Subject | undefined => EACH.find(([word]) => word === said)?.[1];

const fieldsOf = <Row>({ fields, ofShown }: Pick<RecordList<Row>, 'fields' | 'ofShown'>) => ({ ...fields, ...ofShown });

/** The field that a word asks for, by its name. */
function fieldFor(list: Parts, said: string): string | undefined {
  const fields = fieldsOf(list);
  return said in fields ? said : Object.entries(fields).find(([, { by = [] }]) => by.includes(said))?.[0];
}

const isState = ({ only = [] }: HeededParts, said: string) => only.some((states) => said in states);

/** Whom or what a word names in each row: its field may be asked for by another word, too. */
function subjectAsked(list: Parts, said: string): Subject | undefined {
  const { of = {} } = list;
  const named = subjectOf(fieldFor(list, said) ?? said);
  if (named && named in of) return named;
  return said === 'who' && !fieldFor(list, said) ? BELONGS_TO.find((subject) => subject in of) : undefined;
}

const tells = (list: Parts, said: string): boolean =>
  fieldFor(list, said) !== undefined ||
  subjectAsked(list, said) !== undefined ||
  ((said === 'when' || said === 'howLong') && list.dayOf !== undefined) ||
  (said === LITRES && list.litresOf !== undefined) ||
  (said === 'amount' && list.moneyOf !== undefined);
const toldByTruck = (list: Parts, said: string) =>
  !tells(list, said) && 'truck' in (list.of ?? {}) && said !== 'where' && tells(trucks, said);

/** The words for which each row has something to tell: "who" beside another one only asks for that. */
function wordsTold(list: Parts, says: Said): Said {
  const asked = says.filter((said) => !ASKING.includes(said) && (tells(list, said) || toldByTruck(list, said)));
  const namesSomebody = asked.some((said) => {
    const subject = subjectAsked(list, said) ?? subjectAsked(trucks, said);
    // "Ya nani na gari gani?" asks for both.
    return subject !== undefined && isNameKind(subject);
  });
  const isOnce = (said: string, at: number) => {
    const field = fieldFor(list, said);
    return field === undefined || asked.findIndex((each) => fieldFor(list, each) === field) === at;
  };
  const isWho = says.includes('who') && !namesSomebody && !asked.includes(ENTERED_BY) && tells(list, 'who');
  return [...(isWho ? ['who'] : []), ...asked.filter(isOnce)];
}

/** What of a question can be told of each row; how the rows stand is only asked by itself, or for its day. */
export function canTellOfEach(list: Parts, says: Said): boolean {
  const words = wordsTold(list, says);
  const others = says.filter((said) => !ASKING.includes(said) && !words.includes(said));
  // "Namba ya dereva" below invoices: theirs are the customers'.
  if (words.includes('contact') && words.some((said) => toldByTruck(list, said))) return false;
  if (words.length === 0)
    return others.length > 0 ? others.every((said) => isState(list, said)) : says.includes('count');
  const besides = words.flatMap((said) => fieldsOf(list)[fieldFor(list, said) ?? '']?.besides ?? []);
  return others.every((said) => besides.includes(said));
}

interface Told<Row> {
  readonly called: string;
  /** Whom or what the value names: several rows may have one. */
  readonly subject?: Subject;
  readonly of: (row: Row) => string;
}

function sinceOf<Row>({ dayOf }: RecordList<Row>, row: Row): string {
  const day = dayOf?.(row, []) ?? '';
  return day && `tangu ${day}, siku ${daysBetween(day, businessDay())}`;
}

/** What is told of each row for one word of the question. */
function toldFor<Row>(list: RecordList<Row>, said: string, question: AskedRecords): Told<Row> {
  const { of = {}, dayOf, moneyOf, oneFor } = list;
  const subject = subjectAsked(list, said);
  const called = EACH.find(([, each]) => each === subject)?.[3] ?? '';
  if (subject) return { called, subject, of: (row) => of[subject]?.(row, [])[0] ?? '' };
  const field: Field<Row> | undefined = fieldsOf(list)[fieldFor(list, said) ?? ''];
  // "Simu zao" below drivers are theirs.
  const whose = EACH.flatMap(([word, each]) => (each === oneFor ? word : [])).slice(0, 1);
  const says = [...question.says, ...whose];
  if (field) return { called: field.called, of: (row) => field.of(row, says, { ...question, says }) };
  if (said === LITRES) return { called: 'lita', of: (row) => `${list.litresOf?.([row])}` };
  if (said === 'amount') return { called: '', of: (row) => (moneyOf ? moneyText([moneyOf(row, question.says)]) : '') };
  return { called: '', of: (row) => (said === 'when' ? dayOf?.(row, []) : sinceOf(list, row)) ?? '' };
}

async function toldForAll<Row>(
  list: RecordList<Row>,
  token: string,
  question: AskedRecords,
): Promise<readonly Told<Row>[]> {
  const words = wordsTold(list, question.says);
  // What few of the records say themselves, their trucks may.
  const byTruck = words.filter((said) => toldByTruck(list, said) || (OF_TRUCKS.includes(said) && list.of?.truck));
  const fleet = byTruck.length > 0 ? await trucks.read(token, { says: [], names: [] }) : [];
  const byPlate = new Map(fleet.map((truck) => [normPlate(trucks.of?.truck?.(truck, [])[0] ?? ''), truck]));
  return words.map((said) => {
    const own = tells(list, said) ? toldFor(list, said, question) : undefined;
    if (own && !byTruck.includes(said)) return own;
    const { of, ...told } = toldFor(trucks, said, question);
    const ofRow = (row: Row) => {
      const truck = byPlate.get(normPlate(list.of?.truck?.(row, [])[0] ?? ''));
      return own?.of(row) || (truck ? of(truck) : '');
    };
    return { ...told, of: ofRow };
  });
}

const OWN_NUMBER = /^[A-Z]{2}-\w/;
const CALLED_BY: readonly Subject[] = [
  'truck',
  'employee',
  'driver',
  'customer',
  'supplier',
  'owner',
  'bank',
  'item',
  'kind',
];

/** What people call a row, as short as it can be told from the others, and without what was asked. */
function labelsOf<Row>(list: RecordList<Row>, rows: readonly Row[], asked?: Subject): (row: Row) => string {
  const { of = {}, oneFor, moneyOf, dayOf } = list;
  const subjects = [...(oneFor ? [oneFor] : []), ...CALLED_BY].filter((subject) => subject !== asked);
  const namesBy = (subject: Subject) => rows.map((row) => of[subject]?.(row, [])[0] ?? '');
  // Costs of one truck are told apart by what they were for.
  const [best] = subjects.toSorted((a, b) => new Set(namesBy(b)).size - new Set(namesBy(a)).size);
  const nameOf = (row: Row) => {
    // A trip has its invoice's number, and goes by its truck.
    const number = moneyOf && of.number?.(row, []).find((each) => OWN_NUMBER.test(each));
    return number ?? [best, ...subjects].flatMap((subject) => (subject && of[subject]?.(row, [])[0]) || [])[0] ?? '';
  };
  const names = rows.map(nameOf);
  return (row) => {
    const name = nameOf(row);
    const isSole = names.indexOf(name) === names.lastIndexOf(name);
    return isSole ? name : joinFilled([name, dayOf?.(row, [])], ' ');
  };
}

const UNWRITTEN = 'haijaandikwa';

/** The rows by what is told of them, in their order. */
function byValue<Row>(rows: readonly Row[], textOf: (row: Row) => string): ReadonlyMap<string, readonly Row[]> {
  const groups = new Map<string, readonly Row[]>();
  for (const row of rows) groups.set(textOf(row), [...(groups.get(textOf(row)) ?? []), row]);
  return groups;
}

interface Answer {
  readonly sum: string;
  readonly lines: readonly string[];
}

/** "Zote zimepakia?": how many of them have, and which haven't. */
function howTheyStand<Row>(list: RecordList<Row>, rows: readonly Row[], says: Said): Answer {
  const states = (list.only ?? []).flatMap((all) => says.flatMap((said) => (all[said] ? [all[said]] : [])));
  const labelOf = labelsOf(list, rows);
  const told = states.map(([called, isSo]) => {
    const those = rows.filter((row) => isSo(row, says));
    const many = those.length === rows.length ? `zote ${rows.length}` : `${those.length} kati ya ${rows.length}`;
    return { called, those, sum: `${called} ${many}` };
  });
  const others = rows.filter((row) => !told.some(({ those }) => those.includes(row)));
  const isMixed = others.length < rows.length;
  return {
    sum: told.map(({ sum }) => sum).join(' · '),
    lines: [
      ...told.flatMap(({ called, those }) => (those.length > 0 ? `${called}: ${those.map(labelOf).join(', ')}` : [])),
      ...(others.length > 0 && isMixed ? [`nyingine: ${others.map(labelOf).join(', ')}`] : []),
    ],
  };
}

/** What several rows have in common is told once, with what they come to, and which ones these are. */
function ofSubject<Row>(
  { list, summed: [summedBy], asked: { says, isByLitre } }: ChosenRows<Row>,
  rows: readonly Row[],
  { subject, of }: Told<Row>,
): Answer {
  const { moneyOf, litresOf } = list;
  const sumOfRows = (own: readonly Row[]) =>
    moneyOf &&
    joinFilled(
      [
        isByLitre && litresOf && `lita ${litresOf(own)}`,
        sumText(
          list,
          own.map((row) => moneyOf(row, says)),
        ),
      ],
      ' · ',
    );
  const groups = byValue(rows, (row) => of(row) || UNWRITTEN);
  const [, , many, one] = EACH.find(([, each]) => each === subject) ?? [];
  const [first = ''] = groups.keys();
  const rowLabel = labelsOf(list, rows, subject);
  // What was summed up by truck goes by its trucks.
  const labelOf = (row: Row) =>
    (summedBy && summedBy !== subject && list.of?.[summedBy]?.(row, says)[0]) || rowLabel(row);
  return groups.size === 1
    ? { sum: joinFilled([one, first], ' '), lines: [] }
    : {
        sum: joinFilled(
          // Who they are was asked for, and by kind what was spent.
          [
            joinFilled([many, `${groups.size - Number(groups.has(UNWRITTEN))}`], ' '),
            subject && !isNameKind(subject) && sumOfRows(rows),
          ],
          ' · ',
        ),
        // Beside a truck, whoever else is named says nothing of which ones they are.
        lines: [...groups].map(([value, own]) =>
          !moneyOf && (subject === 'truck' || own.every((row) => !labelOf(row)))
            ? value
            : `${value}: ${joinFilled([sumOfRows(own), [...new Set(own.map(labelOf))].join(', ')], ' · ')}`,
        ),
      };
}

function ofFields<Row>(list: RecordList<Row>, rows: readonly Row[], told: readonly Told<Row>[], says: Said): Answer {
  const labelOf = labelsOf(list, rows);
  const textOf = (row: Row) => {
    const texts = told.map(({ called, subject, of }) => joinFilled([!subject && called, of(row) || UNWRITTEN], ' '));
    // "Tangu 2026-08-20" has the day already.
    return texts
      .filter(
        (text, at) =>
          !texts.some((other, place) => place !== at && other.includes(text) && (other !== text || place < at)),
      )
      .join(' · ');
  };
  const [value, another] = byValue(rows, textOf).keys();
  return another === undefined && value !== undefined
    ? { sum: value, lines: [] }
    : {
        sum: countText(list, rows, says),
        lines: rows.map((row) =>
          textOf(row).includes(labelOf(row)) ? textOf(row) : `${labelOf(row)}: ${textOf(row)}`,
        ),
      };
}

/** Whom the answer has named: "wanadaiwa?" asks about them. */
function peopleTold<Row>({ of = {} }: RecordList<Row>, rows: readonly Row[], subject?: Subject): ToldOf | undefined {
  if (!subject || !isNameKind(subject)) return undefined;
  const names = rows.flatMap((row) => {
    const [name = '', id = ''] = of[subject]?.(row, []) ?? [];
    return name ? { kind: subject, name, id } : [];
  });
  const people = [...new Map(names.map((each) => [`${each.name} ${each.id}`, each])).values()];
  return people.length > 0 ? { names: people, plates: [], numbers: [] } : undefined;
}

/** Of the five trucks that have earned the least, all that each of them has earned stands there. */
function rowsOnScreen<Row>({
  list,
  shown,
  summed: [subject],
  asked: { says, first },
}: ChosenRows<Row>): readonly Row[] {
  if (!subject || first === undefined) return shown;
  const groups = groupsOf(list, shown, subject, says).filter(({ name }) => name !== '');
  return groups.slice(0, first).flatMap(({ rows }) => rows);
}

/** What is asked of the rows that stand on the screen, and of no others: "tangu lini?", "za nani?", "zimelipwa?" */
export async function tellOfEach<Row>(
  chosen: ChosenRows<Row>,
  title: string,
  token: string,
  { says, names = chosen.asked.names }: NonNullable<AskedRecords['ofEach']>,
): Promise<RecordsAnswer> {
  const { asked } = chosen;
  const { moneyOf } = chosen.list;
  // "How much is that altogether?" below what is owed: what the rows come to stays what it was.
  const list = { ...chosen.list, moneyOf: moneyOf && ((row: Row) => moneyOf(row, asked.says)) };
  const rows = rowsOnScreen(chosen);
  const question = { ...asked, names, says };
  const [whose, ...others] = await toldForAll(list, token, question);
  // An allowance was paid to no supplier, but to the truck's driver.
  const isOfNobody = says.includes('who') && list.of?.truck !== undefined && rows.every((row) => !whose?.of(row));
  const ofDriver = isOfNobody
    ? await toldForAll(list, token, { ...question, says: ['drivers'] })
    : whose
      ? [whose]
      : [];
  const told = [...ofDriver, ...others];
  const [first, another] = told;
  const isOfSubject = first?.subject !== undefined && !another;
  const { sum, lines } = isOfSubject
    ? ofSubject(chosen, rows, first)
    : first
      ? ofFields(list, rows, told, says)
      : says.every((said) => ASKING.includes(said))
        ? { sum: countText(list, rows, says), lines: [] }
        : howTheyStand(list, rows, says);
  return {
    message: [
      `${title}: ${sum}`,
      ...firstLines(
        lines.map((line) => `• ${line}`),
        WHOLE_LIST,
      ),
    ].join('\n'),
    ...rowsBehind(list.moduleId, title, rows.map(list.cellsOf)),
    told: isOfSubject ? peopleTold(list, rows, first.subject) : undefined,
    shown: onScreen(list, rows, asked, []),
  };
}
