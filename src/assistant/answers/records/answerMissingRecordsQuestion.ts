import { joinFilled } from '@/core/json/recordFields';
import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { truncateLines } from '../reading/answerTexts';
import { customers, owners, suppliers } from './contacts';
import { GROUPING_WORDS, type RecordList, type RecordSubject } from './recordList';
import { buildAnswerRows, formatQuestionScope, type RecordsAnswer } from './recordsAnswer';
import { trucks } from './trucks';

const MOST_LINES = 15;

/** Loads the names and ids of all customers, trucks or the like that are still in use. */
const namesIn =
  <Row>({ read, isUnused, of = {} }: RecordList<Row>, subject: RecordSubject) =>
  async (token: string): Promise<readonly (readonly string[])[]> => {
    const rows = await read(token, { says: [], names: [] });
    return rows.filter((row) => !isUnused?.(row)).map((row) => of[subject]?.(row, []) ?? []);
  };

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
export async function answerMissingRecordsQuestion<Row>(
  { title, moduleId, of = {} }: RecordList<Row>,
  found: readonly Row[],
  token: string,
  asked: RecordQuestionDetails,
): Promise<RecordsAnswer | null> {
  const { says } = asked;
  const isKnown = (subject: RecordSubject): subject is keyof typeof EVERYBODY => subject in EVERYBODY;
  const kinds = GROUPING_WORDS.filter(([, each]) => each in of && isKnown(each));
  const [, subject, called = ''] =
    kinds.find(([word]) => says.includes(word)) ?? (says.includes('who') ? kinds[0] : undefined) ?? [];
  if (!subject || !isKnown(subject)) return null;
  const having = new Set(found.map((row) => of[subject]?.(row, says)[0]));
  const without = (await EVERYBODY[subject](token)).filter(([name = '']) => name !== '' && !having.has(name));
  const [[name = '', id = ''] = [], another] = without;
  const head = `${joinFilled([title, formatQuestionScope(asked)], ' — ')}: hakuna kabisa kwa ${called}`;
  const lines = without.map(([each]) => `• ${each}`);
  const cells = without.map(([each]) => ({ name: each }));
  return {
    message: [`${head} ${without.length}`, ...truncateLines(lines, MOST_LINES)].join('\n'),
    ...buildAnswerRows(moduleId, head, cells),
    ...(name &&
      !another &&
      subject !== 'truck' && { told: { names: [{ kind: subject, name, id }], plates: [], numbers: [] } }),
  };
}
