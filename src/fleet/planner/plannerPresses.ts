import { createStore, type StoreApi } from 'zustand/vanilla';

import { parseApiError } from '@/core/http/errorSentences';

import { plannerSaveError } from './plannerTask';

/** The one line of the screen that says what became of a press. */
export interface PlannerNotice {
  readonly text: string;
  readonly isError: boolean;
}

export const NO_NOTICE: PlannerNotice = { text: '', isError: false };

export interface PressesState {
  readonly notice: PlannerNotice;
  /** What is being worked on, by the ids of tasks, documents and rules. */
  readonly working: ReadonlySet<string>;
}

/** What all sections of the planner share: its notice, and that no press is taken twice. */
export interface PlannerPresses {
  readonly store: StoreApi<PressesState>;
  tell(text: string): void;
  tellFailure(error: unknown): void;
  /** Works on a press; a second one on the same thing does nothing meanwhile. What goes wrong is told. */
  run(id: string, work: () => Promise<void>): Promise<void>;
  /** Says that a write was done, and reads again what it has changed; when that fails, says both. */
  tellDone(text: string, readAgain: () => Promise<void>): Promise<void>;
}

export function plannerFailure(error: unknown): string {
  return plannerSaveError(parseApiError(error, 'Request failed'));
}

export function createPlannerPresses(): PlannerPresses {
  const store = createStore<PressesState>(() => ({ notice: NO_NOTICE, working: new Set() }));
  const { getState, setState } = store;
  const tell = (text: string, isError = false) => setState({ notice: { text, isError } });
  const tellFailure = (error: unknown) => tell(plannerFailure(error), true);
  return {
    store,
    tell,
    tellFailure,
    async run(id, work) {
      if (getState().working.has(id)) return;
      setState(({ working }) => ({ working: new Set(working).add(id) }));
      try {
        await work();
      } catch (error) {
        tellFailure(error);
      } finally {
        setState(({ working }) => ({ working: new Set([...working].filter((other) => other !== id)) }));
      }
    },
    async tellDone(text, readAgain) {
      tell(text);
      try {
        await readAgain();
      } catch (error) {
        tell(`${text} ${plannerFailure(error)}`, true);
      }
    },
  };
}
