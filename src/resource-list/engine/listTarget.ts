import type { ListFilters, ListRequest, ListResponse, ListSource } from '@/resource-list/contract/listSource';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { truckOwnerBlockedCompanyList } from './endpointFlags';
import { fetchPlainList } from './listRequests';

/** What to load: which path, for which user, with which filters. */
export interface ListTarget {
  readonly source: ListSource;
  readonly path: string;
  readonly requestPath: string;
  readonly filters: ListFilters;
  readonly token: string | null;
  readonly userKey: string;
  /** The user may not see this list, so nothing is loaded. */
  readonly isBlocked: boolean;
}

const PLAIN: ListSource = {};
const NO_FILTERS: ListFilters = {};

/** Null while the request still lacks something, such as a saved choice. */
export function buildListTarget(list: OpenList): ListTarget | null {
  const { props, session, flags } = list.getSetup();
  const source =
    list
      .kinds()
      .map((kind) => kind.source?.(flags))
      .find(Boolean) ?? PLAIN;
  if (source.ready?.(list) === false) return null;
  const path = source.path?.(list) ?? props.endpoint;
  return {
    source,
    path,
    requestPath: source.requestPath?.(path) ?? path,
    filters: source.filters?.(list) ?? NO_FILTERS,
    token: session.token,
    userKey: session.userKey,
    isBlocked: truckOwnerBlockedCompanyList(session.roles, path, session.userId),
  };
}

/** Compares the list and its user, but not the filters. */
export function isSameList(a: ListTarget, b: ListTarget): boolean {
  return a.path === b.path && a.token === b.token && a.userKey === b.userKey && a.isBlocked === b.isBlocked;
}

export function isSameTarget(a: ListTarget, b: ListTarget): boolean {
  return isSameList(a, b) && isSameFilters(a.filters, b.filters);
}

export function isSameFilters(a: ListFilters, b: ListFilters): boolean {
  return Object.keys({ ...a, ...b }).every((name) => (a[name] ?? '') === (b[name] ?? ''));
}

export function isUnfiltered(filters: ListFilters): boolean {
  return Object.values(filters).every((value) => value === '');
}

/** The part of a request that isn't in its target. */
export type ListRequestOptions = Omit<ListRequest, 'path' | 'filters'>;

export function fetchListResponse(
  { source, requestPath, filters }: ListTarget,
  call: ListRequestOptions,
): Promise<ListResponse> {
  const request = { ...call, path: requestPath, filters };
  return source.fetch?.(request) ?? fetchPlainList(request, source.timeoutMs);
}

/** Loaded or cached rows, after the kind's own `prepare`. */
export function prepareLoadedRows(
  { source, filters }: Pick<ListTarget, 'source' | 'filters'>,
  rows: readonly Row[],
): readonly Row[] {
  return source.prepare?.(rows, filters) ?? rows;
}
