import { endpoints, reply } from '../call';

/** What the office keeps for its forms, and the people it employs. */
export const pickListEndpoints = endpoints()
  .get('/roles', (call) => reply(call, call.var.side.records.pickLists.roles))
  .get('/brands', (call) => reply(call, call.var.side.records.pickLists.brands))
  .get('/designations', (call) => reply(call, call.var.side.records.pickLists.designations))
  .get('/registration-names', (call) => reply(call, call.var.side.records.pickLists.registrationNames))
  .get('/payment-types', (call) => reply(call, call.var.side.records.pickLists.paymentTypes))
  .get('/document-types', (call) => reply(call, call.var.side.records.pickLists.documentTypes))
  .get('/permit-providers', (call) => reply(call, call.var.side.records.pickLists.permitProviders))
  .get('/permit-provider-brands', (call) => reply(call, call.var.side.records.pickLists.permitProviderBrands))
  .get('/employees', (call) => reply(call, call.var.side.records.employees))
  .get('/guarantors', (call) => reply(call, call.var.side.records.guarantors));
