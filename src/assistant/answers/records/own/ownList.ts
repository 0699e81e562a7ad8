import type { RecordTopic } from '../../../requests/assistantAction';
import type { RecordList } from '../recordList';
import type { TellRecords } from '../recordsAnswer';
import { tellList } from '../tellList';

/** Answers about the user's own records, by topic. They replace the answers about the whole company. */
export type OwnRecords = { readonly [Topic in RecordTopic]?: TellRecords };

/** Turns a list of all records into one that contains only the user's own. */
export function ownOf<Row>(list: RecordList<Row>, title: string, read: RecordList<Row>['read']): TellRecords {
  return tellList({ ...list, title, titleOf: undefined, none: undefined, isOwn: true, state: undefined, read });
}
