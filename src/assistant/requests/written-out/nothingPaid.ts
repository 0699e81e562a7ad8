import { wrapped } from '@/core/text/wrapped';

/** All these say of invoices and orders that nobody has paid any of them. */
const SAID: readonly string[] = [
  // "With no payment whatsoever", "with zero paid"
  String.raw`(?:(?:with|having|that have|which have|have|has)\s+)(?:no|zero|0|nothing)\s+(?:payments?|money paid|paid)(?:\s+(?:whatsoever|at all|yet|on (?:them|it)))*`,
  // "Without any payment at all"
  String.raw`(?:without|not)\s+(?:any|a single|one)\s+(?:payments?|money paid)(?:\s+(?:whatsoever|at all|yet|on (?:them|it)))*`,
  // "On which we've paid nothing", "on which nothing was paid at all"
  wrapped`
    (?:on|for|of) which\s+(?:
      (?:we|they)(?:['’]ve| have| had)?\s+(?:so far\s+)?paid nothing|
      nothing\s+(?:at all\s+)?(?:has been|have been|was|is|got)\s+paid
    )(?:\s+(?:at all|yet|so far))*
  `,
  // "Zenye malipo sifuri", "ambazo hazina malipo yoyote"
  String.raw`(?:amba[zy]o\s+)?(?:(?:ha)?(?:zina|ina)|[zy]enye|bila|(?:zi|i)si(?:zo|yo) na)\s+malipo\s+(?:sifuri|yoyote|hata\s+\p{L}+)`,
  // "Ambazo hatujaanza kulipa kabisa", "hatujazigusa kulipa"
  String.raw`(?:amba[zy]o\s+)?ha(?:tu|wa|ja)(?:ja)?(?:zi|i)?(?:anza|gusa)\s+kulipa(?:\s+(?:kabisa|hata\s+\p{L}+))?`,
  // "Not the partly paid ones"
  String.raw`(?:not|sio|siyo|si)\s+(?:the\s+|zile\s+)?(?:(?:partly|partially|half|part)[ -]paid(?:\s+ones)?|(?:zili[yz]olipwa|za)\s+(?:nusu|sehemu))`,
];
const OF_PAPERS = String.raw`(?<=\b(?:invoices?|ankara|bills?|orders?|oda)\b[^.;?]*[\s,])`;
const NO_DAY = String.raw`(?!\p{L}|\s+(?:au|or|in|since|tangu|toka|mwezi|wiki)\b)`;

export const WITH_NOTHING_PAID = new RegExp(`${OF_PAPERS}(?:${SAID.join('|')})${NO_DAY}`, 'giu');

/** "On which Twiga Tiles have paid nothing at all" */
export const NAMED_PAID_NOTHING =
  /\b(?:on|for|of) which\s+((?:\S+\s+){1,5}?)(?:have|has)\s+(?:paid nothing|not paid anything)(?:\s+(?:at all|yet|so far))*/gi;
