import type { Loaded } from '@/core/actions/loaded';
import { joinFilled } from '@/core/json/recordFields';
import { createFollowedReads, type FollowedReads, onReadsOld } from '@/core/server-calls/followReads';

/** Shows in the page what became of a press. */
export type TellInLine = (sentence: string, isError: boolean) => void;

interface DeskRead {
  /** What it asks, by how the addresses begin. */
  readonly of: readonly string[];
  /** Whether the user is told when it fails. */
  readonly isNeeded: boolean;
  read(): Answer;
}

type Answer = Promise<Loaded<unknown>>;

/** What a desk reads: all of it when its screen opens, and again what has grown old. */
export interface DeskReads extends Pick<FollowedReads, 'start' | 'show'> {
  /** Gives what is to be called whenever this read begins. */
  add(read: DeskRead): () => void;
  all(): Promise<void>;
  /** What has grown old since `hear` was called; ends when it is here. `said` is in the line already, and stays there. */
  old(said: string): Promise<void>;
  /** Gives back how to end it. */
  hear(): () => void;
}

export function createDeskReads(tellInLine: TellInLine | undefined): DeskReads {
  const reads: DeskRead[] = [];
  const outdated = new Set<DeskRead>();
  /** What is read again after a write, until its answer is here. */
  const renewing = new Map<DeskRead, Answer>();
  let isFailureTold = false;
  const addresses = () => reads.flatMap((read) => read.of);
  const followed = createFollowedReads(addresses, () => void tellOf(outdated.size > 0 ? renew() : readAll()));

  const readAll = () => new Map(reads.map((read) => [read, read.read()]));

  function renew(): ReadonlyMap<DeskRead, Answer> {
    for (const read of outdated) {
      const answer = read.read();
      renewing.set(read, answer);
      void answer.then(() => renewing.get(read) === answer && renewing.delete(read));
    }
    return new Map(renewing);
  }

  async function tellOf(asked: ReadonlyMap<DeskRead, Answer>, said = ''): Promise<void> {
    const answers = await Promise.all(
      Array.from(asked, async ([{ isNeeded }, answer]) => ({ isNeeded, ...(await answer) })),
    );
    const unread = answers.find(({ isNeeded, status }) => isNeeded && status === 'failed')?.message;
    // Once it can be read again, the line no longer says that it can't.
    if (unread || isFailureTold) tellInLine?.(joinFilled([said, unread], ' '), unread !== undefined);
    isFailureTold = unread !== undefined;
  }

  const hear = () =>
    onReadsOld(addresses, (old) => {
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
      // Of a press that goes on after its write, they may be on their way already.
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
