/** A time and a time zone, for example `2026-10-14T23:30+03:00` and `Africa/Dar_es_Salaam`. */
export interface Moment {
  readonly at: string;
  readonly zone: string;
}

/** Sets this program's clock and time zone. Returns by how many milliseconds the clock was moved. */
export function setClockAndZone({ at, zone }: Moment): number {
  const shiftMs = Date.parse(at) - Date.now();
  process.env.TZ = zone;
  shiftClock(shiftMs);
  return shiftMs;
}

/**
 * This function also runs in the browser, so it can't use anything outside itself. It uses methods, because the
 * compiler adds calls to its own helpers to other functions.
 */
export function shiftClock(shiftMs: number): void {
  const { now } = Date;
  Object.assign(Date, {
    now() {
      return now() + shiftMs;
    },
  });
  globalThis.Date = new Proxy(Date, {
    construct(date, given, target) {
      return Reflect.construct(date, given.length > 0 ? given : [now() + shiftMs], target);
    },
  });
  // The browser takes the time of a location from the real clock, so that has to be moved too.
  const place = typeof GeolocationPosition === 'undefined' ? undefined : GeolocationPosition.prototype;
  const foundAt = place && Object.getOwnPropertyDescriptor(place, 'timestamp');
  if (!foundAt) return;
  Object.defineProperty(place, 'timestamp', {
    get() {
      return foundAt.get?.call(this) + shiftMs;
    },
  });
}
