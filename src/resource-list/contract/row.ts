import type { JsonRecord } from '@/core/json/jsonRecord';

/**
 * One record as the server sent it. Never change a row in place, because values computed from it are cached by object.
 */
export type Row = JsonRecord;
