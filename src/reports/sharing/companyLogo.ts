import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { readBundledFile } from '@/platform/bundledFile';
import { bytesToBase64 } from '@/reports/writers/base64';

/** The picture itself, for Image elements. */
export const HARBO_LOGO: number = require('../../../assets/images/harbo-logo.png');

/** What a report waits for its logo; then it goes without. */
const REPORT_WAIT_MS = 3500;

let cached: string | null = null;
let loading: Promise<string | null> | null = null;

/**
 * The company's logo as a PNG data address, for documents and canvas pictures. Read once in the life of
 * the app; null when it can't be read, and then the next call tries again.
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
    const logo = `data:image/png;base64,${bytesToBase64(await readBundledFile(HARBO_LOGO))}`;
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
