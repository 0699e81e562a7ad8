import { calledBy, titleOf } from './listTitle';
import { inAskedMoney, lastOfEach, ofBoth, ofOne, withEach } from './meantOfList';
import { tellWithout } from './missingIn';
import { tellTimes, withTimeBefore } from './recordForms';
import { foundRows, withLimitMeant } from './recordGroups';
import { namesIn, type RecordList, withTimes } from './recordList';
import type { TellRecords } from './recordsAnswer';
import { tellFound } from './tellFound';
import { tellNone } from './tellNone';

/** Answers from a list: the rows of which all that was said holds, and what they come to. */
export function tellList<Row>(whole: RecordList<Row>): TellRecords {
  return async (token, question) => {
    const meant = whole.meant?.(question) ?? question;
    const timed = withEach(withTimeBefore(ofOne(whole, ofBoth(meant))));
    const list = withTimes(inAskedMoney(whole, timed.currency));
    const asked = await withLimitMeant(list, token, timed);
    if (asked.periods && asked.periods.length > 1) return tellTimes(list, calledBy(list, asked), token, asked);
    const found = lastOfEach(list, await foundRows(list, token, asked), asked);
    const title = titleOf(list, { ...asked, names: namesIn(list, found, asked) });
    const without = asked.says.includes('nothing') ? await tellWithout(list, title, found, token, asked) : null;
    if (without) return without;
    return found.length > 0
      ? tellFound(list, found, title, { token, question, meant, asked })
      : tellNone({ whole, tell: tellList(whole) }, token, question, { list, asked, title });
  };
}
