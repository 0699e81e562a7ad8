import { isSameData } from '@/core/json/isSameData';
import { fieldText } from '@/core/json/jsonRecord';

import type { Turn } from '../../turn/turn';
import type { MoneyStage } from '../framedOrders';
import type { Fit } from './fitting';
import { wantsDeed } from './orderWords';
import type { OrderInPieces } from './pieces';

/** An order as a kind of money would have it, and the kind. */
export interface FittingStage extends MoneyStage {
  readonly fit: Fit;
}

/** What may speak against the best way to have an order, in all and before what is for it. */
const [MOST, MOST_AGAINST] = [0.7, 2.1];
/** How much worse any other way has to be. */
const CLEARLY = 0.8;

const namesIn = ({ filled }: Fit) =>
  Object.entries(filled.parties)
    .map(([slot, party]) => `${slot} ${party?.records.map(({ row }) => fieldText(row.id)).join()}`)
    .sort()
    .join();

const recordsIn = ({ filled }: Fit) => Object.values(filled.parties).flatMap((party) => party?.records ?? []);
const sameRecords = (a: Fit, b: Fit) =>
  isSameData(
    recordsIn(a).map(({ row }) => row.id),
    recordsIn(b).map(({ row }) => row.id),
  );

/** The only way to have an order, but for a condition or a denial in it; null where nobody can be sure of it. */
export async function chosenFit(
  order: OrderInPieces,
  stages: readonly MoneyStage[],
  turn: Turn,
): Promise<FittingStage | null> {
  // Whoever says "bila" or "nusu" has to be asked.
  if (order.pieces.some(({ is }) => is === 'turn')) return null;
  // Whoever says that he wants to do it is asked for the rest.
  const mayLack = wantsDeed(order.words);
  const asMeant = (fit: Fit) => (mayLack ? { ...fit, cost: fit.weight.sum } : fit);
  const fitting = stages
    .flatMap((stage) => stage.conversation.fitsOf(order).map((fit): FittingStage => ({ ...stage, fit: asMeant(fit) })))
    .filter(({ fit }) => fit.cost <= MOST + CLEARLY)
    .toSorted((a, b) => a.fit.cost - b.fit.cost || a.fit.lacks - b.fit.lacks);
  const possible: FittingStage[] = [];
  for (const each of fitting) {
    const isBehind = possible[0] !== undefined && each.fit.cost - possible[0].fit.cost >= CLEARLY;
    if (!isBehind && (await each.conversation.isInBooks(each.fit, turn))) possible.push(each);
  }
  const best = possible.find(({ fit }) => fit.frame.isOwed) ?? possible[0];
  if (!best || best.fit.cost > MOST || best.fit.weight.against > MOST_AGAINST) return null;
  // "Naomba kuongeza hela kwa Rusumo": out of which account, the next reply may say.
  const isFuller = ({ fit }: FittingStage) =>
    mayLack && fit.lacks > best.fit.lacks && Object.keys(fit.filled.parties).length > 0 && sameRecords(fit, best.fit);
  const isOther = (each: FittingStage) =>
    each.fit.weight.against <= MOST_AGAINST &&
    !isFuller(each) &&
    (each.name !== best.name || namesIn(each.fit) !== namesIn(best.fit));
  return best.fit.frame.isOwed || !possible.some(isOther) ? best : null;
}
