/*
 * Builds the fixed and personal texts of the chat screen, mostly in Swahili. The functions keep no
 * state: the user's context decides between the texts for an admin and those for other roles, and
 * the voice option decides whether speaking is mentioned. If that option is missing, the welcome
 * text leaves out its voice paragraph and the suggestions contain no chip for saving the voice.
 */
import { ASSISTANT_EXAMPLE_SPEAKER_NAME } from '../help/capabilities';
import type { AssistantUserContext } from '../turn/userContext';

export const ASSISTANT_NAME = 'HARBO Assistant';

/** Texts of the chat screen, except for the assistant's answers. */
export const CHAT_TEXTS = {
  working: 'Ninafanya kazi…',
  tryAsking: 'Jaribu kuuliza',
  placeholder: 'Andika — mfano: Nisaidie leo, Salio QIM, Balance SELCOM…',
  shortPlaceholder: 'Andika — mfano: Salio QIM',
  placeholderWithMic: 'Andika au gusa mic — mfano: Nisaidie leo, Salio QIM, Balance SELCOM…',
  noVoice: 'Siwezi kusoma majibu kwa sauti hapa. Nitajibu kwa maandishi.',
  readsAloud: 'Majibu yanasomwa kwa sauti — gusa spika kuzima',
  isSilent: 'Gusa spika kusikia majibu kwa sauti',
  onlyBeginning: 'Ujumbe huu ni mrefu mno: nimesoma mwanzo wake tu.',
  silent: 'Sawa — nitajibu kwa maandishi tu.',
} as const;

/**
 * Shared by the welcome text and the chip, so that both show the same words.
 */
const ENROLS = 'Hifadhi sauti yangu';

export function assistantHeaderSubtitle(
  { displayName, roleLabel, isAdmin }: AssistantUserContext,
  hasVoice: boolean,
): string {
  // The filter removes an empty name or role and the `false` that stands for no voice, so no
  // separator is left over. An admin called Asha without voice gets "Asha · Admin".
  return [displayName, isAdmin ? 'Admin' : roleLabel, hasVoice && 'sauti & chat'].filter(Boolean).join(' · ');
}

function bullet(examples: readonly string[], after = ''): string {
  // `after` stays outside the quotation marks because it explains the examples and isn't part of
  // what to type. Two examples become: • "Long due orders" · "Order hazijalipwa".
  return `• ${examples.map((example) => `"${example}"`).join(' · ')}${after}`;
}

/** `voice` is only set if the device can listen. */
export interface WelcomeOptions {
  readonly voice?: { readonly isEnrolled: boolean };
}

export function personalizedWelcomeMessage(
  { displayName, roleLabel, isAdmin }: AssistantUserContext,
  { voice }: WelcomeOptions = {},
): string {
  // Exactly two bullets for each case: the message below places them by index, with a bullet for
  // everyone in between. A third one wouldn't appear.
  const forRole = isAdmin
    ? [
        bullet([`${ASSISTANT_EXAMPLE_SPEAKER_NAME} amri — Toa suppliers CSV`, 'Amri Export customers PDF']),
        bullet(['Fanya utafiti kuhusu QIM', 'Tuma pesa kutoka QIM kwenda SELCOM']),
      ]
    : [
        bullet(['Kuna invoice ngapi hazijalipwa?', 'TRUCK OWNER REPORT …']),
        bullet(['Fanya utafiti kuhusu QIM', 'Chunguza hali ya mfumo']),
      ];
  // Without voice this picks the invitation to save one, but the message below then leaves the
  // whole paragraph out.
  const aboutVoice = voice?.isEnrolled
    ? 'Nimehifadhi sauti yako — najifunza jinsi unavyoongea kila unaposema nami.'
    : `Sema "${ENROLS}" mara moja ili nikuhifadhi na kujifunza namna yako ya kuongea.`;
  return [
    `Habari ${displayName}! Mimi ni ${ASSISTANT_NAME}.`,
    isAdmin ? 'Nimekutambua kama Admin — una ruhusa kamili ya mfumo.' : `Nimekutambua kama ${roleLabel}.`,
    ...(voice ? ['', aboutVoice] : []),
    '',
    `Unaweza kuandika ${voice ? 'au kusema ' : ''}kwa Kiswahili / English — eleza tu unachotaka, nitaelewa:`,
    forRole[0],
    bullet(['Nina mteja KOPEL amenipa statement — ninachotaka ni kuweka invoice zote zilizokosekana']),
    forRole[1],
    bullet(['Nipe data ya wasambazaji', 'Export invoice hazijalipwa PDF']),
    bullet(['Jumla ya installment mwezi huu', 'Long due orders', 'Order hazijalipwa', 'Naweza kulipa KORVEL TYRE']),
    bullet(['Onyesha tahadhari za leo', 'Linganisha matumizi mwezi huu na uliopita']),
    bullet(['Bank reconciliation NMB', 'mstari 3 ni malipo ya INV-3017', 'Post bank charges']),
    bullet(['Statement ya invoice KOPEL'], ' · tumekubaliana na mteja → post zisizokuwa'),
    bullet(['Lipa invoice zote za KOPEL kwa QIM', 'Clear all invoice of KOPEL to QIM']),
    '• TZS invoice = bila VAT; benk = na VAT (×1.18) — AI inaelewa na kulinganisha',
    bullet(['Kagua invoice INV-1 INV-2'], ' — angalia zimepost; 0/00 mbele = registration tofauti'),
    bullet(['Lori gani hazijaposti position?', 'Weka ratiba kila Jumatano 8am …']),
    '',
    'Sema "Unaweza nini?" kuona orodha kamili.',
  ].join('\n');
}

export function welcomeSuggestions(
  { isAdmin }: AssistantUserContext,
  { voice }: WelcomeOptions = {},
): readonly string[] {
  // The chip for saving the voice comes first, and only for an admin whose device can listen and
  // whose voice isn't saved yet.
  return isAdmin
    ? [
        ...(voice && !voice.isEnrolled ? [ENROLS] : []),
        'Nisaidie leo',
        'Kuna invoice ngapi hazijalipwa?',
        'Unaweza nini?',
      ]
    : ['Nisaidie leo', 'Muhtasari wa mfumo', 'Unda invoice', 'Kuna invoice ngapi hazijalipwa?'];
}

/** The first letters of the user's first and last name, or of the email address. */
export function userInitials(
  user: {
    readonly first_name?: string;
    readonly last_name?: string;
    readonly email?: string;
  } | null,
): string {
  // A missing or blank name adds nothing, so a user with only the first name "Asha" gets "A".
  const names = [user?.first_name, user?.last_name].map((name) => name?.trim().charAt(0) ?? '').join('');
  // `||` is needed here, since `??` would stop at an empty string. With no names the email's first
  // letter is used, and "U" if that is missing too or the user is null.
  return (names || user?.email?.trim().charAt(0) || 'U').toUpperCase();
}
