import { ASSISTANT_EXAMPLE_SPEAKER_NAME } from '../help/capabilities';
import { type OwnNames, withNames } from '../help/ownNames';
import type { AssistantUserContext } from '../turn/userContext';

export const ASSISTANT_NAME = 'HARBO Assistant';

/** What the screen itself says. */
export const CHAT_TEXTS = {
  working: 'Ninafanya kazi…',
  tryAsking: 'Jaribu kuuliza',
  placeholder: 'Andika — mfano: Nisaidie leo, Salio QIM, Balance SELCOM…',
  shortPlaceholder: 'Andika — mfano: Salio QIM',
  placeholderWithMic: 'Andika au gusa mic — mfano: Nisaidie leo, Salio QIM, Balance SELCOM…',
  noVoice: 'Majibu ya sauti hayapatikani hapa. Nitajibu kwa maandishi.',
  readsAloud: 'Majibu yanasomwa kwa sauti — gusa spika kuzima',
  isSilent: 'Gusa spika kusikia majibu kwa sauti',
  onlyBeginning: 'Ujumbe huu ni mrefu mno: nimesoma mwanzo wake tu.',
  cutOff: 'App ilifungwa kabla sijajibu. Tafadhali uliza tena.',
  cutOffYes:
    'App ilifungwa kabla ya jibu, kwa hiyo haijulikani hapa kama imerekodiwa. Gusa ndio: nitaangalia, na kilichorekodiwa tayari hakirekodiwi tena.',
  silent: 'Sawa — nitajibu kwa maandishi tu.',
} as const;

export function filesAreGone(names: readonly string[]): string {
  return `App ilifungwa, na faili hizi hazikuhifadhiwa: ${names.join(', ')}. Tafadhali zichague tena.`;
}

const ENROLS = 'Hifadhi sauti yangu';

export function assistantHeaderSubtitle(
  { displayName, roleLabel, isAdmin }: AssistantUserContext,
  hasVoice: boolean,
): string {
  return [displayName, isAdmin ? 'Admin' : roleLabel, hasVoice && 'sauti & chat'].filter(Boolean).join(' · ');
}

function bullet(examples: readonly string[], names: OwnNames, after = ''): readonly string[] {
  const named = examples.flatMap((example) => withNames(example, names) ?? []);
  return named.length > 0 ? [`• ${named.map((example) => `"${example}"`).join(' · ')}${after}`] : [];
}

export interface WelcomeOptions {
  /** Where the device can listen. */
  readonly voice?: { readonly isEnrolled: boolean };
  /** They stand in the examples; those that lack one are left out. */
  readonly names?: OwnNames;
}

export function personalizedWelcomeMessage(
  { displayName, roleLabel, isAdmin }: AssistantUserContext,
  { voice, names = {} }: WelcomeOptions = {},
): string {
  const forRole = isAdmin
    ? [
        [`${ASSISTANT_EXAMPLE_SPEAKER_NAME} amri — Toa suppliers CSV`, 'Amri Export customers PDF'],
        ['Fanya utafiti kuhusu {supplier}', 'Tuma pesa kutoka {supplier} kwenda {supplier 2}'],
      ]
    : [
        ['Kuna invoice ngapi hazijalipwa?', 'TRUCK OWNER REPORT {owner}'],
        ['Fanya utafiti kuhusu {supplier}', 'Chunguza hali ya mfumo'],
      ];
  const [first = [], second = []] = forRole;
  const aboutVoice = voice?.isEnrolled
    ? 'Nimehifadhi sauti yako — najifunza jinsi unavyoongea kila unaposema nami.'
    : `Sema "${ENROLS}" mara moja ili nikuhifadhi na kujifunza namna yako ya kuongea.`;
  return [
    `Habari ${displayName}! Mimi ni ${ASSISTANT_NAME}.`,
    isAdmin ? 'Nimekutambua kama Admin — una ruhusa kamili ya mfumo.' : `Nimekutambua kama ${roleLabel}.`,
    ...(voice ? ['', aboutVoice] : []),
    '',
    `Unaweza kuandika ${voice ? 'au kusema ' : ''}kwa Kiswahili / English — eleza tu unachotaka, nitaelewa:`,
    ...bullet(first, names),
    ...bullet(['Nina mteja {customer} amenipa statement — ninachotaka ni kuweka invoice zote zilizokosekana'], names),
    ...bullet(second, names),
    ...bullet(['Nipe data ya wasambazaji', 'Export invoice hazijalipwa PDF'], names),
    ...bullet(
      ['Jumla ya installment mwezi huu', 'Long due orders', 'Order hazijalipwa', 'Naweza kulipa {supplier}'],
      names,
    ),
    ...bullet(['Onyesha tahadhari za leo', 'Linganisha matumizi mwezi huu na uliopita'], names),
    ...bullet(['Bank reconciliation {account}', 'mstari 3 ni malipo ya INV-3017', 'Post bank charges'], names),
    ...bullet(['Statement ya invoice {customer}'], names, ' · tumekubaliana na mteja → post zisizokuwa'),
    ...bullet(
      ['Lipa invoice zote za {customer} kwa {supplier}', 'Clear all invoice of {customer} to {supplier}'],
      names,
    ),
    '• TZS invoice = bila VAT; benk = na VAT (×1.18) — AI inaelewa na kulinganisha',
    ...bullet(['Kagua invoice INV-1 INV-2'], names, ' — angalia zimepost; 0/00 mbele = registration tofauti'),
    ...bullet(['Lori gani hazijaposti position?', 'Weka ratiba kila Jumatano 8am …'], names),
    '',
    'Sema "Unaweza nini?" kuona orodha kamili.',
  ].join('\n');
}

export function welcomeChips({ isAdmin }: AssistantUserContext, { voice }: WelcomeOptions = {}): readonly string[] {
  return isAdmin
    ? [
        ...(voice && !voice.isEnrolled ? [ENROLS] : []),
        'Nisaidie leo',
        'Kuna invoice ngapi hazijalipwa?',
        'Unaweza nini?',
      ]
    : ['Nisaidie leo', 'Muhtasari wa mfumo', 'Unda invoice', 'Kuna invoice ngapi hazijalipwa?'];
}

/** The first letters of somebody's names, or of the address. */
export function initialsOf(
  user: {
    readonly first_name?: string;
    readonly last_name?: string;
    readonly email?: string;
  } | null,
): string {
  const names = [user?.first_name, user?.last_name].map((name) => name?.trim().charAt(0) ?? '').join('');
  return (names || user?.email?.trim().charAt(0) || 'U').toUpperCase();
}
