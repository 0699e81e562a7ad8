import { lazyCode } from '@/ui/lazy/lazyCode';

/** The list fetches it once its trips are here: they open without a network, too. */
export const openTripCode = lazyCode(async () => (await import('./OpenTrip')).OpenTrip);
