/*
 * Lets signed-in users change their e-mail and password, disable their login, and read or replace
 * a person's contact numbers. The account in call.var is changed directly, while contact numbers
 * sit in a map keyed by person id. Both contact number paths share the same handlers, and personOf
 * decides whose list is meant.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, Refusal, reply } from '../call';
import { email, type Field, flag, InvalidValue, listOf, optional, orElse, readFields, record, text } from '../fields';
import type { ContactNumber } from '../records/contactNumbers';
import { userRecord } from './session';
import { newPassword } from './users';

export const ownAccountEndpoints = endpoints()
  .post('/auth/email', async (call) => {
    const { account } = call.var;
    account.email = (await readFields(call, { email })).email;
    return reply(call, userRecord(account), 'E-mail changed.');
  })
  .post('/change-password', async (call) => {
    const { account } = call.var;
    const sent = await readFields(call, { old_password: text, password: newPassword, password_confirmation: text });
    // Both checks come before the assignment, so a refused request leaves the old password in
    // place.
    if (sent.old_password !== account.password) throw new Refusal(422, 'The current password is wrong.');
    if (sent.password !== sent.password_confirmation) throw new Refusal(422, "The two new passwords aren't the same.");
    account.password = sent.password;
    return reply(call, null, 'Password changed.');
  })
  .post('/users/me/deletion-request', (call) => {
    call.var.account.status = 'inactive';
    return reply(call, null, 'This login is disabled.');
  });

// The "/me" path has no personId, so personOf falls back to the signed-in account. This loop runs
// before NUMBER below is set, which works because the handlers read NUMBER only when a request
// comes in.
for (const path of ['/me/contact-numbers', '/employees/:personId/contact-numbers']) {
  ownAccountEndpoints
    .get(path, (call) => replyWithNumbers(call))
    .put(path, async (call) => {
      const { contactNumbers } = await readFields(call, { contactNumbers: orElse(listOf(record(NUMBER)), []) });
      // The sent list replaces the stored one, so a number left out is removed.
      call.var.side.records.contactNumbers.set(personOf(call), contactNumbers.map(storedNumber));
      return replyWithNumbers(call);
    });
}

function digits(from: number, to: number): Field<string> {
  return (sent, label) => {
    const value = text(sent, label);
    // The value stays a string, which keeps leading zeros. With 1 to 3 digits, "255" passes and
    // "+255" doesn't.
    if (/^\d+$/.test(value) && value.length >= from && value.length <= to) return value;
    throw new InvalidValue(`The ${label} must have ${from} to ${to} digits.`);
  };
}

const NUMBER = {
  id: text,
  countryCode: digits(1, 3),
  nationalNumber: digits(6, 12),
  label: optional(text),
  isPrimaryCall: flag,
  usesWhatsApp: flag,
  isPreferredWhatsApp: flag,
};

/** The app gives new numbers a temporary id. This replaces it. */
function storedNumber(number: ContactNumber): ContactNumber {
  return number.id.startsWith('c-') ? { ...number, id: randomUUID() } : number;
}

function personOf(call: Call): string {
  return call.req.param('personId') ?? call.var.account.id;
}

function replyWithNumbers(call: Call) {
  const contactNumbers = call.var.side.records.contactNumbers.get(personOf(call)) ?? [];
  return reply(call, { contactNumbers, loginPhoneNote: `Login phone: ${call.var.account.phone_number}` });
}
