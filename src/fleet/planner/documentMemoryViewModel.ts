import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { readRecords } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';

import { type DocumentMemoryRule, readDocumentMemoryRule } from './inboxDocuments';
import { createPlannerNoticeSetter, type PlannerNoticeStore, plannerErrorMessage } from './plannerNoticeStore';

interface MemoryState {
  readonly rules: Loaded<readonly DocumentMemoryRule[]>;
}

export interface DocumentMemoryViewModel extends ViewModel<MemoryState> {
  disable(rule: DocumentMemoryRule): Promise<void>;
}

const MEMORY = '/planner/memory';

export function createDocumentMemoryViewModel(token: string, notice: PlannerNoticeStore): DocumentMemoryViewModel {
  const first: MemoryState = { rules: LOADING };
  const viewModel = createViewModel(first, createPlannerNoticeSetter(notice));
  const { getState, setState } = viewModel.store;

  autoLoadField(viewModel, 'rules', {
    dependsOn: [MEMORY],
    load: async () => readRecords(await fetchAuthedResource(MEMORY, token)).map(readDocumentMemoryRule),
    failure: plannerErrorMessage,
  });

  return {
    ...viewModel,
    async disable({ id }) {
      await viewModel.runAction(
        id,
        async () => {
          await mutateAuthedResource('POST', apiPath`/planner/memory/${id}/disable`, token, {});
          const { value } = getState().rules;
          const rules = value?.map((rule) => (rule.id === id ? { ...rule, enabled: false } : rule));
          if (rules) setState({ rules: ready(rules) });
        },
        plannerErrorMessage,
      );
    },
  };
}
