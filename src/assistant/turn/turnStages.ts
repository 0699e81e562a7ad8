import { extractTruckPlateFromText } from '@/records/trucks/plates';

import { slipsNotReadYet } from '../actions/laterActions';
import { answerCompanyFigures, answerOperations } from '../answers/questions/companyQuestions';
import { anywhere } from '../language/phrases';
import { truckToLocate } from '../language/truckLocationRequest';
import { balanceTransfer } from '../money/transfer/balanceTransfer';
import { handleLastBalanceTransferExport } from '../money/transfer/lastTransferExport';
import { extractBankQueryFromReconCommand } from '../reconciliation/reconciliationCommands';
import { answerRequest, confirmOrRun } from '../requests/answerRequest';
import { extractCustomerQueryFromStatementCommand } from '../statements/statementCommands';
import type { Conversation } from './conversation';
import { isExportAgain } from './conversationMemory';
import { doneByHand, firstOf } from './doneByHand';
import { formatAuditTrailMessage } from './trail';
import { type AssistantTurnResult, says, type Turn } from './turn';
import { dropOpenDraft, nothingWaits, pendingAction } from './waitingAnswers';

interface Named {
  readonly name: string;
  /** Its answer tells which draft this request has closed. */
  readonly noted?: true;
}

export type TurnStage = Named &
  (
    | { answer(turn: Turn): Promise<AssistantTurnResult | null> }
    | { readonly conversation: Conversation<unknown> }
    /** Never answers. */
    | { change(turn: Turn): Turn }
  );

/** What isn't built yet leaves the text to the stages below. */
const declines = async () => null;

function noFileOf(asks: (words: string) => boolean) {
  return async ({ words, session }: Turn): Promise<AssistantTurnResult | null> =>
    asks(words) ? { message: 'Faili bado hazitolewi hapa kwenye chat.', session } : null;
}

const VOUCHER = /^(?:export|toa|pakua|download)\b.*\bvoucher\b/i;
const SLIPS = anywhere('pakia slip');
const OWN_TRAIL = anywhere('shughuli za ai, audit trail, amri zangu');

async function answerTruckLocation(turn: Turn): Promise<AssistantTurnResult | null> {
  const plateQuery = truckToLocate(turn.words);
  return plateQuery ? confirmOrRun({ kind: 'truck_location', plateQuery }, turn) : null;
}

function startsOpenDraft(turn: Turn): boolean {
  return turnStages.some(
    (stage) => 'conversation' in stage && turn.session[stage.conversation.slot] && stage.conversation.starts(turn),
  );
}

/** From the first to the last: whoever answers ends the turn. */
export const turnStages: readonly TurnStage[] = [
  { name: 'truck position', answer: declines },
  {
    name: 'own trail',
    answer: async (turn) =>
      says(turn, OWN_TRAIL)
        ? { message: formatAuditTrailMessage(turn.session.auditTrail), session: turn.session }
        : null,
  },
  {
    name: 'bank reconciliation',
    answer: doneByHand(
      'banks',
      'bank reconciliation, ilinganisha salio, linganisha salio, safisha duplicate, ruhusa yangu, post bank charge, ' +
        'post bank charges, karatasi ya malipo, mstari',
      extractBankQueryFromReconCommand,
    ),
  },
  {
    name: 'customer statement',
    answer: doneByHand(
      'customers',
      'statement ya invoice, customer statement, statement ya mteja, taarifa ya mteja, taarifa ya invoice, ' +
        'tumekubaliana, post zisizokuwa',
      extractCustomerQueryFromStatementCommand,
    ),
  },
  {
    name: 'invoice check',
    answer: doneByHand('invoices', 'kagua invoice, check invoice, angalia invoice, kagua ankara, hazijapost, zimepost'),
  },
  { name: 'voice profile commands', answer: declines },
  { name: 'expense import', answer: doneByHand('expenses', 'expense file, diesel expense, pakia faili, upload') },
  { name: 'customer expense', answer: doneByHand('expenses', 'expense kwa mteja, customer expense') },
  { name: 'supplier statement', answer: doneByHand('suppliers', 'supplier statement, statement ya supplier') },
  {
    name: 'slips',
    answer: async ({ text, session, options }) =>
      SLIPS.test(text) ? { ...(await slipsNotReadYet(options)), session } : null,
  },
  { name: 'last personal finance voucher', answer: declines },
  {
    name: 'last data',
    // After a transfer, "Export Excel" asks for its file.
    answer: async (turn) => (turn.session.lastBalanceTransfer ? null : noFileOf(isExportAgain)(turn)),
  },
  {
    name: 'last balance transfer voucher',
    answer: firstOf(
      handleLastBalanceTransferExport,
      noFileOf((words) => VOUCHER.test(words)),
    ),
  },
  { name: 'other command', change: (turn) => dropOpenDraft(turn, startsOpenDraft(turn)) },
  { name: 'balance transfer', conversation: balanceTransfer, noted: true },
  { name: 'cash withdrawal', answer: doneByHand('cash-withdraws', 'cash withdraw'), noted: true },
  { name: 'supplier top-up', answer: doneByHand('supplier-topups', 'supplier topup'), noted: true },
  {
    name: 'personal finance',
    answer: firstOf(
      doneByHand('personal-revenues', 'personal revenue'),
      doneByHand('personal-expenses', 'personal expense, toa kutoka supplier'),
    ),
    noted: true,
  },
  { name: 'operations', answer: answerOperations, noted: true },
  { name: 'company figures', answer: answerCompanyFigures, noted: true },
  { name: 'truck location', answer: answerTruckLocation, noted: true },
  { name: 'balance reports', answer: declines, noted: true },
  { name: 'supplier balance', answer: doneByHand('supplier-balances', 'add balance, ongeza salio') },
  {
    name: 'truck edit',
    answer: doneByHand('trucks', 'edit truck, badilisha lori, update truck, rekebisha lori', extractTruckPlateFromText),
  },
  {
    name: 'monthly expense',
    answer: doneByHand(
      'monthly-expenses',
      'monthly expense, indirect expense, gharama ya mwezi, lipa registration, iondoe truck',
    ),
    noted: true,
  },
  { name: 'invoice', answer: doneByHand('invoices', 'unda invoice, fanya invoice, tengeneza ankara, pakia invoice') },
  { name: 'batch payment', answer: declines },
  { name: 'invoice payment', answer: doneByHand('invoices', 'lipa invoice, pay invoice, rekodi malipo') },
  { name: 'pending action', conversation: pendingAction },
  { name: 'nothing waits', answer: nothingWaits },
  { name: 'request', answer: answerRequest, noted: true },
];
