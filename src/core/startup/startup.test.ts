/*
 * Checks how the app picks the place where it begins: it reads and strips record links, ranks them
 * against waiting files and the saved place, and consumes what was queued. The code under test
 * keeps state between calls, behind a browser page and a tab store that tests can replace. Tests
 * of a browser tab install fakes through openTab, while the phone test leaves both null. Because
 * that state outlives a test, it is reset before each one.
 */
import { setBrowserPage } from '../../../test/platform/browserPage';
import { mapTabSessionStore, setTabSessionStore } from '../../../test/platform/tabSessionStore';
import { parseRecordDeepLink, stripDeepLinkParams } from './recordLink';
import {
  classifyStartup,
  clearStartupNavigation,
  consumeWindowDeepLink,
  homeTabName,
  loadOpenModulesJson,
  queueInAppOpen,
  readSessionNav,
  type SessionNav,
  type StartupInput,
  saveOpenModulesJson,
  startupPhase,
  writeSessionNav,
} from './sessionNav';

/**
 * The mixed case matters: links are expected to return the id exactly as written, without changing
 * its case.
 */
const ID = '0190A1B2-c3d4-7e5f-8a9b-0c1d2e3f4a5b';
const OTHER_ID = '11111111-2222-4333-8444-555555555555';

function openTab(address: string) {
  let current = new URL(address);
  const page = {
    address: () => current.href,
    note: () => null,
    replaceAddress: (next: string) => {
      // Resolves against the current address, so that a stripped result such as "/?q=1" keeps the
      // host, as in a browser.
      current = new URL(next, current);
    },
    pushAddress: () => {},
    announce: () => {},
    listen: () => () => {},
  };
  setBrowserPage(page);
  setTabSessionStore(mapTabSessionStore());
  return { path: () => current.pathname + current.search + current.hash, go: page.replaceAddress };
}

beforeEach(() => {
  setBrowserPage(null);
  setTabSessionStore(null);
  clearStartupNavigation();
});

it.each([
  ['an absolute address', `https://app.test/?open=balance-transfer-hub&id=${ID}&kind=%20`, 'bank-transfers'],
  ['a relative address', `?open=invoices&id=%20${ID}%20`, 'invoices'],
  ['an address that cannot be parsed', `http://[?open=invoices&id=${ID}`, 'invoices'],
  ['no module', `/?id=${ID}`, undefined],
  ['a numeric id', '/?open=invoices&id=7', undefined],
  ['an id of version 9', '/?open=invoices&id=11111111-2222-9333-8444-555555555555', undefined],
])('reads a record link from %s', (_case, address, moduleId) => {
  // A blank kind must not show up in the result, though toEqual accepts a property that is
  // undefined. Rows without a module id expect null, even when only the record id is unusable.
  expect(parseRecordDeepLink(address)).toEqual(moduleId ? { moduleId, id: ID } : null);
});

it('strips only what opens a record', () => {
  expect(stripDeepLinkParams(`https://app.test/a?open=x&open=y&q=1&id=${ID}&kind=k&workflow=w#top`)).toBe('/a?q=1#top');
});

const SESSION: SessionNav = { tab: 'Modules', moduleId: 'invoices' };
it.each<[string, Partial<StartupInput>, string]>([
  ['a return to the foreground', { phase: 'focus', shareWaiting: true }, 'hold'],
  ['a waiting file', { shareWaiting: true, href: `?open=a&id=${ID}` }, 'share'],
  ['a record link', { href: `?open=trips&id=${ID}` }, 'deep_link'],
  ['a reload', {}, 'restore'],
  ['a reload without a place', { session: null }, 'home'],
  ['a cold start', { phase: 'cold' }, 'home'],
])('decides where to begin after %s', (_case, input, type) => {
  // The row is spread last and overrides a reload with a saved place. So the first row has both a
  // waiting file and a session, and "hold" still wins.
  expect(classifyStartup({ phase: 'refresh', shareWaiting: false, session: SESSION, ...input }).type).toBe(type);
});

it('names the home tab in the order of the workspaces', () => {
  // Dashboard wins although Trips comes first in the list, and Profile alone leads to Modules.
  expect([homeTabName(['Trips', 'Dashboard']), homeTabName(new Set(['Profile']))]).toEqual(['Dashboard', 'Modules']);
});

describe('in a browser tab', () => {
  it('opens a record link once, and never the malformed one', () => {
    const tab = openTab(`https://app.test/?open=invoices&id=${ID}&q=1`);
    expect(consumeWindowDeepLink()).toMatchObject({ moduleId: 'invoices', id: ID });
    expect(tab.path()).toBe('/?q=1');

    tab.go(`/?open=invoices&id=${ID}`);
    // The same module and id were opened above, so their return to the address opens nothing.
    expect(consumeWindowDeepLink()).toBeNull();

    tab.go('/?open=invoices');
    // Without an id there is nothing to open, but the parameters must still leave the address.
    expect(consumeWindowDeepLink()).toBeNull();
    expect(tab.path()).toBe('/');
  });

  it('prefers what the app queued to the address, unless its id is unusable', () => {
    const tab = openTab(`https://app.test/?open=invoices&id=${ID}`);
    queueInAppOpen('trucks');
    expect(consumeWindowDeepLink()).toMatchObject({ moduleId: 'trucks' });
    queueInAppOpen('trucks', { id: OTHER_ID });
    expect(consumeWindowDeepLink()).toMatchObject({ id: OTHER_ID });
    expect(tab.path()).toBe('/');

    tab.go(`/?open=invoices&id=${ID}`);
    // In a browser tab, a queued id of "7" is rejected and the link in the address gets its turn.
    // The phone test below accepts the same id.
    queueInAppOpen('trucks', { id: '7' });
    expect(consumeWindowDeepLink()).toMatchObject({ moduleId: 'invoices' });
  });

  it('reads the place of the tab, not of the process, and survives a closed or broken store', () => {
    openTab('https://app.test/');
    setTabSessionStore(mapTabSessionStore(new Map([['harbo.sessionNav', '{"tab":"Modules","moduleId":"gone"}']])));
    saveOpenModulesJson('trucks, invoices');
    // The unknown module "gone" is dropped while its tab is kept. A stored place is enough to make
    // the start a refresh.
    expect([readSessionNav(), startupPhase()]).toEqual([{ tab: 'Modules' }, 'refresh']);
    expect(loadOpenModulesJson()).toBe('trucks, invoices');
    clearStartupNavigation();
    expect([startupPhase(), loadOpenModulesJson()]).toEqual(['cold', null]);
    // JSON that breaks off counts as no stored place and must not throw.
    setTabSessionStore(mapTabSessionStore(new Map([['harbo.sessionNav', '{"tab":']])));
    expect(startupPhase()).toBe('cold');

    const refuse = () => {
      throw new Error('refused');
    };
    setTabSessionStore({ get: refuse, set: refuse, remove: refuse });
    // A store that throws must not break the caller. The place just written is then lost, and
    // reading gives null.
    writeSessionNav(SESSION);
    expect(readSessionNav()).toBeNull();
  });
});

it('keeps the place and a queued record in memory on a phone, until the session changes', () => {
  writeSessionNav({ tab: 'Modules', moduleId: 'bank-transfers' });
  expect(readSessionNav()).toEqual({ tab: 'Modules', moduleId: 'bank-transfers' });
  queueInAppOpen('trucks', { id: '7' });
  expect(consumeWindowDeepLink()).toMatchObject({ moduleId: 'trucks', id: '7' });

  queueInAppOpen('trucks');
  // Clearing must drop the queued record too, or it would open in the next session.
  clearStartupNavigation();
  expect([readSessionNav(), consumeWindowDeepLink()]).toEqual([null, null]);
});
