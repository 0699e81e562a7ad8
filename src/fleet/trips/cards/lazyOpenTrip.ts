import { lazyCode } from '@/ui/lazy/lazyCode';

/** This code loads together with the trips, so that they open without a network. */
export const lazyOpenTrip = lazyCode(async () => (await import('./OpenTrip')).OpenTrip);
