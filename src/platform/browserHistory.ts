/**
 * The browser's history. What lies over a page has an entry of its own, so that the back button closes it in place
 * of leaving the page. When it was closed otherwise, the next step takes its entry over, and the buttons pass by it.
 */

/** Stands in each entry, beside what the app noted there. */
interface Place {
  readonly step: number;
  /** The step with which the page was entered; what lies over the page comes later. */
  readonly pageStep: number;
}

interface Layer {
  readonly step: number;
  close(): void;
}

let here = readPlace();
/** What is open now, the topmost last. */
let layers: readonly Layer[] = [];

// The first to hear of the buttons: a step that only closes something is no news to the others.
globalThis.window?.addEventListener('popstate', follow, true);

function readPlace(): Place {
  const state: Partial<Record<string, unknown>> | null | undefined = globalThis.window?.history.state;
  return { step: Number(state?.step ?? 0), pageStep: Number(state?.pageStep ?? 0) };
}

function write(how: 'pushState' | 'replaceState', place: Place, address: string, note?: object): void {
  window.history[how]({ ...(note ?? window.history.state), ...place }, '', address);
  here = place;
}

export function replaceEntry(address: string, note?: object): void {
  write('replaceState', here, address, note);
}

export function enterPage(address: string, note?: object): void {
  const step = isSpent() ? here.step : here.step + 1;
  write(isSpent() ? 'replaceState' : 'pushState', { step, pageStep: step }, address, note);
}

export function openLayer(close: () => void): () => void {
  if (!isSpent()) write('pushState', { ...here, step: here.step + 1 }, window.location.href);
  const layer = { step: here.step, close };
  layers = [...layers, layer];
  return () => {
    layers = layers.filter((open) => open !== layer);
  };
}

/** The entry belongs to something that is closed by now. */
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

/** A question that must be answered is still there. */
function returnToOpenLayer(): void {
  const steps = Math.max(0, ...layers.map(({ step }) => step)) - here.step;
  if (steps > 0) window.history.go(steps);
}
