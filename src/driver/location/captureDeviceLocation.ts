import { type DevicePosition, deviceLocation } from '@/platform/deviceLocation';

import { isValidShareLocation, type LocationCaptureResult, measuredLocation } from './capturedLocation';

/** For both tries together. */
const LIMIT_MS = 20_000;

/** Asks the phone once where it is. Every failure is an answer. */
export async function captureDeviceLocation(): Promise<LocationCaptureResult> {
  // A phone that can't tell may still know its place.
  if (!(await deviceLocation.isOn().catch(() => true))) return { ok: false, reason: 'services_off' };
  let failure: unknown;
  try {
    if (!(await deviceLocation.requestAccess())) return { ok: false, reason: 'permission_denied' };
    const location = measuredLocation(await measureInTime(), false);
    return isValidShareLocation(location) ? { ok: true, location } : { ok: false, reason: 'unavailable' };
  } catch (error) {
    failure = error;
  }
  const last = await deviceLocation.lastKnown().catch(() => null);
  const location = last && measuredLocation(last, true);
  if (isValidShareLocation(location)) return { ok: true, location };
  const isLate = failure instanceof Error && /timeout/i.test(failure.message);
  return { ok: false, reason: isLate ? 'timeout' : 'unavailable' };
}

async function measureInTime(): Promise<DevicePosition> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error('timeout')), LIMIT_MS);
  });
  try {
    const measured = deviceLocation.measure('high').catch(() => deviceLocation.measure('balanced'));
    return await Promise.race([measured, limit]);
  } finally {
    clearTimeout(timer);
  }
}
