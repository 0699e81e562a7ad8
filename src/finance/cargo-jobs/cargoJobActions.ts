/*
 * Builds the functions that reload a cargo job and write to it, for a view model that owns the
 * state. A write goes from writeToSelected through writeJob to write, which runs it as the view
 * model's cargo action, and the job in the answer is stored by keep. Reloads and writes share one
 * selection guard, so only the latest of them may change which job is open.
 */
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { createRepeatGuard, postOnce } from '@/core/view-models/postOnce';
import type { ViewModel } from '@/core/view-models/viewModel';
import { showAlert } from '@/platform/dialogs';

import { type CargoJob, readCargoJobReply } from './cargoJobs';
import { type CargoState, EMPTY_CARGO_FORMS } from './cargoState';

type Failure = readonly [title: string, sentence: string];

export function createCargoJobActions(token: string, viewModel: ViewModel<CargoState>) {
  const { getState, setState } = viewModel.store;
  const selection = createLatestRequestGuard();
  const saveForm = createRepeatGuard();

  // Compares ids, not objects, so a fresh copy of the open job leaves the typed forms alone. Only
  // a different job brings the empty ones.
  const select = (job: CargoJob) =>
    setState(({ selected }) => ({ ...(job.id !== selected?.id && EMPTY_CARGO_FORMS), selected: job }));

  /** Puts a job into the list. Its details open too, unless the user has selected another job since. */
  function keep(job: CargoJob, isStillChosen: boolean): void {
    setState(({ jobs }) => {
      // Until a list has been read there is no value, so the job is added to an empty one.
      const { value = [] } = jobs;
      const isKnown = value.some(({ id }) => id === job.id);
      const next = isKnown ? value.map((each) => (each.id === job.id ? job : each)) : [job, ...value];
      // A single job doesn't replace the list that failed to load, so the error stays.
      return { jobs: jobs.status === 'failed' ? { ...jobs, value: next } : ready(next) };
    });
    if (isStillChosen) select(job);
  }

  // Shows the given copy first and swaps in the server's when it arrives. A failed request or an
  // outdated pass leaves the first copy in place.
  async function refreshJob(job: CargoJob): Promise<void> {
    const pass = selection.enter();
    select(job);
    const reply = await fetchAuthedResource(apiPath`/cargo-jobs/${job.id}`, token).catch(() => null);
    const read = readCargoJobReply(reply);
    if (read && pass.current) keep(read, true);
  }

  /** Only one write runs at a time. */
  async function write(body: JsonRecord, failure: Failure, send: () => Promise<undefined>): Promise<boolean> {
    // Stops before the action starts, so nothing is sent and no job is reloaded. False tells the
    // caller that nothing was saved.
    if (Object.values(body).some((value) => Number.isNaN(value))) {
      void showAlert(failure[0], UNREADABLE_AMOUNT);
      return false;
    }
    const isDone = await viewModel.runAction('cargo', send, failure);
    const { selected } = getState();
    // If the answer was lost, the reloaded job shows whether the change was saved.
    if (!isDone && selected) await refreshJob(selected);
    // Returned only after the reload has ended, so a caller that waits for false already finds the
    // reloaded job in the state.
    return isDone;
  }

  async function writeJob(
    path: string,
    body: JsonRecord,
    failure: Failure,
    whenFailed?: (error: unknown) => void,
  ): Promise<void> {
    // The guard gets the path and body along with the write, whose boolean result tells it whether
    // the write went through.
    await saveForm(path, body, () =>
      write(body, failure, async () => {
        const pass = selection.enter();
        const reply = await postOnce(token, path, body).catch((error: unknown) => {
          whenFailed?.(error);
          // Thrown again so that runAction sees the failure, shows the message and makes write
          // return false.
          throw error;
        });
        const job = readCargoJobReply(reply);
        // An answer without a job still counts as done; the list and the selection just stay as
        // they were.
        if (job) keep(job, pass.current);
      }),
    );
  }

  // Without a selected job this ends silently, with no request and no message.
  async function writeToSelected(path: (id: string) => string, body: JsonRecord, failure: Failure): Promise<void> {
    const { selected } = getState();
    if (selected) await writeJob(path(selected.id), body, failure);
  }

  return { refreshJob, write, writeJob, writeToSelected };
}
