/*
 * Turns a mileage template draft into the messages that keep it from being saved, and words its
 * total once no message is left. Both checkers work from a table whose rows hold a condition and
 * its message: every row is evaluated, the wrong ones are kept in table order, and so one pass
 * reports all problems together. The stage checks also run on their own, and their messages join
 * the full list under the one field 'stages'.
 */
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';

import type { MileagePair } from './locationSearch';
import { activeStages, allocatedTotal, findCommonStageMode, parseStageValue } from './stageCards';
import type { MileageTemplateDraft } from './template';

export type MileageFieldKey = 'name' | 'origin' | 'destination' | 'pairs' | 'supplier' | 'from' | 'stages';

export interface MileageFieldIssue {
  readonly field: MileageFieldKey;
  readonly message: string;
}

export const MISSING_PAIR_MESSAGE = 'Include at least one origin–destination pair. A→B is not B→A.';

/** Everything that keeps a template from being saved, in the order of its fields. */
export function validateMileageTemplate(
  draft: MileageTemplateDraft,
  pairs: readonly MileagePair[],
): readonly MileageFieldIssue[] {
  const { name, originIds, destinationIds, originSearch, destinationSearch, supplier, from } = draft;
  // Without an origin or a destination there can be no pair, so the 'pairs' row stays quiet until
  // both are chosen and the user sees only the missing place. With both chosen, an empty list of
  // pairs counts as wrong too, because every() is true for an empty array.
  const hasPlaces = originIds.length > 0 && destinationIds.length > 0;
  const issues: readonly (readonly [isWrong: boolean, field: MileageFieldKey, message: string])[] = [
    [!name.trim(), 'name', 'Template name is required.'],
    [originIds.length === 0, 'origin', placeIssue('origin', originSearch)],
    [destinationIds.length === 0, 'destination', placeIssue('destination', destinationSearch)],
    [hasPlaces && pairs.every(({ excluded }) => excluded), 'pairs', MISSING_PAIR_MESSAGE],
    [!supplier.id, 'supplier', 'Choose the expense-allocation supplier. This is not the Selcom payout wallet.'],
    [!from, 'from', 'Effective from is required.'],
    ...findStageIssues(draft).map((message) => [true, 'stages', message] as const),
  ];
  return issues.filter(([isWrong]) => isWrong).map(([, field, message]) => ({ field, message }));
}

/**
 * Text that was typed but never picked leaves the id list empty, so it is quoted back to show why
 * it did not count. Spaces alone are treated as no text.
 */
function placeIssue(place: 'origin' | 'destination', search: string): string {
  return search.trim()
    ? `“${search.trim()}” is typed search, not a selected ${place}. Pick a stored location.`
    : `Select at least one ${place}. Typed search is not a selection.`;
}

/**
 * Stops at the first message when there is no active stage, since mode and sums mean nothing then.
 */
export function findStageIssues({ stages, total }: Pick<MileageTemplateDraft, 'stages' | 'total'>): readonly string[] {
  const active = activeStages(stages);
  if (active.length === 0) {
    return [
      'Add at least one stage with a location and amount. Toll and overstay are optional and live on their own tabs.',
    ];
  }
  // A null mode makes both the 'percent' and the 'fixed' rows below false, so mixed stages get the
  // message about mixing but none about sums.
  const mode = findCommonStageMode(stages);
  const allocated = allocatedTotal(stages);
  // The negated comparisons catch NaN: NaN >= 0 is false, so !(NaN >= 0) reports the stage, while
  // NaN < 0 would let it pass. A single stage of 0 is accepted, but fixed stages that sum to 0 are
  // not. Percentages have a small tolerance: three times 33.33 gives 99.99, which is 0.01 off and
  // reported, while three times 33.3333 is only 0.0001 off and passes.
  const issues: readonly (readonly [boolean, string])[] = [
    [active.some(({ name }) => !name.trim()), 'Every added stage needs a location name.'],
    [
      active.some((stage) => !stage.value.trim() || !(parseStageValue(stage) >= 0)),
      'Every added stage needs an amount or percentage.',
    ],
    [mode === null, 'Use Amount or Percentage for every stage. Do not mix them.'],
    [mode === 'percent' && !(parseAmountInput(total) > 0), 'Template total is required for percentage stages.'],
    [mode === 'percent' && Math.abs(allocated - 100) >= 0.001, 'Percentage stages must add up to 100%.'],
    [mode === 'fixed' && allocated <= 0, 'Stage amounts must add up to more than zero.'],
  ];
  return issues.filter(([isWrong]) => isWrong).map(([, message]) => message);
}

/** Only for a template without issues. */
export function formatTemplateTotal({ stages, total }: MileageTemplateDraft): string {
  const allocated = allocatedTotal(stages);
  // For fixed stages the sum is the total, so the draft's own total is not read.
  if (findCommonStageMode(stages) === 'fixed') {
    return `Template total ${formatMoneyWhole(allocated)} is the sum of stage amounts. Toll and overstay are not part of this total.`;
  }
  // Rounded, because sums of decimal numbers have tiny errors.
  const [share, rest] = [allocated, 100 - allocated].map((value) => Number(value.toFixed(6)));
  // An unreadable total parses to NaN, and || 0 turns that into 0 before it is formatted. Three
  // stages of 33.3333 read as allocated 99.9999% and remaining 0.0001%.
  return `Template total ${formatMoneyWhole(parseAmountInput(total) || 0)} · allocated ${share}% · remaining ${rest}%. 50 means 50%, not TZS 50.`;
}
