import { isSameData } from '@/core/json/isSameData';
import { fieldText } from '@/core/json/jsonRecord';

import type { Turn } from '../../turn/turn';
import type { MoneyStage } from '../recognizedCommands';
import type { CommandInPieces } from './commandPieces';
import { isMoneyActionRequest } from './commandWords';
import type { FrameMatch } from './findFrameMatches';

/** An order read as one kind of money, such as a top-up, with the conversation for this kind. */
export interface MatchingStage extends MoneyStage {
  readonly fit: FrameMatch;
}

/** The best reading may cost at most this much: in total, and without the bonuses that lower the total. */
const [MOST, MOST_AGAINST] = [0.7, 2.1];
/** Every other reading has to cost at least this much more. */
const CLEARLY = 0.8;

const namesIn = ({ filled }: FrameMatch) =>
  Object.entries(filled.parties)
    .map(([slot, party]) => `${slot} ${party?.records.map(({ row }) => fieldText(row.id)).join()}`)
    .sort()
    .join();

const recordsIn = ({ filled }: FrameMatch) => Object.values(filled.parties).flatMap((party) => party?.records ?? []);
const sameRecords = (a: FrameMatch, b: FrameMatch) =>
  isSameData(
    recordsIn(a).map(({ row }) => row.id),
    recordsIn(b).map(({ row }) => row.id),
  );

/**
 * The only likely reading of an order. Null if several are likely, or none. Callers check for conditions and denials.
 */
export async function findOnlyLikelyMatch(
  order: CommandInPieces,
  stages: readonly MoneyStage[],
  turn: Turn,
): Promise<MatchingStage | null> {
  // Words such as "bila" (without) or "nusu" (half) may change the order, so the user is asked.
  if (order.pieces.some(({ is }) => is === 'turn')) return null;
  // After "I want to …", missing facts cost nothing: the user is asked for them.
  const mayLack = isMoneyActionRequest(order.words);
  const asMeant = (fit: FrameMatch) => (mayLack ? { ...fit, cost: fit.weight.sum } : fit);
  const fitting = stages
    .flatMap((stage) => stage.conversation.fitsOf(order).map((fit): MatchingStage => ({ ...stage, fit: asMeant(fit) })))
    .filter(({ fit }) => fit.cost <= MOST + CLEARLY)
    .toSorted((a, b) => a.fit.cost - b.fit.cost || a.fit.lacks - b.fit.lacks);
  const possible: MatchingStage[] = [];
  for (const each of fitting) {
    const isBehind = possible[0] !== undefined && each.fit.cost - possible[0].fit.cost >= CLEARLY;
    if (!isBehind && (await each.conversation.isInBooks(each.fit, turn))) possible.push(each);
  }
  const best = possible.find(({ fit }) => fit.frame.isOwed) ?? possible[0];
  if (!best || best.fit.cost > MOST || best.fit.weight.against > MOST_AGAINST) return null;
  // The same order with more facts missing isn't a second reading.
  const isFuller = ({ fit }: MatchingStage) =>
    mayLack && fit.lacks > best.fit.lacks && Object.keys(fit.filled.parties).length > 0 && sameRecords(fit, best.fit);
  const isOther = (each: MatchingStage) =>
    each.fit.weight.against <= MOST_AGAINST &&
    !isFuller(each) &&
    (each.name !== best.name || namesIn(each.fit) !== namesIn(best.fit));
  return best.fit.frame.isOwed || !possible.some(isOther) ? best : null;
}
