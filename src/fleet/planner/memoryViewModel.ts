import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { recordsIn } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';

import { type DocumentMemoryRule, readMemoryRule } from './inboxDocuments';
import { noticeWriter, type PlannerNotice, plannerFailure } from './plannerNotice';

interface MemoryState {
  readonly rules: Loaded<readonly DocumentMemoryRule[]>;
}

export interface MemoryViewModel extends ViewModel<MemoryState> {
  disable(rule: DocumentMemoryRule): Promise<void>;
}

const MEMORY = '/planner/memory';

export function createMemoryViewModel(token: string, notice: PlannerNotice): MemoryViewModel {
  const first: MemoryState = { rules: LOADING };
  const viewModel = createViewModel(first, noticeWriter(notice));
  const { getState, setState } = viewModel.store;

  autoLoadField(viewModel, 'rules', {
    dependsOn: [MEMORY],
    load: async () => recordsIn(await fetchAuthedResource(MEMORY, token)).map(readMemoryRule),
    failure: plannerFailure,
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
        plannerFailure,
      );
    },
  };
}
