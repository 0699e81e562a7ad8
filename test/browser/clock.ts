/** Where and when somebody works, as `2026-10-14T23:30+03:00` and `Africa/Dar_es_Salaam`. */
export interface Moment {
  readonly at: string;
  readonly zone: string;
}

/** Lets this program live at a moment, and gives by how much its clock is now shifted. */
export function liveAt({ at, zone }: Moment): number {
  const shiftMs = Date.parse(at) - Date.now();
  process.env.TZ = zone;
  shiftClock(shiftMs);
  return shiftMs;
}

/** Pages run it too, so that it stands alone; with methods, as the compiler adds calls of its own to other functions. */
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
  // The browser finds its place by the computer's clock.
  const place = typeof GeolocationPosition === 'undefined' ? undefined : GeolocationPosition.prototype;
  const foundAt = place && Object.getOwnPropertyDescriptor(place, 'timestamp');
  if (!foundAt) return;
  Object.defineProperty(place, 'timestamp', {
    get() {
      return foundAt.get?.call(this) + shiftMs;
    },
  });
}
