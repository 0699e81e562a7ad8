import { failed, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import type { Desk } from './desk';
import type { DeskReads } from './deskReads';

interface Read<Value> {
  /** What is asked, by how the addresses begin: after a write that changes the answers, they are asked again. */
  readonly of: readonly string[];
  ask(): Promise<Value>;
  /** For when the server has no words. Without it the user isn't told: there is less to choose from. */
  readonly failure?: string | ((error: unknown) => string);
}

/** The fields of a state that hold what was read. */
type LoadedField<State> = {
  [Field in keyof State]: State[Field] extends Loaded<unknown> ? Field : never;
}[keyof State];
type ValueIn<Field> = Field extends { readonly status: 'ready'; readonly value: infer Value } ? Value : never;

/** The part of a state that one read fills. */
interface Holds<Field extends string, Value> {
  getState(): Record<Field, Loaded<Value>>;
  setState(part: Record<Field, Loaded<Value>>): void;
}

/**
 * Reads something into a field of the desk, whenever its screen needs it. Gives how to read it at other times: the
 * newest answer counts, and every call ends with that. What can't be read keeps what was there.
 */
export function readInto<State, Field extends LoadedField<State>>(
  desk: Desk<State>,
  field: Field,
  read: Read<ValueIn<State[Field]>>,
): () => Promise<State[Field]>;
export function readInto<Field extends string, Value>(
  { store, reads }: { readonly store: Holds<Field, Value>; readonly reads: DeskReads },
  field: Field,
  { of, ask, failure }: Read<Value>,
): () => Promise<Loaded<Value>> {
  let newest: Promise<Loaded<Value>> | undefined;

  async function answer(): Promise<Loaded<Value>> {
    try {
      return ready(await ask());
    } catch (error) {
      const known: Loaded<Value> = store.getState()[field];
      return failed(known, typeof failure === 'function' ? failure(error) : parseApiError(error, failure));
    }
  }

  function read(): Promise<Loaded<Value>> {
    begin();
    const mine: Promise<Loaded<Value>> = answer().then((next) => {
      if (newest && newest !== mine) return newest;
      const state = { ...store.getState() };
      state[field] = next;
      store.setState(state);
      return next;
    });
    newest = mine;
    return mine;
  }

  const begin = reads.add({ of, isNeeded: failure !== undefined, read });
  return read;
}

/** For what says where its rows would be why there are none: `failure` would tell it beside the last press as well. */
export async function inWords<Value>(asked: Promise<Value>, fallback: string): Promise<Value> {
  return asked.catch((error: unknown) => {
    throw new Error(parseApiError(error, fallback));
  });
}

interface Choice {
  readonly id: string;
  readonly label: string;
}

/** Records to choose from. */
export function choicesOf(token: string, path: string, nameOf: (row: JsonRecord) => string): Read<readonly Choice[]> {
  return {
    of: [path],
    async ask() {
      const rows = normalizeApiListResponse(await fetchAuthedResource(path, token));
      return rows.map((row) => ({ id: fieldText(row.id), label: nameOf(row) || fieldText(row.id) }));
    },
  };
}
