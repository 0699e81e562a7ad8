import { withoutPoliteness } from '@/assistant/reading/left-out/withoutPoliteness';
import { saysNothing } from '@/assistant/reading/words-left/wordAccount';
import { verbForms } from '../../reading/verbStems';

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
  '(?:(?:cash|supplier|balance|bank) )?(?:top-?ups?|top ups?|transfers?|withdraw(?:als?)?|personal|matumizi|monthly|revenue|mapato|income|expense|gharama)(?!\\p{L})';
/** "Kama kawaida" and "kama ile ya jana" make nothing depend on anything. */
const HAPPENS =
  '(?:(?:ni|u|a|tu|wa|i|zi|li|ya)(?:me|ta|ki)\\p{L}{3,}|(?:ni|u|a|tu|wa|i|zi|li|ya|ku|ha(?:wa|i|zi|tu|ku)?)na\\p{L}*|ha(?:tu|wa|i|zi|li|ku)\\p{L}{3,}|(?:i|zi|li|ya|wa|yu)(?:po|ko|mo))';
/** "Kama salio limeisha", but "iandike kama matumizi yake" */
const CONDITION = `kama(?! (?:kawaida|ile|hiyo|hizo|hii|hivyo|ya|mwezi|wiki|jana|juzi|\\p{L}+vyo\\p{L}*)(?!\\p{L}))(?=[^,.;]* ${HAPPENS}(?!\\p{L}))|if|ikiwa|endapo|iwapo|unless`;
/** "Usitoe", "tusilipe" */
const DENIAL =
  "(?:u|tu|ni|m|wa|a)si(?:i|zi|li|ya)?(?:to|lip|maliz|tum|hamish|wek|ongez|jaz|rekodi|andik|wap|mp)\\p{L}*|don'?t|do not";
/** "Kwenye funds zao", but "withdraw funds" */
const THEIR_FUNDS =
  "funds?(?= (?:[yz]a|[yz]ao|[yz]etu|of|at|with)(?!\\p{L}))|(?<=(?<!\\p{L})(?:their|our|kwenye|katika|to|into|\\p{L}+['’]s) )funds";
const AT_ALL =
  '(?: (?:hiyo|hap[ao]|kabisa|here|there|at all|(?:on|for|in) (?:this|that|it)(?: one)?|this time|safari hii))?';
/** "Bila benki", "benki haihusiki hapa", "hakuna hela iliyotoka benki" */
const NO_BANK = `(?:${[
  'non-?bank',
  '(?:bila|without|hakuna|no)(?: an?| any)?(?:(?: hela| pesa| fedha| money)? (?:iliyotoka|imetoka|from|ya)(?: the| kwenye)?)? (?:(?:benki?|bank)(?: accounts?)?|akaunti(?: ya benki)?|account)(?: (?:is |was )?involved| inayohusika)?',
  "(?:benki?|bank|akaunti|account) (?:haihusiki|haihusiani|haipo|haiguswi|isi(?:guswe|husike|husishwe)|is not involved|isn['’]t involved)",
  // "Si kupitia benki"
  '(?:sio|siyo|si|not) (?:kupitia|kwa|ya|through|via|by) (?:the )?(?:benki?|bank)',
  // "Hiyo haikutoka benki", "it didn't come out of the bank"
  'ha(?:i|zi|ku)(?:ku|ja)?(?:tok|pit|tolew)\\p{L}+ (?:kwenye |katika |kwa )?(?:benki?|bank|akaunti)(?: yoyote)?',
  // "Isiguse benki, ni refund", but not "isitoke benki ya Pwani"
  "(?:(?:i|zi|u|tu)si(?:i|zi)?(?:gus|tok|pit|tumi|husish)\\p{L}* (?:kwenye |katika |kwa )?|(?:do|does|should)(?: not|n['’]t) (?:touch|use|involve|go through|come from) (?:the |any )?)(?:benki?|bank)(?= *(?:$|[,.;]| (?:ni|hii|hiyo|kabisa|it|they|at all)(?!\\p{L})))",
  "(?:did not|didn['’]t|never|has not|hasn['’]t|not) (?:come |came |go |went )?(?:from|out of|through) (?:the |a |any |our )?(?:bank|account)(?: account)?",
].join('|')})${AT_ALL}`;
const BEGINS_CLAUSE = "(?:ni|ilikuwa|it['’]?s|it (?:is|was)|(?:wa|a)(?:me|li)\\p{L}+|they|just|only) ";
const WITHOUT_BANK = new RegExp(`(?<![\\p{L}\\d])${NO_BANK}(?![\\p{L}\\d])`, 'iu');
/** No account of the company has a part in it. */
export const namesNoBank = (words: string) => WITHOUT_BANK.test(words);
/** "Tusiimalize yote": how much is paid stands elsewhere. */
const NOT_ALL =
  '(?:u|tu|ni|m|wa|a)si(?:i|zi|li|ya)?(?:lip|maliz)\\p{L}* (?:yote|zote|lote)|not (?:all|the (?:whole|full))(?: of it| amount)?|sio (?:yote|zote|lote)';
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
const RECORDS = `${verbForms('rekodi, sajili, andik-, sahihish-, rekebish-')}|(?:i|zi|ya|li)(?:wek(?:e|we)|ingiz(?:e|we)|rekodiwe|fany(?:e|we|ike))`;
/** Whatever joins and greets is known by `saysNothing`. */
const SMALL = [
  RECORDS,
  'kabla (?:si|ni|hu)ja(?:ku)?sahau|before i forget',
  // "QIM kama kawaida", "paid direct from …"
  '(?:kama )?(?:kawaida|siku zote)|as (?:usual|always)|moja kwa moja|direct(?:ly)?|straight|(?<=\\d\\p{L}* )kamili',
  'kwa hiyo|in order to|hebu|pia|na(?:y[eo]|o|zo|lo|cho)|so|tena|only|just|over|out(?! of)|shs?|please|u?nisaidie|namba|nambari|number|(?:no|nr)\\.?(?=\\s*$)',
  'kwa niaba y(?:etu|ake|ao)|on (?:our|his|her|their) behalf|zetu|letu|nadhani|nafikiri|i think|between|kidogo|a bit|wire(?= )|value(?=\\s*$)|(?:anza|tuanze) (?:upya|tena)|start (?:over|again|afresh)|(?:i|zi|li|ya)li(?:yo|zo|lo)(?:ko|po|mo)',
  '(?:weka|andika|ingiza|record|add) (?:hii|hiyo|hizi|this|these)',
  'mwingine|another|kuna|pale|hapo|huko|kule|haya|hizi|hayo|yafuatayo|get|as|him|kaomba|charge(?: it| this)?(?: to)?|ile|(?:i|li|zi|ya)we|own|kwetu|them|lao|yao|wao|zao|lake|yake|zake|wake|her|his|their|they|he|she|yeye|it|i|one|yes|has|have|had|been|was|went|came|think|wants?|needs?',
  '(?:a|wa|i)(?:na|me|li)(?:tu)?(?:toz|chaj)\\p{L}+|charg(?:es?|ed|ing) us',
  '(?:milioni |laki |elfu |pesa |hela |fedha )?(?:(?:hizo|hiyo) (?:zote|yote|hizo|hiyo)|(?:zote|yote) (?:hizo|hiyo))|all of (?:it|that)|humo|(?:i|zi)tumike|should(?: come| be| go)?|asked(?= for)|chap ?chap|fasta',
  '(?:a|wa|i|zi)na(?:taka|hitaji|omba)|(?:a|wa)(?:me|li)(?:omba|kubali)|agreed to|(?:ni(?:li|me|ka)|usi|tusi)sahau|don.?t forget|mapema|kwanza|first|against|kwake|kwao',
  'ni?nge(?:omba|penda)|tunge(?:omba|penda)|(?:ni|tu)na(?:omba|taka|hitaji)|angalia|hakikisha|kwa usawa|sawa(?: kwa sawa)?|equally|evenly|hi+|hello|hallo|hey|mambo|shikamoo|niaje|mbona|anyway|by the way|btw|aisee|oya|bro|could|would|kindly|(?:may|can) (?:i|we|you)|funds|amba(?:yo|zo|lo|cho|vyo|ye|o)|wale(?: wa)?|(?:i|u|li|ya|zi|wa)(?:po|ko|mo)',
  'kuanzia|starting(?: from)?|effective|asubuhi|mchana|jioni|morning|afternoon|evening',
  // "T 632 DFU lina bima ya mwezi", "5m kati ya hizo", "yaani 240,000"
  // "2m more", "pay it back"
  'more|off|back|nyongeza(?= ya\\s*$)',
  '(?:li|i|zi|a|wa|tu|ni)na|kati ya hi(?:zo|yo)|yaani|both|are|were',
  '(?:ni|tu)me(?:i|zi)?ona|naona|i (?:can )?see',
  // "A new one for this month"
  'new one|bas|pamoja na',
  // "Sikiliza, yule mama Zainabu alinipigia simu"
  'sikiliza(?:ni)?|listen|(?:yule|huyu) (?:mama|mzee|bwana|dada|kaka)(?=\\s*$)|(?:a|wa)(?:me|li)(?:ni|tu)?pigi?a simu',
].join('|');

/** What somebody finishes who pays: "amemaliza deni", "amemaliza HL-0382" */
const OF_DEBT =
  'ku(?:i|zi|m|wa)?lip|(?:ma)?deni|malipo|[yzl]ote|kila|invoice|ankara|bil|[a-z]{1,6}-?\\d|leo|jana|kwa|na(?!\\p{L})';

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
  [
    'receipt(?= of )|payment(?= from )|customer payments?|malipo(?= ya [a-z]{1,6}-?\\d)|(?:gave|given|sent|paid|refunded) us',
    { is: 'verb', sense: 'earn' },
  ],
  // "Kimetolewa", "zilizotolewa jana"
  ['(?:ki|zi|i|li|ya)(?:me|li|na)(?:cho|zo|yo|lo)?(?:tolewa|chukuliwa)', { is: 'verb', sense: 'take' }],
  // Each cost of a truck is paid out of the funds of whoever sold it.
  [
    '(?:kila (?:moja|mmoja) )?(?:ku)?toka (?:kwenye |katika )?(?:salio|balance|funds) (?:[yzl]a )?suppliers? (?:wake|wao|yake)|(?:each )?from (?:their|its|the) (?:own )?suppliers?(?:.s?)? (?:balance|funds)',
    { is: 'small' },
  ],
  // Out of which account, nobody can tell.
  ['(?<=(?:kutoka|from) )(?:hapo|huko|there)', { is: 'plain' }],
  ['cash(?= (?:from|out of|ku?toka) )', { is: 'verb', sense: 'take' }],
  // "Ulinzi wametoa credit note" takes nothing out.
  ['(?:a|wa)(?:me|li)(?:tu)?(?:to|p|andik|tum|lete)\\p{L}*(?= credit notes?)', { is: 'small' }],
  ['credit notes?', { is: 'plain' }],
  // It doubles no amount.
  ['double[ -]charg(?:e[ds]?|ing)', { is: 'plain' }],
  // "The overcharge they gave back"
  ['(?:gave|given) (?:(?:it|this|that) )?back', { is: 'plain' }],
  ['bank (?:charges?|fees?|levy|commission)|(?:makato|ada|tozo|gharama) ya (?:benki?|bank)', { is: 'plain' }],
  ['(?:need|want|nahitaji|nataka) (?:some )?(?:cash|money|hela|pesa)', { is: 'verb', sense: 'take' }],
  // "Ankara ya umeme" is what is paid, and none that the company has written.
  [
    '(?:ankara|invoices?|bili) (?:[yz]a|for) (?:umeme|maji|simu|internet|intaneti|electricity|water|phone)',
    { is: 'plain' },
  ],
  // "Until they have 3m", "to reach 3m"
  [
    '(?:until|till) (?:they|it|he) (?:have|has|is|are|reach(?:es)?)(?=\\s*$)|to (?:reach|have|make)(?=\\s*$)',
    { is: 'small' },
  ],
  // "Rusumo can spare six million"
  ['(?:can|could) (?:spare|afford)', { is: 'small' }],
  // "Milioni kumi za kutumia mbele", "10m to use later"
  ['(?:za|ya) kutumia (?:mbele(?:ni)?|baadaye|badae|huko)|(?:to use|for use) (?:later|ahead|there)', { is: 'small' }],
  // "Nataka kufanya topup"
  ['(?:ku)?fanya|(?:make|do)(?= (?:a|the) )', { is: 'small' }],
  // "Weka kama topup", "iandike kama cash withdraw"
  [`kama(?= ${KIND})`, { is: 'small' }],
  // "Weka withdraw ya jumapili"
  [`(?:weka|ingiza|ongeza|andaa|tayarisha|add|put|prepare)(?= (?:an? )?${KIND})`, { is: 'small' }],
  // Only funds get money without one.
  [`${NO_BANK}(?=\\s*(?:$|[,.;]|${BEGINS_CLAUSE}))`, { is: 'topic', topic: 'balance' }],
  ['remove(?= (?:some )?(?:cash|money))', { is: 'verb', sense: 'take' }],
  // "Walitutoza mara mbili" doubles no amount.
  ['(?:a|wa|i|zi)(?:me|li)(?:tu)?(?:toz|kat)\\p{L}* mara (?:mbili|tatu)', { is: 'small' }],
  [CONDITION, { is: 'condition' }],
  [NOT_ALL, { is: 'turn' }],
  ['kama(?= )', { is: 'small' }],
  [DENIAL, { is: 'denial' }],
  sharing('(?:kwa )?kila (?:mmoja|moja|gari|lori|truck)|each(?: (?:one|truck))?|apiece|(?:per|every) truck', 'each'),
  sharing(
    'nusu (?:kwa )?nusu|half (?:and )?half|fifty[ -]?fifty|(?:kwa )?(?:jumla|pamoja(?! na(?!\\p{L})))|(?:ku|i|u|wa|tu|zi|ya)?gaw(?:a|e|iwe|ana|ane|anye|anywe|anya)|split|shared|share (?:it|this|them|equally|over|across|among|between)(?: (?:over|across|among|between))?|total|in all|altogether|together(?! with)',
    'whole',
  ),
  topic(
    '(?:monthly|indirect)(?: (?:expenses?|costs?|exp))?|(?:gharama )?(?:ya|za|wa|kila|per|every|for the|of the) (?:mwezi|month)|a month(?! ago)|kwa mwezi(?! wa)|mwezi(?=\\s*$)',
    'monthly',
  ),
  // "Bado haijalipwa", "deni la weighbridge": it waits in the books.
  topic(
    '(?:bado )?(?:ha(?:i|zi|li|ya)ja(?:sha)?lipwa|hatuja(?:sha|maliza ku)?(?:i|zi|li|m|wa)?lip(?:a|ia)|(?:tu|i|li|zi)na(?:yo|lo|zo)?daiwa)|' +
      '(?:ambayo |ambalo |ambazo )?(?:bado )?(?:i|li|zi)(?:ko|po|liyo|lilo|lizo) wazi|(?:that is |which is )?(?:still )?(?:unpaid|outstanding|not (?:yet )?(?:been )?paid(?: yet)?|open(?=\\s*(?:$|[,.;]))|(?<=the )open)|deni(?= [ly]a(?!\\p{L}))|(?<=punguz\\p{L} (?:[^,.;]+ )?)deni|(?:a|wa)na(?:tu)?dai|we (?:still )?owe(?: them)?',
    'debt',
  ),
  topic(THEIR_FUNDS, 'balance'),
  [SMALL, { is: 'small' }],
  // "Weka 6m Bima Salama badala yake": what it takes the place of was said before.
  ['badala y(?:ake|ao)|instead(?! of)', { is: 'small' }],
  [TURNS, { is: 'turn' }],
  topic('(?:cash |bank )?(?:with?dra(?:w(?:als?)?)|wd|widraw|withraw)', 'withdrawal'),
  topic('(?:balance )?(?:transfers?|trasfer|trf|tfr)|uhamisho', 'transfer'),
  topic('(?:supplier )?(?:top[ -]?ups?|tpup)|prepaid(?! (?:ya )?(?:simu|umeme|luku|maji|internet))', 'topup'),
  // "Nataka kuongeza hela kwa supplier"
  topic(
    '(?:ku|tu|u)?(?:ongez|wek|jaz)[ae] (?:hela|pesa|fedha|salio) (?:kwa|la|kwenye) (?:supplier|msambazaji)(?=\\s*$)',
    'topup',
  ),
  topic('(?:salio|balances?|opening balance)(?: entry)?', 'balance'),
  // "Owners' expenses", "gharama ya mmiliki", "on his owner account"
  topic("(?:truck )?owner(?:s?['’]s?|s)? (?:revenues?|income|earnings)|mapato ya (?:m|wa)miliki", 'revenue'),
  topic(
    "(?:truck )?owner(?:s?['’]s?|s)? (?:personal )?(?:expenses?|exp|costs?)|(?:gharama|matumizi) (?:(?:y|z)(?:ake|ao) )?[yz]a (?:(?:m|wa)miliki|owners?)|" +
      '(?<=(?:kama|kwenye|katika|kwa) )matumizi (?:yake|yao)|' +
      "(?:his|her|their|the) (?:truck )?owner(?:['’]s)? account(?: of)?|akaunti y(?:ake|ao) ya (?:m|wa)miliki(?: wa (?:ma)?(?:lori|gari))?",
    'personal',
  ),
  topic('(?:kodi ya )?(?:revenues?|rev|mapato|income|kipato|pato)(?:(?: y(?:ake|ao))? binafsi)?', 'revenue'),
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
    '(?:the )?(?:whole|full)(?: amount)?|in full|what (?:was|is) left|(?:the )?rest(?= of )|all of (?:it|that)|all(?=\\s*$| (?:the )?trucks)|yote|lote|zote|iliyobaki|kilichobaki|remaining',
    { is: 'whole' },
  ],
  verb('to-, tok-, chuku-, chomo-, kop-, take, took, taken, withdrew, withdrawn, borrow(?:ed)?', 'take'),
  // "Tumewatumia Gurudumu", but "tumetumia"
  [`(?:ni|tu|u|a|wa)?(?:me|li|na)?(?:wa|mu?)tumi[ae](?:ni)?`, { is: 'verb', sense: 'give' }],
  verb('nunu-, tumi-, spent, spend, used, bought, buy', 'spend'),
  verb('punguz-, ondo-, reduce', 'reduce'),
  // "Gurudumu wamekata 200k kwenye salio"
  ['(?:a|wa)(?:me|li|na)(?:tu)?kat(?:a|wa)|deducted', { is: 'verb', sense: 'reduce' }],
  // "Hamishia Ulinzi 1m" puts it there.
  ['(?:put|note|write) down', { is: 'verb', sense: 'put' }],
  ['fungua(?= (?:invoice|ankara) mpya)', { is: 'verb', sense: 'make' }],
  ['pokea|earned', { is: 'verb', sense: 'earn' }],
  verb(
    'hamishi[ae], wek-, wekee-, eke(?:we|e)?, ongez-, jaz-, ingi-, ingiz-, add, increase, deposit, put, fund',
    'put',
  ),
  verb('hamish-, sogez-, rudish-, rejesh-, moved?, shift(?:ed)?', 'move'),
  // "T 504 DWS imemaliza kushusha", "amemaliza mafuta", "has cleared the border": no debt is settled.
  [
    `(?:i|li|zi|ya)(?:me|li)(?:sha)?maliz(?:a|ia)|(?:a|ka)(?:me|li)?(?:sha)?maliz(?:a|ia)(?= (?!${OF_DEBT})\\p{L})|clear(?:ed)?(?= (?:the )?(?:border|customs|port)(?!\\p{L}))`,
    { is: 'plain' },
  ],
  verb('lip-, maliz-, pay, paid, settled?, clear(?:ed)?', 'pay'),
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

export const isOrderWord = (word: string) => orderWordAt(word, 0)?.to === word.length;
