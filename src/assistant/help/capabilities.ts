/*
 * Holds example commands by subject and turns them into help text. The groups are plain data and
 * run nothing: the summary cuts the list from the top, takes a few examples of each group and
 * joins them into lines. The general help puts a greeting, the number of modules and the advice on
 * confirming around a shorter summary. A separate test recognises a message that asks for the list
 * of modules and reads none of the groups.
 */
import { ALL_MODULES } from '@/navigation/modules/registry';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { createPhraseRegex } from '../language/phrases';

/** The name that voice commands in the examples begin with. */
export const ASSISTANT_EXAMPLE_SPEAKER_NAME = 'Asha Mushi';

/**
 * The summary prints the title with a colon behind it, so a title should not end with its own, and
 * it leaves out the `id`. Examples belong in order of importance, since the later ones may be cut.
 */
export interface AssistantCapabilityGroup {
  readonly id: string;
  readonly title: string;
  readonly examples: readonly string[];
}

/**
 * The order decides what users get to read. The general help takes the first 8 groups and so ends
 * with `money`; the default of 10 ends with `fleet`. A new group placed before these pushes the
 * last one out. Within a group, the summary shows the first three examples, so six of the nine in
 * `ceo` stay out of it. The speaker's name must be declared above this list, because the template
 * strings read it while the module loads.
 */
export const ASSISTANT_CAPABILITY_GROUPS: readonly AssistantCapabilityGroup[] = [
  {
    id: 'proactive',
    title: 'Tahadhari za kila siku (proactive)',
    examples: ['Onyesha tahadhari za leo', 'Kagua mfumo', 'Nini kinaendelea leo?', 'Muhtasari wa tahadhari'],
  },
  {
    id: 'ceo',
    title: 'CEO assistant (live, read-only)',
    examples: [
      'Nipe summary ya leo',
      'Nipe hali ya T 123 ABC',
      'Hali ya mteja KOPEL',
      'Gari gani liko free?',
      'Nani anatudai? / Nani tunamdai?',
      'Show unpaid invoices',
      'Tumetumia kiasi gani leo?',
      'Linganisha gharama za T 123 ABC',
      'Smart alerts',
    ],
  },
  {
    id: 'orders_pay',
    title: 'Maagizo, long due, na installment',
    examples: [
      'Jumla ya installment mwezi huu',
      'Long due orders',
      'Order hazijalipwa za KORVEL TYRE',
      'Naweza kulipa KORVEL TYRE',
    ],
  },
  {
    id: 'query',
    title: 'Uliza data (live)',
    examples: [
      'Kuna invoice ngapi hazijalipwa?',
      'Ankara zisizolipwa?',
      'Salio la SELCOM?',
      'Lori ngapi tuna?',
      'Routes bila invoice?',
      'Lori T 125 DEF iko wapi?',
    ],
  },
  {
    id: 'research',
    title: 'Utafiti + linganisha (data halisi)',
    examples: [
      'Fanya utafiti kuhusu invoice hazijalipwa',
      'Chunguza hali ya mfumo',
      'Linganisha matumizi mwezi huu na mwezi uliopita',
      'Niambie zaidi kuhusu supplier QIM',
    ],
  },
  {
    id: 'compound',
    title: 'Amri moja, hatua nyingi',
    examples: [
      'Nipe data ya wasambazaji kisha Toa CSV',
      'Fanya utafiti kuhusu invoice hazijalipwa halafu Export PDF',
      `${ASSISTANT_EXAMPLE_SPEAKER_NAME} amri — Toa suppliers CSV kisha Export customers PDF`,
    ],
  },
  {
    id: 'brief',
    title: 'Msaidizi wa kila siku',
    examples: ['Nisaidie leo', 'Payment advice', 'Malipo leo', 'Angalia watumiaji leo'],
  },
  {
    id: 'money',
    title: 'Fedha (thibitisha ndio + Face ID)',
    examples: [
      'Tuma pesa kutoka QIM kwenda SELCOM kiasi 500000',
      'Lipa invoice zote za QIM zenye salio chini ya 500000 kutoka SELCOM',
      'Personal expense kutoka supplier QIM 500000',
      'Lipa invoice INV-3017 kiasi 500000 kutoka SELCOM',
    ],
  },
  {
    id: 'crud',
    title: 'Ongeza rekodi moja kwa moja',
    examples: [
      'Ongeza mteja VELMORA ZIRIVUDER',
      'Ongeza supplier Afroil Investment',
      'Edit supplier QIM',
      'Badilisha lori T 125 DEF',
    ],
  },
  {
    id: 'fleet',
    title: 'Fleet & GPS',
    examples: [
      'Safari za leo ziko wapi?',
      'Lori gani hazijaposti position leo?',
      'Lori gani hazionline GPS?',
      'Sasisha position ya T 125 DEF Morogoro',
    ],
  },
  {
    id: 'expense',
    title: 'Matumizi & files',
    examples: [
      'Pakia slip / chambua slip',
      'Monthly expense registration QIM Permit 2 milioni',
      'Lipa registration QIM Insurance 2 milioni',
      'Iondoe truck T 999 AAA kwenye split',
    ],
  },
  {
    id: 'admin_command',
    title: 'Amri ya Admin (fanya mara moja)',
    examples: [
      `${ASSISTANT_EXAMPLE_SPEAKER_NAME} amri — Toa suppliers CSV`,
      'Amri Export customers PDF',
      'Fanya Export trucks Excel',
    ],
  },
  {
    id: 'data_export',
    title: 'Data + export (PDF / Excel / CSV / picha)',
    examples: [
      'Nipe data ya wasambazaji',
      'Toa trucks CSV',
      'Export invoice hazijalipwa PDF',
      'Export hiyo tena Excel',
    ],
  },
  {
    id: 'schedule',
    title: 'Ratiba za ripoti',
    examples: ['Weka ratiba kila Jumatano 8am nitumie truck owner report Tuvi PDF', 'Ratiba zangu', 'Futa ratiba 1'],
  },
  {
    id: 'audit',
    title: 'Ukaguzi & audit',
    examples: ['Ukaguzi wa leo', 'Shughuli za AI', 'Audit trail', 'Nani alifanya nini leo?'],
  },
  {
    id: 'reports',
    title: 'Ripoti (PDF / Excel / picha)',
    examples: [
      'TRUCK OWNER REPORT Tuvi',
      'Export bank balance report NMB PDF',
      'Export supplier balance report QIM PDF',
    ],
  },
  {
    id: 'invoice_batch_check',
    title: 'Kagua invoice nyingi (posted / hazijapost)',
    examples: [
      'Kagua invoice INV-3017 INV-3018 0INV-3019',
      'Angalia invoice zimepost — bandika orodha',
      'Post zisizokuwa',
    ],
  },
  {
    id: 'bank_recon',
    title: 'Bank reconciliation (statement + mfumo)',
    examples: [
      'Bank reconciliation NMB',
      'Linganisha benk CRDB — TZS invoice bila VAT, benk na VAT ×1.18',
      'mstari 3 ni malipo ya invoice INV-3017',
      'Pakia slip — cash withdraw benk (bank charges)',
      'Karatasi ya malipo — chambua gharama',
      'Ruhusa yangu — Post bank charges',
    ],
  },
  {
    id: 'inbound',
    title: 'WhatsApp / share text',
    examples: ['Bandika maandishi kutoka WhatsApp', 'Salio la QIM? (nakili kutoka chat)'],
  },
  {
    id: 'navigate',
    title: 'Fungua module',
    examples: ['Fungua wasambazaji', 'Fungua dashboard', 'Fungua menu'],
  },
];

/**
 * A count above the number of groups prints them all, and 0 leaves just the opening and closing
 * lines. A negative count does not mean none: slice(0, -1) drops only the last group.
 */
export function formatCapabilitySummary(groupCount = 10): string {
  // Each group opens with an empty line that parts it from what stands above. Eight groups with
  // three examples each give 8 × 5 = 40 lines; a group with two examples, such as `inbound`, gives
  // four lines and no gap.
  const groups = ASSISTANT_CAPABILITY_GROUPS.slice(0, groupCount).flatMap(({ title, examples }) => [
    '',
    `${title}:`,
    ...examples.slice(0, 3).map((example) => `• ${example}`),
  ]);
  return [
    'Unaweza kufanya KILA KITU kupitia AI — mfano:',
    ...groups,
    '',
    'Andika kwa Kiswahili au English — sauti au maandishi.',
  ].join('\n');
}

export function generalHelpMessage(): string {
  // The count comes from the registry and follows when modules are added. The module names quoted
  // behind it are fixed text and have to be kept in step by hand.
  return [
    'Habari! Mimi ni HARBO Assistant — unaweza kufanya KILA KITU kupitia AI (Kiswahili au English, maandishi au sauti).',
    '',
    formatCapabilitySummary(8),
    '',
    `Modules zote (${ALL_MODULES.length}): sema "Fungua menu" au "Fungua" + jina — mfano "Wasambazaji", "Wateja", "Gharama ya mwezi", "Wadaiwa".`,
    '',
    'Thibitisha mabadiliko ya fedha kwa ndio + Face ID. Uliza "Unaweza nini?" wakati wowote.',
  ].join('\n');
}

/**
 * These phrases are compared with text that has gone through normalizeAssistantText, so a new one
 * must be written in the form that function gives, or it will not match.
 */
const MODULE_LIST = createPhraseRegex(
  'menu, modules, orodha ya modules, orodha ya moduli, list modules, modules zote, onyesha menu',
);

export function isMenuListRequest(text: string): boolean {
  return MODULE_LIST.test(normalizeAssistantText(text));
}
