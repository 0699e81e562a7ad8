/*
 * Turns a typed order into a reading first, without a session, and keeps it in a closure that
 * answers once a session is given. An order for a share of a sum is tried before the ordinary
 * reading. Complete readings without errors then compete: if they differ in more than their notes,
 * the user has to choose. Otherwise one reading is picked and handed to `goOn`, together with the
 * words it has left out.
 */
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { keepOnlyParentDrafts } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { missingPermissionMessage } from '../missingPermissionMessage';
import type { MoneyConversationConfig } from '../moneyConversationConfig';
import { type DraftReading, isAmbiguousNameError, isSameExceptNotes, type MoneyTextReader } from '../moneyTextReader';
import { readShareAmounts, splitShareFromCommand } from '../shareOfAmount';
import { type DraftStore, UNKNOWN_NAME } from './draftStore';
import { findIgnoredParts } from './findIgnoredParts';
import { askWhichMeaning } from './meaningChoice';
import { readMoneyTexts } from './moneyTexts';
import type { NextStep } from './nextStep';

/** An order, as one kind of payment understands it. */
export interface UnderstoodCommand {
  /** `message` is the text as typed: the answer names what the order has ignored of it. */
  answer(session: AssistantSession, message?: string): Promise<AssistantTurnResult | null>;
}

/** Reads orders. If an order has several meanings, we ask which one is right. */
export function createCommandReader<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
  readings: MoneyTextReader<Draft>,
  drafts: DraftStore<Draft>,
  goOn: NextStep<Draft>,
) {
  /** For "lipa nusu ya HL-0382 NMB" (pay half of HL-0382, NMB), finds out what is owed, and takes half of it. */
  async function readPart(start: Turn): Promise<DraftReading<Draft> | null> {
    const part = splitShareFromCommand(start.typedText);
    if (!part) return null;
    const order = { ...start, typedText: part.order, normalizedText: part.order };
    const { good } = await readings.readWell(null, order, ({ found }) => kind.missing(found.draft) === null);
    // Two good readings leave no single sum to take the share from: `another` is then set,
    // `amount` stays undefined and the result is null.
    const [whole, another] = good;
    const [amount] = whole && !another ? readShareAmounts(part.share, whole.found.draft) : [];
    // Only `merged` gets the share. `found.draft` keeps what the order without its share gave, and
    // that is what the checks in `readOrder` look at, while `goOn` receives `merged`.
    return whole && amount
      ? { ...whole, merged: kind.merge(whole.found.draft, { ...order, typedText: amount, normalizedText: amount }) }
      : null;
  }

  return async function readOrder(start: Turn): Promise<UnderstoodCommand> {
    const lacks = ({ found }: DraftReading<Draft>) => kind.missing(found.draft);
    // Another wording must not lack more than the user's own.
    const isAsWhole = (reading: DraftReading<Draft>, first: DraftReading<Draft>) =>
      lacks(reading) === null || (first.found.errors.every(isAmbiguousNameError) && lacks(reading) === lacks(first));
    const failed = { first: null, good: [], clean: undefined, nearly: undefined };
    // An error while reading the share counts as no share, so the order still gets its ordinary
    // reading.
    const part = await readPart(start).catch(() => null);
    const { first, good, clean, nearly } = part
      ? { ...failed, good: [part] }
      : await readings.readWell(null, start, isAsWhole).catch(() => failed);
    const wholes = good.filter((each) => lacks(each) === null && each.found.errors.length === 0);
    const [whole] = wholes;
    const others = wholes.filter((each) => whole && !isSameExceptNotes(each.found.draft, whole.found.draft));
    const isLost = first === null || first.found.errors.length > 0;
    // A complete reading wins, then the first good one. `clean` gets its turn only where the first
    // reading is absent or has errors, and only with an amount that isn't zero; after it come
    // `nearly` and `first`.
    const reading = whole ?? good[0] ?? (isLost && clean?.found.draft.amount ? clean : (nearly ?? first));
    return {
      async answer(session, message = start.typedText) {
        const refusal = missingPermissionMessage(start, kind.modules, readMoneyTexts(kind, null));
        if (refusal) return { message: refusal, session: keepOnlyParentDrafts(session) };
        if (!reading) return goOn(kind.start(start), { ...start, session }, null);
        if (whole && others.length > 0) {
          // The open draft holds just what the meanings agree on: from `{ amount: 5000, name: 'A'
          // }` and `{ amount: 5000, name: 'B' }`, `sharedBy` keeps `{ amount: 5000 }`.
          const draft = kind.read(sharedBy([whole, ...others].map(({ found }) => found.draft)));
          const open = {
            draft,
            id: drafts.idOf(null, draft),
            asked: UNKNOWN_NAME,
            isWaiting: false,
            booked: [],
            slips: [],
          };
          return askWhichMeaning(
            drafts,
            open,
            session,
            [whole, ...others].map(({ turn }) => turn.typedText),
          );
        }
        // The search runs on `message`, which the caller may give separately from the text that
        // was read.
        const left = [
          ...(await findIgnoredParts(readings, message, { turn: reading.turn, draft: reading.found.draft })),
          ...reading.left,
        ];
        return goOn(reading.merged, { ...reading.turn, session }, null, left);
      },
    };
  };
}

/** The fields that are the same in all drafts. */
function sharedBy(drafts: readonly JsonRecord[]): JsonRecord {
  const [first = {}, ...others] = drafts;
  // Starting from the first draft's fields, one that only a later draft has is dropped too.
  return Object.fromEntries(
    Object.entries(first).filter(([field, value]) => others.every((each) => isSameData(each[field], value))),
  );
}
