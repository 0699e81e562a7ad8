import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { loadBundledFile } from '@/platform/bundledFile';
import { bytesToBase64 } from '@/reports/writers/base64';

/** The company's logo for Image elements. */
export const HARBO_LOGO: number = require('../../../assets/images/harbo-logo.png');

/** How long a report waits for its logo. After that, it is made without the logo. */
const REPORT_WAIT_MS = 3500;

let cached: string | null = null;
let loading: Promise<string | null> | null = null;

/**
 * The company's logo as a PNG data URI. Cached after the first load. Null if loading fails, so the next call tries
 * again.
 */
export function loadHarboLogoDataUri(force = false): Promise<string | null> {
  if (!force && cached) return Promise.resolve(cached);
  if (!force && loading) return loading;
  const load = readLogo().finally(() => {
    if (loading === load) loading = null;
  });
  loading = load;
  return load;
}

async function readLogo(): Promise<string | null> {
  try {
    const logo = `data:image/png;base64,${bytesToBase64(await loadBundledFile(HARBO_LOGO))}`;
    cached = logo;
    return logo;
  } catch {
    return null;
  }
}

export async function loadLogoForReport(): Promise<string | null> {
  const logo = await waitWithBudget(loadHarboLogoDataUri(), REPORT_WAIT_MS);
  return logo.value ?? null;
}
