import { createHash } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

export type ServiceName = 'live' | 'review';

/** Creates the test records. Ids and amounts are the same at every start, and the dates always end today. */
export interface Seed {
  /** The id of the record with this number. It doesn't change if other kinds of records are added. */
  id(kind: string, number: number): string;
  /** Each kind of record has its own random numbers, so that a new kind doesn't change the others. */
  dice(kind: string): Dice;
  /** YYYY-MM-DD. Negative numbers give days in the future. */
  daysAgo(days: number): string;
  /** A UTC time on a day. If it would be in the future, the result is now. */
  moment(day: string, clock: string): string;
}

export interface Dice {
  whole(from: number, to: number): number;
  pick<T>(choices: readonly T[]): T;
  /** True with this probability, from 0 to 1. */
  happens(share: number): boolean;
}

const DAY_MS = 24 * 60 * 60 * 1000;

export function createSeed(service: ServiceName, now = Date.now()): Seed {
  const digest = (text: string) => createHash('sha1').update(`${service}/${text}`).digest('hex');
  return {
    id(kind, number) {
      const hex = digest(`${kind}/${number}`);
      return [
        hex.slice(0, 8),
        hex.slice(8, 12),
        `5${hex.slice(13, 16)}`,
        `a${hex.slice(17, 20)}`,
        hex.slice(20, 32),
      ].join('-');
    },
    dice: (kind) => createDice(Number.parseInt(digest(kind).slice(0, 8), 16)),
    daysAgo: (days) => businessDay(now - days * DAY_MS),
    moment: (day, clock) => new Date(Math.min(Date.parse(`${day}T${clock}Z`), now)).toISOString(),
  };
}

function createDice(start: number): Dice {
  let state = start;
  // The Mulberry32 generator: short, and the same numbers on every machine.
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  return {
    whole: (from, to) => from + Math.floor(next() * (to - from + 1)),
    pick(choices) {
      const index = Math.floor(next() * choices.length);
      const [choice] = choices.slice(index, index + 1);
      if (choice === undefined) throw new Error('There is nothing to pick from.');
      return choice;
    },
    happens: (share) => next() < share,
  };
}
