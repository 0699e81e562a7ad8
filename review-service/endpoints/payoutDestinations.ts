import { randomUUID } from 'node:crypto';
import { maskDestinationAccount, validateDestinationDraft } from '@/records/payouts/destinationRules';
import { findInstitution } from '@/records/payouts/institutions';

import { type Call, endpoints, readBody, refuse, reply, textField } from '../call';
import type { PayoutDestination } from '../records/payoutDestinations';

/** The accounts of suppliers, and every user's own. Lists hold masked numbers; a single account has the whole one. */
export const payoutDestinationEndpoints = endpoints();

for (const path of ['/suppliers/:supplierId/payout-destinations', '/payments/selcom/destinations']) {
  payoutDestinationEndpoints
    .get(path, (call) => {
      const masked = ownedBy(call).map(({ account_or_msisdn, ...destination }) => ({
        ...destination,
        account_masked: maskDestinationAccount(account_or_msisdn),
      }));
      return reply(call, { destinations: masked });
    })
    .get(`${path}/:id`, (call) => {
      const destination = find(call);
      return destination ? reply(call, destination) : refuse(call, 404, 'This destination no longer exists.');
    })
    .post(path, async (call) => {
      const body = await readBody(call);
      const institution = findInstitution(textField(body, 'institution_code'));
      const channel = institution?.channel ?? 'bank';
      const holder = textField(body, 'account_holder_name');
      const check = validateDestinationDraft(
        channel,
        institution?.code ?? '',
        textField(body, 'account_or_msisdn'),
        holder,
      );
      if (!check.ok) return refuse(call, 422, check.message);
      const destination: PayoutDestination = {
        id: randomUUID(),
        owner_id: ownerOf(call),
        channel,
        nickname: textField(body, 'nickname'),
        institution_code: check.institution.code,
        account_or_msisdn: check.account,
        account_holder_name: holder || null,
        is_default: false,
        is_active: true,
        is_favourite: true,
        verification_label: null,
      };
      call.var.side.records.payoutDestinations.push(destination);
      if (body.is_default === true) makeDefault(call, destination);
      return reply(call, destination, 'Destination saved.');
    })
    .patch(`${path}/:id`, async (call) => {
      const destination = find(call);
      if (!destination) return refuse(call, 404, 'This destination no longer exists.');
      const body = await readBody(call);
      if (body.is_default === true) makeDefault(call, destination);
      if (body.is_active === false) destination.is_active = false;
      return reply(call, destination, 'Destination saved.');
    })
    .post(`${path}/:id/verify`, (call) => {
      const destination = find(call);
      if (!destination) return refuse(call, 404, 'This destination no longer exists.');
      destination.verification_label = `Verified recipient: ${destination.account_holder_name ?? 'registered holder'}`;
      return reply(call, destination, 'Name verified.');
    });
}

function ownerOf(call: Call): string {
  return call.req.param('supplierId') ?? call.var.account.id;
}

function ownedBy(call: Call): readonly PayoutDestination[] {
  const owner = ownerOf(call);
  return call.var.side.records.payoutDestinations.filter(({ owner_id }) => owner_id === owner);
}

function find(call: Call): PayoutDestination | undefined {
  return ownedBy(call).find(({ id }) => id === call.req.param('id'));
}

function makeDefault(call: Call, chosen: PayoutDestination): void {
  for (const destination of ownedBy(call)) destination.is_default = destination === chosen;
}
