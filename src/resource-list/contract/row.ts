import type { JsonRecord } from '@/core/json/jsonRecord';

/** One record as the server sent it. It is never changed in place: what is read of it may be kept by it. */
export type Row = JsonRecord;
