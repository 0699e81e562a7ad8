import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { firstFilledText } from '@/core/json/recordFields';

import { LEDGER_ROW_ID_FIELDS, type Rows } from './ledgerRows';

export interface LedgerRowsResult {
  /** False if loading failed and there are no rows at all. */
  readonly ok: boolean;
  readonly rows: Rows;
  readonly status: 'ok' | 'empty' | 'error';
  /** If `ok` is true, this says why some rows are missing. */
  readonly error: string;
}

export interface LedgerRecordResult {
  readonly ok: boolean;
  readonly data: JsonRecord | null;
  readonly error: string;
}

export interface PageLimits {
  readonly pageSize: number;
  readonly mostPages: number;
}

/** Failed requests don't throw, because the report can do without their data. Only the end of the session does. */
export interface LedgerLoader {
  rows(path: string): Promise<LedgerRowsResult>;
  object(path: string): Promise<LedgerRecordResult>;
  pages(path: string, limits: PageLimits): Promise<LedgerRowsResult>;
}

export function createLedgerLoader(token: string, checkSession: () => void): LedgerLoader {
  async function answerOf(path: string): Promise<{ readonly answer: unknown } | { readonly error: string }> {
    checkSession();
    try {
      return { answer: await fetchAuthedResource(path, token) };
    } catch (error) {
      // No full stop, because the message becomes part of a sentence.
      return { error: parseApiError(error, 'request failed').replace(/\.$/, '') };
    } finally {
      checkSession();
    }
  }

  async function rows(path: string): Promise<LedgerRowsResult> {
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
        // Some servers ignore `offset` and send the same rows every time.
        const keys = next.rows.map(keyOf);
        const fresh = next.rows.filter((_, place) => !known.has(keys[place] ?? ''));
        for (const key of keys) known.add(key);
        all.push(...fresh);
        if (next.rows.length < pageSize || fresh.length === 0) return result(all);
      }
      return result(all, `Partial page load: stopped after ${all.length} rows`);
    },
  };
}

function keyOf(row: JsonRecord): string {
  return firstFilledText(row, LEDGER_ROW_ID_FIELDS) || JSON.stringify(row);
}

function result(rows: Rows, error = ''): LedgerRowsResult {
  if (rows.length > 0) return { ok: true, rows, status: 'ok', error };
  return { ok: error === '', rows, status: error ? 'error' : 'empty', error };
}
