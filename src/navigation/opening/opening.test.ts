import { clearStartupNavigation, consumeWindowDeepLink } from '@/core/startup/sessionNav';

import { setBrowserPage } from '../../../test/platform/browserPage';
import { getLastCeoChromeNavId } from './chromeDestination';
import { applyCeoModuleSearch, ceoModuleUrlAction } from './moduleUrl';
import {
  ceoUrlOpenModule,
  navigateCeoChromeAction,
  navigateCeoModuleOpen,
  navigateCeoProfile,
  navigateCeoSearch,
  syncCeoModuleUrl,
} from './openModule';
import { searchCeoActions } from './quickActions';

const RECORD = '11111111-2222-4333-8444-555555555555';

const mockShown: unknown[][] = [];
let mockReady = true;
jest.mock('@/core/navigation/navigationRef', () => ({
  navigationRef: { isReady: () => mockReady },
  showMainScreens: (...shown: unknown[]) => mockShown.push(shown),
}));

beforeEach(() => {
  mockShown.length = 0;
  mockReady = true;
  setBrowserPage(null);
  clearStartupNavigation();
});

/** A fake web page that records changes of its history and events on its window. */
function openPage(address: string) {
  const steps: string[] = [];
  let current = address;
  const go = (kind: string) => (next: string) => {
    current = new URL(next, current).href;
    steps.push(`${kind} ${current.slice('https://app.test'.length)}`);
  };
  setBrowserPage({
    address: () => current,
    note: () => null,
    replaceAddress: go('replace'),
    pushAddress: go('push'),
    announce: (event) => steps.push(event),
    listen: () => () => {},
  });
  return steps;
}

it('hands the whole request to the Modules tab, once', () => {
  openPage('https://app.test/');
  const request = { query: 'T1', itemId: RECORD, truckDocumentFilter: 'expired', openAction: 'tiramis-check' };
  navigateCeoModuleOpen('bank-transfers', request);
  expect(mockShown).toEqual([
    [
      'Modules',
      {
        openModuleId: 'bank-transfers',
        openSearchQuery: 'T1',
        openItemId: RECORD,
        openTruckDocumentFilter: 'expired',
        openAction: 'tiramis-check',
      },
    ],
  ]);
  expect(consumeWindowDeepLink()).toBeNull();
});

it('leaves the request for later while there is no navigation', () => {
  mockReady = false;
  navigateCeoModuleOpen('invoices', { itemId: '7', expenseWorkflow: 'pay' });
  expect([mockShown, consumeWindowDeepLink()]).toEqual([[], { moduleId: 'invoices', id: '7', workflow: 'pay' }]);
});

it('remembers the row that was pressed, or the place it leads to', () => {
  const ids = [];
  navigateCeoChromeAction({ type: 'tab', tab: 'Profile', section: 'settings' });
  ids.push(getLastCeoChromeNavId());
  navigateCeoChromeAction({ type: 'tab', tab: 'Trucks' });
  ids.push(getLastCeoChromeNavId());
  navigateCeoChromeAction({ type: 'module', moduleId: 'banks' }, { id: 'fedha' });
  ids.push(getLastCeoChromeNavId());
  navigateCeoProfile();
  ids.push(getLastCeoChromeNavId());
  navigateCeoSearch(' diesel ');
  expect(ids).toEqual(['mipangilio', 'trucks', 'fedha', 'profile']);
  expect(mockShown).toEqual([
    ['Profile'],
    ['Trucks'],
    ['Modules', { openModuleId: 'banks', openAsLeft: true }],
    ['Profile'],
    ['Modules', { openSearchQuery: 'diesel' }],
  ]);
});

it('writes an opened record into the address of the page, and nothing else', () => {
  const steps = openPage('https://app.test//x?q=a%20b&open=invoices&id=5#top');
  navigateCeoModuleOpen('invoices', { itemId: '7' });
  navigateCeoModuleOpen('invoices', { itemId: '7' });
  navigateCeoModuleOpen('trucks');
  expect(ceoUrlOpenModule()).toBe('invoices');
  navigateCeoModuleOpen('trucks', { itemId: '7', query: 'T1' });
  syncCeoModuleUrl(null);
  expect(steps.filter((step) => step !== 'harbo-open-module')).toEqual([
    'replace //x?q=a+b&open=invoices&id=7#top',
    'push //x?q=a+b&open=trucks&id=7&kind=T1#top',
    'push //x?q=a+b#top',
  ]);
  expect(steps.filter((step) => step === 'harbo-open-module')).toHaveLength(5);
});

it('leaves an address without a module as it is written', () => {
  expect(applyCeoModuleSearch('/a?q=a%20b', null)).toBe('/a?q=a%20b');
  expect([ceoModuleUrlAction('/a?q=a%20b', null), ceoModuleUrlAction('/a?kind=x', null)]).toEqual([null, 'replace']);
});

it.each([
  ['renew', 'Driver', 'docs-review-renewals docs-check-now'],
  ['payment make', 'Admin', 'finance-make-payment money-make_payment'],
  ['payment make', 'Driver', 'finance-make-payment'],
  ['post expense', 'Admin', 'finance-post-expense'],
  ['post expense', 'Truck Owner', 'finance-post-expense money-post_expense'],
  [' ', 'Admin', ''],
])('finds for "%s" as %s', (text, role, ids) => {
  expect(
    searchCeoActions(text, role)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(ids);
});

it('finds only ten actions, and only in modules that the user sees', () => {
  expect([searchCeoActions('open', 'Admin').length, searchCeoActions('pay', 'Admin').length]).toEqual([10, 7]);
  expect(searchCeoActions('pay', 'Admin', new Set(['hr'])).map(({ moduleId }) => moduleId)).toEqual(['hr', 'hr']);
});
