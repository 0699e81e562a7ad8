/**
 * The browser's history. A window over a page gets a history entry, so that the back button closes it instead of
 * leaving the page. If the user closes the window in another way, the next step reuses its entry, and the browser's
 * buttons skip it.
 */

/** Saved in each history entry, together with the app's own note. */
interface Place {
  readonly step: number;
  /** The step that opened the page. Windows and panels over the page have later steps. */
  readonly pageStep: number;
}

interface Layer {
  readonly step: number;
  close(): void;
}

let here = readPlace();
/** Open windows and panels, with the topmost last. */
let layers: readonly Layer[] = [];

// Runs first, and hides steps from other listeners that only close a window.
globalThis.window?.addEventListener('popstate', follow, true);

function readPlace(): Place {
  const state: Partial<Record<string, unknown>> | null | undefined = globalThis.window?.history.state;
  return { step: Number(state?.step ?? 0), pageStep: Number(state?.pageStep ?? 0) };
}

function write(how: 'pushState' | 'replaceState', place: Place, address: string, note?: object): void {
  window.history[how]({ ...(note ?? window.history.state), ...place }, '', address);
  here = place;
}

export function replaceHistoryEntry(address: string, note?: object): void {
  write('replaceState', here, address, note);
}

export function pushHistoryEntry(address: string, note?: object): void {
  const step = isSpent() ? here.step : here.step + 1;
  write(isSpent() ? 'replaceState' : 'pushState', { step, pageStep: step }, address, note);
}

export function addHistoryLayer(close: () => void): () => void {
  if (!isSpent()) write('pushState', { ...here, step: here.step + 1 }, window.location.href);
  const layer = { step: here.step, close };
  layers = [...layers, layer];
  return () => {
    layers = layers.filter((open) => open !== layer);
  };
}

/** Whether the current history entry belongs to a window that is already closed. */
function isSpent(): boolean {
  return here.step !== here.pageStep && !layers.some(({ step }) => step === here.step);
}

function follow(event: Event): void {
  const before = here;
  here = readPlace();
  const left = layers.filter(({ step }) => step > here.step).reverse();
  const staysOnPage = here.pageStep === before.pageStep;
  if (staysOnPage) event.stopImmediatePropagation();
  for (const layer of left) layer.close();

  if (left.length > 0) setTimeout(returnToOpenLayer);
  else if (staysOnPage && here.step < before.step) window.history.back();
  else if (staysOnPage && isSpent()) window.history.forward();
}

/** Returns to a question that stays open because it must be answered. */
function returnToOpenLayer(): void {
  const steps = Math.max(0, ...layers.map(({ step }) => step)) - here.step;
  if (steps > 0) window.history.go(steps);
}
