import type { NameKind } from '@/records/matching/mentions';

import { heededBy, namedIn, toldBy } from '../../answers/records/recordList';
import { recordLists } from '../../answers/records/tellRecords';
import type { AskedRecords, AssistantAction, RecordTopic, ReportFormat } from '../assistantAction';
import type { Meaning } from '../meanings';

/** What a request says, with everybody whom it names found in the records. */
export interface AskedFor extends AskedRecords {
  readonly says: readonly Meaning[];
  readonly format?: ReportFormat;
  readonly isByMail: boolean;
}

/** What an answer is called by, and what it can heed. Its words are those of `meanings.ts`. */
export interface AnswerFrame {
  /** Nouns that call it, as "orders, requests diesel": of several in one entry, all must be said. */
  readonly nouns?: string;
  /** Verbs, and states that others have, too. */
  readonly verbs?: string;
  /** Who or what is named calls it as well: "brake pads zipo?" */
  readonly calledBy?: readonly (NameKind | 'plate' | 'number')[];
  /** What it heeds besides. */
  readonly heeds?: string;
  /** What goes without saying beside it, or is told by its lines: it chooses nothing. */
  readonly tells?: string;
  /** What can be asked of it, where that isn't everything: "kiasi gani" of something without an amount. */
  readonly asks?: readonly Meaning[];
  /** Whom it may be about; the first kind that a name fits is meant. */
  readonly names?: readonly NameKind[];
  /** Without one of these, there is nothing to answer. */
  readonly about?: 'name' | 'plate' | 'number';
  /** It may be about one truck, or one number. */
  readonly ofTruck?: boolean;
  readonly ofNumber?: boolean;
  /** Its figures may be those of other days than today. */
  readonly ofDays?: boolean;
  /** Or only those in dollars. */
  readonly inDollars?: boolean;
  /** Or those above an amount, or the largest few. */
  readonly limited?: boolean;
  /** It is told from a list, which holds several trucks, numbers and times against each other. */
  readonly isList?: boolean;
  /** What can be left out of it. */
  readonly excepts?: string;
  /** Tells of several who go by one name; "anybody" also of an owner and a driver. */
  readonly tellsAll?: boolean | 'anybody';
  readonly answer: (asked: AskedFor) => AssistantAction | null;
}

export const SENT: readonly Meaning[] = ['mail', 'whatsapp', 'file'];
export const SENDS = SENT.join(' ');

export const saysAny = ({ says }: Pick<AskedFor, 'says'>, ...words: readonly Meaning[]) =>
  words.some((word) => says.includes(word));

export const isSent = (asked: AskedFor) => asked.format !== undefined || asked.isByMail || saysAny(asked, ...SENT);

/** "Toa trucks Excel": the module's own export has all of them. */
export const isOnlyNamed = (subject: Meaning, asked: AskedFor) =>
  asked.names.length === 0 &&
  isSent(asked) &&
  asked.says.every((said) => said === subject || said === 'report' || said === 'records' || SENT.includes(said));

export const tell =
  (about: RecordTopic) =>
  ({ format, isByMail, ...asked }: AskedFor): AssistantAction => ({ kind: 'tell_records', about, ...asked });

/** In the chat, or as a file with the same rows. */
export const tellOrSend =
  (about: RecordTopic) =>
  (asked: AskedFor): AssistantAction | null => {
    const { format, isByMail, ...records } = asked;
    const isFile = format !== undefined || saysAny(asked, 'file', 'whatsapp');
    if (!isFile && !isByMail) return tell(about)(asked);
    const file = { kind: 'export_records', about, format: format ?? (isByMail ? 'xlsx' : 'pdf'), ...records } as const;
    return isByMail ? { kind: 'email_file', file } : file;
  };

/** What a list can be asked: it says itself what it heeds. */
export function ofList(topic: keyof typeof recordLists, frame: Partial<AnswerFrame>): AnswerFrame {
  const list = recordLists[topic];
  const of = ('of' in list && list.of) || {};
  return {
    names: namedIn(list),
    ofTruck: 'truck' in of,
    ofNumber: 'number' in of,
    ofDays: 'dayOf' in list,
    inDollars: 'inDollars' in list,
    limited: 'moneyOf' in list,
    isList: true,
    excepts: ('only' in list ? (list.only ?? []) : []).flatMap(Object.keys).join(' '),
    asks: toldBy(list),
    tellsAll: true,
    answer: tellOrSend(topic),
    ...frame,
    heeds: `${heededBy(list).join(' ')} ${SENDS} report ${frame.heeds ?? ''}`,
  };
}

/** Whom the rows of nearly every list tell along. */
export const WHOM = 'open drivers staff customers suppliers owners trucks companies details';
export const PARTNERS = ['customers', 'suppliers', 'owners'] as const;
export const ANYBODY: readonly NameKind[] = ['customer', 'supplier', 'bank', 'owner'];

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
