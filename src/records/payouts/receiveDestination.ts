import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

/** An account that the user enters in a request for money. It is also saved as a favourite. */
export interface NewReceiveDestination {
  readonly nickname: string;
  readonly institution_code: string;
  readonly account_or_msisdn: string;
  readonly save_as_favourite: true;
}

/** Where a driver or an employee wants to receive money. Null until they have chosen. */
export type ReceiveDestinationChoice =
  { readonly saved_destination_id: string } | { readonly destination: NewReceiveDestination } | null;

/** The choice while the user types a new account. Nothing may be requested until they have finished it. */
export const UNFINISHED_DESTINATION: ReceiveDestinationChoice = {
  destination: { nickname: '', institution_code: '', account_or_msisdn: '', save_as_favourite: true },
};

/** The part of a request that says where the money goes. Empty until that is known. */
type ReceiveDestinationBody =
  { readonly saved_destination_id: string } | { readonly destination: NewReceiveDestination } | Record<string, never>;

export function receiveDestinationBody(choice: ReceiveDestinationChoice): ReceiveDestinationBody {
  if (!choice) return {};
  if ('saved_destination_id' in choice) {
    const { saved_destination_id } = choice;
    return saved_destination_id ? { saved_destination_id } : {};
  }
  const { destination } = choice;
  return destination.institution_code && destination.account_or_msisdn ? { destination } : {};
}

export function readReceiveDestination(stored: unknown): ReceiveDestinationChoice {
  if (!isJsonRecord(stored)) return null;
  const { saved_destination_id: saved, destination } = stored;
  if (fieldText(saved)) return { saved_destination_id: fieldText(saved) };
  if (!isJsonRecord(destination)) return null;
  return {
    destination: {
      nickname: fieldText(destination.nickname),
      institution_code: fieldText(destination.institution_code),
      account_or_msisdn: fieldText(destination.account_or_msisdn),
      save_as_favourite: true,
    },
  };
}

export function receiveDestinationReady(choice: ReceiveDestinationChoice): boolean {
  return Object.keys(receiveDestinationBody(choice)).length > 0;
}

/** Hides the middle of a number that the user has just typed: "255••••••678". */
export function maskAccountNumber(account: string): string {
  return account.length <= 6 ? account : account.slice(0, 3) + '•'.repeat(account.length - 6) + account.slice(-3);
}
