import type { ModuleId } from '@/core/navigation/moduleIds';

import {
  type ModuleTabTarget,
  type ModuleWorkspaceAction,
  type ModuleWorkspaceState,
  normalizeOpenOptions,
  workspaceReducer,
} from './tabModel';

const EMPTY_WORKSPACE: ModuleWorkspaceState = { tabs: [], activeTabKey: null };

function open(moduleId: ModuleId, target: Partial<ModuleTabTarget> = {}): ModuleWorkspaceAction {
  return { type: 'append', moduleId, ...normalizeOpenOptions(), ...target };
}

function replace(moduleId: ModuleId): ModuleWorkspaceAction {
  return { type: 'replaceActive', moduleId, ...normalizeOpenOptions() };
}

function after(actions: readonly ModuleWorkspaceAction[], state: ModuleWorkspaceState = EMPTY_WORKSPACE) {
  return actions.reduce(workspaceReducer, state);
}

/** Module ids in the order of the tabs, with the active one in brackets. */
function strip({ tabs, activeTabKey }: ModuleWorkspaceState): string {
  return tabs.map(({ key, moduleId }) => (key === activeTabKey ? `[${moduleId}]` : moduleId)).join(' ');
}

function keyOf(state: ModuleWorkspaceState, moduleId: ModuleId): string {
  return state.tabs.find((tab) => tab.moduleId === moduleId)?.key ?? '';
}

const three = after([open('invoices'), open('trucks'), open('hr')]);

it.each<[string, ModuleWorkspaceState, readonly ModuleWorkspaceAction[], string]>([
  ['opens an open module in its own tab', three, [open('invoices')], '[invoices] trucks hr'],
  [
    'posts every expense in one tab',
    three,
    [open('expenses'), open('banks'), open('personal-expenses')],
    'invoices trucks hr banks [personal-expenses]',
  ],
  [
    'replaces the active module in place',
    three,
    [{ type: 'selectTab', key: keyOf(three, 'trucks') }, replace('banks')],
    'invoices [banks] hr',
  ],
  [
    'replaces nothing while the catalogue is shown',
    three,
    [{ type: 'selectTab', key: null }, replace('banks')],
    'invoices trucks hr [banks]',
  ],
  [
    'keeps the tab that asked for a posting',
    three,
    [replace('monthly-expenses')],
    'invoices trucks hr [monthly-expenses]',
  ],
  [
    'goes on to the right neighbour',
    three,
    [
      { type: 'selectTab', key: keyOf(three, 'trucks') },
      { type: 'closeTab', key: keyOf(three, 'trucks') },
    ],
    'invoices [hr]',
  ],
  ['goes back to the new last tab', three, [{ type: 'closeTab', key: keyOf(three, 'hr') }], 'invoices [trucks]'],
  [
    'stays where it is when another tab closes',
    three,
    [{ type: 'closeTab', key: keyOf(three, 'invoices') }],
    'trucks [hr]',
  ],
  ['keeps the tabs of one module', three, [{ type: 'keepOnlyModule', moduleId: 'trucks' }], '[trucks]'],
  [
    'opens the only module that may be open',
    EMPTY_WORKSPACE,
    [{ type: 'keepOnlyModule', moduleId: 'truck-owners' }],
    '[truck-owners]',
  ],
])('%s', (_name, state, actions, expected) => {
  expect(strip(after(actions, state))).toBe(expected);
});

it('never gives two tabs one key', () => {
  const posting = after([open('invoices'), replace('expenses')]);
  const state = after(
    [
      replace('trucks'),
      replace('expenses'),
      { type: 'selectTab', key: keyOf(posting, 'invoices') },
      replace('staff-expenses'),
      replace('hr'),
      { type: 'selectTab', key: keyOf(posting, 'invoices') },
      replace('expenses'),
    ],
    posting,
  );
  expect(strip(state)).toBe('invoices trucks hr [expenses]');
  expect(new Set(state.tabs.map(({ key }) => key)).size).toBe(4);
});

it('aims an open tab anew under its own key, and clears its focus once that was shown', () => {
  const aimed = after([open('trucks', { focusItemId: '7', initialQuery: 'T1' })], three);
  const tab = aimed.tabs[1];
  expect(tab).toMatchObject({ key: keyOf(three, 'trucks'), focusItemId: '7', initialQuery: 'T1' });
  const clear = (moduleId: ModuleId) => after([{ type: 'clearFocusOnActive', key: keyOf(three, moduleId) }], aimed);
  expect(clear('trucks').tabs[1]).toEqual({ ...tab, focusItemId: '' });
  expect(clear('hr')).toBe(aimed);
});

it('reads the options of an opening', () => {
  const options = { query: ' T1 ', invoiceFilter: 'late', truckDocumentFilter: 'expired', createRouteId: ' r ' };
  expect(normalizeOpenOptions(options)).toEqual({
    initialQuery: ' T1 ',
    focusItemId: '',
    invoiceFilter: 'all',
    truckDocumentFilter: 'expired',
    expenseWorkflow: '',
    createRouteId: 'r',
    openAction: '',
  });
});
