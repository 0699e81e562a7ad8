import { fieldText } from '@/core/json/jsonRecord';
import { fetchOrderPaymentsList } from '@/core/server-calls/orderPayments';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { rowsOfReply } from '@/resource-list/engine/listRequests';
import { withQuery } from '@/resource-list/engine/withQuery';

import { orderExports } from './orderExports';

const orderSource: ListSource = {
  // Without their items, which only an opened order needs.
  requestPath: (path) => withQuery(path, 'summary', '1'),
  timeoutMs: 120_000,
};

export const orderKind: RecordKind = {
  id: 'orders',
  fits: (flags) => flags.isOrdersListEndpoint,
  source: () => orderSource,
  exports: orderExports,
  card: {
    // An order is written on a registration name, not on a truck.
    header: ({ registration_name }) => {
      const name = fieldText(registration_name);
      return name ? { meta: `Registration name: ${name}` } : {};
    },
  },
};

const paymentSource: ListSource = {
  fetch: async ({ token, path }) => ({
    rows: rowsOfReply(path, await fetchOrderPaymentsList(token)),
    extent: 'whole',
  }),
};

export const orderPaymentKind: RecordKind = {
  id: 'orderPayments',
  fits: (flags) => flags.isOrderPaymentsEndpoint,
  source: () => paymentSource,
};
