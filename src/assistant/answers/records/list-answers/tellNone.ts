import { isTown } from '@/assistant/answers/logistics/places';
import {
  fieldsAsked,
  type RecordList,
  withOneLess,
  withoutStandings,
  withTimes,
} from '@/assistant/answers/records/recordList';
import type { RecordsAnswer, TellRecords } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { businessDay } from '@/core/time/businessTime';
import { countText } from './comparisons';
import { DOUBTS } from './doubtedLimits';
import { titleOf } from './listTitle';
import { inAskedMoney } from './moneyAsked';
import { foundRows } from './recordGroups';

/** The list that was asked, and how it answers another question. */
interface Asking<Row> {
  readonly whole: RecordList<Row>;
  readonly tell: TellRecords;
}

const MOST_OTHERS = 4;

/** "Likizo ya Peter imeidhinishwa?", "imelipwa?": of the few that there are, their lines tell how they stand. */
async function withoutState<Row>({ whole, tell }: Asking<Row>, token: string, asked: AskedRecords, none: string) {
  const { says, names, plate, number, limit } = asked;
  const others = withoutStandings(whole, says);
  // Of one's own, too, there are few.
  const isOfOne = [plate, number, limit?.exactly].some((each) => each !== undefined);
  const isNamed = names.length > 0 || isOfOne || whole.isOwn === true;
  if (!isNamed || (others.length === says.length && !asked.currency)) return null;
  const any = { ...asked, says: others, currency: undefined };
  const rows = await foundRows(whole, token, any);
  if (rows.length === 0 || (rows.length > MOST_OTHERS && !says.includes('last'))) return null;
  const told = await tell(token, any);
  // Of a single one, that is the answer.
  const standing = rows.length === 1 ? fieldsAsked(whole, rows, asked, asked) : '';
  const [head = '', ...lines] = told.message.split('\n');
  return standing
    ? { ...told, message: [head.replace(/(?<=: ).*/, standing), ...lines].join('\n') }
    : { ...told, message: `${none}\n\n${told.message}` };
}

/** "Mariam aliomba ngapi ya kiwanja cha Kibaha?": the town is what it was for, and no supplier who is called after it. */
function withTownSought(asked: AskedRecords): AskedRecords | null {
  const townOf = ({ name, kind }: AskedRecords['names'][number]) => {
    const [first = ''] = name.toLowerCase().split(' ');
    return !isPlace(kind) && isTown(first) ? first : '';
  };
  const others = asked.names.filter((name) => townOf(name) === '');
  const towns = [...new Set(asked.names.map(townOf).filter(Boolean))];
  return others.length > 0 && towns.length === 1 && !asked.search ? { ...asked, names: others, search: towns } : null;
}

const NOT_YET = 'siku hizo bado hazijafika, kwa hiyo hazina rekodi';

/** "Nani anamaliza mkopo mwezi ujao?": only papers, leave and the like are known before their day. */
async function isYetToCome<Row>({ read, dayOf }: RecordList<Row>, token: string, asked: AskedRecords) {
  const today = businessDay();
  if (!dayOf || !asked.period || asked.period.from <= today) return false;
  return !(await read(token, asked)).some((row) => dayOf(row, asked.says) > today);
}

/** Several conditions that nothing fits: what each of them has left out, so that "hakuna" says no more than it means. */
async function nearestTo<Row>(whole: RecordList<Row>, token: string, asked: AskedRecords): Promise<readonly string[]> {
  const lines = await Promise.all(
    withOneLess(whole, asked).map(async (less) => {
      const list = withTimes(await inAskedMoney(whole, token, less));
      const rows = await foundRows(list, token, less);
      return rows.length > 0 ? [`• ${titleOf(list, less)}: ${countText(list, rows, less.says)}`] : [];
    }),
  );
  return lines.flat();
}

/** What there is without a limit that may be none. Whoever meant it still reads that nothing fits it. */
async function withoutDoubted<Row>({ whole, tell }: Asking<Row>, token: string, question: AskedRecords) {
  for (const doubt of DOUBTS) {
    const without = await doubt(token, question, whole);
    if (!without) continue;
    const told = await tell(token, without.asked);
    if (told.behind) return { ...told, message: `${told.message}\n\nZa ${without.limit} pekee: hakuna.` };
  }
  return null;
}

/** Where nothing fits a question: `asked` is what the list has made of it. */
export async function tellNone<Row>(
  asking: Asking<Row>,
  token: string,
  question: AskedRecords,
  { list, asked, title }: { readonly list: RecordList<Row>; readonly asked: AskedRecords; readonly title: string },
): Promise<RecordsAnswer> {
  const meant = await withoutDoubted(asking, token, question);
  if (meant) return meant;
  const ofTown = withTownSought(question);
  const told = ofTown && (await asking.tell(token, ofTown));
  if (told?.behind) return told;
  const isEarly = await isYetToCome(list, token, asked);
  const nothing = list.none ?? (list.isOwn ? 'hakuna kwenye rekodi zako' : 'hakuna');
  const none = `${title}: ${isEarly ? NOT_YET : nothing}.`;
  return (
    (await withoutState(asking, token, question, none)) ?? {
      message: none,
      nearest: isEarly ? [] : await nearestTo(asking.whole, token, asked),
    }
  );
}
