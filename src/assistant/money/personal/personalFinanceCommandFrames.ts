import { businessDay } from '@/core/time/businessTime';

import { hasMoneyVerb } from '../../reading/moneyVerbs';
import type { Turn } from '../../turn/turn';
import type { CommandFrame, FilledFrame } from '../command-frame/commandFrame';
import { buildSourceFields, idOrLabel, joinPurposesAndNote, readShillingAmount } from '../command-frame/idOrLabel';
import type { PersonalFinanceDraft } from './personalDraft';

const SLOTS = {
  owner: { takes: ['owner'], isKey: true },
  source: { takes: ['account', 'supplier'], isOptional: true },
} as const;

function draftOf(kind: PersonalFinanceDraft['kind'], { parties, amount, day, ...said }: FilledFrame) {
  const owner = idOrLabel(parties.owner);
  return {
    kind,
    ownerId: owner.id,
    ownerLabel: owner.label,
    ...(parties.source && {
      sourceKind: parties.source.sort === 'account' ? ('bank' as const) : ('supplier' as const),
    }),
    ...buildSourceFields(parties.source),
    ...readShillingAmount(amount),
    date: day ?? businessDay(),
    description: joinPurposesAndNote(said),
  };
}

/** Income even without a verb: "farm harvest", "sale of maize". "Harvest workers" are an expense. */
const IS_EARNED = /(?<!\p{L})(?:harvest|mavuno)$|^(?:sale of|mauzo ya)\s/iu;
const IS_SPENT =
  /(?<!\p{L})(?:gharama|matumizi|p?exp|expenses?|costs?|spen[dt]|bought|paid|(?:ku|i|zi)?tok[ae]|from|out of)(?!\p{L})/iu;
const earns = ({ purposes }: FilledFrame, { typedText }: Turn) =>
  purposes.some((purpose) => IS_EARNED.test(purpose)) && !hasMoneyVerb(typedText) && !IS_SPENT.test(typedText);

/** As in "Rashid Macha kachukua 180k ya dawa, petty cash Dar" (Rashid Macha took 180k for medicine, petty cash Dar). */
export const personalExpenseCommandFrame: CommandFrame<PersonalFinanceDraft> = {
  slots: { ...SLOTS, source: { ...SLOTS.source, hasDefault: true } },
  verbs: ['pay', 'give', 'spend'],
  topics: ['personal'],
  besides: ['take', 'reduce', 'put', 'expense', 'balance'],
  isNoted: true,
  hasReason: true,
  isOf: ({ kind }) => kind === 'expense',
  reply: (filled) => draftOf('expense', filled),
  draft: (filled, turn) => draftOf(earns(filled, turn) ? 'revenue' : 'expense', filled),
};

/**
 * As in "Jackson Tarimo kaweka 400k operations, ni mapato yake" (Jackson Tarimo put 400k into operations, it's his
 * income).
 */
export const personalRevenueCommandFrame: CommandFrame<PersonalFinanceDraft> = {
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
