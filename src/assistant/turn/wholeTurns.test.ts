/*
 * Plays the prompts, examples and chips that the app proposes as whole turns, and checks who
 * answers them. everyProposal gathers the texts from their sources, and answerTo runs one text
 * through runAssistantTurn and boils the turn down to a short label. The tests look at such labels
 * in three states: an empty session, which is held against the ANSWERS table, one right behind a
 * personal record, and one with a half-filled transfer draft. Fake timers and prepared answers to
 * requests are set up before each test, and answerTo relies on both.
 */
import { fastForward } from '../../../test/fastForward';
import { answerAddresses } from '../../../test/platform/httpTransport';
import { ceoIntelSuggestions } from '../answers/questions/ceoAnswers';
import { ASSISTANT_CAPABILITY_GROUPS } from '../help/capabilities';
import { ASSISTANT_QUICK_PROMPTS } from '../help/quickPrompts';
import { FOLLOW_UP_CHIPS } from '../language/followUpChips';
import { PERSONAL_RECORD_SUGGESTIONS } from '../money/personal/lastPersonalFinance';
import { personalizedWelcomeMessage, welcomeSuggestions } from '../screen/chatTexts';
import { runAssistantTurn } from './runAssistantTurn';
import { emptyAssistantSession } from './session';
import { type AssistantUserContext, buildAssistantUserContext } from './userContext';

/** Every text that the app suggests, listed by what must answer it. Add new prompts and chips here. */
const ANSWERS: Readonly<Record<string, readonly string[]>> = {
  'company figures': ['Nipe summary ya leo', 'Smart alerts', 'Linganisha gharama za T 123 ABC'],
  operations: ['Gari gani liko free?', 'Magari gani yako wazi?'],
  tell_records: [
    'Salio la SELCOM?',
    'Linganisha matumizi mwezi huu na uliopita',
    'Salio la QIM? (nakili kutoka chat)',
    'Linganisha matumizi mwezi huu na mwezi uliopita',
    'Ankara zisizolipwa?',
    'Nani anadaiwa zaidi?',
    'Kuna invoice ngapi hazijalipwa?',
    'Lori ngapi tuna?',
    'Matumizi ya leo?',
    'Safari za leo ziko wapi?',
    'Safari zinaendelea',
    'Salio QIM',
    'Show unpaid invoices',
    'Tumetumia kiasi gani leo?',
  ],
  ceo_intel: ['Nani anatudai?', 'Nani anatudai? / Nani tunamdai?', 'Nani tunamdai?', 'Nipe hali ya T 123 ABC'],
  'unknown name': [
    'Hali ya mteja KOPEL',
    'Naweza kulipa Gurudumu Tyres',
    'Naweza kulipa KORVEL TYRE',
    'Order hazijalipwa za KORVEL TYRE',
  ],
  truck_location: ['Lori T 125 DEF iko wapi?'],
  proactive_alerts: [
    'Nipe ushauri',
    'Onyesha tahadhari za leo',
    'Kagua mfumo',
    'Nini kinaendelea leo?',
    'Muhtasari wa tahadhari',
  ],
  'truck position': ['Sasisha position ya T 125 DEF Morogoro'],
  ask_question: ['Angalia route za Tuvi kuna diesel iliyosahauliwa?'],
  audit_query: ['Ukaguzi wa leo', 'Nani alifanya nini leo?'],
  email_truck_owner_report: ['Nitumie ripoti ya truck owner Tuvi', 'Nitumie truck owner report ya Tuvi'],
  export_bank_balance_report: ['Export bank balance report NMB TZS PDF', 'Export bank balance report NMB PDF'],
  export_bank_pdf: ['Export bank details PDF ya NMB TZS'],
  export_data: ['Asha Mushi amri — Toa suppliers CSV', 'Toa trucks CSV'],
  export_invoices_pdf: ['Export invoice hazijalipwa PDF', 'Export invoices PDF unpaid'],
  export_module_list: [
    'Export customers CSV',
    'Asha Mushi amri — Toa suppliers CSV kisha Export customers PDF',
    'Amri Export customers PDF',
    'Fanya Export trucks Excel',
  ],
  export_routes_without_invoice: ['Export PDF bila invoice', 'Export Excel bila invoice'],
  export_supplier_balance_report: [
    'Export supplier balance report QIM PDF',
    'Export supplier balance report QIM picha',
  ],
  export_truck_owner_report: [
    'TRUCK OWNER REPORT TUVI',
    'Export truck owner report ya Tuvi PDF',
    'TRUCK OWNER REPORT Tuvi',
  ],
  fetch_data: ['Nipe data ya wasambazaji'],
  fleet_ops: ['Lori gani hazijaposti position?', 'Lori gani hazijaposti position leo?', 'Lori gani hazionline GPS?'],
  guide: ['Jinsi ya balance transfer?'],
  help: ['Unaweza nini?'],
  'last balance transfer voucher': ['Export voucher PDF'],
  'last data': [
    'Nipe data ya wasambazaji — kisha Toa CSV',
    'Nipe data ya wasambazaji kisha Toa CSV',
    'Fanya utafiti kuhusu invoice hazijalipwa halafu Export PDF',
    'Export hiyo tena Excel',
    'Export Excel',
  ],
  list_modules: ['Fungua menu'],
  list_routes_without_invoice: ['Routes bila invoice', 'Routes bila invoice?'],
  manage_schedule: [
    'Weka ratiba kila Jumatano 8am nitumie truck owner report Tuvi PDF',
    'Ratiba zangu',
    'Futa ratiba 1',
  ],
  ops_brief: [
    'Cargo delay',
    'Angalia safari',
    'Hati inaisha',
    'Gawa lori',
    'Long due orders',
    'Jumla ya installment mwezi huu',
    'Order hazijalipwa',
  ],
  'own trail': ['Shughuli za AI', 'Audit trail'],
  personal_brief: [
    'Muhtasari wa mfumo',
    'Nisaidie leo — personal assistant',
    'Payment advice — malipo nifanye nini',
    'Nisaidie leo',
    'Payment advice',
    'Malipo leo',
    'Angalia watumiaji leo',
  ],
  reply: ['Bandika maandishi kutoka WhatsApp', 'Eleza tu unachotaka — nitaelewa'],
  research_query: [
    'Fanya utafiti kuhusu QIM',

    'Fanya utafiti kuhusu invoice hazijalipwa',
    'Chunguza hali ya mfumo',
    'Niambie zaidi kuhusu supplier QIM',
  ],
  slips: [
    'Pakia slip — picha nyingi, jumla, kisha chagua aina',
    'Pakia slip / chambua slip',
    'Pakia slip — cash withdraw benk (bank charges)',
  ],
  'balance transfer': [
    'Tuma pesa kutoka QIM kwenda SELCOM',
    'Tuma pesa kutoka QIM kwenda SELCOM kiasi 500000',
    'Fanya transfer kutoka SELCOM kwenda PUMA kiasi 500000',
    'Fanya balance transfer',
  ],
  'bank reconciliation': [
    'Bank reconciliation NMB',
    'mstari 3 ni malipo ya INV-3017',
    'Post bank charges',

    'Ruhusa yangu — post kwa ruhusa yangu',
    'Linganisha benk CRDB — TZS invoice bila VAT, benk na VAT ×1.18',
    'mstari 3 ni malipo ya invoice INV-3017',
    'Karatasi ya malipo — chambua gharama',
    'Ruhusa yangu — Post bank charges',
  ],
  'cash withdrawal': ['Cash withdraw NMB TZS 500000'],
  crud_create: ['Ongeza mteja VELMORA ZIRIVUDER', 'Ongeza supplier Afroil Investment'],
  'customer statement': [
    'Post zisizokuwa',
    'Nina mteja KOPEL amenipa statement — ninachotaka ni kuweka invoice zote zilizokosekana',
    'Statement ya invoice KOPEL',
  ],
  'expense import': ['Upload Excel/PDF — check & post expenses'],
  'invoice check': [
    'Kagua invoice INV-1 INV-2',

    'Kagua invoice INV-3017 INV-3018 0INV-3019',
    'Angalia invoice zimepost — bandika orodha',
  ],
  'batch payment': [
    'Lipa invoice zote za KOPEL kwa QIM',
    'Clear all invoice of KOPEL to QIM',
    'Lipa invoice zote za QIM zenye salio chini ya 500000 kutoka SELCOM',
  ],
  'invoice payment': [
    'Lipa invoice INV-123 kiasi 500000 kutoka SELCOM',
    'Lipa invoice INV-3017 kiasi 500000 kutoka SELCOM',
  ],
  'invoice picture': ['Pakia invoice'],
  invoice: ['Unda invoice'],
  'monthly expense': [
    'Monthly expense truck T 125 DEF Insurance 500000 month 5',
    'Monthly expense registration QIM Permit 2 milioni mwezi 6',
    'Edit monthly expense Insurance T 125 DEF kiasi 600000',
    'Lipa registration QIM Insurance 2 milioni',
    'Monthly expense registration QIM Permit 2 milioni',
  ],
  'navigate_module → bank-transfers': ['Fungua balance transfers'],
  'navigate_module → banks': ['Fungua bank accounts'],
  'navigate_module → customers': ['Wateja'],
  'navigate_module → invoices unpaid': ['Fungua ankara zisizolipwa', 'Fungua invoice hazijalipwa'],
  'navigate_module → routes': ['Fungua routes'],
  'navigate_module → routes-needing-invoice': ['Fungua Going/return bila invoice'],
  'navigate_module → suppliers': ['Wasambazaji', 'Fungua wasambazaji', 'Fungua suppliers'],
  'navigate_module → suppliers QIM': ['Edit supplier QIM'],
  'navigate_module → trips': ['Fungua trips'],
  'navigate_module → trucks': ['Fungua trucks'],
  'navigate_tab → Dashboard': ['Fungua dashboard'],
  'navigate_tab → Tracking': ['Fungua Track'],
  'personal finance': ['Personal expense kutoka supplier QIM 500000', 'Personal revenue kutoka benk NMB TZS 1 milioni'],
  'supplier balance': ['Add balance to QIM 20000000'],
  'supplier statement': ['Supplier statement QIM'],
  'supplier top-up': ['Supplier topup kutoka NMB TZS kwenda QIM 500000'],
  'shared cost': ['Iondoe truck T 999 AAA kwenye split'],
  'voice profile commands': ['Hifadhi sauti yangu'],
  'truck edit': ['Edit truck T 125 DEF registration QIM transfer date 2024-06-30', 'Badilisha lori T 125 DEF'],
};

/** Chips that only make sense after another message. `turn.test.ts` tests them. */
const FOLLOW_UPS = ['Na CRDB?', 'Na NMB?', 'Na SELCOM?', 'Na QIM?', 'ndio', 'ghairi'];

/** Chips that come with certain answers. */
const ADVISED = ['Long due orders', 'Angalia safari', 'Lori gani hazionline GPS?', 'Naweza kulipa Gurudumu Tyres'];
/**
 * Topics whose suggestions everyProposal collects. They are asked with the plate "T 123 ABC",
 * which is why chips such as "Nipe hali ya T 123 ABC" stand in ANSWERS with exactly that plate.
 */
const QUESTIONS = ['daily_summary', 'truck', 'customer', 'free_trucks', 'operations', 'smart_alerts', 'we_owe'];

/**
 * Shared by the welcome message and the welcome chips, so that both are built for the same state
 * of the voice profile.
 */
const WITH_VOICE = { voice: { isEnrolled: false } };
/**
 * Both roles only widen what is proposed: answerTo runs each text as an Admin, also one that was
 * proposed to a Supplier.
 */
const WELCOMED = ['Admin', 'Supplier'].map((role) => buildAssistantUserContext(null, role));

/** Examples in the welcome message. Those ending with "…" are incomplete. */
function examplesIn(user: AssistantUserContext): readonly string[] {
  // matchAll needs the g flag and throws without it. The pattern takes what stands between two
  // straight quotes, without the quotes: a message with "Fungua routes" in it yields Fungua
  // routes.
  const quoted = [...personalizedWelcomeMessage(user, WITH_VOICE).matchAll(/"([^"]+)"/g)].map(([, text = '']) => text);
  return quoted.filter((text) => !text.endsWith('…'));
}

/**
 * Runs one text as a whole turn and returns who answered it, followed by the places that it
 * opened. The default session is built anew for each call, so no text sees what an earlier one
 * left behind. The session that the turn ends with is read for the label and then dropped.
 */
async function answerTo(text: string, session = emptyAssistantSession()): Promise<string> {
  // Filled by the navigation callbacks while the turn runs, so it may be read only once the turn
  // has ended.
  const opened: string[] = [];
  // Not awaited here: under fake timers a wait inside the turn would not end by itself, so the
  // promise is handed to fastForward.
  const turn = runAssistantTurn(text, session, {
    token: 'a.token',
    role: 'Admin',
    userContext: buildAssistantUserContext({ id: '7' }, 'Admin'),
    showAllModules: false,
    navigation: {
      openTab: (tab) => opened.push(tab),
      // Parts that are absent or empty leave no gap in the label: module "suppliers" with the
      // query "QIM" gives "suppliers QIM", and module "invoices" with only the filter "unpaid"
      // gives "invoices unpaid".
      openModule: (moduleId, { query, invoiceFilter }) =>
        opened.push([moduleId, query, invoiceFilter].filter(Boolean).join(' ')),
    },
  });
  const { answeredBy, session: next } = await fastForward(turn);
  // An action that still waits for its yes comes first; without one, the kind that the
  // conversation remembers as its last action is taken.
  const kind = next.pendingAction?.kind ?? next.conversationMemory.lastActionKind;
  // "request" alone would not tell one action from another, so its kind stands in for it. Any
  // other answerer is named as it is, and the kind is ignored.
  const by = answeredBy === 'request' ? kind : answeredBy;
  // "Fungua dashboard" gives "navigate_tab → Dashboard". Where nobody is named and nothing was
  // opened, join turns undefined into an empty text; the last test relies on that.
  return [by, ...opened.map((place) => `→ ${place}`)].join(' ');
}

/** One row that every list returns. It contains all names from the examples. */
const EXAMPLE = { id: '7', full_name: 'Tuvi', supplier_name: 'QIM', bank_name: 'NMB', currency: 'TZS', status: 'open' };

beforeEach(() => {
  jest.useFakeTimers();
  // The three addresses in the first map answer with a single object, where the fallback in the
  // second argument answers with a list that holds EXAMPLE.
  answerAddresses(
    {
      '/assistant/ask': { data: { data: { answer: 'Nne.' } } },
      '/assistant/personal-brief': { data: { data: { date: '2026-03-05' } } },
      '/supplier-balances/': { data: { data: { available_amount: 5 } } },
    },
    { data: { data: [EXAMPLE] } },
  );
});

/**
 * Collects the proposed texts from the lists and functions that the app itself uses, so a new chip
 * there turns up in the tests without a change here. The set keeps a text that several sources
 * propose only once.
 */
function everyProposal(): ReadonlySet<string> {
  const proposed = new Set([
    ...ASSISTANT_QUICK_PROMPTS.map(({ example }) => example),
    ...ASSISTANT_CAPABILITY_GROUPS.flatMap(({ examples }) => examples),
    ...FOLLOW_UP_CHIPS,
    ...ADVISED,
    ...QUESTIONS.flatMap((topic) => ceoIntelSuggestions({ topic, query: 'T 123 ABC' })),
    ...WELCOMED.flatMap((user) => welcomeSuggestions(user, WITH_VOICE)),
    ...WELCOMED.flatMap(examplesIn),
  ]);
  // Taken out after gathering, since any of the sources may bring them in. Deleting one that
  // nobody proposed does nothing.
  for (const text of FOLLOW_UPS) proposed.delete(text);
  return proposed;
}

// Works in both directions: a proposed text that ANSWERS doesn't list fails as an extra key, and a
// listed text that is no longer proposed fails as a missing one. Whoever adds, rewords or removes
// a chip must change the table with it.
test('every prompt, example and chip gets its answer', async () => {
  const answers: Record<string, string> = {};
  // One after the other, because the turns share one fake clock and one set of prepared answers.
  for (const text of everyProposal()) answers[text] = await answerTo(text);
  // Turns the table round, from an answer with its texts to a text with its answer: help with
  // "Unaweza nini?" becomes the pair "Unaweza nini?" and help. A text listed under two answers
  // would keep only the later one.
  const expected = Object.entries(ANSWERS).flatMap(([answer, texts]) => texts.map((text) => [text, answer]));
  expect(answers).toEqual(Object.fromEntries(expected));
});

test('right behind a personal record, its chip asks for the voucher and not for the list', async () => {
  // Only who answers is checked, not what the voucher says, so its row can stay empty.
  const lastPersonalFinance = { kind: 'expense', voucherRow: {}, ownerLabel: 'Tuvi', amount: 5, date: '2026-03-05' };
  // Differs from the session of the test above in this one field, so a different answer to the
  // same chip comes from the record.
  const booked = { ...emptyAssistantSession(), lastPersonalFinance };
  for (const chip of PERSONAL_RECORD_SUGGESTIONS.filter((text) => text.startsWith('Export'))) {
    // Each chip starts from the same booked session, as answerTo hands no changed session back:
    // every one of them is said right behind the record.
    expect(await answerTo(chip, booked)).toBe('last personal finance voucher');
  }
});

/** Replies to a draft or to work that isn't open in this test. */
const REPLIES = ['mstari 3 ni malipo ya INV-3017', 'mstari 3 ni malipo ya invoice INV-3017'];

test('a draft that asks for a supplier takes no proposed request for its name', async () => {
  // The sender is known and the receiver is what is asked for, so the next words could be taken
  // for a supplier's name.
  const draft = { date: '2026-03-05', asked: 'to', fromSupplierId: '7', fromSupplierLabel: 'QIM' };
  const asking = { ...emptyAssistantSession(), balanceTransferDraft: draft };
  const taken: string[] = [];
  // An empty label means that neither an answerer nor an opened place was reported, which counts
  // here as taken by the draft. A text that opened something, such as " → routes", doesn't match,
  // because the pattern spans the whole label.
  for (const text of everyProposal()) if (/^(?:undefined)?$/.test(await answerTo(text, asking))) taken.push(text);
  // Compared as a list after the loop, so that a failure shows all the texts that were taken and
  // not just the first. Those in REPLIES may be among them.
  expect(taken.filter((text) => !REPLIES.includes(text))).toEqual([]);
});
