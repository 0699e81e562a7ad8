import type { RecordTopic } from '../../../requests/assistantAction';
import type { RecordList } from '../recordList';
import type { TellRecords } from '../recordsAnswer';
import { tellList } from '../tellList';

/** What somebody is told of himself, in place of the company's. */
export type OwnRecords = { readonly [Topic in RecordTopic]?: TellRecords };

/** A list that somebody is told only as far as it is about them. */
export function ownOf<Row>(list: RecordList<Row>, title: string, read: RecordList<Row>['read']): TellRecords {
  return tellList({ ...list, title, titleOf: undefined, none: undefined, isOwn: true, state: undefined, read });
}
