/** English verbs with all their forms, the Swahili verb that says the same, how that ends where it was done to somebody, and of whom "they" speaks. */
interface Saying {
  /**
   * Prefixes are joined straight to this stem: "lipa" becomes "hajalipa" or "wamelipa".
   */
  readonly active: string;
  /**
   * Taken after "is" or "been" unless the verb ends in -ing: "is it paid" gives "imelipwa", but
   * "is he paying" gives "analipa".
   */
  readonly passive: string;
  /** "They" are people who pay, and trucks that arrive. */
  readonly ofThings: boolean;
  /** "Pay", "pays" */
  readonly isPresent: boolean;
}

/**
 * Rows are read by position: verbs parted by |, their forms by spaces, then a colon and one space,
 * then the active and the passive. The first two forms of a verb must be its present ones, since
 * rowsOf tells tense by index. A hyphen stands for the space in a verb of two words.
 */
const PEOPLE = `
  pay pays paid paying | settle settles settled settling: lipa lipwa
  buy buys bought buying | purchase purchases purchased: nunua nunuliwa
  order orders ordered ordering: agiza agizwa
  approve approves approved approving: idhinisha idhinishwa
  ask-for asks-for asked-for asking-for | request requests requested requesting: omba ombwa
  handle handles handled handling | deal-with deals-with dealt-with dealing-with | work-on works-on worked-on working-on: shughulikia shughulikiwa
  enter enters entered entering | record records recorded recording | write writes wrote written | type types typed: andika andikwa
  send sends sent sending: tuma tumwa
  receive receives received receiving | get gets got getting: pata patikana
  use uses used using | spend spends spent spending: tumia tumika
  own owns owned owning: miliki milikiwa
  drive drives drove driven driving: endesha endeshwa
  sell sells sold selling: uza uzwa
  charge charges charged charging: toza tozwa
`;
/**
 * Same layout, but here "they" becomes zi and not wa: "have they arrived" is "zimefika" where
 * "have they paid" is "wamelipa".
 */
const THINGS = `
  arrive arrives arrived arriving | reach reaches reached reaching | get-there gets-there got-there getting-there | get-here gets-here got-here | get-in gets-in got-in | get-to gets-to got-to getting-to: fika fikiwa
  leave leaves left leaving | depart departs departed departing | set-off sets-off: ondoka ondolewa
  cross crosses crossed crossing | clear clears cleared clearing: vuka vushwa
  load loads loaded loading: pakia pakiwa
  offload offloads offloaded offloading | unload unloads unloaded unloading: shusha shushwa
  carry carries carried carrying | haul hauls hauled hauling: beba bebwa
  cost costs costing: gharimu gharimiwa
  expire expires expired expiring | run-out runs-out ran-out running-out: isha isha
  return returns returned returning | come-back comes-back came-back coming-back: rudi rudishwa
  go goes went gone going | head heads headed heading: enda enda
  start starts started starting | begin begins began begun: anza anzishwa
  finish finishes finished finishing: maliza malizika
  break-down breaks-down broke-down broken-down breaking-down: haribika haribika
  fill-up fills-up filled-up filling-up | refuel refuels refuelled refueled: jaza jazwa
  wait waits waited waiting: subiri subiriwa
  stand stands stood standing | sit sits sat sitting | park parks parked: simama simamishwa
  move moves moved moving: tembea tembea
`;

/**
 * Makes one map entry per form. "paid" stands third in its group, so it gets lipa, lipwa and
 * isPresent false.
 */
const rowsOf = (table: string, ofThings: boolean) =>
  table
    .trim()
    .split('\n')
    .flatMap((row) => {
      const [forms = '', said = ''] = row.split(': ');
      const [active = '', passive = ''] = said.split(' ');
      return forms.split('|').flatMap((verb) =>
        verb
          .trim()
          .split(' ')
          .map((form, at) => [form.replace('-', ' '), { active, passive, ofThings, isPresent: at < 2 }] as const),
      );
    });

const VERBS: ReadonlyMap<string, Saying> = new Map([...rowsOf(PEOPLE, false), ...rowsOf(THINGS, true)]);
/**
 * Not tied to the end of the text, because in "getting there" the -ing sits on the first word.
 */
const IS_DOING = /ing\b/;

export interface EnglishVerb extends Saying {
  /** How many words it has: "get there". */
  readonly length: number;
  readonly isDoing: boolean;
}

/** The verb with which a text begins. */
export function verbAt(words: readonly string[]): EnglishVerb | null {
  // Two words go before one, or "get there" would be found as "get" and come out as pata instead
  // of fika.
  for (const length of [2, 1]) {
    const said = words.slice(0, length).join(' ').toLowerCase();
    // With a single word left, the slice for two holds just that word; the length check keeps it
    // from being reported as two words long.
    const verb = words.length >= length ? VERBS.get(said) : undefined;
    if (verb) return { ...verb, length, isDoing: IS_DOING.test(said) };
  }
  return null;
}
