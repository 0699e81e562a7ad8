/*
 * Turns a filled order frame straight into a personal finance draft, one frame for expenses and
 * one for revenues. Both share the slots and `draftOf`, and differ in the words that select them
 * and in the kind they set.
 */
import { businessDay } from '@/core/time/businessTime';

import type { Filled, OrderFrame } from '../order-frame/orderFrame';
import { inShillings, noteOf, settled, settledSource } from '../order-frame/settled';
import type { PersonalFinanceDraft } from './personalDraft';

const SLOTS = {
  owner: { takes: ['owner'], isKey: true },
  source: { takes: ['account', 'supplier'], isOptional: true },
} as const;

/**
 * Source fields are added only if a source was named; without them `resolveSource` falls back to
 * the default supplier. A missing day becomes today, and whatever isn't a party, amount or day
 * goes into the description.
 */
function draftOf(kind: PersonalFinanceDraft['kind'], { parties, amount, day, ...said }: Filled) {
  const owner = settled(parties.owner);
  return {
    kind,
    ownerId: owner.id,
    // "Thomas Sabuni 0700280633" tells which of two is meant.
    ownerLabel: /\d/.test(parties.owner?.said ?? '') ? parties.owner?.said : owner.label,
    ...(parties.source && {
      sourceKind: parties.source.sort === 'account' ? ('bank' as const) : ('supplier' as const),
      isUsualSource: undefined,
    }),
    ...settledSource(parties.source),
    ...inShillings(amount),
    date: day ?? businessDay(),
    description: noteOf(said),
  };
}

/** "Rashid Macha kachukua 180k ya dawa, petty cash Dar" */
export const personalExpenseOrder: OrderFrame<PersonalFinanceDraft> = {
  slots: SLOTS,
  verbs: ['pay', 'give', 'spend'],
  topics: ['personal'],
  besides: ['take', 'reduce', 'put', 'expense', 'balance'],
  isNoted: true,
  hasReason: true,
  // Ties an existing draft to this frame by its kind, so a draft that switches to revenue belongs
  // to the other one.
  isOf: ({ kind }) => kind === 'expense',
  draft: (filled) => draftOf('expense', filled),
};

/** "Jackson Tarimo kaweka 400k operations, ni mapato yake" */
export const personalRevenueOrder: OrderFrame<PersonalFinanceDraft> = {
  slots: SLOTS,
  verbs: ['earn'],
  topics: ['revenue'],
  besides: ['personal', 'put'],
  needsDeed: true,
  isNoted: true,
  hasReason: true,
  isOf: ({ kind }) => kind === 'revenue',
  draft: (filled) => draftOf('revenue', filled),
};
