import { lazyCode } from './lazyCode';

/** The code for all kinds of export files. It is downloaded with the first export. */
export const reportWriters = lazyCode(() => import('@/reports/reportWriters'));
