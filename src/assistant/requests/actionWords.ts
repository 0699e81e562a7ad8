import type { ModuleId } from '@/core/navigation/moduleIds';
import { businessDay } from '@/core/time/businessTime';
import { findWordPositions } from '@/records/matching/mentions';
import { normTruckPlate } from '@/records/trucks/plates';

import { modulePhraseCatalog } from '../language/modulePhrases';
import type { AssistantAction } from './assistantAction';
import type { Meaning } from './meanings';
import { readRequest, type UnderstoodRequest } from './readRequest';
import { isVerb } from './wordMeanings';

/**
 * The words that each action can explain. If a message has others, the action isn't run. These first ones are about
 * trucks.
 */
const FLEET = 'lori gari magari malori truck trucks gani which zipi';
const OF_TOPIC: Readonly<Record<string, string>> = {
  installments:
    'installment installments instalment instalments mkopo wa kila mwezi jumla mwezi huu this month active plan plans',
  long_due: 'long due overdue kale zamani orders order maagizo',
  pay_fit:
    'naweza ninaweza tunaweza kulipa pay salio linatosha balance orders zinazotosha ninachoweza can i what leo wiki hii',
  customer_delay:
    'cargo delay delayed no hakuna mizigo mzigo imechelewa umechelewa customer mteja amechelewa wamechelewa bora best bila is',
  allocate_truck: `gawa allocate truck lori karibu na destination near iko liko ${FLEET}`,
  documents: `hati document documents expire expiry expired omba permit insurance carbon latra inaisha imeisha ${FLEET}`,
  trip_watch:
    'angalia safari mpakani border amekaa zambia gharama za nje umesahau si kawaida kukaa trips trip watch zinaendelea',
  unpaid_orders: 'order orders oda agizo maagizo hazijalipwa unpaid zisizolipwa haijalipwa',

  operations:
    `nipe ushauri leo briefing today fleet operations summary yamesimama limesimama imesimama muda mrefu long stop stops stopped too ` +
    `offline gps imekatika mizigo imechelewa yamechelewa limechelewa delayed late cargo hati zimeisha inaisha documents expired alert alerts trip ` +
    `safari zinaendelea progress customer overdue operational call the driver mpigie dereva piga simu who its ${FLEET}`,
  free_trucks: `free available idle wazi hazina halina haina bila kazi ziko tayari kwa mzigo zinazosubiri yanayosubiri list ${FLEET}`,
  daily_summary:
    'summary ya leo nipe daily ceo today how is the company business doing kampuni biashara inaendeleaje hali muhtasari ripoti report kuna nini what needs my attention kinahitaji mambo kuangalia',
  smart_alerts:
    'smart alert alerts unusual abnormal fuel diesel expense expenses cost costs trip duplicate payment payments gharama mbili ' +
    'zilizorudiwa zimerudiwa malipo mawili yaliyorudiwa mafuta mengi nyingi matumizi usage anomaly missing zilizosahaulika ' +
    'zisizo za kawaida si tahadhari check',
  trip_compare:
    'compare linganisha similar trip trips safari zinazofanana kama hii vs against route gharama expense expenses costs lori truck',
  spent_today: 'tumetumia matumizi gharama expenses spend spent kiasi gani leo today',
  we_owe: 'nani anatudai wanaotudai tunadaiwa who do we owe madeni yetu payables supplier suppliers',
  owed_to_us: 'nani tunamdai anadaiwa wanaodaiwa owes us who customers receivables madeni ya wateja',
  unpaid_invoices: 'unpaid invoice invoices hazijalipwa zisizolipwa ankara overdue zilizochelewa remain which',
  truck: `hali status details taarifa habari kuhusu about info everything report ripoti summary check ${FLEET}`,
  customer: 'mteja customer client hali status summary taarifa habari kuhusu about report ripoti intelligence',
};

const FILE =
  'export toa nipe nipatie nitumie tuma download pakua share send email barua pepe whatsapp save hifadhi report ripoti';
const OF_KIND: Readonly<Partial<Record<AssistantAction['kind'], string>>> = {
  reply:
    'habari za asubuhi mchana jioni hujambo shikamoo mambo vipi hello good morning afternoon evening night how are you asante sana kwa msaada ' +
    'thanks thank you nashukuru hongera salama mzima uko poa bandika paste maandishi kutoka whatsapp nakili copy chat share sheet text ' +
    'gps gprs lori gari truck iko wapi location mahali position truck owner report ripoti mmiliki',
  proactive_alerts:
    'tahadhari alert alerts onyesha muhtasari leo kagua mfumo system check morning brief niambie nini kinaendelea kimeshindwa nipe ' +
    'ushauri advice abnormal tatizo si kawaida angalia za',
  personal_brief:
    'activity audit staff user users watumiaji mtumiaji wafanyakazi kuna kitu kisicho sawa angalia check nini wamefanya what suspicious ' +
    'payment payments advice advise nishauri ushauri malipo invoice question something wrong lipa nilipe nilipie nifanye pay to gani ya kulipa uliza kuuliza personal assistant daily brief muhtasari wa mfumo ' +
    'nisaidie saidia leo jana yesterday today summary mambo should i do me ' +
    // Before "pay", this word would ask who has paid.
    'did',
  fleet_ops:
    `gps offline hazionline imezima bila safari za leo ziko wapi trips today fleet summary muhtasari sasisha update weka position ` +
    `hazijaposti hazijapost no stale stopped stop crossed off route border boda ${FLEET}`,
  audit_query:
    'audit ukaguzi activity log shughuli za nani alifanya nini staff kazi watumiaji user mtumiaji wa leo jana today yesterday',
  truck_location: `wapi where location mahali gps gprs posted position fuatilia tracking live iko ${FLEET}`,
  list_routes_without_invoice:
    'routes route safari bila invoice ankara without needing haija missing zenye going return',
  export_routes_without_invoice: `routes route safari bila invoice ankara without going return ${FILE}`,
  export_truck_owner_report: `truck owner owners mmiliki balance balances salio all wote statement ${FILE}`,
  email_truck_owner_report: `truck owner owners mmiliki balance ${FILE}`,
  export_bank_balance_report: `bank benk account akaunti balance salio statement all zote ${FILE}`,
  export_supplier_balance_report: `supplier suppliers wasambazaji balance salio statement all wote ${FILE}`,
  export_bank_pdf: `bank benk account akaunti details maelezo mteja customer malipo ${FILE}`,
  export_bank_picture: `bank benk account akaunti details maelezo mteja customer malipo ${FILE}`,
  email_invoices: `invoice invoices ankara unpaid paid ${FILE}`,
  export_invoices_pdf: `invoice invoices ankara unpaid paid ${FILE}`,
  export_invoices_excel: `invoice invoices ankara unpaid paid ${FILE}`,
  export_invoices_picture: `invoice invoices ankara unpaid paid ${FILE}`,
};
/**
 * Actions whose words aren't checked: the company's server answers them, they only explain something, or they show
 * first what they will do.
 */
const FREE: readonly AssistantAction['kind'][] = [
  'ask_question',
  'smart_query',
  'research_query',
  'guide',
  'help',
  'list_modules',
  'manage_schedule',
  'crud_create',
  'navigate_tab',
  'tell_records',
  'export_records',
  'export_shown',
  'email_file',
];
const ASKING: readonly Meaning[] = ['count', 'amount', 'which', 'who'];

function wordsOfModule(moduleId: ModuleId): string {
  const phrases = modulePhraseCatalog().find((entry) => entry.moduleId === moduleId)?.phrases ?? [];
  return phrases.join(' ');
}

function vocabularyOf(action: AssistantAction): string | null {
  if (FREE.includes(action.kind)) return null;
  switch (action.kind) {
    case 'ceo_intel':
    case 'ops_brief':
      return OF_TOPIC[action.topic] ?? '';
    case 'navigate_module':
      // Records are changed in the list itself, so any words may follow.
      if (['create_row', 'edit_row', 'edit_or_delete'].includes(action.hint ?? '')) return null;
      return `${wordsOfModule(action.moduleId)} statement fungua open show search find unpaid paid`;
    case 'fetch_data':
    case 'export_data':
    case 'export_module_list':
      return `${wordsOfModule(action.moduleId)} unpaid paid data records rows ${FILE}`;
    default:
      return OF_KIND[action.kind] ?? '';
  }
}

/** These answers are the same for everybody, and ignore what is in `query`. */
const OF_ALL: readonly string[] = ['trip_watch', 'customer_delay', 'allocate_truck'];

/** All texts in the action's fields, such as the name it searches for. */
function fieldsOf(action: AssistantAction): string {
  if ('topic' in action && OF_ALL.includes(action.topic)) return '';
  const fields = Object.entries(action).filter(([name, value]) => typeof value === 'string' && name !== 'kind');
  return fields.map(([, value]) => value).join(' ');
}

/** An unknown word can only be a name if the message also has this meaning, as in "supplier X". */
const MAY_NAME: Readonly<Partial<Record<AssistantAction['kind'], Meaning>>> = {
  export_truck_owner_report: 'owners',
  email_truck_owner_report: 'owners',
  export_bank_balance_report: 'banks',
  export_supplier_balance_report: 'suppliers',
  export_bank_pdf: 'banks',
  export_bank_picture: 'banks',
};

const known = new Map<string, UnderstoodRequest>();

function ownWords(vocabulary: string): UnderstoodRequest {
  const own = known.get(vocabulary) ?? readRequest(vocabulary);
  known.set(vocabulary, own);
  return own;
}

/** A search text may only have unknown words after verbs such as "open" and "find", or beside "records". */
const LOOKS_FOR: readonly Meaning[] = ['open', 'records'];

/** True for "jumla?" (the total?), which doesn't say of what. */
function namesNothing({ says, left, names, plates, numbers, periods }: UnderstoodRequest): boolean {
  const isNamed = left.length + names.length + plates.length + numbers.length + periods.length > 0;
  return says.size > 0 && !isNamed && [...says].every((said) => ASKING.includes(said));
}

/** True if the action explains every word of the message. Otherwise it would answer another question. */
export function isEveryWordExplained(action: AssistantAction, read: UnderstoodRequest): boolean {
  const vocabulary = vocabularyOf(action);
  if (vocabulary === null) return true;
  if (namesNothing(read)) return false;
  const own = ownWords(vocabulary);
  const fields = fieldsOf(action);
  const inFields = new Set(findWordPositions(fields).map(({ word }) => word));
  const inVocabulary = new Set(findWordPositions(vocabulary).map(({ word }) => word));
  const isAnswer = !('moduleId' in action);
  // A list doesn't answer "gari iliyopasuka tairi iko wapi?" (where is the truck with the flat tyre?).
  if (action.kind === 'navigate_module' && (['where', 'when', 'why'] as const).some((said) => read.says.has(said)))
    return false;
  const isPayFit = action.kind === 'ops_brief' && action.topic === 'pay_fit';
  const label = MAY_NAME[action.kind];
  const mayName =
    'searchQuery' in action
      ? LOOKS_FOR.some((said) => read.says.has(said))
      : label !== undefined && read.says.has(label);
  const today = businessDay();
  return (
    // "Naweza kulipa Kibaha 500,000?" (can I pay Kibaha 500,000?) may have an amount.
    read.left.every(
      (word) =>
        inVocabulary.has(word) || (mayName && inFields.has(word) && !isVerb(word)) || (isPayFit && /\d/.test(word)),
    ) &&
    (isAnswer || read.names.length < 2) &&
    [...read.says].every((said) => own.says.has(said) || (isAnswer && ASKING.includes(said))) &&
    read.names.every(({ from, to }) =>
      findWordPositions(read.words.slice(from, to)).every(({ word }) => inFields.has(word) || inVocabulary.has(word)),
    ) &&
    (read.currency !== 'USD' || /\b(?:usd|dola|dollars?)\b/i.test(fields)) &&
    !(read.limit || read.first) &&
    read.except.length + read.leftOut.length === 0 &&
    read.plates.every((plate) => normTruckPlate(fields).includes(normTruckPlate(plate))) &&
    read.numbers.every((number) => fields.toLowerCase().includes(number.toLowerCase())) &&
    ('period' in action ||
      read.periods.every(
        ({ from, to, name }) =>
          (from === to && (from === today || own.periods.length > 0)) || own.periods.some((each) => each.name === name),
      ))
  );
}
