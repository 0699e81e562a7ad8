import { mergeListWithLatest } from '@/core/json/mergeListWithLatest';
import { mergeWithLatest } from '@/core/json/mergeWithLatest';

import { activeStages, allocatedTotal, type MileageStageDraft } from './stageCards';
import { buildStagesBody, type MileageTemplateDraft } from './template';
import { findStageIssues } from './templateChecks';

type StageFields = Pick<MileageTemplateDraft, 'stages' | 'total'>;

interface StageVersions {
  readonly opened: StageFields;
  readonly typed: StageFields;
  readonly latest: StageFields;
}

/**
 * Merges what two users have changed. `fields` is empty if the merged stages would pay drivers something that neither
 * user wants.
 */
export function mergeStages({ opened, typed, latest }: StageVersions) {
  const { fields, clashes } = mergeWithLatest(readStageList(opened), readStageList(typed), readStageList(latest), {
    lists: {
      stages: (...versions) =>
        mergeListWithLatest(...versions, {
          key: stageKey,
          value: (stage) => buildStagesBody([stage]),
        }),
    },
  });
  const { stages, total, order } = fields;
  const hasClash = clashes.length > 0;
  const addedBy = (form: Pick<StageFields, 'stages'>) => allocatedTotal(form.stages) - allocatedTotal(opened.stages);
  const isMerged =
    // If a colleague has renamed a stage that the user has changed, the list has it twice.
    stages.length === order.length &&
    // Percentages of two users may not add up to 100.
    findStageIssues({ stages, total }).length === 0 &&
    // Both may have taken the same amount from one stage, and given it to different ones.
    (hasClash || Math.abs(addedBy({ stages }) - addedBy(typed) - addedBy(latest)) < 0.001);
  return { fields: isMerged ? { stages, total, storedTotal: null } : {}, hasClash: hasClash || !isMerged };
}

/** If both users have added, removed or moved stages, `order` clashes. */
function readStageList({ stages, total }: StageFields) {
  const active = activeStages(stages);
  return { stages: active, total, order: active.map(stageKey) };
}

/** The server gives stages no ids, so their names tell them apart. */
function stageKey({ name }: MileageStageDraft): string {
  return name.trim().toLowerCase();
}
