import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { firstFilledText } from '@/core/json/recordFields';

import { ROW_ID, type Rows } from './ledgerRows';

export interface RowsResult {
  /** False when there are no rows because they couldn't be read. */
  readonly ok: boolean;
  readonly rows: Rows;
  readonly status: 'ok' | 'empty' | 'error';
  /** Beside `ok` it says why these aren't all rows. */
  readonly error: string;
}

export interface ObjectResult {
  readonly ok: boolean;
  readonly data: JsonRecord | null;
  readonly error: string;
}

export interface PageLimits {
  readonly pageSize: number;
  readonly mostPages: number;
}

/** A failure is part of the report, not its end. Only the end of the session is: then every read throws. */
export interface LedgerReads {
  rows(path: string): Promise<RowsResult>;
  object(path: string): Promise<ObjectResult>;
  /** All pages of a list. */
  pages(path: string, limits: PageLimits): Promise<RowsResult>;
}

export function createLedgerReads(token: string, checkSession: () => void): LedgerReads {
  async function answerOf(path: string): Promise<{ readonly answer: unknown } | { readonly error: string }> {
    checkSession();
    try {
      return { answer: await fetchAuthedResource(path, token) };
    } catch (error) {
      // It stands inside of a longer sentence.
      return { error: parseApiError(error, 'request failed').replace(/\.$/, '') };
    } finally {
      checkSession();
    }
  }

  async function rows(path: string): Promise<RowsResult> {
    const read = await answerOf(path);
    return 'error' in read ? result([], read.error) : result(normalizeApiListResponse(read.answer));
  }

  return {
    rows,
    async object(path) {
      const read = await answerOf(path);
      if ('error' in read) return { ok: false, data: null, error: read.error };
      return { ok: true, data: isJsonRecord(read.answer) ? read.answer : null, error: '' };
    },
    async pages(path, { pageSize, mostPages }) {
      const known = new Set<string>();
      const all: JsonRecord[] = [];
      for (let page = 0; page < mostPages; page += 1) {
        const next = await rows(`${path}?limit=${pageSize}&offset=${page * pageSize}`);
        if (!next.ok) {
          return result(all, all.length > 0 ? `Partial page load: ${next.error} after ${all.length} rows` : next.error);
        }
        // Servers that ignore the offset send the same rows for ever.
        const keys = next.rows.map(keyOf);
        const fresh = next.rows.filter((_, place) => !known.has(keys[place] ?? ''));
        for (const key of keys) known.add(key);
        all.push(...fresh);
        if (next.rows.length < pageSize || fresh.length === 0) return result(all);
      }
      return result(all, `Partial page load: more than ${all.length} rows`);
    },
  };
}

function keyOf(row: JsonRecord): string {
  return firstFilledText(row, ROW_ID) || JSON.stringify(row);
}

function result(rows: Rows, error = ''): RowsResult {
  if (rows.length > 0) return { ok: true, rows, status: 'ok', error };
  return { ok: error === '', rows, status: error ? 'error' : 'empty', error };
}
