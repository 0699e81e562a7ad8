import type { PartyNames } from '@/assistant/money/names/knownNames';
import { isInFull, namesIn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { accountNamed, purposeSaid } from '@/assistant/money/slips/said-beside/slipPurpose';
import { type SlipBatchDraft, type SlipBatchItem, slipShillings } from '@/assistant/money/slips/slipBatch';
import { type SlipBatchAction, slipFlows } from '@/assistant/money/slips/slipFlows';
import { wrapped } from '@/core/text/wrapped';
import { referenceToNote } from '@/records/documents/slipHints';

/** "Zote mbili za Salum Macha", "kila risiti peke yake" */
const EACH_OF_THEM = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:zote|all|both)(?: (?:mbili|tatu|nne|two|three|of them))?|
      (?:kila|each|every) (?:moja|mmoja|slip|risiti|receipt|one)(?: (?:peke y\p{L}+|on its own|separately))?
    )(?!\p{L})
  `,
  'giu',
);

/** Without the words that mean them all; null where there are none. */
export function withoutEach(words: string): string | null {
  const rest = words.replace(EACH_OF_THEM, ' ');
  return rest === words ? null : rest;
}

const WHOSE = /(?:\b(?:[ywz]a|kwa|of|for|owner|mmiliki)\s+)*$/i;

/** An order for each slip of an owner; null while one of them isn't sure, or only one may be meant. */
export function eachOfOwner(
  { items, which, totalAmount }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  names: PartyNames,
): readonly string[] | null {
  const said = withoutEach(reply) ?? (which === 'said' ? reply : null);
  const [owner, another] = namesIn(reply, names.owner).filter(isInFull);
  const isSure = ({ hints }: SlipBatchItem) => slipShillings(hints) > 0 && !hints.isAmountGuessed && hints.date;
  const { opening, slot } = slipFlows[action];
  const isOfOne = slot === 'personalFinanceDraft' && owner && !another;
  if (!isOfOne || items.length < 2 || totalAmount || said === null || !items.every(isSure)) return null;
  const account = accountNamed(said, names);
  const [before = '', behind = ''] = said.replace(slipFlows[action].phrases, ' ').split(owner);
  const purpose = purposeSaid(`${before.replace(WHOSE, '')} ${behind}`, names);
  return items.map(({ hints, from }) => {
    const payer = account || from?.split(' · ').at(-1);
    const note = [purpose, hints.reference && `ref ${referenceToNote(hints)}`].filter(Boolean).join(', ');
    const order = `${opening} ya ${owner} ${slipShillings(hints)} tarehe ${hints.date}`;
    return `${order}${payer ? ` kutoka ${payer}` : ''}${note && ` maelezo ${note}`}`;
  });
}
