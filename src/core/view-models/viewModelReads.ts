import type { Loaded } from '@/core/actions/loaded';
import { joinFilled } from '@/core/json/recordFields';
import { type AutoReload, createAutoReload, watchOutdatedAnswers } from '@/core/server-calls/autoReload';

/** Shows the result of an action on the page. */
export type ShowInlineMessage = (sentence: string, isError: boolean) => void;

interface ViewModelRead {
  /** The first parts of the addresses that this read loads from. */
  readonly dependsOn: readonly string[];
  /** Whether the user is told if loading fails. */
  readonly isNeeded: boolean;
  /** Whether the last load failed because no answer came. */
  isUnanswered(): boolean;
  reload(): Answer;
}

type Answer = Promise<Loaded<unknown>>;

/** On the road, a phone often has a network but no answers. It doesn't notice when they arrive again. */
const RETRY_MS = 60_000;

/** Loads the data of a view model: everything when its screen opens, and later what is outdated. */
export interface ViewModelReads extends Pick<AutoReload, 'start' | 'setVisible'> {
  /** Returns a function that the caller has to call each time this read begins. */
  add(read: ViewModelRead): () => void;
  reloadAll(): Promise<void>;
  /** Reloads what became outdated since `trackWrites` was called. Keeps `message`, which the page already shows. */
  reloadStale(message: string): Promise<void>;
  /** Watches for writes that make the data outdated. Returns the function that stops this. */
  trackWrites(): () => void;
}

export function createViewModelReads(showInlineMessage: ShowInlineMessage | undefined): ViewModelReads {
  const reads: ViewModelRead[] = [];
  const outdated = new Set<ViewModelRead>();
  /** Reloads after a write that have no answer yet. */
  const renewing = new Map<ViewModelRead, Answer>();
  let isFailureShown = false;
  const addresses = () => reads.flatMap((read) => read.dependsOn);
  const followed = createAutoReload(
    addresses,
    () => void reportFailures(outdated.size > 0 ? startStale() : startAll()),
  );

  const startAll = () => new Map(reads.map((read) => [read, read.reload()]));

  function startStale(): ReadonlyMap<ViewModelRead, Answer> {
    for (const read of outdated) {
      const answer = read.reload();
      renewing.set(read, answer);
      void answer.then(() => renewing.get(read) === answer && renewing.delete(read));
    }
    return new Map(renewing);
  }

  async function reportFailures(started: ReadonlyMap<ViewModelRead, Answer>, message = ''): Promise<void> {
    const answers = await Promise.all(
      Array.from(started, async ([{ isNeeded }, answer]) => ({ isNeeded, ...(await answer) })),
    );
    const failure = answers.find(({ isNeeded, status }) => isNeeded && status === 'failed')?.message;
    // Once loading works again, remove the failure from the line.
    if (failure || isFailureShown) showInlineMessage?.(joinFilled([message, failure], ' '), failure !== undefined);
    isFailureShown = failure !== undefined;
  }

  const trackWrites = () =>
    watchOutdatedAnswers(addresses, (old) => {
      for (const read of reads) if (read.dependsOn.some((address) => old.includes(address))) outdated.add(read);
    });

  return {
    add(read) {
      reads.push(read);
      return () => {
        outdated.delete(read);
        if (outdated.size === 0) followed.markLoadStarted();
      };
    },
    reloadAll: () => reportFailures(startAll()),
    reloadStale(message) {
      isFailureShown = false;
      // Includes reloads that are already running, because a press can go on after its write.
      return reportFailures(startStale(), message);
    },
    trackWrites,
    start() {
      const stops = [trackWrites(), followed.start()];
      const retries = setInterval(() => reads.some((read) => read.isUnanswered()) && followed.reloadOnView(), RETRY_MS);
      return () => {
        clearInterval(retries);
        for (const stop of stops) stop();
      };
    },
    setVisible: followed.setVisible,
  };
}
