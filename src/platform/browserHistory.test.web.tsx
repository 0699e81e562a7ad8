import { enterPage, openLayer, replaceEntry } from './browserHistory';

const heard: string[] = [];
window.addEventListener('popstate', () => heard.push(window.location.hash));

async function travel(steps: number): Promise<string> {
  heard.length = 0;
  window.history.go(steps);
  // Entries that are passed by take a journey each, and a journey some turns. Time is no measure: a machine that
  // stands still for a moment would end the wait before the journey.
  for (let turn = 0; turn < 30; turn += 1) await new Promise((resolve) => setTimeout(resolve));
  return `${window.location.hash} ${heard.join()}`.trim();
}

/** A window that closes itself when it is told to. */
function openWindow(): { readonly close: () => void; isOpen(): boolean } {
  let isOpen = true;
  const remove = openLayer(() => close());
  const close = () => {
    isOpen = false;
    remove();
  };
  return { close, isOpen: () => isOpen };
}

beforeEach(() => {
  replaceEntry('#list');
  enterPage('#record');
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
  enterPage('#from-drawer');
  drawer.close();
  openWindow().close();
  enterPage('#next');
  expect(await travel(-1)).toBe('#from-drawer #from-drawer');
  expect(await travel(-1)).toBe('#record #record');
  expect(await travel(-1)).toBe('#list #list');
  expect(await travel(1)).toBe('#record #record');
  expect(await travel(1)).toBe('#from-drawer #from-drawer');
});

it('stays with a question that must be answered', async () => {
  const ask = jest.fn();
  const answer = openLayer(ask);
  expect([await travel(-1), await travel(-1)]).toEqual(['#record', '#record']);
  expect(ask).toHaveBeenCalledTimes(2);
  answer();
  expect(await travel(-1)).toBe('#list #list');
});
