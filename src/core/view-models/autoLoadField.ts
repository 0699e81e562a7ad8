import { failed, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource, type GetOptions } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { loadWithoutBlocking, NO_ANSWER } from '@/core/http/loadWithoutBlocking';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import type { ViewModel } from './viewModel';
import type { ViewModelReads } from './viewModelReads';

interface Read<Value> {
  /**
   * The first parts of the addresses that `load` uses. After a write that changes their answers, the data is reloaded.
   */
  readonly dependsOn: readonly string[];
  load(options: GetOptions): Promise<Value>;
  /** For slow connections: the data is loaded with `loadWithoutBlocking`. */
  readonly withoutBlocking?: true;
  /** Shown if loading fails and the server gives no reason. Leave it out for data that the screen can do without. */
  readonly failure?: string | ((error: unknown) => string);
}

/** The fields of a state that are loaded from the server. */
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
 * Loads data into a field of the view model whenever the screen needs it. Returns a function that loads it at other
 * times. If several loads overlap, each returns the newest answer. After a failure, the field keeps its value.
 */
export function autoLoadField<State, Field extends LoadedField<State>>(
  viewModel: ViewModel<State>,
  field: Field,
  read: Read<ValueIn<State[Field]>>,
): () => Promise<State[Field]>;
export function autoLoadField<Field extends string, Value>(
  { store, reads }: { readonly store: Holds<Field, Value>; readonly reads: ViewModelReads },
  field: Field,
  { dependsOn, load, withoutBlocking, failure }: Read<Value>,
): () => Promise<Loaded<Value>> {
  const ask = withoutBlocking ? loadWithoutBlocking(load, reload) : () => load({});
  let newest: Promise<Loaded<Value>> | undefined;

  async function answer(): Promise<Loaded<Value>> {
    try {
      return ready(await ask());
    } catch (error) {
      const known: Loaded<Value> = store.getState()[field];
      return failed(known, typeof failure === 'function' ? failure(error) : parseApiError(error, failure));
    }
  }

  function reload(): Promise<Loaded<Value>> {
    markStarted();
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

  const isUnanswered = () => store.getState()[field].message === NO_ANSWER;
  const markStarted = reads.add({ dependsOn, isNeeded: failure !== undefined, isUnanswered, reload });
  return reload;
}

/**
 * For lists that show a failure in place of their rows. `failure` would show it a second time, next to the last press.
 */
export async function withReadableError<Value>(request: Promise<Value>, fallback: string): Promise<Value> {
  return request.catch((error: unknown) => {
    throw new Error(parseApiError(error, fallback));
  });
}

interface Choice {
  readonly id: string;
  readonly label: string;
}

export function choiceLoader(
  token: string,
  path: string,
  readName: (row: JsonRecord) => string,
): Read<readonly Choice[]> {
  return {
    dependsOn: [path],
    async load() {
      const rows = normalizeApiListResponse(await fetchAuthedResource(path, token));
      return rows.map((row) => ({ id: fieldText(row.id), label: readName(row) || fieldText(row.id) }));
    },
  };
}
