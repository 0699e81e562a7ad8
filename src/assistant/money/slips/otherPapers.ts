import { classifyDocumentText } from '@/records/documents/classifyDocument';
import { type DocumentKind, isTrailerPaper } from '@/records/documents/documentIntake';
import { titleOf } from '@/records/documents/paperTitle';
import { costKindIn } from '@/records/expenses/costKind';

import { canAccessModule, moduleTitle } from '../../actions/moduleAccess';
import { hasQuestionWord } from '../../language/questionTests';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { bookedElsewhere, costsTruck, leadElsewhere } from '../bookedElsewhere';
import { partyNames } from '../knownNames';
import { movesOrPays } from '../orderTests';
import type { SlipBatchItem } from './slipBatch';
import { amountsOf } from './slipTwins';

/** A paper that isn't recorded as a payment here. */
interface OtherPaper {
  /** "… ni hati ya lori" */
  readonly is: string;
  readonly moduleId?: string;
  /** What was paid for it can be recorded all the same. */
  readonly mayBePaid: boolean;
}

const OF_MONEY: readonly DocumentKind[] = [
  'balance_transfer',
  'personal_expense',
  'invoice',
  'transaction_receipt',
  'uncertain',
];

const CREDIT = /\bcredit (?:note|memo)\b/i;

function otherPaperIn({ hints, from, into }: SlipBatchItem, isChosen: boolean): OtherPaper | null {
  if (from && into) {
    const is = `uhamisho kati ya akaunti za kampuni, kutoka ${from} kwenda ${into}`;
    return { is, moduleId: 'cash-transfers', mayBePaid: false };
  }
  const { rawText = '' } = hints;
  const title = titleOf(rawText);
  const hasAmount = amountsOf(hints).length > 0;
  // A cover says what it costs, and has a receipt of its own.
  const mayBePaid = isChosen || (hasAmount && !hints.isUnpaid);
  if (title === 'goods') return { is: 'hati ya mzigo', moduleId: 'route-documents', mayBePaid };
  const paper = classifyDocumentText(rawText);
  if (!OF_MONEY.includes(paper.kind)) {
    return isTrailerPaper(paper)
      ? { is: 'hati ya trela', moduleId: 'trailer-documents', mayBePaid }
      : { is: 'hati ya lori', moduleId: 'truck-documents', mayBePaid };
  }
  if (title === 'offer' && CREDIT.test(rawText)) {
    const is =
      'credit note: supplier anaturudishia pesa, hakuna tulicholipa. Kuiweka kwenye salio lake andika "ongeza salio", jina lake na kiasi';
    return { is, mayBePaid: isChosen };
  }
  const isOrder = title === 'offer' && !hasAmount;
  return isOrder ? { is: 'oda au makadirio, hakuna kilicholipwa bado', mayBePaid } : null;
}

interface ToldPapers {
  readonly message: string;
  readonly suggestions: readonly string[];
  /** Nothing of them can be recorded here. */
  readonly isAll: boolean;
}

/** What those of the slips are that are none, and where they belong. `isChosen` says that the user has named their purpose. */
export function tellOtherPapers(slips: readonly SlipBatchItem[], { options }: Turn, isChosen: boolean): ToldPapers {
  const papers = slips.flatMap((slip) => {
    const paper = otherPaperIn(slip, isChosen);
    return paper ? { ...paper, label: slip.label } : [];
  });
  const modules = [...new Set(papers.flatMap(({ moduleId }) => moduleId ?? []))];
  const opened = modules.filter((moduleId) => canAccessModule(moduleId, options.role, options.showAllModules));
  const place = (moduleId?: string) => (moduleId ? `: inawekwa kwenye ${moduleTitle(moduleId)}` : '');
  return {
    message: papers.map(({ label, is, moduleId }) => `${label} ni ${is}${place(moduleId)}.`).join('\n'),
    suggestions: opened.map((moduleId) => `Fungua ${moduleTitle(moduleId)}`),
    isAll: papers.length === slips.length && !papers.some(({ mayBePaid }) => mayBePaid),
  };
}

/** "Mafuta 938", "posho ya Frank 810 DVD" */
const NAMES_TRUCK = /(?<![\d,.])\d{3}(?![\d,.])/;

/** "Mafuta ya 938" says what a paper was for, and orders nothing. */
export function namesTruckCost(words: string): boolean {
  const isOfTruck = NAMES_TRUCK.test(words) || costsTruck(words, []);
  return isOfTruck && isCostOnly(words);
}

/** "Gharama ya lori", "trip expenses" */
const COST_OF_TRUCK =
  /\b(?:gharama|matumizi|expenses?|costs?) (?:ya|za|of|for) (?:the )?(?:lori|gari|malori|magari|safari|trip|truck)\b|\b(?:truck|trip|route) (?:expenses?|costs?)\b/i;

/** "Hatujalipa bado" orders no payment. */
const NOT_PAID = /\bha\w*ja\w*lip\w*/gi;

function isCostOnly(words: string): boolean {
  const isCost = costKindIn(words) !== null || COST_OF_TRUCK.test(words);
  return isCost && !hasQuestionWord(words) && !movesOrPays(words.replace(NOT_PAID, ' '));
}

/** "Malipo ya ile order SO-0122" */
export async function tellOrder(turn: Turn): Promise<AssistantTurnResult | null> {
  const elsewhere = bookedElsewhere(turn.words, await partyNames(turn));
  return elsewhere === 'order-payments' ? leadElsewhere(elsewhere, turn) : null;
}

/** Other money, and that of customers: "Cheque ya Pwani Clearing" pays for no border. */
const NO_COST =
  /\b(?:top-? ?up|salio|balance|float|withdraw\w*|transfer|monthly|kila mwezi|invoices?|ankara|che(?:que|ck|ki)|hundi|(?:wa)?teja|customers?|wame\w+)\b/i;

/** "Parking ya 103 DQC imelipwa petty cash", "fundi amebadilisha hose, weka kwenye gari": what a receipt was for. */
export function isTruckCost(words: string): boolean {
  const isCost = costKindIn(words) !== null && !hasQuestionWord(words) && !NO_COST.test(words);
  return isCost && (costsTruck(words, []) || NAMES_TRUCK.test(words) || !movesOrPays(words));
}

const HOW_MUCH = 'Ni gharama ya lori. Andika kilicholipwa, mf. "kiasi 500000", nami nitaiandaa.';

/**
 * "Mafuta ya 938" says what a slip was for, and costs of trucks have a module of their own. Null for any other text. The
 * truck may stand on the slip, or in what was `said` beside it.
 */
export function tellTruckCost(slips: readonly SlipBatchItem[], turn: Turn, said = ''): AssistantTurnResult | null {
  const { words } = turn;
  const isKnown = slips.some(({ hints }) => hints.truckPlate) || NAMES_TRUCK.test(said);
  const isOfTruck = isKnown && isCostOnly(words);
  if (!isOfTruck && !namesTruckCost(words)) return null;
  const elsewhere = leadElsewhere('expenses', turn);
  const isSure = ({ hints }: SlipBatchItem) => hints.amount && !hints.isAmountGuessed;
  if (isOfTruck && !slips.every(isSure)) return { message: HOW_MUCH, session: turn.session };
  return { ...elsewhere, message: `${elsewhere.message} Gharama za kila mwezi ninaweza: gusa "Monthly expense".` };
}
