import { lazyCode } from '@/ui/lazy/lazyCode';

/** What reads files comes with the first of them. */
export const uploadCode = lazyCode(() => import('./readers'));
