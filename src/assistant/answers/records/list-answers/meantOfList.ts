import { type RecordList, STANDINGS } from '@/assistant/answers/records/recordList';
import { ofTruck } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { HOW_PAID } from './comparisons';
import { eachOf, groupsOf } from './recordGroups';

/** "SO-0118 imelipwa?" asks how it stands: its line tells that, and nothing is left out. */
export function ofOne<Row>({ only = [], oneFor, isOfTrip }: RecordList<Row>, asked: AskedRecords): AskedRecords {
  // "Diesel ya safari 1045" is a part of its costs, and "zimelipwa?" asks how they stand.
  if (isOfTrip && asked.number)
    return { ...asked, says: asked.says.filter((said) => !STANDINGS.some((state) => state === said)) };
  // "Invoice za dola 6,800 ambazo hazijalipwa": whoever leaves some out speaks of several.
  const isOfAmount = asked.limit?.exactly !== undefined && !asked.except?.length && !asked.says.includes('unpaid');
  const isOne = asked.number !== undefined || isOfAmount;
  const isNamed = oneFor === 'truck' ? ofTruck(asked) !== undefined : asked.names.some(({ kind }) => kind === oneFor);
  if (!isOne && !isNamed) return asked;
  const states = only.flatMap(Object.keys);
  const isOther = (said: string) => !states.includes(said);
  return { ...asked, says: asked.says.filter(isOther), except: asked.except?.filter(isOther) };
}

const PAID_OR_NOT = ['paid', 'unpaid', 'owed', 'owing', 'debt', 'balance'];

/** "Paid and unpaid" are all of them, with how much of each; what was paid by half, or twice, has a word of its own. */
export function ofBoth(asked: AskedRecords): AskedRecords {
  if (['half', 'overpaid'].some((state) => asked.says.includes(state)))
    return { ...asked, says: asked.says.filter((said) => said !== 'paid') };
  const said = asked.says.filter((each) => PAID_OR_NOT.includes(each));
  const isBoth = said.length > 1 && said.includes('paid');
  return isBoth ? { ...asked, says: [...asked.says.filter((each) => !said.includes(each)), HOW_PAID] } : asked;
}

export function isOfSeveral({ names, plates = [] }: AskedRecords): boolean {
  return plates.length > 1 || names.some(({ kind, name }) => names[0]?.kind === kind && names[0].name !== name);
}

/** "Petty cash zote mbili, lini ziliwekewa hela mara ya mwisho?": the last one of each. */
export function withEach(asked: AskedRecords): AskedRecords {
  const isLastOfThem = asked.says.includes('last') && isOfSeveral(asked) && asked.names.every(({ side }) => !side);
  return isLastOfThem && !asked.says.includes('each') ? { ...asked, says: [...asked.says, 'each'] } : asked;
}

/** "Malipo ya mwisho ya kila mteja" */
export function lastOfEach<Row>(list: RecordList<Row>, rows: readonly Row[], asked: AskedRecords): readonly Row[] {
  const { dayOf } = list;
  const [subject] = eachOf(list, asked);
  if (!dayOf || !subject || !['each', 'last'].every((word) => asked.says.some((said) => said === word))) return rows;
  return groupsOf(list, rows, subject, asked.says).flatMap((group) => {
    const last = group.rows
      .map((row) => dayOf(row, asked.says))
      .sort()
      .at(-1);
    return group.rows.filter((row) => dayOf(row, asked.says) === last);
  });
}
