/** Any of these forms, as a part of a longer one. */
export const any = (forms: string) => `(?:${forms.split(', ').join('|')})`;
/** The same, where no other letter stands beside it. */
export const whole = (...forms: readonly string[]) => String.raw`(?<!\p{L})(?:${forms.join('|')})(?!\p{L})`;
export const WORD = String.raw`\p{L}[\p{L}'’&-]*`;

/** "Nitampigia" is a plan, "nitafutie" and "nitajie" ask for something, and "nitajumlishaje" asks how. */
export const I_WILL = String.raw`(?:ni|tu)ta(?!fadhali|fut|ji|\p{L}+je(?!\p{L}))\p{L}{3,}`;

const SOMEBODY = any('a, wa, ka') + any('na, me, mesha, li, ta, ki, ');
const TO_WHOM = any('mw?, wa, ni, tu, ku');
/** What a verb has inside it for what it is about: "unaijua", "anaitaka". */
export const IT = any('m, i, li, u, zi, ya, wa, ki, vi');
const YOU = any('you, we, i, he, she, they');

export const KNOW = any('jua, fahamu, ona, pata, hakiki, hakikisha, cheki, angalia, uliza, sikia, kumbuka, elewa');
const TELL_STEMS =
  'p, pati, ambi, taji, tumi, one?shi?, onyeshi?, tole, elezi?, julish, fahamish, saidi, jib, jibi, some, ' +
  'orodheshe, hesabi, jumlishi?, tafuti, angalizi, cheki, lete, peleke, andali';
export const TELL = `${any(TELL_STEMS)}[aeiu]`;
/** "Nimjibu", "umpe", "niwatajie", "amtumie" */
export const TELL_HIM = `${any('ni, u, tu, a')}${TO_WHOM}${TELL}`;
/** "Niambie", "unipe" */
export const TELL_ME = `u?ni${TELL}`;

export const KNOW_IN_ENGLISH = any('know, see, hear, find out, check, look at, understand, confirm, ask');
const TELL_IN_ENGLISH = any('tell, give, show, send, list, find, check, get, see, have, read');
const HIS = any('the, an?, his, her, their, our, any');

/** "Kujua", "niulize", "to know" */
export const TO_KNOW = whole(
  `ku${KNOW}`,
  `ni${any('ulize, angalie, cheki, hakikishe, hakiki, jue, fahamu')}`,
  String.raw`to\s+${KNOW_IN_ENGLISH}`,
  // "Wants to walk in knowing …"
  String.raw`to\s+(?:${WORD}\s+){1,3}knowing`,
);

/** "Unajua", "unaweza kumwambia", "you can give him": what whoever is asked shall do about it. */
export const CAN_TELL = whole(
  `${any('u, tu, m, a, wa, ni, ')}na${IT}?${any('jua, fahamu, kumbuka')}`,
  String.raw`${any('u, tu, m, a, wa, ni, ')}naweza\s+ku(?:${TO_WHOM}?${TELL}|${KNOW})`,
  TELL_HIM,
  // "Anaomba apewe …"
  `${any('a, wa')}${any('pew, patiw, tumiw, letew, pelekew, onyeshw, tajiw, ambiw, julishw, andaliw, tengenezew')}e`,
  `ni${any('tafute, lete, chukue, ulizie, ulize')}`,
  String.raw`${YOU}\s+(?:know|have(?=\s+${HIS}\s))`,
  String.raw`(?:${YOU}\s+${any('can, could, would, might')}|${any('can, could')}\s+you|to)\s+${TELL_IN_ENGLISH}(?:\s+${any('him, her, them, me, us')})?`,
);

/** "Anauliza", "ameniuliza", "is asking me" */
export const ASKS = whole(
  `${SOMEBODY}${TO_WHOM}?uliz${any('a, ia')}`,
  // "Bodi inauliza"
  `i${any('na, me')}${TO_WHOM}?uliza`,
  // "Nimeombwa na boss nitafute …"
  String.raw`ni${any('me, li')}${any('ombwa, ulizwa, agizwa, tumwa')}(?:\s+na\s+${WORD})?`,
  // "Nimeambiwa nitafute …", but "bima yake nimeambiwa imeisha, ni kweli?"
  String.raw`ni${any('me, li')}ambiwa(?:\s+na\s+${WORD})?(?=\s+ni\p{L}+e\s)`,
  String.raw`i(?:['’]ve| have| was)?(?: been)? asked(?:\s+by\s+${any('the, my, our')}?\s*${WORD})?(?=\s+to\s)`,
  String.raw`(?:${any('is, are, was, were, keeps?, just')}\s+)?${any('asking, asks?, asked, wondering, wonders?')}(?!\s+(?:(?:me|us)\s+)?for)(?:\s+(?:me|us))?`,
);

/** "Ameomba", "anataka", "needs": what of, the words behind it tell. */
export const WISHES = whole(
  `${SOMEBODY}${TO_WHOM}?${any('omba, taka, hitaji, ambia, tuma, agiza')}`,
  String.raw`(?:${any('is, are, was, were, keeps?')}\s+)?${any('wants?, needs?, wanted, needed, would like, told, asked, asks?, asking')}(?:\s+(?:me|us))?`,
);
