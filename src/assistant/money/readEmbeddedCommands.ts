import { buildVerbPattern } from '../reading/buildVerbPattern';
import { standardizeMoneyWords } from '../reading/standardizeMoneyWords';
import { mentionsAmount } from './commandChecks';
import type { PartyNames } from './knownNames';
import { readCommandParts } from './namedParties';

/** Separates the clauses of a long message. */
const CLAUSES =
  /[.;]\s+|,\s+(?:(?:so|and|na|but|kwa hiyo|hivyo|basi)\s+)?|\s+(?:so(?! that)|kwa hiyo|kwahiyo|na hivyo)\s+/i;
const ORDERS = new RegExp(
  String.raw`(?:^|\s)(?:(?:please|tafadhali|naomba|this month|just|only)\s+)*(?:${buildVerbPattern(
    'to-, hamish-, tum[ae], lip-, ongez-, wek-, mpe, wape, wapatie, toke, ingiz-',
  )}|(?:take|give|pay|send|move|transfer|top up|topup|put|add|withdraw)\b)`,
  'i',
);
/** Clauses after the order that name the account or the purpose, and belong to the order. */
const GOES_ON = /\b(?:kutoka|toka|itoke|from|use|tumia|out of|personal|binafsi|kwa ajili|for)\b/i;
const THEM = /\s+(?:of it|from (?:them|him|her|there)|to (?:them|him|her))(?=\s|$)/i;
const REASON = /\s+(?:because|since|as|where|while|kwa sababu|maana|kwani|ambapo|kwa kuwa)\s.*$/i;

/**
 * Finds the order in a long message such as "The rate is bad, so move six million of it to …". "It" and "them" are
 * replaced by a name from the text before. Returns several wordings to try.
 */
export function readEmbeddedCommands(words: string, names: PartyNames, isToThem = false): readonly string[] {
  const clauses = words.split(CLAUSES).filter((clause) => clause?.trim());
  const at = clauses.findLastIndex((clause) => ORDERS.test(clause));
  const isSeveral = clauses.filter((clause) => ORDERS.test(clause) && mentionsAmount(clause)).length > 1;
  if (clauses.length < 2 || at < 0 || isSeveral) return [];
  const behind = clauses.slice(at + 1).filter((clause) => GOES_ON.test(clause));
  const clause = clauses[at] ?? '';
  const order = [clause.slice(ORDERS.exec(clause)?.index), ...behind]
    .map((each) => each.replace(REASON, '').replace(THEM, ' ').trim())
    .join(', ');
  const before = clauses.slice(0, at).join(', ');
  const said = readCommandParts(before, names);
  const parties = said.filter(({ party }) => party && !order.toLowerCase().includes(party.name.toLowerCase()));
  const amounts = said.filter(({ is }) => is === 'amount');
  const [amount, another] = amounts.map(({ from, to }) => before.slice(from, to));
  const whole = mentionsAmount(order) || !amount || another ? order : `${amount} ${order}`;
  const named = parties.map(({ party }) =>
    isToThem ? whole.replace(/^\S+/, (verb) => `${verb} ${party?.name}`) : `${party?.name} ${whole}`,
  );
  // "Move six million of it" is nothing without the name of who has it.
  return [...named, ...(isToThem || THEM.test(clause) ? [] : [whole])].map(standardizeMoneyWords);
}
