/*
 * Creates the permits and insurances of trucks and trailers, with expiry dates relative to today.
 * Both seed functions take the type, provider, dates and status from validity and add the id, the
 * name and the vehicle. A truck gets up to one document for each document type, a trailer exactly
 * one of a drawn type.
 */
import type { Named, PickLists } from './pickLists';
import type { Dice, Seed } from './seed';
import type { Trailer } from './trailers';
import type { Truck } from './trucks';

/** A permit, insurance or certificate with its validity dates. */
export interface VehicleDocument {
  readonly id: string;
  readonly name: string;
  readonly truck_id: string | null;
  readonly truck_registration_number: string | null;
  readonly truck_is_active: boolean;
  readonly trailer_id: string | null;
  readonly trailer_registration_number: string | null;
  readonly document_type_id: string;
  readonly document_type_name: string;
  readonly document_number: string;
  readonly provider_id: string;
  readonly provider_name: string;
  readonly provider_brand_id: string;
  readonly provider_brand_name: string;
  readonly supplier_id: string;
  readonly supplier_name: string;
  readonly issued_date: string;
  readonly expired_date: string;
  /**
   * Negative once the document has expired, so -5 means that it ran out five days ago.
   */
  readonly days_until_expiry: number;
  readonly status: 'valid' | 'expiring' | 'expired';
  readonly amount: number;
  readonly notes: string | null;
  /** The name of the uploaded file. */
  readonly document: string | null;
  /** The expense for the document's cost, if one was posted. */
  readonly expense_id: string | null;
}

/**
 * Days between the issue and the expiry of a document.
 */
const YEAR = 365;

/** Some documents are missing on purpose, so that reports have something to show. */
export function seedTruckDocuments(seed: Seed, lists: PickLists, trucks: readonly Truck[]): VehicleDocument[] {
  const dice = seed.dice('truck document');
  return trucks.flatMap((truck, index) =>
    lists.documentTypes.flatMap((type, turn) => {
      // The end of the type's name decides whether a document concerns the trailer. Such a
      // document still names the truck, but also carries the trailer's id and plate, and is
      // skipped for trucks without a trailer.
      const isOfTrailer = type.name.endsWith('TRAILER');
      if (dice.happens(0.1) || (isOfTrailer && !truck.trailer_id)) return [];
      // The id number is the truck's index times ten plus the type's position, so truck 3 and type
      // 2 give 32. The numbers stay distinct only while there are at most ten document types.
      return {
        ...validity(seed, dice, lists, type),
        id: seed.id('truck document', index * 10 + turn),
        name: `${type.name} · ${truck.registration_number}`,
        truck_id: truck.id,
        truck_registration_number: truck.registration_number,
        truck_is_active: truck.is_active,
        trailer_id: isOfTrailer ? truck.trailer_id : null,
        trailer_registration_number: isOfTrailer ? truck.trailer_registration_number : null,
      };
    }),
  );
}

/**
 * Here truck_id is null even for an assigned trailer, although the truck's plate is filled in.
 * Code that needs to know whose document it is must look at truck_id and not at the plate.
 */
export function seedTrailerDocuments(seed: Seed, lists: PickLists, trailers: readonly Trailer[]): VehicleDocument[] {
  const dice = seed.dice('trailer document');
  return trailers.map((trailer, index) => {
    const type = dice.pick(lists.documentTypes);
    return {
      ...validity(seed, dice, lists, type),
      id: seed.id('trailer document', index),
      name: `${type.name} · ${trailer.registration_number}`,
      truck_id: null,
      truck_registration_number: trailer.assigned_truck,
      truck_is_active: trailer.is_assigned,
      trailer_id: trailer.id,
      trailer_registration_number: trailer.registration_number,
    };
  });
}

function validity(seed: Seed, dice: Dice, { permitProviders, permitProviderBrands }: PickLists, type: Named) {
  const daysLeft = dice.happens(0.1) ? -dice.whole(1, 40) : dice.whole(2, 340);
  const provider = dice.pick(permitProviders);
  const brand = dice.pick(permitProviderBrands);
  // The status follows from the days left: -10 is expired, 30 is still expiring and 31 is valid.
  // With -10 days left, the issue date lies 365 + 10 = 375 days back and the expiry date 10 days
  // back.
  const status: VehicleDocument['status'] = daysLeft < 0 ? 'expired' : daysLeft <= 30 ? 'expiring' : 'valid';
  return {
    document_type_id: type.id,
    document_type_name: type.name,
    document_number: `${type.name.slice(0, 2).toUpperCase()}-${dice.whole(10_000, 99_999)}`,
    provider_id: provider.id,
    provider_name: provider.name,
    provider_brand_id: brand.id,
    provider_brand_name: brand.name,
    supplier_id: seed.id('supplier', 12),
    supplier_name: 'Bima Salama Insurance',
    issued_date: seed.daysAgo(YEAR - daysLeft),
    expired_date: seed.daysAgo(-daysLeft),
    days_until_expiry: daysLeft,
    status,
    amount: dice.whole(4, 60) * 25_000,
    notes: null,
    document: null,
    expense_id: null,
  };
}
