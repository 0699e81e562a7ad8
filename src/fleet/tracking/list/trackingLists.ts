import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

/** True only for "/tracking" itself. "/tracking/" is a different list. */
export function isLiveTrackingListEndpoint(endpoint: string): boolean {
  return endpoint.split('?', 1)[0]?.trim().toLowerCase() === '/tracking';
}

export function isTrackingReportsListEndpoint({ cleanPath }: EndpointFlags): boolean {
  return cleanPath.endsWith('/reports/tracking');
}

export function isOpenRoutesEndpoint(endpoint: string): boolean {
  return readTrackingReportFilter(endpoint) === 'open_routes';
}

export function readTrackingReportFilter(endpoint: string): string | undefined {
  const start = endpoint.indexOf('?');
  if (start < 0) return undefined;
  return new URLSearchParams(endpoint.slice(start + 1)).get('filter') ?? undefined;
}
