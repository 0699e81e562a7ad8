import type { NameKind } from '@/records/matching/mentions';

import { heededBy, namedIn, toldBy } from '../answers/records/recordList';
import { recordLists } from '../answers/records/tellRecords';
import type { AskedRecords, AssistantAction, RecordTopic, ReportFormat } from './assistantAction';
import type { Meaning } from './meanings';

/** What a request says, with everybody whom it names found in the records. */
export interface AskedFor extends AskedRecords {
  readonly says: readonly Meaning[];
  readonly format?: ReportFormat;
  readonly isByMail: boolean;
}

/** A request that is answered so, when it says all of `needs`, and nothing that the answer doesn't heed. */
export interface Row {
  readonly needs: string;
  readonly heeds?: string;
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
  /** What can be asked of it, where that isn't everything: "kiasi gani" of something without an amount. */
  readonly tells?: readonly Meaning[];
  readonly answer: (asked: AskedFor) => AssistantAction | null;
}

export const SENT: readonly Meaning[] = ['mail', 'whatsapp', 'file'];
export const SENDS = SENT.join(' ');

export const tell =
  (about: RecordTopic) =>
  ({ format, isByMail, ...asked }: AskedFor): AssistantAction => ({ kind: 'tell_records', about, ...asked });

/** In the chat, or as a file with the same rows. */
export const tellOrSend =
  (about: RecordTopic) =>
  (asked: AskedFor): AssistantAction | null => {
    const { format, isByMail, ...records } = asked;
    // "Mmiliki wa T 103 DQC ana magari mangapi?" isn't about that truck alone.
    if (about === 'trucks' && asked.plate && ['trucks', 'count'].every((word) => asked.says.includes(word as Meaning)))
      return null;
    // "What do they still owe, and when did they last pay?" is more than the last invoice.
    if (about === 'invoices' && ['owed', 'when', 'last'].every((word) => asked.says.includes(word as Meaning)))
      return null;
    const isFile = format !== undefined || ['file', 'whatsapp'].some((word) => records.says.includes(word as Meaning));
    if (!isFile && !isByMail) return tell(about)(asked);
    const file = { kind: 'export_records', about, format: format ?? (isByMail ? 'xlsx' : 'pdf'), ...records } as const;
    return isByMail ? { kind: 'email_file', file } : file;
  };

/** What a list can be asked: the list itself says what it heeds. */
export function listed(topic: keyof typeof recordLists, needs: string, heeds = '', more: Partial<Row> = {}): Row {
  const list = recordLists[topic];
  const of = ('of' in list && list.of) || {};
  const isOfMoney = 'moneyOf' in list;
  return {
    needs,
    heeds: `${heededBy(list).join(' ')} ${SENDS} report ${heeds}`,
    names: namedIn(list),
    ofTruck: 'truck' in of,
    ofNumber: 'number' in of,
    ofDays: 'dayOf' in list,
    inDollars: 'inDollars' in list,
    limited: isOfMoney,
    isList: true,
    excepts: ('only' in list ? (list.only ?? []) : []).flatMap(Object.keys).join(' '),
    tells: toldBy(list),
    tellsAll: true,
    answer: tellOrSend(topic),
    ...more,
  };
}

/** The same list, asked for in several ways. */
export const eachWay = (topic: keyof typeof recordLists, ways: readonly string[], heeds = '', more?: Partial<Row>) =>
  ways.map((needs) => listed(topic, needs, heeds, more));
