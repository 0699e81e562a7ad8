import { fastForward } from '../../../../test/fastForward';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import {
  buildGoReturnInvoiceIndex,
  countActiveGoReturnRoutes,
  countMissingGoReturnInvoicesForRoutes,
  filterGoReturnRoutesMissingInvoice,
  normalizeGoReturnRouteType,
  routeHasGoReturnInvoice,
} from './routeInvoiceIndex';
import { fetchRoutesGoingReturnWithoutInvoice, invalidateRoutesWithoutInvoiceCache } from './routesWithoutInvoice';

const leg = { trip_id: 1, route_type: 'Going', status: 'open', route_number: 4, customer_id: 9 };

describe('the rule', () => {
  it.each([
    ['Go', 'going'],
    ['way BACK', 'return'],
    ['going and return', 'going'],
    ['service', 'other'],
  ])('takes %s for %s', (route_type, direction) => {
    expect(normalizeGoReturnRouteType({ route_type, trip_type: 'return' })).toBe(direction);
  });

  it.each([
    ['nothing', {}, [], false],
    ['its own invoice', { route_invoice: { id: 5, invoice_number: 'n/a' } }, [], true],
    ['a number that is none', { invoice_number: 'N/A' }, [], false],
    ['an invoice of its id', {}, [{ trip_route_id: 'r1' }], true],
    ['an invoice of the same leg under another id', {}, [{ route_id: 'old', ...leg }], true],
    ['an invoice of another customer', {}, [{ route_id: 'old', ...leg, customer_id: 8 }], false],
    ['an invoice without a route', {}, [leg], false],
  ])('knows whether a leg is billed by %s', (_case, own, invoices, billed) => {
    const route = { id: 'r1', ...leg, ...own };
    expect(routeHasGoReturnInvoice(route, buildGoReturnInvoiceIndex(invoices, [route]))).toBe(billed);
  });

  it('lists and counts by status', () => {
    const statuses = ['open', 'not_complete', 'closed', '', 'Cancelled'];
    const routes = [...statuses.map((status, id) => ({ id, route_type: 'return', status })), { id: 9, status: 'open' }];
    const renamed = routes.map(({ status, ...route }) => ({ ...route, route_status: status }));
    expect(countActiveGoReturnRoutes(renamed)).toBe(2);
    expect(filterGoReturnRoutesMissingInvoice(routes, { invoices: [{ route_id: 1 }] }).map(({ id }) => id)).toEqual([
      0,
    ]);
    expect(filterGoReturnRoutesMissingInvoice(routes, { allStatuses: true }).map(({ id }) => id)).toEqual([0, 1, 2, 3]);
    expect(countMissingGoReturnInvoicesForRoutes(routes, [])).toBe(4);
    expect(countMissingGoReturnInvoicesForRoutes(routes, [], { activeOnly: true })).toBe(2);
    expect(countActiveGoReturnRoutes(routes)).toBe(2);
  });
});

describe('the list', () => {
  const routes = [
    { id: 1, ...leg, trip_id: 1 },
    { id: 2, ...leg, trip_id: 2 },
  ];
  const unknown: Answer = { status: 400, data: { message: 'Please give a valid route id.' } };
  const timeout = new TransportFailure('ECONNABORTED', 'timeout of 25000ms exceeded');

  /** Sets the answer for each path. All other paths are unknown to the server. */
  function answerPaths(answers: Readonly<Record<string, Answer>>): void {
    answerRequests(({ url }) => answers[url.replace(/^.*\/api|\?.*/g, '')] ?? unknown);
  }
  const ask = (options = {}) => fastForward(fetchRoutesGoingReturnWithoutInvoice('t', options));

  beforeEach(() => {
    jest.useFakeTimers();
    invalidateRoutesWithoutInvoiceCache();
  });

  it("takes the server's own list as it is, without the invoices, and keeps it for a while", async () => {
    answerPaths({ '/routes/going-return-without-invoice': { data: [{ id: 3 }] } });
    await expect(ask()).resolves.toEqual([{ id: 3 }]);
    await ask();
    expect(sentRequests).toHaveLength(2);
    await ask({ forceRefresh: true });
    jest.setSystemTime(Date.now() + 90_000);
    await ask();
    await fastForward(fetchRoutesGoingReturnWithoutInvoice('another session'));
    expect(sentRequests).toHaveLength(8);
  });

  it('compares routes and invoices itself for an older server', async () => {
    answerPaths({ '/routes': { data: routes }, '/invoices': { data: [{ id: 5, route_id: 1 }] } });
    await expect(ask()).resolves.toEqual([routes[1]]);
    await expect(ask({ includeAllStatuses: true })).resolves.toEqual([routes[1]]);
    answerPaths({ '/routes': { status: 404, data: {} } });
    await expect(ask({ forceRefresh: true })).resolves.toEqual([]);
  });

  it('fails, and keeps nothing, when the invoices were not read whole', async () => {
    const page = Array.from({ length: 500 }, (_, id) => ({ id }));
    answerPaths({ '/routes': { data: routes }, '/invoices': { status: 403, data: {} } });
    await expect(ask()).rejects.toMatchObject({ status: 403 });
    answerRequests(({ url }) => {
      if (url.endsWith('/routes')) return { data: routes };
      return url.includes('offset=0') ? { data: page } : unknown;
    });
    await expect(ask()).rejects.toThrow("Couldn't load all invoices");
    answerPaths({ '/routes': { data: routes }, '/invoices': { data: [] } });
    await expect(ask()).resolves.toEqual(routes);
  });

  it('passes on a failure that is no missing route', async () => {
    answerPaths({ '/routes/without-invoice': timeout, '/routes': { data: routes } });
    await expect(ask()).rejects.toMatchObject({ code: 'ECONNABORTED' });
  });
});
