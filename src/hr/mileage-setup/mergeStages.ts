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
 * Merges what two users have changed. If they disagree, or if the merged stages would pay drivers something that neither
 * user wants, `fields` is empty, and the user's own stages stay as they are.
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
  const { stages, total } = fields;
  const addedBy = (form: Pick<StageFields, 'stages'>) => allocatedTotal(form.stages) - allocatedTotal(opened.stages);
  const isMerged =
    clashes.length === 0 &&
    // Percentages of two users may not add up to 100.
    findStageIssues({ stages, total }).length === 0 &&
    // Both may have taken the same amount from one stage, and given it to different ones.
    Math.abs(addedBy({ stages }) - addedBy(typed) - addedBy(latest)) < 0.001;
  return { fields: isMerged ? { stages, total, storedTotal: null } : {}, hasClash: !isMerged };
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
