import {
  tellActivityLog,
  tellAdvice,
  tellCompanyFigures,
  tellFleetOps,
  tellOpsBrief,
  tellRecords,
  tellResearch,
  tellTruckLocation,
  tellUnbilledRoutes,
} from '../answers/answerActions';
import { bankReport, ownerReport, ownerReportMail, supplierReport } from '../exports/balanceExports';
import { bankDetailsPdf, bankDetailsPicture } from '../exports/bankDetailsExport';
import { invoiceMail, invoicesExcel, invoicesPdf, invoicesPicture } from '../exports/invoiceExports';
import { mailedFile } from '../exports/mailedFile';
import { dataExport, dataRequest, moduleList } from '../exports/moduleExports';
import { recordsExport, shownExport } from '../exports/recordsExport';
import { unbilledRoutes } from '../exports/unbilledRoutesExport';
import { generalHelpMessage } from '../help/capabilities';
import { findGuideByTopic, formatGuideMessage } from '../help/guides';
import type { ActionKind, AssistantAction } from '../requests/assistantAction';
import { manageSchedules } from '../schedules/scheduleActions';
import type { ActionOptions, ActionRow, AssistantActionResult } from './actionResult';
import { askQuestion, tellPersonalBrief } from './askActions';
import { answerFreeText } from './freeTextAction';
import { newParty } from './newParty';
import { listModules, openModule, openTab } from './openActions';
import { truckPosition } from './postPosition';
import { withSuggestions } from './withSuggestions';

/** The functions that preview and run each kind of action. */
export const actionTable: { readonly [Kind in ActionKind]: ActionRow<Kind> } = {
  help: { run: async (_, options) => withSuggestions(generalHelpMessage(), options) },
  reply: { run: async ({ message }, options) => withSuggestions(message, options) },
  guide: {
    run: async ({ topic }, options) => {
      const guide = findGuideByTopic(topic);
      return withSuggestions(guide ? formatGuideMessage(guide) : generalHelpMessage(), options);
    },
  },
  navigate_tab: { run: openTab },
  navigate_module: { run: openModule },
  list_modules: { run: listModules },

  ask_question: { run: askQuestion },
  personal_brief: { run: tellPersonalBrief },
  smart_query: { run: answerFreeText },
  ceo_intel: { run: tellCompanyFigures },
  ops_brief: { run: tellOpsBrief },
  proactive_alerts: { run: tellAdvice },
  research_query: { run: tellResearch },
  fleet_ops: { run: tellFleetOps },
  audit_query: { run: tellActivityLog },
  truck_location: { run: tellTruckLocation },
  post_position: truckPosition,
  list_routes_without_invoice: { run: tellUnbilledRoutes },
  fetch_data: dataRequest,
  tell_records: { run: tellRecords },
  manage_schedule: { run: manageSchedules },

  crud_create: newParty,

  export_bank_pdf: bankDetailsPdf,
  export_bank_picture: bankDetailsPicture,
  export_invoices_pdf: invoicesPdf,
  export_invoices_excel: invoicesExcel,
  export_invoices_picture: invoicesPicture,
  export_truck_owner_report: ownerReport,
  export_bank_balance_report: bankReport,
  export_supplier_balance_report: supplierReport,
  export_routes_without_invoice: unbilledRoutes,
  export_module_list: moduleList,
  export_data: dataExport,
  email_truck_owner_report: ownerReportMail,
  export_records: recordsExport,
  export_shown: shownExport,
  email_invoices: invoiceMail,
  email_file: mailedFile({ preview: previewAssistantAction, run: runAssistantAction }),
};

function rowOf<Kind extends ActionKind>(action: AssistantAction<Kind>): ActionRow<Kind> | undefined {
  // A saved action may come from another version of the app.
  return Object.hasOwn(actionTable, action.kind) ? actionTable[action.kind] : undefined;
}

export async function runAssistantAction<Kind extends ActionKind>(
  action: AssistantAction<Kind>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  return rowOf(action)?.run(action, options) ?? withSuggestions(generalHelpMessage(), options);
}

/** Says what the action will do. Undefined if it has no preview and runs at once. */
export async function previewAssistantAction<Kind extends ActionKind>(
  action: AssistantAction<Kind>,
  options: ActionOptions,
) {
  return rowOf(action)?.preview?.(action, options);
}
