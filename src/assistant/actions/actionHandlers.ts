import {
  runActivityLogAction,
  runCompanyFiguresAction,
  runFleetOpsAction,
  runOpsBriefAction,
  runProactiveAlertsAction,
  runRecordsAction,
  runResearchAction,
  runTruckLocationAction,
  runUnbilledRoutesAction,
} from '../answers/answerActions';
import {
  bankReportExportHandler,
  ownerReportExportHandler,
  ownerReportMailHandler,
  supplierReportExportHandler,
} from '../exports/balanceExports';
import { bankDetailsPdfHandler, bankDetailsPictureHandler } from '../exports/bankDetailsExport';
import { createFileMailHandler } from '../exports/createFileMailHandler';
import {
  invoiceMailHandler,
  invoicesExcelHandler,
  invoicesPdfHandler,
  invoicesPictureHandler,
} from '../exports/invoiceExports';
import { dataExportHandler, dataPreviewHandler, moduleListExportHandler } from '../exports/moduleExports';
import { recordsExportHandler, shownRowsExportHandler } from '../exports/recordsExport';
import { unbilledRoutesExportHandler } from '../exports/unbilledRoutesExport';
import { generalHelpMessage } from '../help/capabilities';
import { findGuideByTopic, formatGuideMessage } from '../help/guides';
import type { ActionKind, AssistantAction } from '../requests/assistantAction';
import { manageSchedules } from '../schedules/scheduleActions';
import type { ActionHandler, ActionOptions, AssistantActionResult } from './actionResult';
import { runAskQuestionAction, runPersonalBriefAction } from './askActions';
import { answerFreeText } from './freeTextAction';
import { newPartyHandler } from './newPartyHandler';
import { openModule, openTab, runListModulesAction } from './openActions';
import { truckPositionHandler } from './saveTruckPosition';
import { withSuggestions } from './withSuggestions';

/** The functions that preview and run each kind of action. */
export const actionHandlers: { readonly [Kind in ActionKind]: ActionHandler<Kind> } = {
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
  list_modules: { run: runListModulesAction },

  ask_question: { run: runAskQuestionAction },
  personal_brief: { run: runPersonalBriefAction },
  smart_query: { run: answerFreeText },
  ceo_intel: { run: runCompanyFiguresAction },
  ops_brief: { run: runOpsBriefAction },
  proactive_alerts: { run: runProactiveAlertsAction },
  research_query: { run: runResearchAction },
  fleet_ops: { run: runFleetOpsAction },
  audit_query: { run: runActivityLogAction },
  truck_location: { run: runTruckLocationAction },
  post_position: truckPositionHandler,
  list_routes_without_invoice: { run: runUnbilledRoutesAction },
  fetch_data: dataPreviewHandler,
  tell_records: { run: runRecordsAction },
  manage_schedule: { run: manageSchedules },

  crud_create: newPartyHandler,

  export_bank_pdf: bankDetailsPdfHandler,
  export_bank_picture: bankDetailsPictureHandler,
  export_invoices_pdf: invoicesPdfHandler,
  export_invoices_excel: invoicesExcelHandler,
  export_invoices_picture: invoicesPictureHandler,
  export_truck_owner_report: ownerReportExportHandler,
  export_bank_balance_report: bankReportExportHandler,
  export_supplier_balance_report: supplierReportExportHandler,
  export_routes_without_invoice: unbilledRoutesExportHandler,
  export_module_list: moduleListExportHandler,
  export_data: dataExportHandler,
  email_truck_owner_report: ownerReportMailHandler,
  export_records: recordsExportHandler,
  export_shown: shownRowsExportHandler,
  email_invoices: invoiceMailHandler,
  email_file: createFileMailHandler({ preview: previewAssistantAction, run: runAssistantAction }),
};

function rowOf<Kind extends ActionKind>(action: AssistantAction<Kind>): ActionHandler<Kind> | undefined {
  // A saved action may come from another version of the app.
  return Object.hasOwn(actionHandlers, action.kind) ? actionHandlers[action.kind] : undefined;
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
