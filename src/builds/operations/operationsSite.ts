import { getBuildConfig, getBuildSetting } from '@/platform/buildConfig';

const site = new URL(getBuildSetting('operationsUrl') || 'https://operations.harbo.example/');
const siteDomain = getBuildSetting('operationsDomain') || 'harbo.example';

export const OPERATIONS_SITE_URL = site.href;
/** Only pages from this origin may send reports to the app. */
export const OPERATIONS_ORIGIN = site.origin;
export const OPERATIONS_USER_AGENT_NAME = `HARBOQIMOperations/${getBuildConfig().version || '1.0.1'}`;

/** Where an address opens: inside the app, in another app, or not at all. */
export type OperationsLinkTarget = 'web' | 'external' | 'blocked';

const OUTSIDE_SCHEMES: readonly string[] = ['tel:', 'mailto:', 'whatsapp:', 'geo:'];

export function operationsLinkTarget(address: string): OperationsLinkTarget {
  const url = parseAddress(address);
  if (!url || url.username || url.password) return 'blocked';
  if (url.protocol !== 'https:') return OUTSIDE_SCHEMES.includes(url.protocol) ? 'external' : 'blocked';
  const { hostname } = url;
  const isOurs = hostname === site.hostname || hostname === siteDomain || hostname.endsWith(`.${siteDomain}`);
  return isOurs ? 'web' : 'external';
}

function parseAddress(address: string): URL | null {
  try {
    return new URL(address);
  } catch {
    return null;
  }
}
