/*
 * Runs the readers of typed, spoken and shared text on sample sentences and compares their results
 * with fixed answers. Where a function only says yes or no, accepted and rejected samples go
 * through one helper together, so that both sides are checked at once. The samples share no state,
 * so a new one can be added without touching the others.
 */
import { isNonTransferAssistantCommand } from './draftInterruption';
import { enrichAskQuestionFromExplanation, extractActionCandidatesFromExplanation } from './explanationMapping';
import { isExplanatoryMessage } from './explanationTest';
import { parsePersonalBriefRequest } from './personalBrief';
import { isAssistantQuestion, isSystemRelatedQuery } from './questionChecks';
import { parseInboundShareText } from './sharedText';
import { isAssistantChitchat } from './smallTalk';
import { prepareAssistantUserText } from './textPreparation';
import { stripVoiceControlPhrases } from './voiceWishes';

// A greeting is dropped before a command but stays when it is the whole message. The last row
// guards names with `$&`, which `String.replace` would expand to the matched text if the name were
// part of a replacement string.
test.each([
  ['Naomba nionyeshe invoice zisizolipwa', 'fungua kuna invoice ngapi hazijalipwa'],
  ['please can you show me the supplier balance', 'the supplier balance'],
  ['Ninaweza kulipa nini leo?', 'naweza kulipa nini leo?'],
  ['balance Velmora?', 'salio la Velmora?'],
  ['salio la NMB', 'salio la NMB'],
  ['salio ngapi', 'salio ngapi'],
  ['nionyeshe magari yote', 'fungua lori'],
  ['habari', 'habari'],
  ['Habari yako', 'Habari yako'],
  ['hi, open invoices', 'open invoices'],
  ['linganisha benk crdb', 'bank reconciliation crdb'],
  ['Fanya balance transfer kutoka QIM', 'Fanya balance transfer kutoka QIM'],
  ['Ongeza supplier Puma', 'Ongeza supplier Puma'],
  ['  ', ''],
  ['salio $& Co', 'salio $& Co'],
])('"%s" is prepared to "%s"', (text, prepared) => {
  expect(prepareAssistantUserText(text).primary).toBe(prepared);
});

// "Silent" goes as a closing wish after a comma, but stays inside a customer's name.
test.each([
  ['Nisomee salio la NMB', 'salio la NMB'],
  ['usiseme - nipe salio', 'nipe salio'],
  ['nipe salio - nisomee', 'nipe salio'],
  ['nipe salio, nisomee', 'nipe salio,'],
  ['Habari yako — jibu kwa sauti', 'Habari yako —'],
  ['soma', ''],
  ['nipe salio, silent', 'nipe salio'],
  ['Ongeza mteja Silent Ocean', 'Ongeza mteja Silent Ocean'],
])('"%s" without its wish for a voice is "%s"', (text, rest) => {
  expect(stripVoiceControlPhrases(text)).toBe(rest);
});

/**
 * Returns the accepted texts in their given order, so a failed comparison shows the very sentence
 * that was judged wrongly.
 */
function holdingFor(test: (text: string) => boolean, texts: readonly string[]): readonly string[] {
  return texts.filter(test);
}

test('small talk', () => {
  const talk = [
    'Habari za asubuhi!',
    'asante sana kwa msaada',
    'hi, open invoices',
    'ok',
    'Habari yako, uko tayari kwa kazi?',
  ];
  // Opening with thanks is not enough: the first text goes on to ask for a balance.
  const none = ['asante, sasa nipe salio la NMB leo tafadhali', 'jibu kwa sauti', ''];
  expect(holdingFor(isAssistantChitchat, [...talk, ...none])).toEqual(talk);
});

test('questions', () => {
  const asked = [
    'Kuna invoice ngapi hazijalipwa?',
    'nipe salio NMB',
    'what is the fuel price',
    'salio la Velmora',
    'how many trucks do we have',
  ];
  const none = [
    'fungua invoices',
    'export bank statement',
    'balance transfer kutoka NMB kwenda QIM ni kiasi gani?',
    '',
  ];
  expect(holdingFor(isAssistantQuestion, [...asked, ...none])).toEqual(asked);
  // This check is narrower than the one above: the count of trucks is a question there but is not
  // accepted here.
  expect(
    holdingFor(isSystemRelatedQuery, ['salio la NMB', 'open invoices', 'how many trucks do we have', 'asante']),
  ).toEqual(['salio la NMB']);
});

// A bank's name alone is an answer to the transfer, while the same name after "bank" starts
// something else.
test('what ends an open transfer', () => {
  const others = ['fanya balance transfer', 'nisaidie leo', 'help', 'bank NMB'];
  const replies = ['kutoka NMB kwenda Velmora', '5,000,000', 'NMB', 'ndio'];
  expect(holdingFor(isNonTransferAssistantCommand, [...others, ...replies])).toEqual(others);
});

test.each([
  ['nisaidie leo', 'all'],
  ['malipo ya leo', 'payments'],
  ['muhtasari wa malipo', 'payments'],
  ['staff na malipo', 'all'],
  ['staff activity jana', 'activity'],
  ['advice on invoice', 'payments'],
  ['habari', undefined],
])('"%s" asks for the brief about %s', (text, focus) => {
  expect(parsePersonalBriefRequest(text)?.focus).toBe(focus);
});

test('explanations', () => {
  const filler = 'moja mbili tatu nne tano sita saba nane tisa kumi';
  // The filler has ten words, so these have 14, 13, 5 and 11. Thirteen fail for want of a telling
  // phrase, and the last passes through "kisha".
  const texts = [`${filler} a b c d`, `${filler} a b c`, 'ninachotaka ni hii hapa sasa', `${filler} kisha`];
  expect(texts.map(isExplanatoryMessage)).toEqual([true, false, true, true]);

  const text = 'Nina mteja KOPEL amenipa statement, tumekubaliana, ninachotaka ni kupost invoice na weka zote';
  // Other candidates may be found too, in any order.
  expect(extractActionCandidatesFromExplanation(text)).toEqual(
    expect.arrayContaining(['Statement ya invoice KOPEL', 'Tumekubaliana', 'Post zisizokuwa']),
  );
  const asked = enrichAskQuestionFromExplanation(text, [{ role: 'user', text: 'Habari' }]);
  expect(asked.split('\n\n')).toHaveLength(4);
  // Enriching twice must add nothing, even when the second call gets no history.
  expect(enrichAskQuestionFromExplanation(asked)).toBe(asked);
});

test.each([
  ['[WhatsApp 10:41] Forwarded message Salio la QIM?', 'command', 'Salio la QIM?'],
  ['Habari, mko wapi?', 'question', 'Habari, mko wapi?'],
  ['Asante sana', 'unknown', 'Asante sana'],
  ['[Note] Invoice ngapi?', 'command', '[Note] Invoice ngapi?'],
])('"%s" was shared as a %s', (text, kind, cleaned) => {
  expect(parseInboundShareText(text)).toEqual({ kind, cleaned });
});
