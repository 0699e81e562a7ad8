import { lazyCode } from './lazyCode';

/** What writes files comes with the first export, and for all of them at once. */
export const reportWriters = lazyCode(() => import('@/reports/reportWriters'));
