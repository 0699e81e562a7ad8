import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

/** Lists for which the server has its own field names. */
const NAMED = [
  '/payment-types',
  '/designations',
  '/registration-names',
  '/document-types',
  '/positions',
  '/permit-providers',
  '/permit-provider-brands',
] as const;
const WITH_ACTIVATION = [
  '/payment-types',
  '/stock-items',
  '/permit-providers',
  '/permit-provider-brands',
  '/tracking-summaries',
  '/document-types',
];

export type MasterDataList = (typeof NAMED)[number] | '/brands';

export function findMasterDataList({ cleanPath, lower }: EndpointFlags): MasterDataList | undefined {
  return cleanPath === '/brands' ? '/brands' : NAMED.find((list) => lower.includes(list));
}

/** Whether these records are activated at an address of their own. */
export function hasActivationRoutes({ lower }: EndpointFlags): boolean {
  return WITH_ACTIVATION.some((list) => lower.includes(list));
}
