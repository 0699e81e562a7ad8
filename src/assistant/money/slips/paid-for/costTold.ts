import { hasQuestionWord } from '@/assistant/language/questionTests';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { payOwed } from '@/assistant/money/slips/fillChosen';
import { amountsOf } from '@/assistant/money/slips/on-papers/slipTwins';
import type { SlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import type { SlipDrafts } from '@/assistant/money/slips/slipDrafts';
import { parseSlipBatchAction } from '@/assistant/money/slips/slipFlows';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { wrapped } from '@/core/text/wrapped';
import { recordTruckCost } from './slipCosts';

/** The trucks that a sentence names beside what they have cost; none where it names money that isn't on the slips. */
async function trucksWithCost({ items }: SlipBatchDraft, turn: Turn): Promise<readonly string[]> {
  const { words } = turn;
  const { facts } = factsIn(words, await readRecordNames(turn).catch(() => []), []);
  const said = facts.filter(({ isDenied }) => !isDenied);
  const paid = items.flatMap(({ hints }) => amountsOf(hints));
  const isOther = said.some((fact) => fact.is === 'figure' && !paid.includes(fact.value));
  const isCost = said.some(({ is }) => is === 'cost') || namesStandingCost(words);
  return isCost && !isOther ? said.flatMap((fact) => (fact.is === 'truck' ? fact.plate : [])) : [];
}

/** "Sikumbuki kama niliituma hii": the books tell it, and nothing else is asked. */
const DOUBTS_REPEAT = new RegExp(
  wrapped`
    (?:^|[,.;]\s*)(?:lakini\s+|but\s+)?(?:
      siku(?:m)?buki|sina (?:uhakika|hakika)|sijui|(?:i\s+)?(?:don['’]?t|can['’]?t|do not) (?:remember|recall|know)|
      (?:i['’]?m\s+)?not sure
    )\s+(?:kama|if|whether)\s[^,.;?]*[.?]?
  `,
  'iu',
);

/**
 * "Posho ya ziada ya dereva, T 103 DQC wamekwama border, toa petty cash Tunduma": whatever else is told, slips have paid what
 * that truck has cost, and one that the books have as owed is paid by them.
 */
export async function payCostTold(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  { words, session, options }: Turn,
): Promise<AssistantTurnResult | null> {
  const typed = words.replace(DOUBTS_REPEAT, '');
  if (hasQuestionWord(typed) || readAnswer(typed) !== null || parseSlipBatchAction(typed) !== null) return null;
  const turn = createTurn(await withWholePlates(typed, options.token), session, options);
  const [truck, another] = new Set(await trucksWithCost(batch, turn));
  if (!truck) return null;
  const [slip, other] = batch.items;
  const ofTruck = slip && !other && !another ? [{ ...slip, hints: { ...slip.hints, truckPlate: truck } }] : batch.items;
  const owed = await payOwed(drafts, { ...batch, items: ofTruck }, turn, 1);
  const isMonthly = namesStandingCost(turn.words);
  return owed ?? (isMonthly ? null : recordTruckCost({ ...batch, isCost: true, said: undefined }, turn));
}
