import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { recordsIn } from '@/core/json/jsonRecord';

import { type DocumentMemoryRule, readMemoryRule } from './inboxDocuments';
import { noticeWriter, type PlannerNotice, plannerFailure } from './plannerNotice';

interface MemoryState {
  readonly rules: Loaded<readonly DocumentMemoryRule[]>;
}

export interface MemoryDesk extends Desk<MemoryState> {
  disable(rule: DocumentMemoryRule): Promise<void>;
}

const MEMORY = '/planner/memory';

export function createMemoryDesk(token: string, notice: PlannerNotice): MemoryDesk {
  const first: MemoryState = { rules: LOADING };
  const desk = createDesk(first, noticeWriter(notice));
  const { getState, setState } = desk.store;

  readInto(desk, 'rules', {
    of: [MEMORY],
    ask: async () => recordsIn(await fetchAuthedResource(MEMORY, token)).map(readMemoryRule),
    failure: plannerFailure,
  });

  return {
    ...desk,
    async disable({ id }) {
      await desk.press(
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
