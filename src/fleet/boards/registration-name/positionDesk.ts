import { createStore, type StoreApi } from 'zustand/vanilla';

import { createActionGuard } from '@/core/actions/actionGuard';
import { createLatestGate } from '@/core/actions/latestGate';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { createSendOnce } from '@/core/http/submissionMemory';
import { csvCell } from '@/reports/writers/csv';
import { reportWriters } from '@/ui/lazy/reportWriters';

import {
  type NamedParty,
  type PartySide,
  positionSheet,
  type RegistrationNamePosition,
  type RegistrationNameStatement,
  type RegistrationPartyLine,
  readNamedParties,
  readPartyGroups,
  readPosition,
  readStatement,
  reminderBody,
} from './registrationPosition';

export type PositionTab = 'overview' | 'customers' | 'suppliers' | 'orders' | 'statements' | 'by party';

export interface PositionState {
  readonly names: readonly NamedParty[];
  readonly search: string;
  readonly tab: PositionTab;
  readonly side: PartySide;
  /** Whose position shows. */
  readonly shown: { readonly name: NamedParty; readonly position: RegistrationNamePosition } | null;
  readonly statement: (RegistrationNameStatement & { readonly side: PartySide }) | null;
  readonly parties: readonly NamedParty[];
  /** Which side the parties are on. */
  readonly partySide: PartySide;
  /** Whose groups show. */
  readonly partyId: string;
  readonly groups: readonly string[];
  readonly notice: string;
  readonly isBusy: boolean;
}

export interface PositionDesk {
  readonly store: StoreApi<PositionState>;
  loadNames(): Promise<void>;
  openName(name: NamedParty): Promise<void>;
  loadStatement(side: PartySide, partyId?: string): Promise<void>;
  loadParties(side: PartySide): Promise<void>;
  openParty(partyId: string): Promise<void>;
  remind(side: PartySide, party: RegistrationPartyLine): Promise<void>;
  exportSheet(format: 'pdf' | 'csv'): Promise<void>;
}

export function createPositionDesk(token: string): PositionDesk {
  const store = createStore<PositionState>(() => ({
    names: [],
    search: '',
    tab: 'overview',
    side: 'customer',
    shown: null,
    statement: null,
    parties: [],
    partySide: 'customer',
    partyId: '',
    groups: [],
    notice: '',
    isBusy: false,
  }));
  const { getState, setState } = store;
  const positionGate = createLatestGate();
  const statementGate = createLatestGate();
  const partyGate = createLatestGate();
  const sendOnce = createSendOnce('planner task');
  const reminding = createActionGuard();

  /** Does something for the user; what goes wrong is told. */
  async function act(work: () => Promise<void>, fallback = 'Request failed'): Promise<void> {
    setState({ notice: '', isBusy: true });
    try {
      await work();
    } catch (error) {
      setState({ notice: parseApiError(error, fallback) });
    } finally {
      setState({ isBusy: false });
    }
  }

  return {
    store,

    loadNames: () =>
      act(
        async () => setState({ names: readNamedParties(await fetchAuthedResource('/registration-names', token)) }),
        'Could not load Registration Names',
      ),

    openName: (name) =>
      act(async () => {
        const pass = positionGate.enter();
        const reply = await fetchAuthedResource(apiPath`/registration-names/${name.id}/position`, token);
        if (!pass.current) return;
        statementGate.close();
        setState({ shown: { name, position: readPosition(reply) }, statement: null });
      }, 'Could not open this Registration Name'),

    loadStatement: (side, partyId = '') =>
      act(async () => {
        const { shown } = getState();
        if (!shown) return;
        const pass = statementGate.enter();
        setState({ side });
        const party = partyId && `&party_id=${encodeURIComponent(partyId)}`;
        const path = apiPath`/registration-names/${shown.name.id}/statement`;
        const reply = await fetchAuthedResource(`${path}?side=${side}${party}`, token);
        if (pass.current && getState().side === side) {
          setState({ statement: { ...readStatement(reply), side }, tab: 'statements' });
        }
      }),

    loadParties: (side) =>
      act(async () => {
        const pass = partyGate.enter();
        setState({ side, partySide: side, parties: [], partyId: '', groups: [], tab: 'by party' });
        const reply = await fetchAuthedResource(side === 'customer' ? '/customers' : '/suppliers', token);
        if (pass.current) setState({ parties: readNamedParties(reply) });
      }),

    openParty: (partyId) =>
      act(async () => {
        const pass = partyGate.enter();
        setState({ partyId, groups: [] });
        const path = apiPath`/registration-names/parties/${getState().partySide}/${partyId}`;
        const reply = await fetchAuthedResource(path, token);
        if (pass.current) setState({ groups: readPartyGroups(reply) });
      }),

    async remind(side, party) {
      await reminding.run(() =>
        act(async () => {
          const { shown } = getState();
          if (!shown) return;
          const body = reminderBody(side, party, shown.name.name);
          await sendOnce(JSON.stringify(body), (options) =>
            mutateAuthedResource('POST', '/planner/tasks', token, body, options),
          );
          const done =
            side === 'customer'
              ? 'Collection follow-up created. The invoice was not changed.'
              : 'Payment reminder created. No payment was posted.';
          setState({ notice: done });
        }),
      );
    },

    exportSheet: (format) =>
      act(async () => {
        const { shown } = getState();
        if (!shown) return;
        const rows = positionSheet(shown.position);
        const { shareReportCsv, shareReportPdf } = await reportWriters.load();
        if (format === 'csv') {
          const lines = rows.map((row) => row.map(csvCell).join(','));
          return shareReportCsv(lines.join('\n'), 'registration-position');
        }
        const heading = 'Net receivable / payable position. This is not profit or loss.';
        await shareReportPdf(shown.position.registrationName, [{ heading, rows }], 'registration-position');
      }),
  };
}
