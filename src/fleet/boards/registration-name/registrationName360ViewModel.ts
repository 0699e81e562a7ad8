import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { postOnce } from '@/core/view-models/postOnce';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { csvCell } from '@/reports/writers/csv';
import { reportWriters } from '@/ui/lazy/reportWriters';

import {
  buildPartyReminderBody,
  buildRegistrationPositionSheet,
  formatPartyTotalsByRegistration,
  type NamedParty,
  type PartySide,
  type RegistrationNamePosition,
  type RegistrationNameStatement,
  type RegistrationPartyLine,
  readNamedParties,
  readRegistrationNamePosition,
  readRegistrationNameStatement,
} from './registrationNamePosition';

export type RegistrationName360Tab = 'overview' | 'customers' | 'suppliers' | 'orders' | 'statements' | 'by party';

export interface RegistrationName360State {
  readonly names: Loaded<readonly NamedParty[]>;
  readonly search: string;
  readonly tab: RegistrationName360Tab;
  readonly side: PartySide;
  readonly chosen: NamedParty | null;
  /** Stays on screen until the position of a newly chosen name has loaded. */
  readonly shown: Loaded<{ readonly name: NamedParty; readonly position: RegistrationNamePosition } | null>;
  readonly statement: (RegistrationNameStatement & { readonly side: PartySide }) | null;
  readonly parties: readonly NamedParty[];
  /** Whether `parties` are customers or suppliers. */
  readonly partySide: PartySide;
  /** The customer or supplier whose `groups` are shown. */
  readonly partyId: string;
  readonly groups: readonly string[];
  readonly notice: string;
}

export interface RegistrationName360ViewModel extends ViewModel<RegistrationName360State> {
  openName(name: NamedParty): Promise<void>;
  loadStatement(side: PartySide, partyId?: string): Promise<void>;
  loadParties(side: PartySide): Promise<void>;
  /** Shows the registration names of a customer or supplier. An empty id closes them. */
  openParty(partyId: string): Promise<void>;
  remind(side: PartySide, party: RegistrationPartyLine): Promise<void>;
  exportSheet(format: 'pdf' | 'csv'): Promise<void>;
}

const NAMES = '/registration-names';
const NOT_OPENED = 'Could not open this Registration Name';
const FAILED = 'Request failed';

export function createRegistrationName360ViewModel(token: string): RegistrationName360ViewModel {
  const first: RegistrationName360State = {
    names: LOADING,
    search: '',
    tab: 'overview',
    side: 'customer',
    chosen: null,
    shown: LOADING,
    statement: null,
    parties: [],
    partySide: 'customer',
    partyId: '',
    groups: [],
    notice: '',
  };
  const viewModel = createViewModel(first, (notice) => viewModel.store.setState({ notice }));
  const { getState, setState } = viewModel.store;
  const statementGate = createLatestRequestGuard();
  const partyGate = createLatestRequestGuard();

  autoLoadField(viewModel, 'names', {
    dependsOn: [NAMES],
    load: async () => readNamedParties(await fetchAuthedResource(NAMES, token)),
    failure: 'Could not load Registration Names',
  });
  const readShown = autoLoadField(viewModel, 'shown', {
    dependsOn: [NAMES],
    async load() {
      const { chosen: name } = getState();
      if (!name) return null;
      const position = readRegistrationNamePosition(
        await fetchAuthedResource(apiPath`/registration-names/${name.id}/position`, token),
      );
      return { name, position };
    },
    failure: NOT_OPENED,
  });

  return {
    ...viewModel,

    async openName(name) {
      setState({ chosen: name });
      await viewModel.runAction(
        `name ${name.id}`,
        async () => {
          const { message } = await readShown();
          if (message !== undefined) return message;
          statementGate.close();
          setState({ statement: null });
        },
        NOT_OPENED,
      );
    },

    async loadStatement(side, partyId = '') {
      const { value: shown } = getState().shown;
      if (!shown) return;
      setState({ side });
      await viewModel.runAction(
        `statement ${side} ${partyId}`,
        async () => {
          const pass = statementGate.enter();
          const party = partyId && `&party_id=${encodeURIComponent(partyId)}`;
          const path = apiPath`/registration-names/${shown.name.id}/statement`;
          const reply = await fetchAuthedResource(`${path}?side=${side}${party}`, token);
          if (pass.current && getState().side === side) {
            setState({ statement: { ...readRegistrationNameStatement(reply), side }, tab: 'statements' });
          }
        },
        FAILED,
      );
    },

    async loadParties(side) {
      setState({ side, partySide: side, parties: [], partyId: '', groups: [], tab: 'by party' });
      await viewModel.runAction(
        `parties ${side}`,
        async () => {
          const pass = partyGate.enter();
          const reply = await fetchAuthedResource(side === 'customer' ? '/customers' : '/suppliers', token);
          if (pass.current) setState({ parties: readNamedParties(reply) });
        },
        FAILED,
      );
    },

    async openParty(partyId) {
      partyGate.close();
      setState({ partyId, groups: [] });
      if (!partyId) return;
      await viewModel.runAction(
        `party ${partyId}`,
        async () => {
          const pass = partyGate.enter();
          const path = apiPath`/registration-names/parties/${getState().partySide}/${partyId}`;
          const reply = await fetchAuthedResource(path, token);
          if (pass.current) setState({ groups: formatPartyTotalsByRegistration(reply) });
        },
        FAILED,
      );
    },

    async remind(side, party) {
      const { value: shown } = getState().shown;
      if (!shown) return;
      await viewModel.runAction(
        'reminder',
        async () => {
          await postOnce(token, '/planner/tasks', buildPartyReminderBody(side, party, shown.name.name));
          return side === 'customer'
            ? 'Collection follow-up created. The invoice was not changed.'
            : 'Payment reminder created. No payment was posted.';
        },
        FAILED,
      );
    },

    async exportSheet(format) {
      const { value: shown } = getState().shown;
      if (!shown) return;
      await viewModel.runAction(
        'export',
        async () => {
          const rows = buildRegistrationPositionSheet(shown.position);
          const { shareReportCsv, shareReportPdf } = await reportWriters.load();
          if (format === 'csv') {
            const lines = rows.map((row) => row.map(csvCell).join(','));
            await shareReportCsv(lines.join('\n'), 'registration-position');
          } else {
            const heading = 'Net receivable / payable position. This is not profit or loss.';
            await shareReportPdf(shown.position.registrationName, [{ heading, rows }], 'registration-position');
          }
        },
        FAILED,
      );
    },
  };
}
