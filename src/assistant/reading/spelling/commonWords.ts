import { isInHaste } from '@/assistant/language/spelling';
import { levenshtein } from '@/records/matching/editDistance';

/**
 * What nearly every message is made of. Without one of them a question is about all times, an amount is a thousandth of
 * what was meant, or "not this month" is this month. No verbs: a letter turns who has paid into who was paid.
 */
const COMMON: readonly string[] = [
  // Times
  'leo jana juzi kesho siku wiki mwezi miezi mwaka miaka tarehe asubuhi mchana jioni usiku sasa lini',
  'uliopita iliyopita zilizopita yaliyopita ujao ijayo zijazo',
  'today yesterday tomorrow days week weeks month months year years last next this since until before after between when',
  'january february march april june july august september october november december',
  'januari februari machi aprili juni julai agosti septemba oktoba novemba desemba',
  'jumatatu jumanne jumatano alhamisi ijumaa jumamosi jumapili',
  'monday tuesday wednesday thursday friday saturday sunday',
  // Amounts
  'elfu laki milioni bilioni thousand million billion shilingi dola dollars moja mbili tatu nane nusu mara jumla total amount kiasi',
  // What limits, and what is asked for
  'kabla baada tangu kuanzia hadi mpaka isipokuwa bila hakuna except without only zaidi chini over under above below kuna kati',
  'zote yote wote kila nyingi kabisa ngapi wangapi mangapi nani nini gani wapi what which where many much',
  'hiyo hizo huyo hapo ambazo ambayo ambao ambaye zake yake wake zetu yetu wetu kwetu kwao their them there these',
  'kutoka kwenda kwenye kuhusu halafu lakini pamoja please tafadhali samahani subiri naomba about from with',
  // What it is about
  'invoice invoices ankara mstari malipo gharama matumizi mapato faida salio deni madeni posho mafuta diesel tairi matairi',
  'pesa hela fedha namba number safari mzigo mizigo lori malori magari dereva madereva mteja wateja mmiliki wamiliki akaunti benki supplier suppliers',
  'receive received truck trucks customer customers owner owners account accounts balance balances expense expenses transfer transfers',
  'statement unpaid monthly personal insurance parking weighbridge repair mshahara mishahara wafanyakazi mpakani njiani',
  'orodha ripoti report excel whatsapp petty',
].flatMap((line) => line.split(' '));

/** One slip away from a common word, each of these is a word of its own. All were looked for in dictionaries. */
const OTHERS =
  'benk mmoja were three form mwakani makani mipakani mbao amba jini tari mikaa julia kasi miliki gain packing ' +
  'parting paring toady posh bada wangali misioni bullion expanse heal taut lats tang personae persona matajiri ' +
  'mount weke maka mika kuanza zidi insurances supplies supplied thousands millions billions balanced personals ' +
  'yesterdays invoiced ears mpagani mpakaji mpakazi alafu kisi dollar statements mingapi isiyokuwa uliopata ' +
  'iliyopata zilizopata ulipita iliyopiga nain azidi mbaye mchi killa ilipokuwa';
const KNOWN: ReadonlySet<string> = new Set([...COMMON, ...OTHERS.split(' ')]);

/** In a longer word, any letter may be another one. */
const LONG = 7;

function isMeant(typed: string, known: string): boolean {
  return (
    isInHaste(typed, known) || (known.length >= LONG && known[0] === typed[0] && levenshtein(typed, known, 1) === 1)
  );
}

function commonWord(word: string): string {
  const typed = word.toLowerCase();
  if (KNOWN.has(typed)) return word;
  const [first, ...others] = COMMON.filter((known) => isMeant(typed, known));
  return first && others.every((other) => other.startsWith(first)) ? first : word;
}

/** No part of a plate, an address or a reference. */
const EACH = /(?<![\p{L}\d.@&/'-])\p{L}{4,}(?![\p{L}\d@&/'-]|\.\p{L})/gu;

/** "Mweiz uliopita", "not thsi month", "3 mllion" as they were meant. */
export const withCommonWordsSpelt = (words: string): string => words.replace(EACH, commonWord);
