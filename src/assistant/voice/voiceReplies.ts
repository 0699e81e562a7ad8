/*
 * Builds the Swahili texts about a user's voice profile: the confirmation after saving it, its
 * present state, and the greeting for a recognised user. The functions only put together what the
 * caller passes in; nothing is looked up or stored here.
 */
import { ASSISTANT_EXAMPLE_SPEAKER_NAME } from '../help/capabilities';
import type { AssistantUserContext } from '../turn/userContext';
import { describeSpeechStyle } from './speechStyle';
import type { VoiceProfile } from './voiceProfile';

function firstWord(name: string): string {
  // A name that begins with a blank gives an empty first part, so the whole name is used instead.
  return name.split(/\s/)[0] || name;
}

export function voiceEnrollmentSuccessMessage(displayName: string, voicePhrase: string, isAdmin = false): string {
  return [
    `Sauti yako imehifadhiwa, ${firstWord(displayName)}.`,
    '',
    `Kuanzia sasa unaposema nami tumia: "${voicePhrase}" kisha amri yako.`,
    `Mfano: "${ASSISTANT_EXAMPLE_SPEAKER_NAME} amri — nipe ripoti ya truck owner Tuvi".`,
    '',
    'Nitajifunza jinsi unavyoongea kila unaposema — baada ya mara chache nitakutambua hata bila "amri".',
    isAdmin
      ? 'Nimekuunganisha na akaunti yako — najua wewe ni Admin na nitaheshimu ruhusa zako.'
      : 'Nimekuunganisha na akaunti yako — nitatumia sauti yako kutambua amri zako.',
  ].join('\n');
}

export function voiceProfileStatusMessage(profile: VoiceProfile | null, displayName: string): string {
  if (!profile) {
    return [
      `Bado sijahifadhi sauti yako, ${firstWord(displayName)}.`,
      'Sema "Hifadhi sauti yangu" mara moja (bila faili — sauti ya simu inatosha).',
      'Baada ya hapo nitajifunza jinsi unavyoongea kila unaposema.',
    ].join('\n');
  }
  const { voicePhrase, enrolledAt, enrollCount } = profile;
  // From here on the name in the profile is shown; the one passed in serves only users without a
  // profile. The first ten characters of an ISO time are its date.
  return [
    `Ndiyo — nimehifadhi sauti yako (${profile.displayName}).`,
    `Frasi yako: "${voicePhrase}" — sema hii kabla ya amri (au ongea kawaida baada ya sampuli kadhaa).`,
    `Imesajiliwa: ${enrolledAt.slice(0, 10)} · mara ${enrollCount}.`,
    '',
    describeSpeechStyle(profile),
  ].join('\n');
}

/** The greeting above a reply, if the message contained the user's voice phrase. */
export function voiceRecognizedGreeting(
  { firstName, displayName, isAdmin }: AssistantUserContext,
  styleKnown = false,
): string {
  // For other users this stays empty, which selects the second greeting below, with the name in
  // brackets.
  const who = isAdmin ? `Nimekutambua kama Admin (${displayName}).` : '';
  const greeting = who
    ? `Sawa ${firstName} — nimekusikia. ${who}`
    : `Sawa ${firstName} — nimekusikia (${displayName}).`;
  return styleKnown ? `${greeting} Nimejua mtindo wako wa kuongea.` : greeting;
}
