import { HELD_BY_THEM } from '@/assistant/reading/costs/supplierFunds';
import type { Known, Place } from './fact';

type Found = Extract<Known, { is: 'paid' | 'owed' | 'funds' }> & Place;

/** Before the verb: who has done it, and that it is done, "tumeshawa-", "ili-" */
const DONE = `(?:(?:i|zi|ya|li|ki|vi|u|wa|a|tu|ni)?(?:me|li|ka|mesha|lisha|sha)(?:sha)?(?:i|zi|wa|m|mu|li|ya|ki)?)`;
const NOT_DONE = `(?:h?a(?:tu|wa|i|zi|u|li|ya|ju|ku|ki|vi)?|si)ja(?:wa|i|zi|m|li|ki|sha)?`;

const OWED = [
  `${NOT_DONE}li?pw?(?:a|i[aw]a?|w?a)`,
  String.raw`(?:bado\s+)?\p{L}{1,2}[nt]a(?:tu|i)?dai(?:wa)?`,
  // "Hatujamaliza kulipa", "balance bado"
  String.raw`${NOT_DONE}(?:maliza|isha|kamilisha|kamilika)\s+(?:ku)?lip\p{L}+|(?:balance|salio|\p{L}*baki|\p{L}{1,3}ingine)\s+bado`,
  `(?:wa|a)(?:me|li)tu(?:kopesha|pa (?:kwa )?(?:mkopo|deni))|(?:ya|kwa) kukopa|(?:tu|ni)(?:me|li)(?:i|zi)?kopa`,
  // "Iache kama deni", "keep it as unpaid"
  '(?:(?:i|zi|ya|u)?(?:ache|baki|achwe) (?:(?:kama|kuwa|ni|kwenye) )?)?(?:deni|madeni|mkopo)|(?:(?:keep|leave) (?:(?:it|them|that|this|as) )*)?unpaid|(?:still )?(?:owe[ds]?|owing)|on credit|' +
    '(?:not|never) (?:yet )?(?:been )?paid(?: yet)?',
  `(?:has|have|is|was|are|were)(?: not|n['’]t)(?: yet)? (?:been )?paid(?: yet)?|malipo (?:yake )?bado|bado (?:malipo|kulipwa?)|nothing has (?:gone|been paid)(?: out)?`,
  `(?:tu|ni)ta(?:wa|i|zi|m)?lip(?:a|ia)|(?:ita|zita)lipwa(?! na )|(?:will|\\p{L}+['’]ll) (?:be )?(?:pay|paid|settle)(?! by )|pay later`,
  // "300,000 petty cash, 240 bado", "tubes zimelipwa, toll bado", "toll: cash, repair: not yet"
  String.raw`haijaisha kulipwa|(?:si|sio|siyo|not) (?:yote|all|fully)(?: (?:imelipwa|ililipwa|iliyolipwa|paid))?|(?<=\d\p{L}?\s+|(?:lip\p{L}+|paid|cash)\P{L}.*)(?:bado|not yet)(?=\s*(?:[,;.]|$))|bado(?=\s+\d)|tuta(?:wa|i|m)?maliz\p{L}+`,
].join('|');
/** "Hatujawapa kitu", "usitoe pesa popote", "nobody has given them money", "we took it on account", "malipo mwisho wa mwezi" */
const NOTHING_GIVEN =
  `h?atuja(?:wa|m)?(?:pa|toa|tumia|tuma)\\s+(?:kitu|hela|pesa|fedha|chochote|malipo|cash|hata)|` +
  'usi(?:toe|tume|lipe) (?:hela|pesa|fedha)|' +
  'hakuna (?:\\p{L}+ )?(?:ili|ali|zili|wali)(?:yo|ye|zo|o)lip\\p{L}+|no (?:account|money|bank|till) (?:has |was |of ours )?paid|not paid by us|(?:nobody|no one|none of us) (?:has |have )?(?:yet )?paid|' +
  "(?:nobody|no one|we) (?:has|have)(?:n['’]t| not)? (?:yet )?given them (?:any(?:thing)?|money|nothing)(?: money)?|" +
  '(?:took|taken|bought|got|had) (?:it|them|this|these) on account|(?:still )?outstanding|' +
  'malipo (?:ni )?(?:mwisho wa|mwezi|wiki|baada ya)|(?:hela|pesa) (?:ni )?(?:kesho|(?:mwezi|wiki) (?:ujao|ijayo))';
/** "Hatujalipa hata mia" */
const AT_ALL = '(?:\\s+hata\\s+(?:shilingi|senti|mia|sumni|kidogo)(?:\\s+moja)?)?';

const NOT_OWED =
  'outstanding [^,;.]{0,12}?(?:sifuri|zero|nil)|ha(?:tu|wa(?:tu)?)daiw?i(?: kitu| chochote)?|nothing is owed|(?:we )?owe (?:them )?nothing|(?:si|sio|siyo|not) (?:a )?(?:deni|mkopo|debt)|hakuna deni|(?:ma)?deni(?: (?:letu|lao|yetu|yao|hilo|lote|kwao))* (?:li|ya)(?:me|li)(?:sha)?(?:isha|kwisha|lipwa|malizika|futwa)';
const PAID = [
  `${DONE}lip(?:w?a|iwa|ia)|iliyolipwa|malipo yame(?:kamilika|isha)|imekwisha (?:ku)?lipwa|paid(?: in full)?|settled`,
  // "Ameshachukua hela yake", "kapewa yote"
  `(?:(?:wa|a)(?:me|mesha|lisha|li)|[kw]a(?:sha)?)(?:pokea|chukua|pewa|pata) (?:(?:hela|pesa|fedha|malipo)(?: [yz](?:ao|ake))?(?: yote| zote)?|yote|zote)|` +
    '(?:received|has|got) (?:all )?(?:the|their|its|his) money',
].join('|');

/** "Hela yao" is what they were paid: money is a fund only where it lies with them. */
const WITH_THEM = '(?:(?:i|zi)li[yz]o(?:ko|po)?|kwao|kwake|with|at)';
const FUNDS = [
  HELD_BY_THEM,
  '(?:salio|amana|deposit|advance|akiba) (?:[ylz]etu|[ylz]ao)|our (?:funds|deposit|advance|credit) (?:with|at)|prepaid',
  '(?:tuna|wana) (?:hela|pesa|fedha|salio|deposit|advance|akiba)(?: [ylz]etu)?(?: kwao)?|(?:hold|have|keep) (?:our money|money of ours)',
  `(?:hela|pesa|fedha|dola|float) (?:[yz]etu )?(?:[yz]a dola )?${WITH_THEM}|our (?:money|dollars|float|balance|account) ${WITH_THEM}|(?:money|what|whatever) they (?:already |still )?(?:have|hold|keep) (?:for us|of ours)|(?:money|what|whatever) we (?:already |still )?(?:have|hold|keep|left|put) (?:left )?(?:with|at)`,
  // "… : our deposit"
  'our (?:deposit|advance|credit)(?=\\W*(?:[,;.]|$))',
].join('|');

const placesOf = (words: string, is: Found['is'], said: string): readonly Found[] =>
  [...words.matchAll(new RegExp(String.raw`(?<![\p{L}\d])(?:${said})(?!\p{L})`, 'giu'))].map(
    ({ 0: text, index: from }) => ({
      is,
      from,
      to: from + text.length,
    }),
  );

/** What is said of a payment without its account; what stands first in the list is looked for first. */
export function paymentPlacesIn(words: string): readonly Found[] {
  const found: Found[] = [];
  for (const [is, said] of [
    ['paid', NOT_OWED],
    ['funds', FUNDS],
    ['owed', `(?:${OWED}|${NOTHING_GIVEN})${AT_ALL}`],
    ['paid', PAID],
  ] as const) {
    const isFree = ({ from, to }: Place) => found.every((other) => to <= other.from || from >= other.to);
    found.push(...placesOf(words, is, said).filter(isFree));
  }
  return found;
}
