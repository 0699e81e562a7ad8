import type { Loaded } from '@/core/actions/loaded';
import { joinFilled } from '@/core/json/recordFields';
import { createFollowedReads, type FollowedReads, onOutdatedAnswers } from '@/core/server-calls/followReads';

/** Shows the result of a press on the page. */
export type TellInLine = (sentence: string, isError: boolean) => void;

interface ViewModelRead {
  /** How the addresses begin that this read loads from. */
  readonly of: readonly string[];
  /** Whether the user is told if loading fails. */
  readonly isNeeded: boolean;
  read(): Answer;
}

type Answer = Promise<Loaded<unknown>>;

/** Loads the data of a view model: everything when its screen opens, and later what is outdated. */
export interface ViewModelReads extends Pick<FollowedReads, 'start' | 'show'> {
  /** Returns a function that the caller has to call each time this read begins. */
  add(read: ViewModelRead): () => void;
  all(): Promise<void>;
  /** Reloads what became outdated since `hear` was called. `said` is already in the line, and stays there. */
  old(said: string): Promise<void>;
  /** Watches for writes that make the data outdated. Returns the function that stops this. */
  hear(): () => void;
}

export function createViewModelReads(tellInLine: TellInLine | undefined): ViewModelReads {
  const reads: ViewModelRead[] = [];
  const outdated = new Set<ViewModelRead>();
  /** Reloads after a write that have no answer yet. */
  const renewing = new Map<ViewModelRead, Answer>();
  let isFailureTold = false;
  const addresses = () => reads.flatMap((read) => read.of);
  const followed = createFollowedReads(addresses, () => void tellOf(outdated.size > 0 ? renew() : readAll()));

  const readAll = () => new Map(reads.map((read) => [read, read.read()]));

  function renew(): ReadonlyMap<ViewModelRead, Answer> {
    for (const read of outdated) {
      const answer = read.read();
      renewing.set(read, answer);
      void answer.then(() => renewing.get(read) === answer && renewing.delete(read));
    }
    return new Map(renewing);
  }

  async function tellOf(asked: ReadonlyMap<ViewModelRead, Answer>, said = ''): Promise<void> {
    const answers = await Promise.all(
      Array.from(asked, async ([{ isNeeded }, answer]) => ({ isNeeded, ...(await answer) })),
    );
    const unread = answers.find(({ isNeeded, status }) => isNeeded && status === 'failed')?.message;
    // Once loading works again, remove the failure from the line.
    if (unread || isFailureTold) tellInLine?.(joinFilled([said, unread], ' '), unread !== undefined);
    isFailureTold = unread !== undefined;
  }

  const hear = () =>
    onOutdatedAnswers(addresses, (old) => {
      for (const read of reads) if (read.of.some((address) => old.includes(address))) outdated.add(read);
    });

  return {
    add(read) {
      reads.push(read);
      return () => {
        outdated.delete(read);
        if (outdated.size === 0) followed.begin();
      };
    },
    all: () => tellOf(readAll()),
    old(said) {
      isFailureTold = false;
      // Includes reloads that are already running, because a press can go on after its write.
      return tellOf(renew(), said);
    },
    hear,
    start() {
      const stops = [hear(), followed.start()];
      return () => {
        for (const stop of stops) stop();
      };
    },
    show: followed.show,
  };
}
