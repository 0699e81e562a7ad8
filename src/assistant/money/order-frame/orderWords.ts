import { verbForms } from '../../reading/verbStems';
import { withoutPoliteness } from '../../reading/withoutPoliteness';
import { saysNothing } from '../../reading/wordAccount';

/** What a verb does with money: "earn" is what others do when they pay the company. */
export type Sense = 'take' | 'spend' | 'pay' | 'give' | 'move' | 'put' | 'reduce' | 'make' | 'earn';
/** What a noun calls an order. */
export type Topic =
  'withdrawal' | 'transfer' | 'topup' | 'balance' | 'personal' | 'revenue' | 'expense' | 'monthly' | 'bill' | 'debt';
export type Side = 'from' | 'to';
export type Method = 'check' | 'mobile' | 'atm' | 'cash';

export type OrderWord =
  | { readonly is: 'verb'; readonly sense: Sense }
  | { readonly is: 'topic'; readonly topic: Topic }
  | { readonly is: 'side'; readonly side: Side }
  /** Says of what sort the next name is. */
  | { readonly is: 'label'; readonly sort: 'account' | 'supplier' | 'owner' | 'customer' | 'company' | 'truck' }
  | { readonly is: 'method'; readonly method: Method }
  /** "Kwa ajili ya": what the money is for follows. */
  | { readonly is: 'sake' }
  /** All that is owed. */
  | { readonly is: 'whole' }
  /** Of several trucks: whose the amount is. */
  | { readonly is: 'sharing'; readonly sharing: 'each' | 'whole' }
  /** "Kama salio lao limeisha" */
  | { readonly is: 'condition' }
  /** "Tusitoe", "hatujalipa": it isn't done, or shall not be. */
  | { readonly is: 'denial' }
  /** Turns round what stands beside it, or makes it depend on something. */
  | { readonly is: 'turn' }
  /** "Kwa sababu": what follows orders nothing. */
  | { readonly is: 'reason' }
  /** A phrase that only says what for, whatever its words are. */
  | { readonly is: 'plain' }
  /** Says nothing, or joins its neighbours. */
  | { readonly is: 'small' };

type Row = readonly [said: string, meaning: OrderWord];
type Labelled = Extract<OrderWord, { is: 'label' }>['sort'];

const topic = (said: string, each: Topic): Row => [said, { is: 'topic', topic: each }];
const verb = (stems: string, sense: Sense): Row => [verbForms(stems), { is: 'verb', sense }];
const side = (said: string, each: Side): Row => [said, { is: 'side', side: each }];
const label = (said: string, sort: Labelled): Row => [said, { is: 'label', sort }];
const method = (said: string, each: Method): Row => [said, { is: 'method', method: each }];
const sharing = (said: string, each: 'each' | 'whole'): Row => [said, { is: 'sharing', sharing: each }];

/** What an order is called. */
const KIND =
  '(?:(?:cash|supplier|balance|bank) )?(?:top-?up|top up|transfer|withdraw(?:al)?|personal|matumizi|monthly|revenue|mapato|income|expense|gharama)(?!\\p{L})';
/** "Kama ile ya jana" makes nothing depend on anything, nor does "50k tu baada ya kazi". */
const CONDITION =
  'kama(?! (?:ile|hiyo|hizo|hii|ya|mwezi|wiki|jana|juzi)\\b)(?= )|if|ikiwa|endapo|iwapo|unless|only after|tu baada ya(?= (?:\\p{L}+ )?ku\\p{L}{4})';
/** "Usitoe", "tusilipe" */
const DENIAL = "(?:u|tu|ni|m|wa|a)si(?:to|lip|tum|hamish|wek|ongez|jaz|rekodi|andik|wap|mp)\\p{L}*|don'?t|do not";
/** They leave out, take back, or say when. */
const TURNS = [
  'bila|without|lakini|ila|but|sio|siyo|si|not|isipokuwa|ispokuwa|except|excluding|minus|kasoro|wala|uki(?:ondo|ach|to)a|kila|every',
  'au|or|ama|badala|instead|kama|nusu|half|robo|quarter|mara|twice|double|hapana|no|never|cancel|skip|ghairi|sitisha|futa|acha|stop',
  // Neither beside an amount nor in an account's name
  'usd|dola|dollars?',
  'wait|subiri|ngoja|already|bado|later|baadaye|badae|ijayo|ujao|next|kabla|before|until',
  // "Hatujalipa", "atalipa", "tungelipa"
  'ha(?:tu|wa|i|zi|ja|u|ku)?(?:ja|ta)\\p{L}{3,}|(?:ni|tu|wa|a|u)ta(?!fadhali|tu\\b)\\p{L}{3,}|(?:ni|u|a|tu|m|wa|i|zi)(?:si)?nge(?:li)?\\p{L}{3,}',
].join('|');
const RECORDS = `${verbForms('rekodi, andik-, sahihish-, rekebish-')}|(?:i|zi|ya|li)(?:wek(?:e|we)|ingiz(?:e|we)|rekodiwe|fany(?:e|we|ike))`;
/** Whatever joins and greets is known by `saysNothing`. */
const SMALL = [
  RECORDS,
  'kwa hiyo|in order to|hebu|pia|naye|nao|so|tena|only|just|over|out(?! of)|shs?|please|u?nisaidie|namba|nambari|number|(?:no|nr)\\.?(?=\\s*$)',
  'kwa niaba y(?:etu|ake|ao)|on (?:our|his|her|their) behalf|zetu|letu|nadhani|nafikiri|i think|between|kidogo|a bit|wire(?= )|value(?=\\s*$)|(?:anza|tuanze) (?:upya|tena)|start (?:over|again|afresh)|(?:i|zi|li|ya)li(?:yo|zo|lo)(?:ko|po|mo)',
  '(?:weka|andika|ingiza|record|add) (?:hii|hiyo|hizi|this|these)',
  'mwingine|another|kuna|pale|hapo|huko|kule|haya|hizi|hayo|yafuatayo|get|as|him|kaomba|charge(?: it| this)?(?: to)?|ile|(?:i|li|zi|ya)we|own|kwetu|them|lao|yao|wao|zao|lake|yake|zake|wake|her|his|their|they|he|she|it|i|one|yes|has|have|had|been|was|went|came|think|wants?|needs?',
  '(?:a|wa|i)(?:na|me|li)(?:tu)?(?:toz|chaj)\\p{L}+|charg(?:es?|ed|ing) us',
  '(?:milioni |laki |elfu |pesa |hela |fedha )?(?:(?:hizo|hiyo) (?:zote|yote|hizo|hiyo)|(?:zote|yote) (?:hizo|hiyo))|all of (?:it|that)|humo|(?:i|zi)tumike|should(?: come| be| go)?|asked(?= for)|chap ?chap|fasta',
  '(?:a|wa|i|zi)na(?:taka|hitaji|omba)|(?:a|wa)(?:me|li)(?:omba|kubali)|agreed to|ni(?:li|me|ka)sahau|mapema|kwanza|first|against|kwake|kwao',
  'ni?nge(?:omba|penda)|tunge(?:omba|penda)|(?:ni|tu)na(?:omba|taka|hitaji)|angalia|hakikisha|kwa usawa|sawa(?: kwa sawa)?|equally|evenly|hi+|hello|hallo|hey|mambo|shikamoo|niaje|mbona|anyway|by the way|btw|aisee|oya|bro|could|would|kindly|(?:may|can) (?:i|we|you)|funds|wale(?: wa)?|(?:i|u|li|ya|zi|wa)(?:po|ko|mo)',
  'asubuhi|mchana|jioni|morning|afternoon|evening',
  // "T 632 DFU lina bima ya mwezi", "5m kati ya hizo", "yaani 240,000"
  '(?:li|i|zi|a|wa|tu|ni)na|kati ya hi(?:zo|yo)|yaani|both',
  // "Sikiliza, yule mama Zainabu alinipigia simu"
  'sikiliza(?:ni)?|listen|(?:yule|huyu) (?:mama|mzee|bwana|dada|kaka)(?=\\s*$)|(?:a|wa)(?:me|li)(?:ni|tu)?pigi?a simu',
].join('|');

/** The first that fits at a place counts, with as many words as it can have. */
const WORDS = [
  ['kwa ajili ya', { is: 'sake' }],
  [
    'because(?: of)?|coz|cos|cuz|kwa sababu(?: ya)?|maana|kwani|kwa kuwa|since(?= (?:the|we|they|he|she)\\b)',
    { is: 'reason' },
  ],
  // It only tells how money came.
  ['(?:by|via|through|kwa) (?:bank |wire |cash )?transfer|kwa njia ya (?:benki?|bank)', { is: 'small' }],
  ['(?:ila|lakini|but)(?= (?:the )?(?:tarehe|date)\\b)', { is: 'small' }],
  // "Need to withdraw"
  ['to(?= (?:with?draw|take|pay|buy|send|top|move|transfer|record|add|make|get|put|book)\\b)', { is: 'small' }],
  ['receipt(?= of )|payment(?= from )', { is: 'verb', sense: 'earn' }],
  ['bank (?:charges?|fees?|levy|commission)|(?:makato|ada|tozo|gharama) ya (?:benki?|bank)', { is: 'plain' }],
  ['(?:need|want|nahitaji|nataka) (?:some )?(?:cash|money|hela|pesa)', { is: 'verb', sense: 'take' }],
  ['cash(?= (?:from|out of|ku?toka) )', { is: 'verb', sense: 'take' }],
  // "Ankara ya umeme" is what is paid, and none that the company has written.
  [
    '(?:ankara|invoices?|bili) (?:[yz]a|for) (?:umeme|maji|simu|internet|intaneti|electricity|water|phone)',
    { is: 'plain' },
  ],
  // Here he is no courtesy.
  ['(?:boss|bosi|mkuu) (?:ame|ali|ka)\\p{L}{3,}', { is: 'plain' }],
  // "Rusumo can spare six million"
  ['(?:can|could) (?:spare|afford)', { is: 'small' }],
  // "Nataka kufanya topup"
  ['(?:ku)?fanya|(?:make|do)(?= (?:a|the) )', { is: 'small' }],
  // "Weka kama topup", "iandike kama cash withdraw"
  [`kama(?= ${KIND})`, { is: 'small' }],
  // "Weka withdraw ya jumapili"
  [`(?:weka|ingiza|ongeza|andaa|tayarisha|add|put|prepare)(?= (?:an? )?${KIND})`, { is: 'small' }],
  // Only funds get money without one.
  ['(?:bila|without)(?: an?)? (?:benki?|bank|akaunti|account)(?=\\s*(?:$|[,.;]))', { is: 'topic', topic: 'balance' }],
  ['remove(?= (?:some )?(?:cash|money))', { is: 'verb', sense: 'take' }],
  // "Walitutoza mara mbili" doubles no amount.
  ['(?:a|wa|i|zi)(?:me|li)(?:tu)?(?:toz|kat)\\p{L}* mara (?:mbili|tatu)', { is: 'small' }],
  // "Kama tulivyokubaliana" is no condition.
  ['kama (?:kawaida|\\p{L}+vyo\\p{L}*)', { is: 'plain' }],
  [CONDITION, { is: 'condition' }],
  [DENIAL, { is: 'denial' }],
  sharing('(?:kwa )?kila (?:mmoja|moja|gari|lori|truck)|each(?: (?:one|truck))?|apiece|(?:per|every) truck', 'each'),
  sharing(
    '(?:kwa )?(?:jumla|pamoja)|(?:ku|i|u|wa|tu|zi|ya)?gaw(?:a|e|ana|ane|anye|anywe|anya)|split|shared|share (?:it|this|them|equally|over|across|among|between)(?: (?:over|across|among|between))?|total|in all|altogether|together(?! with)',
    'whole',
  ),
  topic(
    '(?:monthly|indirect)(?: (?:expenses?|costs?|exp))?|(?:gharama )?(?:ya|za|wa|kila|per|every|for the|of the) (?:mwezi|month)|a month(?! ago)|kwa mwezi(?! wa)|mwezi(?=\\s*$)',
    'monthly',
  ),
  // "Bado haijalipwa", "deni la weighbridge": it waits in the books.
  topic(
    '(?:bado )?(?:ha(?:i|zi|li|ya)ja(?:sha)?lipwa|hatuja(?:sha)?(?:i|zi|li|m|wa)?lip(?:a|ia)|(?:tu|i|li|zi)na(?:yo|lo|zo)?daiwa)|' +
      '(?:ambayo |ambalo |ambazo )?(?:bado )?(?:i|li|zi)(?:ko|po|liyo|lilo|lizo) wazi|(?:that is |which is )?(?:still )?(?:unpaid|outstanding|open(?=\\s*(?:$|[,.;])))|deni(?= [ly]a(?!\\p{L}))',
    'debt',
  ),
  [SMALL, { is: 'small' }],
  [TURNS, { is: 'turn' }],
  topic('(?:cash |bank )?(?:with?dra(?:w(?:als?)?)|wd|widraw|withraw)', 'withdrawal'),
  topic('(?:balance )?(?:transfers?|trasfer|trf|tfr)|uhamisho', 'transfer'),
  topic('(?:supplier )?(?:top[ -]?up|tpup)|recharge', 'topup'),
  // "Nataka kuongeza hela kwa supplier"
  topic(
    '(?:ku|tu|u)?(?:ongez|wek|jaz)[ae] (?:hela|pesa|fedha|salio) (?:kwa|la|kwenye) (?:supplier|msambazaji)(?=\\s*$)',
    'topup',
  ),
  topic('(?:salio|balances?|opening balance)(?: entry)?', 'balance'),
  // "Owners' expenses", "gharama ya mmiliki", "on his owner account"
  topic("(?:truck )?owner(?:s?['’]s?|s)? (?:revenues?|income|earnings)|mapato ya (?:m|wa)miliki", 'revenue'),
  topic(
    "(?:truck )?owner(?:s?['’]s?|s)? (?:personal )?(?:expenses?|exp|costs?)|(?:gharama|matumizi) (?:(?:y|z)(?:ake|ao) )?[yz]a (?:m|wa)miliki|" +
      "(?:his|her|their) (?:truck )?owner(?:['’]s)? account|akaunti y(?:ake|ao) ya (?:m|wa)miliki",
    'personal',
  ),
  topic('(?:kodi ya )?(?:revenues?|rev|mapato|income|kipato|pato)(?: binafsi)?', 'revenue'),
  topic('personal(?: (?:expenses?|exp|costs?))?|(?:matumizi |gharama )?binafsi|p exp(?:ense)?', 'personal'),
  // "Add it to the truck's costs"
  topic("(?:the )?trucks?['’]?s? (?:costs?|expenses?)", 'expense'),
  topic('expenses?|exp|matumizi|gharama', 'expense'),
  topic('(?:new )?(?:invoices?|ankara|inv)(?: mpya)?', 'bill'),
  side(
    '(?:ku)?to?ka|kutok|(?:i|zi|li|ya)toke|from|out of|via|kupitia|through|chanzo|source|us(?:e|ing)|kutumia|(?:i|zi)?kat(?:a|we)|deduct(?:ed)?',
    'from',
  ),
  // "Anayepokea ni Mizani", "the receiver is Gurudumu"
  side(
    '(?:(?:a|wa)na(?:ye|o)(?:toa|tuma|lipa)|mtoaji|mtumaji|(?:the )?(?:sender|giver|payer))(?: (?:ni|awe|is|should be))?',
    'from',
  ),
  side(
    '(?:(?:a|wa)na(?:ye|o)(?:pewa|pokea|pata|lipwa|tumiwa|ongezewa)|mpokeaji|(?:the )?(?:receiver|recipient|payee))(?: (?:ni|awe|is|should be))?',
    'to',
  ),
  side('kwe?nda|kuelekea|to|into|onto|(?:li|i|zi|ya|u)ende|>+|->|→', 'to'),
  label('(?:benki?|bank|akaunti?|account|acc)(?: ya)?', 'account'),
  label('suppliers?|wasambazaji|msambazaji', 'supplier'),
  label('truck owners?|owners?|mmiliki|mwenye (?:gari|lori|magari|malori)', 'owner'),
  label('wateja|mteja|customers?|client', 'customer'),
  // "Magari ya Mariam Shayo yaliyo chini ya QIM TRANSPORT"
  label(
    '(?:ya|i|zi|li)li(?:yo|zo|lo)(?:(?:sajiliwa|andikishwa)(?: (?:chini ya|kwa jina la|kwa|kwenye|na))?| (?:chini ya|kwa jina la|kwenye))|registered(?: (?:under|to|with))?|(?:that are |which are )?under(?= \\p{L})',
    'company',
  ),
  label('(?:invoice )?person|registration(?: name)?|reg name|jina', 'company'),
  label('magari|malori|gari|lori|trucks?', 'truck'),
  method('cheque|check|cheki|chaki|hundi', 'check'),
  method('mobile|m-?pesa|tigo ?pesa|airtel money|(?:kwa |njia ya )simu', 'mobile'),
  method('atm', 'atm'),
  method('cash|taslimu', 'cash'),
  [
    '(?:the )?(?:whole|full)(?: amount)?|in full|what (?:was|is) left|(?:the )?rest(?= of )|all(?=\\s*$| (?:the )?trucks)|yote|lote|zote|iliyobaki|kilichobaki|remaining',
    { is: 'whole' },
  ],
  verb('to-, tok-, chuku-, chomo-, kop-, take, took, taken, borrow(?:ed)?', 'take'),
  // "Tumewatumia Gurudumu", but "tumetumia"
  [`(?:ni|tu|u|a|wa)?(?:me|li|na)?(?:wa|mu?)tumi[ae](?:ni)?`, { is: 'verb', sense: 'give' }],
  verb('nunu-, tumi-, spent, spend, used, bought, buy', 'spend'),
  verb('punguz-, ondo-, reduce', 'reduce'),
  // "Hamishia Ulinzi 1m" puts it there.
  ['(?:put|note|write) down', { is: 'verb', sense: 'put' }],
  ['fungua(?= (?:invoice|ankara) mpya)', { is: 'verb', sense: 'make' }],
  ['pokea|earned', { is: 'verb', sense: 'earn' }],
  verb('hamishi[ae], wek-, wekee-, ongez-, jaz-, ingi-, ingiz-, add, increase, deposit, put, fund', 'put'),
  verb('hamish-, rudish-, rejesh-, moved?, shift(?:ed)?', 'move'),
  verb('lip-, maliz-, pay, paid, settled?, cleared?', 'pay'),
  verb('p-, pati-, hami-, tum-, pelek-, pelekee-, give, gave, send, sent', 'give'),
  verb('und-, tengenez-, anda-, create, make, prepare, raise, issue', 'make'),
] satisfies readonly Row[];
/** No word ends within another; a sign may touch the next. */
const EACH = WORDS.map(([said, meaning]) => ({
  said: new RegExp(`(?:${said})(?!(?<=[\\p{L}\\d])[\\p{L}\\d])`, 'iuy'),
  meaning,
}));

/** Do words speak of money that is booked, whoever is named? */
export function namesDeed(words: string): boolean {
  return [...words.matchAll(/(?<![\p{L}\d])\p{L}/gu)].some(({ index }) => {
    const is = orderWordAt(words, index)?.meaning.is;
    return is === 'verb' || is === 'topic' || is === 'sake';
  });
}

const DEEDS = 'to[ae]|hamish|tum|lip|ongez|wek|jaz|ingiz|rekodi|andik|fanya';
/** "Nataka kutoa cash", "nitoe pesa ya maua", "I need cash …": an order, whatever is still to be said. */
const WANTS_DEED = new RegExp(
  [
    String.raw`^(?:\p{L}+[\s,]+){0,3}?(?:nataka|tunataka|naomba|tunaomba|nahitaji|tunahitaji|ningependa)(?:\s+u?nisaidie)?\s+ku(?:${DEEDS})`,
    String.raw`^(?:ni|u|tu)to[ae]\s+(?:pesa|hela|fedha|cash)(?!\p{L})`,
    String.raw`^(?:andaa|tayarisha|fanya|prepare)\s+(?:an?\s+)?(?:top-? ?up|transfer|withdraw)`,
    String.raw`^cash\s+(?:from|out of|ku?toka)(?!\p{L})`,
    String.raw`\b(?:i|we)\s+(?:need|want|would like)\s+(?:(?:some\s+)?(?:cash|money)|to\s+(?:make|do|move|transfer|pay|withdraw|add|top|record|book))(?!\p{L})`,
  ].join('|'),
  'iu',
);

export function wantsDeed(words: string): boolean {
  return WANTS_DEED.test(withoutPoliteness(words).trim());
}

/** What the words of an order that stand at a place mean for it; null for words that say something of their own. */
export function orderWordAt(words: string, from: number): { readonly to: number; readonly meaning: OrderWord } | null {
  for (const { said, meaning } of EACH) {
    said.lastIndex = from;
    const found = said.exec(words);
    if (found) return { to: from + found[0].length, meaning };
  }
  const [word = ''] = /^[\p{L}\d'’]+/u.exec(words.slice(from)) ?? [];
  return saysNothing(word) ? { to: from + word.length, meaning: { is: 'small' } } : null;
}
