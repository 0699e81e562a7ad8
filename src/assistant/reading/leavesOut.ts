/** Before what takes no part in something shared, such as a truck or an invoice: "isipokuwa", "toa", "leave out". */
export const LEAVES_OUT_NEXT = String.raw`(?:isipokuwa|ispokuwa|except(?:\s+for)?|excluding|bila|without|kasoro|minus|usi\w+|(?!kondoa\b)\w{0,5}ondo(?:a|e|lewe)|ukiacha|ukitoa|u?toe|toa|itoe|(?:i|zi|ya)toke|ziache|iache|acha|achana na|ruka|skip|punguza|drop|remove|exclude|leave(?:\s+out)?)`;

/** The same behind it: "isiwepo", "iache", "haimo". */
export const IS_LEFT_OUT = String.raw`(?:[iz]+si\w+|(?:ya|w?a)si\w{3,}|ha(?:i|zi)\w+|ha(?:ya|wa)(?:mo|po|lip\w+|hus\w+)|(?:[ai]|zi|li|ya|wa)(?:ondok|tok|ach|ondolew|tolew)e|(?:u?(?:i|zi|ya))?(?:ondo|to)(?:e|a)|out)`;
