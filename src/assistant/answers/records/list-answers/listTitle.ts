/*
 * Builds a list's heading from its title, the states that the question names or leaves out, and
 * the question's scope.
 */
import { type RecordList, saidOf } from '@/assistant/answers/records/recordList';
import { scopeOf } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { joinFilled } from '@/core/json/recordFields';

/** "Invoice hazijalipwa — Twiga Tiles" */
export function titleOf<Row>(list: RecordList<Row>, asked: AskedRecords): string {
  const scope = scopeOf(asked);
  // A list's own `titleOf` gets the scope alone, so no states from `calledBy` are passed to it.
  return asked.names.length > 0 && list.titleOf
    ? list.titleOf(scope)
    : joinFilled([calledBy(list, asked), scope], ' — ');
}

/** Without those "bila dereva" are those that have one. */
const withoutThese = (name: string) => (name.startsWith('bila ') ? name.replace('bila', 'zenye') : `bila ${name}`);

export function calledBy<Row>(list: RecordList<Row>, asked: AskedRecords): string {
  const { only = [] } = list;
  const states = only.flatMap((each) => saidOf(each, asked.says).map(([name]) => name));
  // Left-out states are told by their opposite: "bila dereva" turns into "zenye dereva".
  const left = only.flatMap((each) => saidOf(each, asked.except ?? []).map(([name]) => withoutThese(name)));
  // A state that comes from two sources is told once, and an undefined one is dropped before
  // joining.
  const named = [...new Set([list.state?.(asked), ...states, ...left].filter(Boolean))].join(', ');
  return joinFilled([list.title, named], ' ');
}
