import type { LatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';

import { fetchRemovalPlan, type SalaryCostGroupSummary } from './costGroups';
import { COST_GROUP_BUSY_KEY, type CostGroupsInternals } from './costGroupsState';
import type { GroupPageActions } from './groupPageActions';

/** Deletes, archives and restores groups. `wishes` discards an answer if the user has chosen another group since. */
export function createGroupRemovalActions(
  { token, viewModel, host, tell }: CostGroupsInternals,
  { turnTo }: GroupPageActions,
  wishes: LatestRequestGuard,
) {
  const { getState, setState } = viewModel.store;
  return {
    async planRemoval(groupId: string): Promise<void> {
      const mine = wishes.enter();
      setState({ plan: null, message: NO_MESSAGE });
      try {
        const plan = await fetchRemovalPlan(token, groupId);
        if (mine.current) setState({ plan });
      } catch (error) {
        if (mine.current) tell(parseApiError(error, 'This group could not be checked. Nothing was removed.'), true);
      }
    },
    async remove(): Promise<void> {
      const { plan } = getState();
      if (!plan || plan.action === 'blocked') return;
      const { groupId, name } = plan;
      await viewModel.runAction(
        COST_GROUP_BUSY_KEY,
        async () => {
          const path = apiPath`/hr/salary-cost-groups/${groupId}/remove`;
          const reply = await mutateAuthedResource('POST', path, token, { confirm_name: name });
          if (getState().plan === plan) setState({ plan: null });
          if (getState().opened?.id === groupId) turnTo({ mode: 'list', opened: null });
          host.onChanged();
          const isArchived = isJsonRecord(reply) && reply.action === 'archived';
          return isArchived
            ? `${name} was archived. Its history stays, and it is off the active lists.`
            : `${name} was deleted.`;
        },
        'The group was not removed.',
        'remove',
      );
    },
    async restore({ id, name }: SalaryCostGroupSummary): Promise<void> {
      await viewModel.runAction(
        COST_GROUP_BUSY_KEY,
        async () => {
          await mutateAuthedResource('POST', apiPath`/hr/salary-cost-groups/${id}/restore`, token, {});
          host.onChanged();
          return `${name} is back on the active list.`;
        },
        `${name} was not restored.`,
        id,
      );
    },
  };
}
