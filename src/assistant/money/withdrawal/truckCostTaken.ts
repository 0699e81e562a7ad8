import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { costCalledIn, namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { isTill } from '@/assistant/reading/names/till';
import { closedDraftNote, closing } from '@/assistant/turn/what-waits/waitingAnswers';
import { fieldText } from '@/core/json/jsonRecord';
import { capitalized } from '@/core/text/codeWords';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { extractLitersFromText, isLitrePrice } from '@/records/documents/fuelWords';
import { costKindIn } from '@/records/expenses/costKind';
import { readTruckList } from '@/records/trucks/truckList';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { JOINING } from '../../language/commandWords';
import { tidy } from '../../language/phrases';
import { hasClosableDraft, onlyOpenWork, withWorkBehind } from '../../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { type CashWithdrawDraft, isCashWithdrawStart, readWithdrawalDraft } from './withdrawalDraft';

const imports = lazyCode(async () => await import('@/assistant/imports/from-files/receiptImport'));

const JOINS_AT_END = /(?:[\s,]+(?:[yzlwk]a|kwa|kwenye|gari|lori|of|for|on|to|the|truck)|,)+$/i;

const OF_OFFICE = /(?<!\p{L})(?:ofisi(?:ni)?|office)(?!\p{L})/iu;

/** "Omary Kessy posho": somebody who drives got an allowance, which is a cost of the truck that he drives. */
async function isOfDriver(notes: string, { options }: Turn): Promise<boolean> {
  if (platesIn(notes).length > 0 || costKindIn(notes) !== 'allowance' || OF_OFFICE.test(notes)) return false;
  const said = new Set(notes.toLowerCase().match(/\p{L}+/gu));
  const trucks = await readTruckList(options.token ?? '').catch(() => []);
  return trucks.some(({ driver_name }) => said.has(fieldText(driver_name).toLowerCase().split(' ')[0] ?? ''));
}

/** What a till has paid for one truck, or a supplier has sold for her; null for any other withdrawal. */
function truckCostOf(
  { accountLabel = '', amount, currency, date, notes = '' }: Omit<CashWithdrawDraft, 'method'>,
  supplierName: string,
  isDriver: boolean,
): ExpenseFileRow | null {
  const [truckHint = '', another] = platesIn(notes);
  const bought = tidy(withoutPlate(notes))
    .replace(JOINING, '')
    .replace(JOINS_AT_END, '')
    .replace(/^[\s,]+/, '');
  const isCost = costKindIn(bought) !== null || namesStandingCost(bought) || costCalledIn(bought) !== '';
  const isKnown = accountLabel ? isTill(accountLabel) : supplierName !== '';
  if (!(truckHint || isDriver) || another || !isCost || !amount || currency === 'USD' || !isKnown) return null;
  const description = capitalized(bought);
  const litres = costKindIn(bought) === 'fuel' ? (extractLitersFromText(bought) ?? 1) : 1;
  const qty = isLitrePrice(amount / litres) ? litres : 1;
  return {
    ...{ rowIndex: 0, expenseDate: date, description, expenseTypeName: description, routeHint: '', supplierName },
    ...{ qty, unitPrice: amount / qty, total: amount, truckHint },
    ...(isDriver && { driverHint: notes }),
    ...(accountLabel && { paidFrom: accountLabel, isPaid: true }),
  };
}

/** It is reviewed as a file's costs are. Null for whoever may not record any. */
export async function reviewTruckCost(
  draft: Omit<CashWithdrawDraft, 'method'>,
  turn: Turn,
  supplierName = '',
): Promise<AssistantTurnResult | null> {
  const cost = truckCostOf(draft, supplierName, await isOfDriver(draft.notes ?? '', turn));
  if (!cost || moneyRefusal(turn, ['expenses'], { signIn: '', refusal: '' }) !== null) return null;
  const { importSpokenCost } = await imports.load();
  const reviewed = await importSpokenCost(cost, { ...turn, session: onlyOpenWork(turn.session) });
  const isClosing = hasClosableDraft(turn.session) || turn.session.slipBatchDraft !== null;
  return {
    ...reviewed,
    message: reviewed.message + closedDraftNote(isClosing ? closing(turn) : turn),
    session: withWorkBehind(reviewed.session, turn.session),
  };
}

/**
 * "Toa 40,000 petty cash ya parking T 948 DHV": what leaves a till for a truck is a cost of hers, as it is in a file. Whoever
 * calls it a withdrawal gets one.
 */
export async function asTruckCost({ session }: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult | null> {
  if (!session.cashWithdrawDraft || isCashWithdrawStart(turn.words)) return null;
  const draft = readWithdrawalDraft(session.cashWithdrawDraft);
  // "Dereva Yusuph Makame amepewa posho": who got it is noted, and what for is told.
  const [allowance = ''] = costKindIn(draft.notes ?? '')
    ? []
    : (/(?<!\p{L})(?:posho|allowance)(?!\p{L})/iu.exec(turn.words) ?? []);
  return reviewTruckCost({ ...draft, notes: tidy(`${allowance} ${draft.notes ?? ''}`) }, turn);
}
