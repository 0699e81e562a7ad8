/*
 * Pins down which topic and query a question leads to, in Swahili and English, with both written
 * as one text. The null rows matter as much as the others: they are questions that this parser
 * must leave alone.
 */
import { parseCeoIntelRequest } from './ceoIntelRequest';

test.each([
  ['Nipe ushauri wa leo', 'operations briefing'],
  ['Which trucks have offline GPS?', 'operations offline'],
  ['Mpigie dereva wa T 125 DEF', 'operations call:T 125 DEF'],
  ['Dereva wake nani? t125def', 'operations driver:T125DEF'],
  ['Mpigie dereva', null],
  ['Safari imechelewa ya T 125 DEF', 'operations T 125 DEF'],
  ['Nipe summary ya leo!', 'daily_summary '],
  ['Duplicate payments?', 'smart_alerts '],
  ['Linganisha gharama za t  125 def', 'trip_compare T 125 DEF'],
  ['Tumetumia shilingi ngapi leo?', 'spent_today '],
  ['Nani anatudai?', 'we_owe '],
  ['Nani tunamdai?', 'owed_to_us '],
  ['Unpaid invoices', 'unpaid_invoices '],
  ['How many unpaid invoices?', null],
  ['Malori yaliyo wazi?', 'free_trucks '],
  ['Fungua trucks', null],
  ['T 125 DEF', 'truck T 125 DEF'],
  ['Hali ya T 125 DEF', 'truck T 125 DEF'],
  ['Is T 125 DEF free?', null],
  ['Lori T 125 DEF iko wapi?', null],
  ['Hali ya mteja KOPEL', 'customer kopel'],
  ['Statement ya mteja KOPEL', null],
  ['ok', null],
])('"%s" asks %s', (text, expected) => {
  const request = parseCeoIntelRequest(text);
  // A null request stays null. An empty query leaves a space at the end, which is why rows such as
  // 'daily_summary ' have one.
  expect(request && `${request.topic} ${request.query}`).toBe(expected);
});
