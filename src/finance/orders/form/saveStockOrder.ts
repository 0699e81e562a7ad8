import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import { changedFields } from '@/core/json/sentFields';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { showAlert } from '@/platform/dialogs';
import type { OpenList } from '@/resource-list/contract/openList';
import { mergeDraftWithLatest, readDraftFieldText } from '@/resource-list/forms/mergeDraftWithLatest';
import { createRecordForms, NEW_RECORD_ID, type RecordForm } from '@/resource-list/forms/recordForms';
import { sendForm } from '@/resource-list/forms/sendForm';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';

import { fetchStockOrder } from '../payments/orderVouchers';
import { buildCorrectableOrderSubmission } from './buildCorrectableOrderSubmission';
import {
  buildStockOrderBody,
  buildStockOrderDraft,
  EMPTY_STOCK_ORDER,
  formatOrderLines,
  mergeOrderLinesWithLatest,
  type StockOrderDraft,
  validateStockOrder,
} from './stockOrderForm';

export const stockOrderForms = createRecordForms('stockOrders', EMPTY_STOCK_ORDER);

const KEPT =
  'Fomu imehifadhiwa — taarifa zako bado zipo. Ondoa alama ya kusubiri na jaribu Tuma agizo tena baada ya kurekebisha (mf. simu/anwani ya mteja mpya). Usitumie Save mara mbili ikiwa Orders inaonyesha agizo jipya.';
const EDIT_KEPT = 'Fomu imehifadhiwa. Rekebisha sehemu yenye hitilafu kisha jaribu Hifadhi tena.';

/** The server's field names, each followed by the form's name. */
const FIELD_NAMES = {
  supplier_id: 'supplier',
  order_person: 'person',
  order_date: 'date',
  trip_id: 'trip',
  route_id: 'route',
  truck_id: 'truck',
  customer_id: 'customer',
  customer_charge: 'customerCharge',
  service_charge: 'serviceCharge',
  'new_customer.customer_name': 'customerName',
  'new_customer.phone_number': 'customerPhone',
  'new_customer.email': 'customerEmail',
  ordered_items: 'lines',
};

export function saveStockOrder(list: OpenList, rowId: string): void {
  const form = stockOrderForms.getForm(list, rowId);
  const complaint = validateStockOrder(form.state.draft);
  form.showErrors(complaint ? { [complaint.field]: complaint.text } : {});
  if (complaint) {
    void showAlert(complaint.title, complaint.text);
    return;
  }
  const isNew = rowId === NEW_RECORD_ID;
  const { openedDraft, draft } = form.state;
  if (!isNew && Object.keys(changedFields(openedDraft, draft)).length === 0) {
    form.close();
    list.closeDialog();
    return;
  }
  const shared = {
    form,
    fieldNames: FIELD_NAMES,
    saved: list.closeDialog,
    failed() {
      const { errors } = stockOrderForms.getForm(list, rowId).state;
      form.showErrors({ ...errors, form: isNew ? KEPT : EDIT_KEPT });
    },
  };
  if (isNew) {
    void submitBookingForm(list, {
      ...shared,
      submissions: (token) => [buildCorrectableOrderSubmission(token, buildStockOrderBody(draft))],
      success([reply]) {
        const number = isJsonRecord(reply) ? fieldText(reply.order_number) : '';
        return ['Imefanikiwa', number ? `Agizo limeundwa — ${number}.` : 'Agizo limeundwa.'];
      },
      failure: ['Imeshindwa', 'Could not create order.'],
    });
    return;
  }
  void sendForm(list, {
    ...shared,
    send: (token) => correctStockOrder(token, rowId, form),
    success: () => ['Imefanikiwa', 'Agizo limehaririwa.'],
    failure: ['Imeshindwa', 'Could not update order.'],
  });
}

/** The server accepts only complete orders, so the user's changes are added to its latest version. */
async function correctStockOrder(token: string, id: string, form: RecordForm<StockOrderDraft>): Promise<unknown> {
  const order = await requireLatestRecord(fetchStockOrder(token, id));
  if (!order) throw new Error(LATEST_NOT_LOADED);
  const latest = buildStockOrderDraft(order);
  const corrected = mergeDraftWithLatest(form, latest, {
    lists: { lines: mergeOrderLinesWithLatest },
    valueText: (field, now) => (field === 'lines' ? formatOrderLines(now.lines) : readDraftFieldText(field, now)),
  });
  const complaint = validateStockOrder(corrected);
  if (complaint) throw new Error(complaint.text);
  return mutateAuthedResource('PUT', apiPath`/stock-orders/${id}`, token, {
    ...buildStockOrderBody(corrected),
    // An emptied note is only deleted if it is sent.
    ...(corrected.customerNotes !== latest.customerNotes && { customer_notes: corrected.customerNotes.trim() }),
  });
}
