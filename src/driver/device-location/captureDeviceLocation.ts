import { type DevicePosition, deviceLocation } from '@/platform/deviceLocation';

import { buildMeasuredLocation, isValidShareLocation, type LocationCaptureResult } from './capturedLocation';

/** Time limit for the precise and the less precise measurement together. */
const LIMIT_MS = 20_000;

/** Measures the phone's position once. Doesn't throw: a failure is returned with its reason. */
export async function captureDeviceLocation(): Promise<LocationCaptureResult> {
  // If the phone can't say whether GPS is on, the position may still be available.
  if (!(await deviceLocation.isOn().catch(() => true))) return { ok: false, reason: 'services_off' };
  let failure: unknown;
  try {
    if (!(await deviceLocation.requestAccess())) return { ok: false, reason: 'permission_denied' };
    const location = buildMeasuredLocation(await measureInTime(), false);
    return isValidShareLocation(location) ? { ok: true, location } : { ok: false, reason: 'unavailable' };
  } catch (error) {
    failure = error;
  }
  const last = await deviceLocation.lastKnown().catch(() => null);
  const location = last && buildMeasuredLocation(last, true);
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
