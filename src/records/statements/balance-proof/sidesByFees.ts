import type { FigureLine } from '@/records/statements/figureLine';
import { narratedSide } from '@/records/statements/narratedSide';
import type { Movement } from './settleLines';

/** A fee is a small part of what was sent. */
const LEAST_PARTS = 10;

/** Whoever takes a fee for what is sent, and none for what comes in, tells by it which way the first line went. */
export function toldByFees(
  lines: readonly FigureLine[],
  movements: readonly Movement[],
  isNewestFirst: boolean,
): readonly Movement[] {
  const sizeOf = (movement: Movement) =>
    movement.is === 'moved' ? Math.abs(movement.amount) : movement.is === 'open' ? movement.size : 0;
  const hasFee = movements.map((movement, at) => {
    const next = isNewestFirst ? at - 1 : at + 1;
    const [line, fee] = [lines[next], movements[next]];
    const isOfDay = line?.day === lines[at]?.day && narratedSide(line?.narration ?? '') === -1;
    return isOfDay && fee?.is === 'moved' && -fee.amount > 0 && -fee.amount * LEAST_PARTS <= sizeOf(movement);
  });
  const charged = movements.flatMap((movement, at) => (movement.is === 'moved' && hasFee[at] ? movement.amount : []));
  if (charged.length === 0 || charged.some((amount) => amount > 0)) return movements;
  return movements.map((movement, at) =>
    movement.is === 'open' && movement.lacksSide && hasFee[at]
      ? { is: 'moved', amount: -movement.size - (movement.fee ?? 0), by: 'words' }
      : movement,
  );
}
