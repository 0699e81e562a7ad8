import type { JsonRecord } from '@/core/json/jsonRecord';

import { onlyOpenWork } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import type { MoneyKind } from '../moneyKind';
import { asksWhich, type Reading, type Readings } from '../moneyReadings';
import { moneyRefusal } from '../moneyRights';
import { textsOf } from './moneyTexts';
import type { NextStep } from './nextStep';

/** What one kind of money makes of an order. */
export interface ReadOrder {
  /** It lacks nothing, and each word of it is taken. */
  readonly isWhole: boolean;
  /** It can't be, or one of two names has to be chosen: no other kind is meant. */
  readonly isUnderstood: boolean;
  /** What is left, not found or not said: the fewer, the more it is meant. */
  readonly faults: number;
  answer(session: AssistantSession): Promise<AssistantTurnResult | null>;
}

/** Understands an order. Only the one that is meant is answered: what is left of it is asked about, or named. */
export function orderReader<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  readings: Readings<Draft>,
  goOn: NextStep<Draft>,
) {
  return async function readOrder(start: Turn): Promise<ReadOrder> {
    const lacks = ({ found }: Reading<Draft>) => kind.missing(found.draft);
    // Other words may not say less than the user's.
    const isAsWhole = (reading: Reading<Draft>, first: Reading<Draft>) =>
      lacks(reading) === null || (first.found.errors.every(asksWhich) && lacks(reading) === lacks(first));
    const { first, good } = await readings.readWell(null, start, isAsWhole).catch(() => ({ first: null, good: [] }));
    const whole = good.find((each) => lacks(each) === null && each.found.errors.length === 0);
    const reading = whole ?? good[0] ?? first;
    return {
      isWhole: whole !== undefined,
      isUnderstood:
        good.length > 0 || (reading !== null && (readings.isRefused(reading) || reading.found.errors.some(asksWhich))),
      faults: reading ? readings.faultsOf(reading) + (lacks(reading) === null ? 0 : 2) : Number.POSITIVE_INFINITY,
      async answer(session) {
        const refusal = moneyRefusal(start, kind.modules, textsOf(kind, null));
        if (refusal) return { message: refusal, session: onlyOpenWork(session) };
        if (!reading) return goOn(kind.start(start), { ...start, session }, null);
        return goOn(reading.merged, { ...reading.turn, session }, null, reading.left);
      },
    };
  };
}
