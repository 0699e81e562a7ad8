import { partyNames } from '@/assistant/money/names/knownNames';
import { slipsOn } from '@/assistant/money/slips/on-papers/readSlips';
import { listedSlipMeant } from '@/assistant/money/slips/which-slips/listedSlips';
import { severalListed } from '@/assistant/money/slips/which-slips/meantSlips';
import { createTurn } from '@/assistant/turn/turn';
import type { Upload } from '@/assistant/uploads/upload';
import { wrapped } from '@/core/text/wrapped';
import { readPaymentList } from '@/records/documents/payment-lists/listedPayments';

/** "Zote", "ambazo hatujaweka", "which of these", "linganisha" */
const SPEAKS_OF_ALL = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      zote|yote|amba(?:zo|yo)|h(?:izi|aya)|zi(?:le|lizo\p{L}*|pi)|all|any|these|those|which|missing|
      kama|vitabu\p{L}*|books?|\p{L}*linganish\p{L}*|compare|check|angalia
    )(?!\p{L})
  `,
  'iu',
);

/**
 * The screen of a bank lists what came and went on an account: whoever speaks of no single payment wants it held against the
 * books.
 */
export async function isAccountToCompare(text: string, upload: Upload): Promise<boolean> {
  const { files, words, asked = '', session, options } = upload;
  const said = [words, asked].filter(Boolean).join(', ');
  if (!readPaymentList(text)?.account || !SPEAKS_OF_ALL.test(said)) return false;
  const names = await partyNames(createTurn(said, session, options));
  const slips = slipsOn(text, files[0]);
  // "Zile mbili za leo" are none of the others.
  return listedSlipMeant(slips, said, names) === null && severalListed(slips, said) === null;
}
