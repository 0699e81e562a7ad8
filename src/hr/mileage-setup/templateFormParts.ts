/*
 * Divides the template draft into parts that are merged as units, each with a label, the draft
 * fields it owns and a text for people. Some parts also give a value that reduces their fields to
 * what matters, so that labels, the order of picking or leftovers do not look like a change.
 * Stages alone can be merged entry by entry, through mergeStages.
 */
import { joinFilled } from '@/core/json/recordFields';
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { formatShortDate } from '@/core/time/businessTime';
import { type FormPart, textPart } from '@/core/view-models/mergeFormWithLatest';

import { formatMileagePair } from './locationSearch';
import { mergeStages } from './mergeStages';
import { activeStages, findCommonStageMode, type MileageStageDraft, parseStageValue } from './stageCards';
import { buildStagesBody, type MileageTemplateDraft } from './template';

/** The parts of a template that two users can change at the same time without undoing each other's work. */
export const TEMPLATE_FORM_PARTS: readonly FormPart<MileageTemplateDraft>[] = [
  textPart('Template name', 'name'),
  {
    // Kept together: one user's origin and another's destination would make a pair that neither wants.
    label: 'Pairs',
    fields: ['originIds', 'destinationIds', 'originLabel', 'destinationLabel', 'excluded', 'serverPairs'],
    // Reads the pairs loaded from the server, not the selected ids, so it names no pair until
    // those have arrived.
    formatText: ({ serverPairs }) =>
      serverPairs
        .filter(({ excluded }) => !excluded)
        .map(formatMileagePair)
        .join(', '),
    // Sorting makes picking A then B equal to picking B then A, and toSorted copies, so the
    // draft's arrays keep their order. Only exclusions that belong to a current pair count: with
    // origins 1 and 2 and destination 3 the keys are 1>3 and 2>3, and an excluded 9>3 left from a
    // removed origin is dropped.
    value: ({ originIds, destinationIds, excluded }) => {
      const pairs = originIds.flatMap((origin) => destinationIds.map((destination) => `${origin}>${destination}`));
      return [originIds.toSorted(), destinationIds.toSorted(), pairs.filter((key) => excluded.includes(key)).sort()];
    },
  },
  { label: 'Effective from', fields: ['from'], formatText: ({ from }) => formatShortDate(from) },
  {
    label: 'Expense allocation supplier',
    fields: ['supplier'],
    formatText: ({ supplier }) => supplier.label || 'another supplier',
    // The id alone decides, so a supplier that was merely renamed is no change.
    value: ({ supplier }) => supplier.id,
  },
  {
    label: 'Stages',
    fields: ['stages', 'total', 'storedTotal'],
    formatText: ({ stages, total }) =>
      joinFilled(
        [
          findCommonStageMode(stages) === 'percent' ? `Total TZS ${total}` : '',
          ...activeStages(stages).map(formatMileageStage),
        ],
        '; ',
      ),
    // For stages that are not all percentages the first entry is false, so a total left over in
    // the draft does not count as a difference. storedTotal belongs to the part but is left out
    // here.
    value: ({ stages, total }) => [
      findCommonStageMode(stages) === 'percent' && parseAmountInput(total),
      buildStagesBody(stages),
    ],
    mergeEntries: mergeStages,
  },
];

/**
 * A percentage stage named Tunduma with value 40, no approval and geofence Gate 2 reads "Tunduma:
 * 40%, no extra approval, Gate 2".
 */
function formatMileageStage(stage: MileageStageDraft): string {
  const facts = [
    stage.mode === 'percent' ? `${stage.value}%` : formatMoneyWithCents(parseStageValue(stage)),
    stage.requiresApproval ? 'extra approval' : 'no extra approval',
    stage.geofence.trim(),
  ];
  return `${stage.name.trim()}: ${joinFilled(facts, ', ')}`;
}
