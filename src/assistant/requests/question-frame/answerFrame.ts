import type { NameKind } from '@/records/matching/mentions';

import { acceptedNameKinds, askableFigures, supportedQuestionWords } from '../../answers/records/recordList';
import { recordLists } from '../../answers/records/recordTopicHandlers';
import type { AssistantAction, RecordQuestionDetails, RecordTopic, ReportFormat } from '../assistantAction';
import type { Meaning } from '../meanings';

/** What a request asks for, with its names found in the records. */
export interface RequestedAnswer extends RecordQuestionDetails {
  readonly says: readonly Meaning[];
  readonly format?: ReportFormat;
  readonly isByMail: boolean;
}

/** Which questions an answer is for, and which words it takes into account. The words are those of `meanings.ts`. */
export interface AnswerFrame {
  /** Words that ask for this answer, as in "orders, requests diesel". Of "requests diesel", both must be said. */
  readonly nouns?: string;
  /** Words that ask for it less clearly, because other answers share them. */
  readonly verbs?: string;
  /** Kinds of names that ask for this answer, too: "are there brake pads?" is about the stock. */
  readonly calledBy?: readonly (NameKind | 'plate' | 'number')[];
  /** Other words that the answer takes into account. */
  readonly heeds?: string;
  /** Words that the answer may ignore, because they go without saying or its rows show them. */
  readonly tells?: string;
  /** Question words that the answer accepts, if not all. A list without amounts can't answer "how much?" */
  readonly asks?: readonly Meaning[];
  /** Kinds of names that the answer can be about. */
  readonly names?: readonly NameKind[];
  /** What a question must name to get this answer. */
  readonly about?: 'name' | 'plate' | 'number';
  /** True if the answer can be about one truck. `ofNumber` is the same for the number of an invoice, order or trip. */
  readonly ofTruck?: boolean;
  readonly ofNumber?: boolean;
  /** True if the answer can be about other days than today. */
  readonly ofDays?: boolean;
  /** True if the answer can be limited to dollars. */
  readonly inDollars?: boolean;
  /** True if the answer can be limited by amount, or to the largest few. */
  readonly limited?: boolean;
  /** True if the answer comes from a list, which can compare several trucks, numbers or periods. */
  readonly isList?: boolean;
  /** Kinds of records that can be left out of the answer. */
  readonly excepts?: string;
  /**
   * If several records have the same name, the answer shows them all. Otherwise the user is asked which one is meant.
   * "anybody": even an owner and a driver.
   */
  readonly tellsAll?: boolean | 'anybody';
  readonly answer: (asked: RequestedAnswer) => AssistantAction | null;
}

export const DELIVERY_MEANINGS: readonly Meaning[] = ['mail', 'whatsapp', 'file'];
export const DELIVERY_WORDS = DELIVERY_MEANINGS.join(' ');

export const hasAnyMeaning = ({ says }: Pick<RequestedAnswer, 'says'>, ...words: readonly Meaning[]) =>
  words.some((word) => says.includes(word));

export const isDeliveryRequest = (asked: RequestedAnswer) =>
  asked.format !== undefined || asked.isByMail || hasAnyMeaning(asked, ...DELIVERY_MEANINGS);

/** True for "export trucks to Excel". The module's own export has all of them. */
export const isWholeListExport = (subject: Meaning, asked: RequestedAnswer) =>
  asked.names.length === 0 &&
  isDeliveryRequest(asked) &&
  asked.says.every(
    (said) => said === subject || said === 'report' || said === 'records' || DELIVERY_MEANINGS.includes(said),
  );

export const createRecordsActionBuilder =
  (about: RecordTopic) =>
  ({ format, isByMail, ...asked }: RequestedAnswer): AssistantAction => ({ kind: 'tell_records', about, ...asked });

/** Answers in the chat, or with a file that has the same rows. */
export const createAnswerOrFileBuilder =
  (about: RecordTopic) =>
  (asked: RequestedAnswer): AssistantAction | null => {
    const { format, isByMail, ...records } = asked;
    const isFile = format !== undefined || hasAnyMeaning(asked, 'file', 'whatsapp');
    if (!isFile && !isByMail) return createRecordsActionBuilder(about)(asked);
    const file = { kind: 'export_records', about, format: format ?? (isByMail ? 'xlsx' : 'pdf'), ...records } as const;
    return isByMail ? { kind: 'email_file', file } : file;
  };

/** A frame for a list of records. The list itself says which words it takes into account. */
export function buildListFrame(topic: keyof typeof recordLists, frame: Partial<AnswerFrame>): AnswerFrame {
  const list = recordLists[topic];
  const of = ('of' in list && list.of) || {};
  return {
    names: acceptedNameKinds(list),
    ofTruck: 'truck' in of,
    ofNumber: 'number' in of,
    ofDays: 'dayOf' in list,
    inDollars: 'inDollars' in list,
    limited: 'moneyOf' in list,
    isList: true,
    excepts: ('only' in list ? (list.only ?? []) : []).flatMap(Object.keys).join(' '),
    asks: askableFigures(list),
    tellsAll: true,
    answer: createAnswerOrFileBuilder(topic),
    ...frame,
    heeds: `${supportedQuestionWords(list).join(' ')} ${DELIVERY_WORDS} report ${frame.heeds ?? ''}`,
  };
}

/** What the rows of nearly every list show. */
export const COMMON_ROW_DETAILS = 'open drivers staff customers suppliers owners trucks companies details';
export const BUSINESS_PARTNERS = ['customers', 'suppliers', 'owners'] as const;
export const PARTY_NAME_KINDS: readonly NameKind[] = ['customer', 'supplier', 'bank', 'owner'];

export const company = (topic: AssistantAction<'ceo_intel'>['topic'], query = ''): AssistantAction => ({
  kind: 'ceo_intel',
  topic,
  query,
});

export const brief = (topic: AssistantAction<'ops_brief'>['topic'], query = ''): AssistantAction => ({
  kind: 'ops_brief',
  topic,
  query,
});
