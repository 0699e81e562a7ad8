import type { ReadRequest } from '@/assistant/requests/readRequest';
import { wrapped } from '@/core/text/wrapped';

const LIST =
  /(?<!\b(?:kwenye|on the|hiyo|hii|that|this|price)\s+)\b(?:list|lista|orodha|orodhesha|one by one|moja moja)\b/i;
/** "Wateja wenye invoice", "customers and their invoices": these are listed, whatever else is said of them. */
const PEOPLE_FIRST =
  /\b(?:wateja|mteja|customers?|clients?|debtors)\s+(?:wenye|mwenye|wana\p{L}*|wali\p{L}*|ambao|na|who|whose|with|that|having|and)(?!\p{L})/iu;

/** They are to be shown, named or put in order: "nitajie plate zake", "biggest first", "mteja kwa mteja". */
const EACH_SHOWN = new RegExp(
  wrapped`
    \b(?:
      (?:(?:[nt]i|u[nt]i|[yzw]a)?(?:taj|orodhesh|ony?esh)\w+)|panga|show|name them|sorted|\w+est first|
      (\w{4,}) (?:kwa|by) \1
    )\b(?!.*\b(?:\w*ngapi|how (?:many|much))\b)
  `,
  'i',
);
const ALL = /\b(?:[yzwv]y?ote|all)\b/i;

/** Who wants all of them, or each to be named, hears of all; "jumla ya yote" is only their sum. */
export function asksForAll({ words, says }: Pick<ReadRequest, 'words' | 'says'>): boolean {
  return LIST.test(words) || EACH_SHOWN.test(words) || (ALL.test(words) && !says.has('amount') && !says.has('count'));
}

/** "List all customer invoices" wants each of them, and not what every customer's come to. */
export function asksForRows({ words }: Pick<ReadRequest, 'words'>): boolean {
  return LIST.test(words) && !PEOPLE_FIRST.test(words);
}

const LITRES = '(?:lita|lit(?:re|er)s?)';
const IN_LITRES = new RegExp(
  wrapped`
    (?<!\p{L})(?:${LITRES}\s+(?:(?:zote|zao|hizo|ni|zake)\s+)*(?:\w*ngapi|kiasi gani)|(?:jumla|total|idadi)(?:\s+(?:ya|of))?\s+${LITRES}|
    how (?:many|much)\s+${LITRES}|(?:kwa|in|by)\s+${LITRES}\b(?!\s+moja)|${LITRES}\s+(?:kwa jumla|jumla|in total))(?!\p{L})
  `,
  'iu',
);

/** "Ni lita ngapi hizo?" wants neither their price nor what they come to. */
export const asksLitres = ({ words }: Pick<ReadRequest, 'words'>): boolean => IN_LITRES.test(words);
