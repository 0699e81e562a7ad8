/*
 * Describes the template draft as parts for merging, each with a label, its fields and a readable
 * text. Where a part gives a value, that value holds just what counts as its content, without
 * labels or the order of selection.
 */
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { readableDay } from '@/core/time/businessTime';
import { type FormPart, textPart } from '@/core/view-models/formOverLatest';

import { pairWords } from './locationSearch';
import { activeStages, stagesMode, stageValue } from './stageCards';
import { stagesBody, type TemplateDraft } from './template';

/** The parts of a template that two users can change at the same time without undoing each other's work. */
export const TEMPLATE_PARTS: readonly FormPart<TemplateDraft>[] = [
  textPart('Template name', 'name'),
  {
    // Kept together: one user's origin and another's destination would make a pair that neither wants.
    label: 'Pairs',
    fields: ['originIds', 'destinationIds', 'originLabel', 'destinationLabel', 'excluded', 'serverPairs'],
    text: ({ serverPairs }) =>
      serverPairs
        .filter(({ excluded }) => !excluded)
        .map(pairWords)
        .join(', '),
    // Both id lists are sorted copies, so [7, 3] and [3, 7] give the same value. An exclusion
    // counts only while its origin and destination are both still selected.
    value: ({ originIds, destinationIds, excluded }) => {
      const pairs = originIds.flatMap((origin) => destinationIds.map((destination) => `${origin}>${destination}`));
      return [originIds.toSorted(), destinationIds.toSorted(), pairs.filter((key) => excluded.includes(key)).sort()];
    },
  },
  { label: 'Effective from', fields: ['from'], text: ({ from }) => readableDay(from) },
  {
    label: 'Expense allocation supplier',
    fields: ['supplier'],
    text: ({ supplier }) => supplier.label || 'another supplier',
    value: ({ supplier }) => supplier.id,
  },
  {
    label: 'Stages',
    fields: ['stages', 'total', 'storedTotal'],
    // A 40 percent stage named Tunduma reads "Tunduma 40%"; other modes show the amount with
    // cents. The total is not part of this text.
    text: ({ stages }) =>
      activeStages(stages)
        .map((stage) =>
          [
            stage.name.trim(),
            stage.mode === 'percent' ? `${stage.value}%` : formatMoneyWithCents(stageValue(stage)),
          ].join(' '),
        )
        .join(', '),
    // The total counts only in percent mode; otherwise false takes its place, so a leftover total
    // makes no difference.
    value: ({ stages, total }) => [stagesMode(stages) === 'percent' && parseAmountInput(total), stagesBody(stages)],
  },
];
