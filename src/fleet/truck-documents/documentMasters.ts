import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readTruckList } from '@/records/trucks/truckList';

import type { NamedMaster } from './documentRules';
import {
  type DocumentTrailerEntry,
  type DocumentTruckEntry,
  readDocumentTrailer,
  readDocumentTruck,
} from './fleetTrucks';

/** The lists that the form picks from. The trucks also say which document belongs to whom. */
export interface DocumentMasters {
  readonly trucks: Loaded<readonly DocumentTruckEntry[]>;
  readonly trailers: Loaded<readonly DocumentTrailerEntry[]>;
  readonly suppliers: Loaded<readonly NamedMaster[]>;
  readonly types: Loaded<readonly NamedMaster[]>;
  readonly providers: Loaded<readonly NamedMaster[]>;
  readonly brands: Loaded<readonly NamedMaster[]>;
}

export const NO_MASTERS: DocumentMasters = {
  trucks: LOADING,
  trailers: LOADING,
  suppliers: LOADING,
  types: LOADING,
  providers: LOADING,
  brands: LOADING,
};

const NAME = fieldList('supplier_name', 'name');

function readNamed(row: JsonRecord): NamedMaster {
  return { id: fieldText(row.id), label: firstFilledText(row, NAME) };
}

async function readRows<T>(url: string, token: string, read: (row: JsonRecord) => T): Promise<readonly T[]> {
  return normalizeApiListResponse(await fetchAuthedResource(url, token)).map(read);
}

type Change = (update: (before: DocumentMasters) => Partial<DocumentMasters>) => void;

/** Hands a list over as it arrives; one that fails keeps what it brought before. */
async function load<T>(
  change: Change,
  read: Promise<readonly T[]>,
  list: (before: DocumentMasters) => Loaded<readonly T[]>,
  put: (loaded: Loaded<readonly T[]>) => Partial<DocumentMasters>,
): Promise<void> {
  try {
    const rows = await read;
    change(() => put(ready(rows)));
  } catch (error) {
    change((before) => put(failed(list(before), parseApiError(error))));
  }
}

export function loadDocumentTrucks(token: string, change: Change): Promise<void> {
  return load(
    change,
    readTruckList(token).then((rows) => rows.map(readDocumentTruck).filter(({ id }) => id !== '')),
    ({ trucks }) => trucks,
    (trucks) => ({ trucks }),
  );
}

export async function loadDocumentMasters(token: string, change: Change): Promise<void> {
  const named = (url: string) => readRows(url, token, readNamed);
  await Promise.all([
    loadDocumentTrucks(token, change),
    load(
      change,
      readRows('/trailers', token, readDocumentTrailer).then((rows) => rows.filter((row) => row !== null)),
      ({ trailers }) => trailers,
      (trailers) => ({ trailers }),
    ),
    load(
      change,
      named('/suppliers'),
      ({ suppliers }) => suppliers,
      (suppliers) => ({ suppliers }),
    ),
    load(
      change,
      named('/document-types'),
      ({ types }) => types,
      (types) => ({ types }),
    ),
    load(
      change,
      named('/permit-providers'),
      ({ providers }) => providers,
      (providers) => ({ providers }),
    ),
    load(
      change,
      named('/permit-provider-brands'),
      ({ brands }) => brands,
      (brands) => ({ brands }),
    ),
  ]);
}
