import { costCalledIn } from '@/assistant/reading/costs/standingCosts';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { NameKind } from '@/records/matching/mentions';
import type { AskedBefore } from './conversationMemory';
import { isWork, openDrafts } from './draftSlots';
import type { AssistantSession } from './session';
import type { AssistantTurnResult } from './turn';

/**
 * `cost` is what a truck owes: "bima ya T 790 DAW"; `paper` is the one that it had before: "bima ya zamani ya T 790 DAW"; `purpose`
 * is what the money was for.
 */
export type SpokenSort =
  'account' | 'supplier' | 'owner' | 'truck' | 'paper' | 'invoice' | 'order' | 'cost' | 'purpose';

/** A record by the name under which an order finds it. */
export interface Spoken {
  readonly sort: SpokenSort;
  /** Empty where several were named: nobody knows which one "hiyo" is. */
  readonly name: string;
  /** The kind of a cost, also of several trucks: "lipa ya 793" means that one. */
  readonly called?: string;
}

const FIELDS: readonly (readonly [SpokenSort, readonly string[]])[] = [
  ['account', ['accountLabel', 'fromAccountLabel']],
  ['supplier', ['toSupplierLabel', 'supplierLabel']],
  ['owner', ['ownerLabel']],
  ['truck', ['truckLabel']],
  ['invoice', ['invoiceNumber']],
  ['purpose', ['notes', 'note', 'description']],
];

/** "Benki ya Pwani · SALARY ACCOUNT" goes by its last part. */
const nameIn = (draft: JsonRecord, fields: readonly string[]) =>
  fields.map((field) => fieldText(draft[field]).split(' · ').at(-1) ?? '').find(Boolean) ?? '';

function ofDraft(draft: JsonRecord): readonly Spoken[] {
  // A cost that is paid has its truck and its supplier in the books.
  const { plate, supplier, name } = isJsonRecord(draft.expense) ? draft.expense : {};
  const whole = { truckLabel: plate, supplierLabel: supplier, expenseName: name, ...draft };
  const named = FIELDS.map(([sort, fields]): Spoken => ({ sort, name: nameIn(whole, fields) }));
  const cost = fieldText(whole.expenseName);
  const truck = fieldText(whole.truckLabel);
  return [...named, { sort: 'cost' as const, name: cost && truck && `${cost} ya ${truck}` }].filter(({ name }) => name);
}

const SORTS: { readonly [Kind in NameKind]?: SpokenSort } = { bank: 'account', supplier: 'supplier', owner: 'owner' };

/** Whom and what a question named, or its answer came down to. */
function ofQuestion({ names, plates, numbers, told, says }: AskedBefore, words: string): readonly Spoken[] {
  const one = (sort: SpokenSort, called: readonly string[]): readonly Spoken[] => {
    const [name = '', another] = new Set(called);
    return name ? [{ sort, name: another ? '' : name }] : [];
  };
  const all = told && told.names.length > 0 ? told.names : names;
  const trucks = plates.length > 0 ? plates : (told?.plates ?? []);
  const called = costCalledIn(words);
  const cost = called || (says.includes('monthly') ? 'gharama zote za mwezi' : '');
  const [truck, another] = new Set(trucks);
  const owed = cost && truck && !another ? `${cost} ya ${truck}` : '';
  const papers = [...numbers, ...(told?.numbers ?? [])].filter((number) => /^[a-z]/i.test(number));
  const isOrder = (number: string) => /^so/i.test(number);
  return [
    ...one(
      'invoice',
      papers.filter((number) => !isOrder(number)),
    ),
    ...one('order', papers.filter(isOrder)),
    ...(called || (cost && trucks.length > 0) ? [{ sort: 'cost' as const, name: owed, called }] : []),
    ...one('truck', trucks),
    ...Object.values(SORTS).flatMap((sort) =>
      one(
        sort,
        all.flatMap(({ kind, name }) => (SORTS[kind] === sort ? name : [])),
      ),
    ),
  ];
}

/** What a talk has named or shown last, of each kind and the newest first: "hapo", "hiyo gari" and "ilipe" mean it. */
export function spokenOfAfter(
  before: AssistantSession,
  after: AssistantSession,
  words: string,
  { session, ended }: Pick<AssistantTurnResult, 'session' | 'ended'>,
): readonly Spoken[] {
  const { lastAsked } = after.conversationMemory;
  const isAsked = lastAsked !== undefined && lastAsked !== before.conversationMemory.lastAsked;
  const [slot] = after.isSummaryPast ? [] : openDrafts(after);
  // A file that only waits behind the reply isn't what it was about.
  const isBehind = slot !== undefined && isWork(slot) && (ended || session[slot] === before[slot]);
  const drafts = [slot && !isBehind && after[slot], ended?.draft].filter(isJsonRecord);
  const now = drafts.length > 0 ? drafts.flatMap(ofDraft) : isAsked ? ofQuestion(lastAsked, words) : [];
  // Papers that were refused name their order, truck and invoice themselves.
  const all = [...now, ...after.spokenOf, ...before.spokenOf];
  return all.filter(({ sort }, at) => all.findIndex((each) => each.sort === sort) === at);
}
