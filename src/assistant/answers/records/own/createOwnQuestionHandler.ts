import type { RecordTopic } from '../../../requests/assistantAction';
import { createListQuestionHandler } from '../createListQuestionHandler';
import type { RecordList } from '../recordList';
import type { RecordQuestionHandler } from '../recordsAnswer';

/** Answers about the user's own records, by topic. They replace the answers about the whole company. */
export type OwnQuestionHandlers = { readonly [Topic in RecordTopic]?: RecordQuestionHandler };

/** Turns a list of all records into one that contains only the user's own. */
export function createOwnQuestionHandler<Row>(
  list: RecordList<Row>,
  title: string,
  read: RecordList<Row>['read'],
): RecordQuestionHandler {
  return createListQuestionHandler({
    ...list,
    title,
    titleOf: undefined,
    none: undefined,
    isOwn: true,
    state: undefined,
    read,
  });
}
