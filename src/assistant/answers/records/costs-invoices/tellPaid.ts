/*
 * Wraps `tellList` so that a question about what is paid can also tell of what is paid in part, by
 * asking a second time with "half" added.
 */
import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import type { RecordList } from '@/assistant/answers/records/recordList';
import type { TellRecords } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';

const OTHER_PARTS = ['half', 'overpaid', 'amount', 'debtors', 'unpaid', 'owed', 'owing', 'debt', 'balance', 'late'];

export const asksForPaid = ({ says, number }: AskedRecords) =>
  says.includes('paid') && !number && !OTHER_PARTS.some((word) => says.includes(word));

/** "Zimelipwa ngapi?" tells of those that were paid in part, too, and never counts them among the others. */
export function tellPaid<Row>(list: RecordList<Row>): TellRecords {
  return async (token, asked) => {
    const paid = await tellList(list)(token, asked);
    // A list of paid ones is enough by itself; the second reading is for a count, or where nothing
    // paid was found. If both have rows, only the first two lines of the second message are added.
    if (!asksForPaid(asked) || (paid.behind && !asked.says.includes('count'))) return paid;
    const half = await tellList(list)(token, { ...asked, says: [...asked.says, 'half'] });
    if (!half.behind) return paid;
    return paid.behind ? { ...paid, message: `${paid.message}\n\n${half.message.split('\n', 2).join('\n')}` } : half;
  };
}
