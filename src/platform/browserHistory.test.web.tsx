import { addHistoryLayer, pushHistoryEntry, replaceHistoryEntry } from './browserHistory';

const heard: string[] = [];
window.addEventListener('popstate', () => heard.push(window.location.hash));

async function travel(steps: number): Promise<string> {
  heard.length = 0;
  window.history.go(steps);
  // The app skips history entries one by one, and each step takes some turns of the event loop. Waiting for a fixed
  // time instead would fail on a busy machine.
  for (let turn = 0; turn < 30; turn += 1) await new Promise((resolve) => setTimeout(resolve));
  return `${window.location.hash} ${heard.join()}`.trim();
}

/** A window that closes when the back button asks it to. */
function openWindow(): { readonly close: () => void; isOpen(): boolean } {
  let isOpen = true;
  const remove = addHistoryLayer(() => close());
  const close = () => {
    isOpen = false;
    remove();
  };
  return { close, isOpen: () => isOpen };
}

beforeEach(() => {
  replaceHistoryEntry('#list');
  pushHistoryEntry('#record');
});

it('closes what lies over the page, the topmost first, before it leaves the page', async () => {
  const drawer = openWindow();
  const question = openWindow();
  expect([await travel(-1), drawer.isOpen(), question.isOpen()]).toEqual(['#record', true, false]);
  expect([await travel(-1), drawer.isOpen()]).toEqual(['#record', false]);
  expect(await travel(-1)).toBe('#list #list');
});

it('passes by what was closed otherwise, in both directions', async () => {
  const drawer = openWindow();
  pushHistoryEntry('#from-drawer');
  drawer.close();
  openWindow().close();
  pushHistoryEntry('#next');
  expect(await travel(-1)).toBe('#from-drawer #from-drawer');
  expect(await travel(-1)).toBe('#record #record');
  expect(await travel(-1)).toBe('#list #list');
  expect(await travel(1)).toBe('#record #record');
  expect(await travel(1)).toBe('#from-drawer #from-drawer');
});

it('stays with a question that must be answered', async () => {
  const ask = jest.fn();
  const answer = addHistoryLayer(ask);
  expect([await travel(-1), await travel(-1)]).toEqual(['#record', '#record']);
  expect(ask).toHaveBeenCalledTimes(2);
  answer();
  expect(await travel(-1)).toBe('#list #list');
});
