import { type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { buildListQuery } from '@/core/server-calls/listCalls';
import type { SessionUser } from '@/core/session/sessionUser';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { normalizeReportDate } from '@/records/owners/ownerReportDates';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import type { OwnerReportFormat } from '@/reports/owners/shareOwnerReport';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { type OwnStatement, ownerStatementFileName } from './ownStatement';

const writer = lazyCode(() => import('@/reports/owners/shareOwnerReport'));

export interface OwnStatementState {
  /** The period that is chosen in the form. The shown statement may cover another one. */
  readonly days: OwnerQueryDates;
  /** Empty for all trucks. */
  readonly truckId: string;
  /** Null until the owner presses "Show results". */
  readonly statement: Loaded<OwnStatement | null>;
  readonly isReading: boolean;
  /** Why the last press failed. Empty after a success. */
  readonly complaint: string;
}

export interface OwnStatementViewModel extends ViewModel<OwnStatementState> {
  show(): Promise<void>;
  export(format: OwnerReportFormat): Promise<void>;
}

type Owner = Pick<SessionUser, 'id' | 'first_name' | 'last_name'>;

export function hasReversedOwnerDates({ from, to }: OwnerQueryDates): boolean {
  return from !== '' && to !== '' && from > to;
}

/** A truck owner's own statement. Statements of other owners can't be loaded here. */
export function createOwnStatementViewModel(token: string, owner: Owner): OwnStatementViewModel {
  const viewModel = createViewModel<OwnStatementState>(
    { days: { from: '', to: '' }, truckId: '', statement: ready(null), isReading: false, complaint: '' },
    (sentence, isError) => viewModel.store.setState({ complaint: isError ? sentence : '' }),
  );
  const { getState, setState } = viewModel.store;
  const address = apiPath`/reports/truck-owners/${owner.id}`;
  let asked: OwnerQueryDates | null = null;

  autoLoadField(viewModel, 'statement', {
    dependsOn: [address],
    async load() {
      if (!asked) return null;
      const days = asked;
      const query = buildListQuery({ from: days.from, to: days.to });
      const root = await fetchAuthedResource(query ? `${address}?${query}` : address, token);
      return isJsonRecord(root) ? { ...days, root } : null;
    },
    failure: 'Your statement could not be loaded.',
  });

  return {
    ...viewModel,
    async show() {
      const { days } = getState();
      if (!owner.id || hasReversedOwnerDates(days)) return;
      asked = { from: normalizeReportDate(days.from), to: normalizeReportDate(days.to) };
      setState({ isReading: true, complaint: '' });
      await viewModel.load();
      setState({ isReading: false });
    },
    async export(format) {
      const shown = getState().statement.value;
      if (!shown) return;
      await viewModel.runAction(
        'export',
        async () => {
          const { shareOwnerReport } = await writer.load();
          const report = {
            root: shown.root,
            ownerName: joinFilled([owner.first_name, owner.last_name], ' ') || 'Truck Owner',
            fromDate: shown.from,
            toDate: shown.to,
          };
          await shareOwnerReport(format, report, ownerStatementFileName(shown));
          return undefined;
        },
        'The statement was not exported.',
        format,
      );
    },
  };
}
