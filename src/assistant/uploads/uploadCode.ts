import { lazyCode } from '@/ui/lazy/lazyCode';

/** The code that reads files. It is loaded with the first file. */
export const uploadCode = lazyCode(() => import('./readers'));
