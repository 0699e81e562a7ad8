import { normalizeAssistantText } from '@/records/matching/assistantText';
import { isReportOrExportCommand } from './balanceReportRequest';
import { parsePersonalBriefRequest } from './personalBrief';
import { createPhraseRegex, createStartPhraseRegex } from './phrases';
import { isAssistantQuestion, isSystemRelatedQuery } from './questionChecks';

const HELP = createStartPhraseRegex('help, msaada, commands, what can you do, unaweza nini');
const COMMAND = createPhraseRegex(
  'list modules, nitumie, email me, export, fungua, open unpaid, bank details, personal assistant, nisaidie leo, ' +
    'payment advice, angalia watumiaji, unda invoice, create invoice, tengeneza ankara, fanya invoice, rekodi malipo, ' +
    'record payment, lipa invoice, pay invoice, add balance, ongeza salio, ongeza balance, weka salio, monthly expense, ' +
    'indirect expense, gharama ya mwezi, edit truck, badilisha lori, edit monthly, lipa monthly',
);
const NEW_TRANSFER = createPhraseRegex('fanya balance transfer, fanya transfer');
const ITS_ROUTE = /\b(?:kutoka|from)\b.*\b(?:kwenda|to)\b/;
const BARE_TRANSFER =
  /^(?:fanya )?(?:balance transfer|hamisha salio|transfer salio)(?: (?:tafadhali|please|sasa|now|leo|today))?$/;

/**
 * Whether the user has moved on from an open draft to another topic. This is true for most texts about the business.
 */
export function isNonTransferAssistantCommand(text: string): boolean {
  const said = normalizeAssistantText(text);
  return (
    isReportOrExportCommand(text) ||
    parsePersonalBriefRequest(text) !== null ||
    isAssistantQuestion(text) ||
    isSystemRelatedQuery(text) ||
    HELP.test(said) ||
    COMMAND.test(said) ||
    (NEW_TRANSFER.test(said) && !ITS_ROUTE.test(said)) ||
    BARE_TRANSFER.test(said)
  );
}
