import { namesFileFormat, reportFormatFromText } from '@/assistant/language/report-requests/reportFormats';
import { wrapped } from '@/core/text/wrapped';
import { canTell } from '../../answers/records/tellRecords';
import { withoutWay } from '../../exports/handOutRequest';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { readPart } from '../readMessage';
import { ONE_RECORD } from '../talkBefore';
import { type ListAbove, type ListWorkedOn, toldAnew } from './listAbove';

/** "Panga kwa mteja", "sort them by date", "sorted by customer in excel" */
const SORTED_BY = new RegExp(
  wrapped`
    ^\W*(?:(?:na|sasa|basi|and|now|please|tafadhali|naomba)\s+)*
    (?:(?:u|i|zi|ya|wa)?pang(?:a|e|wa|we|ilia|ilie)|sort(?:ed)?|order(?:ed)?|arranged?)
    (?:\s+(?:them|it|these|those|hizo|hiyo|list|orodha|upya))*\s+(?:kwa(?:\s+kufuata)?|kufuata|by)\s+(?:the\s+)?(.+)$
  `,
  'i',
);
/** "Kwa alfabeti", "alphabetically" */
const BY_NAME =
  /^\W*(?:(?:na|panga|ipange|zipange|wapange|in|sort(?:ed)?|them|kwa|mpangilio|wa|ya)\s+)*(?:alfabeti|herufi|alphabet(?:ical(?:ly)?)?(?:\s+order)?|a\s?(?:-|to|hadi|mpaka)\s?z)\b/i;
const FORMAT = /[\s,]+(?:(?:in|as|kwenye|kama|na|halafu|then)\s+)*(?:pdf|excel|xlsx|csv)\b.*$/i;
const NAME = /^(?:ma)?(?:jina|names?)\b/i;
const NEWEST_FIRST = /\b(?:mpya|karibuni|newest|latest|recent)\b/i;
const DAY = /^(?:tarehe|siku|dates?|days?)\b/i;

/** "… not paid yet, sorted by supplier", "… zipangwe kwa mteja" */
const ORDER_BEHIND = new RegExp(
  wrapped`
    ^(.*\S)[\s,.;]+(?:and\s+|na\s+)?
    (?:sort(?:ed)?|arranged?|(?:u|i|zi|ya|wa)?(?:ki|lizo|liyo|lio)?pang(?:a|e|wa|we|ilia|ilie))
    \s+(?:kwa(?:\s+kufuata)?|kufuata|by)\s+(.+)$
  `,
  'is',
);

/** Whoever says behind a question how its list shall be put in order gets that list as if he had said so below it. */
export async function answerInOrder(
  turn: Turn,
  answer: (turn: Turn) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const [, question = '', by = ''] = ORDER_BEHIND.exec(words) ?? [];
  // "Excel of the orders, sorted by supplier": only the list that is in order leaves.
  const asked = withoutWay(question).replace(/\b(?:excel|xlsx|pdf|csv)\s+(?=(?:ya|za|of)\b)/i, 'list ');
  const told = asked && !namesFileFormat(asked) && (await answer({ ...turn, words: asked }));
  if (!told || told.session.conversationMemory.lastAsked === session.conversationMemory.lastAsked) return null;
  const way = namesFileFormat(question) && !namesFileFormat(by) ? ` ${reportFormatFromText(question)}` : '';
  return answer({ ...turn, words: `sort by ${by}${way}`, session: told.session });
}

/** What puts the rows of the list above in order: a day, a name, or whose they are. */
export async function orderOf(turn: Turn, list: ListAbove, before: AskedBefore): Promise<ListWorkedOn | null> {
  const { words } = turn;
  const by = SORTED_BY.exec(words)?.[1]?.replace(FORMAT, '');
  const isByName = BY_NAME.test(words) || (by !== undefined && NAME.test(by));
  if (!by && !isByName) return null;
  const format = namesFileFormat(words) ? reportFormatFromText(words) : before.format;
  // "Kubwa kwanza" was another order.
  const says = new Set([...list.read.says].filter((said) => !ONE_RECORD.includes(said)));
  const ordered = (orderedBy: string) => toldAnew(list, { ...list.read, says, orderedBy }, format);
  if (isByName) return ordered('name');
  if (!by || DAY.test(by)) return ordered(NEWEST_FIRST.test(words) ? 'newest' : 'when');
  // "Kampuni" alone is ours: of each of them it is a column.
  const { says: named } = await readPart(turn, `each ${by}`);
  const [said, another] = [...named].filter((word) => word !== 'each');
  return said && !another && canTell(list.about, [said]) ? ordered(said) : null;
}
