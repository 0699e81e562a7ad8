/** Source of a regular expression for words that exclude what follows them, such as "isipokuwa" (except) or "skip". */
export const LEADING_EXCLUSION_WORDS = String.raw`(?:isipokuwa|ispokuwa|except(?:\s+for)?|excluding|bila|without|kasoro|minus|(?:t|m)?usi\w+|(?!kondoa\b)\w{0,5}ondo(?:a|e|lewe)|ukiacha|ukitoa|badala ya|instead of|u?toe|toa|itoe|(?:i|zi|ya)toke|(?:i|zi)?ach[ae]|achana na|ruka|punguza|drop|remove|exclude|leave(?: out)?|skip|hold|sio|not)`;

/**
 * Source of a regular expression for words that exclude what stands before them, such as "… iache" (leave it) or "… can
 * wait".
 */
export const TRAILING_EXCLUSION_WORDS = String.raw`(?:[iz]+si\w+|(?:ya|w?a)si\w{3,}|(?:t|m)?usi\w+|ha(?:i|zi)\w+|ha(?:ya|wa)(?:mo|po|lip\w+|hus\w+)|(?:[ai]|zi|li|ya|wa)(?:ondok|tok|ondolew|tolew)e|(?:u?(?:i|zi|ya))?(?:ondo|to)(?:e|a)|(?:i|zi)?(?:ach(?:e|we)|subiri|ngoj[ae])|achana na(?:yo|zo)|out|(?:is|does|did|has)(?:n['’]t| not)|no longer|(?:hapana|siy?o)(?=\s*(?:$|[,.;]))|bado|skip|hold|not yet|can wait|later)`;
