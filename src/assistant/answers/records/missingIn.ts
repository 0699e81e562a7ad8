/*
 * Answers who is absent from a list by taking the names in the found rows away from everybody of
 * that kind. The kind comes from the question's words, its whole directory is loaded, and whoever
 * is left is counted and listed. The result is null if no fitting kind was asked for.
 */
import { joinFilled } from '@/core/json/recordFields';
import type { AskedRecords } from '../../requests/assistantAction';
import { firstLines } from '../reading/answerTexts';
import { customers, owners, suppliers } from './contacts';
import { EACH, type RecordList, type Subject } from './recordList';
import { type RecordsAnswer, rowsBehind, scopeOf } from './recordsAnswer';
import { trucks } from './trucks';

/**
 * Shortens the message only: the count in the heading and the table rows cover everybody who is
 * missing.
 */
const MOST_LINES = 15;

/** Loads the names and ids of all customers, trucks or the like that are still in use. */
const namesIn =
  <Row>({ read, isUnused, of = {} }: RecordList<Row>, subject: Subject) =>
  async (token: string): Promise<readonly (readonly string[])[]> => {
    // The empty question asks for the directory without any words or names to narrow it.
    const rows = await read(token, { says: [], names: [] });
    // A list without `isUnused` keeps all its rows, since the missing call gives undefined.
    return rows.filter((row) => !isUnused?.(row)).map((row) => of[subject]?.(row, []) ?? []);
  };

/**
 * Nothing is loaded until one of these is called with a token. Drivers are read from the trucks,
 * so only those named on a truck in use can be found missing.
 */
const EVERYBODY = {
  customer: namesIn(customers, 'customer'),
  supplier: namesIn(suppliers, 'supplier'),
  owner: namesIn(owners, 'owner'),
  truck: namesIn(trucks, 'truck'),
  driver: namesIn(trucks, 'driver'),
};

/**
 * Finds who has no record in a list: "mteja gani hajalipa chochote mwezi huu?" (which customer has paid nothing this
 * month?).
 */
export async function tellMissingFromList<Row>(
  { title, moduleId, of = {} }: RecordList<Row>,
  found: readonly Row[],
  token: string,
  asked: AskedRecords,
): Promise<RecordsAnswer | null> {
  const { says } = asked;
  const isKnown = (subject: Subject): subject is keyof typeof EVERYBODY => subject in EVERYBODY;
  const kinds = EACH.filter(([, each]) => each in of && isKnown(each));
  // A kind that is named outright wins. A bare "who" takes the first kind that the list can name,
  // in the order of `EACH`.
  const [, subject, called = ''] =
    kinds.find(([word]) => says.includes(word)) ?? (says.includes('who') ? kinds[0] : undefined) ?? [];
  if (!subject || !isKnown(subject)) return null;
  // Names are compared as exact text, and only the first of each row counts. With A, B and C in
  // the directory and rows for A, C and A, only B is left.
  const having = new Set(found.map((row) => of[subject]?.(row, says)[0]));
  const without = (await EVERYBODY[subject](token)).filter(([name = '']) => name !== '' && !having.has(name));
  // The second entry is only looked at to learn whether exactly one is left, as only then does
  // `told` name somebody for the next question.
  const [[name = '', id = ''] = [], another] = without;
  const head = `${joinFilled([title, scopeOf(asked)], ' — ')}: hakuna kabisa kwa ${called}`;
  const lines = without.map(([each]) => `• ${each}`);
  const cells = without.map(([each]) => ({ name: each }));
  return {
    message: [`${head} ${without.length}`, ...firstLines(lines, MOST_LINES)].join('\n'),
    ...rowsBehind(moduleId, head, cells),
    ...(name &&
      !another &&
      subject !== 'truck' && { told: { names: [{ kind: subject, name, id }], plates: [], numbers: [] } }),
  };
}
