import { litresOf } from '@/records/documents/receipts/boughtCount';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { type Movement, SAYS_SUM } from '@/records/statements/balance-proof/settleLines';
import { mayTellBalance } from '@/records/statements/balanceLabel';
import type { RawLine } from '@/records/statements/statementLine';

interface Joined {
  readonly movements: readonly Movement[];
  /** What stands above each line, or below it, and belongs to its words. */
  readonly above: readonly string[];
  readonly below: readonly string[];
  /** Those that only tell what the line above them has bought */
  readonly ofAbove: readonly boolean[];
}

const NOTHING = { is: 'nothing' } as const;

/**
 * "19 Oct FX SALE USD 8,000.00 AT 2,600" may have its amount two lines below: where each payment has its day, one without a
 * day goes on with what was begun above it.
 */
function begunAbove(raw: readonly RawLine[], movements: readonly Movement[], saidAt: (at: number) => string) {
  let begun = '';
  const above = raw.map(({ hasOwnDay }, at) => {
    const before = hasOwnDay ? '' : begun;
    const said = (hasOwnDay || before) && movements[at]?.is === 'nothing' ? saidAt(at) : '';
    begun = said && `${before}${said} `;
    return before;
  });
  const areDated = raw.every(({ hasOwnDay }, at) => hasOwnDay || above[at] || movements[at]?.is === 'nothing');
  return areDated ? above : null;
}

/**
 * "T 876 DGX DIESEL 400 L @ 3,105", below a payment of 1,242,000: its figures come to that, so it tells what was bought, and
 * moved nothing by itself.
 */
function tellsOfAbove(at: number, raw: readonly RawLine[], found: readonly Movement[]): boolean {
  const [line, above] = [raw[at], found[at - 1]];
  if (!line || line.balance !== null || found[at]?.is === 'moved' || above?.is !== 'moved') return false;
  return litresOf(line.words, Math.abs(above.amount), false) > 1;
}

/** Printed lines that move nothing, and are neither sums nor balances, are part of what is said of the payment beside them. */
export function withWrappedLines(raw: readonly RawLine[], found: readonly Movement[]): Joined {
  const saidAt = (at: number): string => {
    const { said = '', narration = '' } = raw[at] ?? {};
    return said && !SAYS_SUM.test(narration) && !mayTellBalance(narration) ? said : '';
  };
  // Its figure may be a rate, where the balance proves what the next line has moved.
  const ofAbove = raw.map((_, at) => tellsOfAbove(at, raw, found));
  const settled = found.map((movement, at) => {
    if (ofAbove[at]) return NOTHING;
    const [line, next] = [raw[at], found[at + 1]];
    const isBegun = line?.hasOwnDay && line.balance === null && raw[at + 1]?.hasOwnDay === false && saidAt(at) !== '';
    return movement.is === 'open' && isBegun && next?.is === 'moved' && next.by === 'balance' ? NOTHING : movement;
  });
  const above = begunAbove(raw, settled, saidAt);
  const movements = above ? settled : found;
  const lastDated = raw.findLastIndex(({ hasOwnDay }) => hasOwnDay);
  /** "RATE 2,600.00 TZS", between two payments, is the end of what the bank says of the first. */
  const wordsBelow = (at: number): string => {
    if (ofAbove[at + 1]) return ` ${(raw[at + 1]?.words ?? '').replace(DAY_IN_LINE, '').trim()}`;
    const isRest = at < lastDated && !raw[at + 1]?.hasOwnDay && movements[at + 1]?.is === 'nothing';
    const next = isRest ? saidAt(at + 1) : '';
    return next && ` ${next}${wordsBelow(at + 1)}`;
  };
  const below = movements.map(({ is }, at) => (is === 'nothing' ? '' : wordsBelow(at)));
  return { movements, above: above ?? [], below, ofAbove };
}
