/*
 * Answers a question from one list. The question is rewritten step by step, each step taking the
 * result of the one before, and only then are rows fetched and handed to the teller that suits
 * them. Where no row is found, the list goes on as it first came, with a fresh teller, so that a
 * changed question can pass through all the steps again.
 */
import { namesIn, type RecordList, withTimes } from '@/assistant/answers/records/recordList';
import type { TellRecords } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { tellTimes, withTimeBefore } from './comparisons';
import { calledBy, titleOf } from './listTitle';
import { lastOfEach, ofBoth, ofOne, withEach } from './meantOfList';
import { inAskedMoney } from './moneyAsked';
import { foundRows, withLimitMeant } from './recordGroups';
import { tellFound } from './tellFound';
import { tellNone } from './tellNone';
import { tellWithout } from './tellWithout';

/** "Invoice tatu kubwa za Oktoba na Novemba" are the largest of both months, unless these are held against each other. */
const areChosenTogether = ({ first, ofEach, says }: AskedRecords) =>
  (first !== undefined || ofEach !== undefined) &&
  !says.some((said) => ['changed', 'compare', 'each', 'months', 'days'].includes(said));

async function ofAllTimes<Row>(list: RecordList<Row>, token: string, asked: AskedRecords): Promise<readonly Row[]> {
  // Without `periods` there is one fetch, for `period`, even if that is undefined.
  const { periods = [asked.period], ...whole } = asked;
  const rows = await Promise.all(periods.map((period) => foundRows(list, token, { ...whole, period })));
  // Rows keep the order of the periods, and one that fits two periods comes twice.
  return rows.flat();
}

function inOneName({ period, periods = [] }: AskedRecords): AskedRecords['period'] {
  // Of several periods only the names are joined; the other fields stay those of `period`.
  return period && { ...period, name: periods.length > 1 ? periods.map(({ name }) => name).join(', ') : period.name };
}

/** Answers from a list: the rows of which all that was said holds, and what they come to. */
export function tellList<Row>(whole: RecordList<Row>): TellRecords {
  return async (token, question) => {
    const meant = whole.meant?.(question) ?? question;
    const timed = withEach(withTimeBefore(ofOne(whole, ofBoth(meant))));
    const list = withTimes(await inAskedMoney(whole, token, timed));
    // This may fetch rows to settle what the limit is about, so it needs the list made just above.
    const asked = await withLimitMeant(list, token, timed);
    if (asked.periods && asked.periods.length > 1 && !areChosenTogether(asked))
      return tellTimes(list, calledBy(list, asked), token, asked);
    const found = lastOfEach(list, await ofAllTimes(list, token, asked), asked);
    // The names drawn from the found rows are for the title alone; `asked` keeps its own.
    const title = titleOf(list, { ...asked, names: namesIn(list, found, asked), period: inOneName(asked) });
    const without = asked.says.includes('nothing') ? await tellWithout(list, title, found, token, asked) : null;
    if (without) return without;
    return found.length > 0
      ? tellFound(list, found, title, { token, question, meant, asked })
      : tellNone({ whole, tell: tellList(whole) }, token, question, { list, asked, title });
  };
}
