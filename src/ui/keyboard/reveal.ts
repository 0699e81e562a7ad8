import { ignoreSecondTap } from '@/ui/dialogs/ignoreSecondTap';

import {
  autoScrollAllowed,
  FIELD_TOP_GAP,
  FORM_FIELD_RESERVE,
  type RevealReason,
  revealTiming,
  scrollDeltaToCentre,
  scrollDeltaToReveal,
} from './geometry';
import type { Measurable } from './measureWindowFrame';
import { type MeasuredField, measureField } from './scrollHosts';

interface Reveal {
  readonly at: number;
  readonly visibleBottom: number;
  readonly reserveBelow: number;
}

const RETRY_MS = 380;
/** If the keyboard has grown by this much, scroll to the field again. */
const KEYBOARD_GROWTH = 24;
const RESERVE_GROWTH = 12;
const PART_GAP = 12;

const lastReveals = new WeakMap<Measurable, Reveal>();
const retries = new WeakMap<Measurable, ReturnType<typeof setTimeout>>();

/**
 * Scrolls until a field and the space below it are visible. `reason` is "focus" if the field has just got the focus.
 */
export async function ensureFieldVisible(
  field: Measurable | null | undefined,
  reserveBelow: number = FORM_FIELD_RESERVE,
  reason: RevealReason = 'adjust',
): Promise<void> {
  const measured = await measureField(field);
  if (!field || !measured) return;
  const { host, visibleBottom } = measured;
  // Also if the field is visible now, because the keyboard may be about to cover it.
  if (host && reason === 'focus') host.userScrolled = false;
  const delta = deltaToReveal(measured, reserveBelow);
  if (delta === 0) return;

  const now = { at: Date.now(), visibleBottom, reserveBelow };
  const timing = timingAfter(lastReveals.get(field), now);
  if (timing === 'defer') {
    clearTimeout(retries.get(field));
    retries.set(
      field,
      setTimeout(() => ensureFieldVisible(field, reserveBelow), RETRY_MS),
    );
  }
  if (timing !== 'scroll') return;

  if (!host || !autoScrollAllowed({ userScrolled: host.userScrolled, reason })) return;
  lastReveals.set(field, now);
  // The second tap of a double tap on the field must not press what has moved under the finger.
  ignoreSecondTap();
  host.scrollBy(delta);
}

/**
 * Scrolls up or down to something that a press has opened. There is no animation, because the page may still change.
 */
export async function revealOpenedView(part: Measurable | null | undefined, reserveBelow = 0): Promise<void> {
  const measured = await measureField(part);
  if (!measured?.host) return;
  const { frame, host } = measured;
  // When the page scrolls up, its head comes back and covers the top of the content.
  const top = (host.frame?.y ?? 0) + host.headHeight;
  host.scrollBy(frame.y < top ? frame.y - top - PART_GAP : deltaToReveal(measured, reserveBelow), false);
}

export async function revealInCentre(part: Measurable | null | undefined): Promise<void> {
  scrollToCentre(await measureField(part));
}

export function scrollToCentre(measured: MeasuredField | null | undefined): void {
  const area = measured?.host?.frame;
  if (!measured || !area) return;
  const { frame, host } = measured;
  const visibleBottom = Math.min(measured.visibleBottom, area.y + area.height);
  host?.scrollBy(
    scrollDeltaToCentre({ fieldY: frame.y, fieldHeight: frame.height, visibleTop: area.y, visibleBottom }),
  );
}

function deltaToReveal({ frame, visibleTop, visibleBottom }: MeasuredField, reserveBelow: number): number {
  return scrollDeltaToReveal({
    fieldY: frame.y,
    fieldHeight: frame.height,
    reserveBelow,
    visibleBottom,
    topGap: Math.max(FIELD_TOP_GAP, visibleTop),
  });
}

function timingAfter(last: Reveal | undefined, now: Reveal) {
  if (!last) return 'scroll';
  return revealTiming({
    elapsedMs: now.at - last.at,
    // Browsers don't report the keyboard's height. They make the window smaller instead.
    keyboardGrew: now.visibleBottom < last.visibleBottom - KEYBOARD_GROWTH,
    reserveGrew: now.reserveBelow > last.reserveBelow + RESERVE_GROWTH,
  });
}
