/*
 * Runs the fuel order form of a diesel request and shares orders that exist. The choices for
 * supplier, fuel type and registration name are loaded into the store, next to the typed form.
 * `createOrder` turns the form into a body, checks its amounts and sends it as a step of the
 * request. `share` builds the document and passes it to the PDF or picture writer. Both run
 * through `runAction`, and their errors and warnings end up in `message`.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import { reportWriters } from '@/ui/lazy/reportWriters';
import { NOTHING_TOLD, type ShownMessage } from '@/ui/pages/Notice';

import { type DieselRequest, type FuelOrder, fetchDieselRequest, sendDieselRequestAction } from './dieselRequest';
import { dieselFuelOrderSharePayload } from './fuelOrderDocument';

interface Named {
  readonly id: string;
  readonly label: string;
}

interface FuelOrderOptions {
  readonly suppliers: readonly Named[];
  readonly fuelTypes: readonly Named[];
  readonly registrationNames: readonly Named[];
}

/** Supplier, fuel type and registration name are ids. The rest is text as typed. */
export interface FuelOrderForm {
  readonly supplier: string;
  readonly fuelType: string;
  readonly registrationName: string;
  readonly litres: string;
  readonly price: string;
  readonly location: string;
  readonly instructions: string;
}

interface FuelOrderState {
  /**
   * Loaded separately from the form, so the form has its starting values before the choices
   * arrive.
   */
  readonly options: Loaded<FuelOrderOptions>;
  readonly form: FuelOrderForm;
  readonly message: ShownMessage;
}

export interface FuelOrderViewModel extends ViewModel<FuelOrderState> {
  change(part: Partial<FuelOrderForm>): void;
  /** Returns true if the diesel request may have changed. */
  createOrder(request: DieselRequest): Promise<boolean>;
  share(request: DieselRequest, order: FuelOrder, way: FuelOrderShareMethod): Promise<unknown>;
}

/**
 * 'recipient' makes the same PDF as 'pdf', but under a title that asks the user to choose the
 * recipient.
 */
export type FuelOrderShareMethod = 'pdf' | 'picture' | 'recipient';

/** Returns 0 if the litres or the price can't be read. */
export function orderTotal({ litres, price }: FuelOrderForm): number {
  // 1500 litres at 3120 give 4680000. An unreadable amount makes the product NaN, which survives
  // `Math.round` and is turned into 0 by `||`.
  return Math.round(parseAmountInput(litres) * parseAmountInput(price)) || 0;
}

/**
 * `first` only fills in the form's starting litres and location. Later calls receive the request
 * they work on as an argument.
 */
export function createFuelOrderViewModel(token: string, first: DieselRequest): FuelOrderViewModel {
  const viewModel: ViewModel<FuelOrderState> = createViewModel<FuelOrderState>(
    {
      options: LOADING,
      form: {
        supplier: '',
        fuelType: '',
        registrationName: '',
        litres: first.remainingToOrder || first.approvedLitres,
        price: '',
        location: first.routeLabel,
        instructions: '',
      },
      message: NOTHING_TOLD,
    },
    (text, isError) => setState({ message: { text, isError, isWarning: !isError } }),
  );
  const { getState, setState } = viewModel.store;
  // Merges into the form as it is at that moment, so a change to one field keeps the others.
  const change = (part: Partial<FuelOrderForm>) => setState(({ form }) => ({ form: { ...form, ...part } }));

  const path = '/fleet/diesel-requests/fuel-order-options';
  autoLoadField(viewModel, 'options', {
    dependsOn: [path],
    load: async () => readOptions(await fetchAuthedResource(path, token)),
    failure: 'Fuel order options could not be loaded.',
  });

  return {
    ...viewModel,
    change,

    async createOrder(request) {
      // Built before the action starts, so what is typed while the order is being sent doesn't
      // alter the body.
      const body = orderBody(getState().form);
      // Amounts that can't be read arrive here as NaN. Ids and other texts never match, because
      // `Number.isNaN` doesn't convert them.
      if (Object.values(body).some(Number.isNaN)) {
        setState({ message: { text: UNREADABLE_AMOUNT, isError: true } });
        return false;
      }
      return viewModel.runAction(
        'order',
        async () => {
          // Compares with the request that the caller passed in: if that had one order and the
          // reloaded one has two, the order counts as created. A stale `request` would make an
          // older order look like this one.
          const isOrdered = (now: DieselRequest) => now.orders.length > request.orders.length;
          const reload = async () => {
            const now = await fetchDieselRequest(token, request.id);
            // Empties the litres as soon as the new order shows up, even if the step itself stays
            // unclear, so the same litres aren't left ready to be ordered twice.
            if (isOrdered(now)) change({ litres: '' });
            return now;
          };
          const unclear = await sendDieselRequestAction(token, request.id, 'fuel-order', body, reload, isOrdered);
          // Only the litres are emptied. Supplier, price and the other fields stay for a further
          // order.
          if (!unclear) change({ litres: '' });
          return unclear;
        },
        'The fuel order was not created. No route expense was posted.',
      );
    },

    share: ({ truckPlate, driverName, routeLabel }, order, way) =>
      viewModel.runAction(
        `share ${order.id}`,
        async () => {
          // Just these three fields are taken from the request, because spreading all of it would
          // overwrite the order's id.
          const document = dieselFuelOrderSharePayload({ ...order, truckPlate, driverName, routeLabel });
          const { title, sections, fileBase } = document;
          // The writers are loaded when somebody shares, not together with this view model.
          const { shareNumberedReportPictures, shareReportPdf } = await reportWriters.load();
          const shareTarget = 'default';
          if (way === 'picture') await shareNumberedReportPictures(title, sections, fileBase, { shareTarget });
          else {
            const reportTitle = way === 'recipient' ? 'Share fuel order — choose the recipient yourself' : title;
            await shareReportPdf(title, sections, fileBase, { reportTitle, shareTarget, readablePrint: true });
          }
          return undefined;
        },
        (error) => fileExportErrorMessage(error, 'The fuel order was not exported.'),
        way,
      ),
  };
}

function orderBody(form: FuelOrderForm): JsonRecord {
  // Litres and price may be NaN here, and `createOrder` checks for that. The order always carries
  // today's business day and TZS, whatever the form says.
  return {
    supplier_id: form.supplier,
    fuel_type_id: form.fuelType,
    order_person: form.registrationName,
    litres: parseAmountInput(form.litres),
    unit_price: parseAmountInput(form.price),
    currency: 'TZS',
    order_date: businessDay(),
    instructions: form.instructions,
    fueling_location: form.location,
  };
}

function readOptions(reply: unknown): FuelOrderOptions {
  // A reply that isn't a record is read like one without any lists.
  const lists = isJsonRecord(reply) ? reply : {};
  // An entry without a name is labelled with its id, so it can still be told apart in the list.
  const named = (list: unknown) =>
    readRecords(list).map(({ id, name }) => ({ id: fieldText(id), label: fieldText(name) || fieldText(id) }));
  return {
    suppliers: named(lists.suppliers),
    fuelTypes: named(lists.fuelTypes),
    registrationNames: named(lists.registrationNames),
  };
}
