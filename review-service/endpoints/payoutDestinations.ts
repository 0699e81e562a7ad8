/*
 * Registers one set of routes under two paths, one for a supplier's accounts and one for the
 * signed-in user's own. The path decides the owner in ownerOf, ownedBy narrows the shared list to
 * that owner, and destinationAt searches only there, so an id works only under its owner's path.
 * New accounts pass validateDestinationDraft before they are stored. Later changes are made on the
 * stored objects themselves.
 */
import { randomUUID } from 'node:crypto';

import { maskDestinationAccount, validateDestinationDraft } from '@/records/payouts/destinationRules';
import { findInstitution } from '@/records/payouts/institutions';

import { type Call, endpoints, refuse, reply } from '../call';
import { flag, known, orElse, readFields, recordAt, text, unchanged } from '../fields';
import type { PayoutDestination } from '../records/payoutDestinations';

/**
 * Suppliers' and users' accounts for receiving money. Lists show masked numbers. Only a single account shows the full
 * number.
 */
export const payoutDestinationEndpoints = endpoints();

// The result of the chain is dropped, so the loop relies on each call adding its route to the
// exported object.
for (const path of ['/suppliers/:supplierId/payout-destinations', '/payments/selcom/destinations']) {
  payoutDestinationEndpoints
    .get(path, (call) => {
      // Taking account_or_msisdn out of the object first keeps the full number out of the spread,
      // so only the masked one is sent.
      const masked = ownedBy(call).map(({ account_or_msisdn, ...destination }) => ({
        ...destination,
        account_masked: maskDestinationAccount(account_or_msisdn),
      }));
      return reply(call, { destinations: masked });
    })
    .get(`${path}/:id`, (call) => reply(call, destinationAt(call)))
    .post(path, async (call) => {
      const sent = await readFields(call, {
        nickname: text,
        institution_code: text,
        account_or_msisdn: text,
        account_holder_name: orElse(text, ''),
        is_default: flag,
      });
      const institution = findInstitution(sent.institution_code);
      // An unknown institution isn't refused here. It goes to the check as a bank with an empty
      // code, so the check decides and its message is the one that the user sees.
      const channel = institution?.channel ?? 'bank';
      const { account_holder_name: holder, account_or_msisdn: account } = sent;
      const check = validateDestinationDraft(channel, institution?.code ?? '', account, holder);
      if (!check.ok) return refuse(call, 422, check.message);
      // Stores the institution code and account that the check returned, not the ones that were
      // sent. An empty holder name is stored as null, which the verify route needs for its
      // fallback label.
      const destination: PayoutDestination = {
        id: randomUUID(),
        owner_id: ownerOf(call),
        channel,
        nickname: sent.nickname,
        institution_code: check.institution.code,
        account_or_msisdn: check.account,
        account_holder_name: holder || null,
        is_default: false,
        is_active: true,
        is_favourite: true,
        verification_label: null,
      };
      call.var.side.records.payoutDestinations.push(destination);
      // Must come after the push. makeDefault goes through the stored list, so before the push it
      // would clear the old default without setting the new one.
      if (sent.is_default) makeDefault(call, destination);
      return reply(call, destination, 'Destination saved.');
    })
    .patch(`${path}/:id`, async (call) => {
      const destination = destinationAt(call);
      // is_default is kept apart from the other changes because it affects the owner's other
      // destinations too. Only true has an effect: a default ends when another destination is
      // chosen. The account number isn't among the fields, so it can't be changed here.
      const { is_default, ...changes } = await readFields(call, {
        is_default: flag,
        is_active: unchanged(flag),
        is_favourite: unchanged(flag),
        nickname: unchanged(orElse(text, '')),
      });
      if (is_default) makeDefault(call, destination);
      Object.assign(destination, known(changes));
      return reply(call, destination, 'Destination saved.');
    })
    .delete(`${path}/:id`, (call) => {
      const { payoutDestinations } = call.var.side.records;
      // indexOf compares by identity, so destinationAt must return the stored object and not a
      // copy. With an index of -1, splice would remove the last destination in the list.
      payoutDestinations.splice(payoutDestinations.indexOf(destinationAt(call)), 1);
      return reply(call, null, 'Destination removed.');
    })
    .post(`${path}/:id/verify`, (call) => {
      const destination = destinationAt(call);
      destination.verification_label = `Verified recipient: ${destination.account_holder_name ?? 'registered holder'}`;
      return reply(call, destination, 'Name verified.');
    });
}

/**
 * Only the supplier path has a supplierId. On the other path, the account of the signed-in user is
 * the owner.
 */
function ownerOf(call: Call): string {
  return call.req.param('supplierId') ?? call.var.account.id;
}

function ownedBy(call: Call): readonly PayoutDestination[] {
  const owner = ownerOf(call);
  return call.var.side.records.payoutDestinations.filter(({ owner_id }) => owner_id === owner);
}

function destinationAt(call: Call): PayoutDestination {
  return recordAt(call, ownedBy(call), 'destination');
}

/**
 * Sets the flag on all of the owner's destinations in one pass, so choosing one also clears the
 * earlier default. Other owners' defaults aren't touched.
 */
function makeDefault(call: Call, chosen: PayoutDestination): void {
  for (const destination of ownedBy(call)) destination.is_default = destination === chosen;
}
