import {
  tellAdvice,
  tellCompanyFigures,
  tellOpsBrief,
  tellTruckLocation,
  tellUnbilledRoutes,
} from '../answers/answerActions';
import { generalHelpMessage } from '../help/capabilities';
import { findGuideByTopic, formatGuideMessage } from '../help/guides';
import type { ActionKind, AssistantAction } from '../requests/assistantAction';
import type { ActionOptions, ActionRow, AssistantActionResult } from './actionResult';
import { askQuestion, tellPersonalBrief } from './askActions';
import { answerFreeText } from './freeTextAction';
import { askInstead, noFileYet, noMailYet, noSchedulesYet } from './laterActions';
import { addByHand, listModules, openModule, openTab } from './openActions';
import { withSuggestions } from './withSuggestions';

const invoiceFile = { run: noFileYet(() => 'invoices') };
const bankDetails = { run: noFileYet(() => 'banks') };

/** How each kind of request is shown before it runs, and what runs. */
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
  research_query: { run: askInstead },
  fleet_ops: { run: askInstead },
  audit_query: { run: askInstead },
  truck_location: { run: tellTruckLocation },
  list_routes_without_invoice: { run: tellUnbilledRoutes },
  fetch_data: { run: askInstead },
  manage_schedule: { run: noSchedulesYet },

  crud_create: { run: addByHand },

  export_bank_pdf: bankDetails,
  export_bank_picture: bankDetails,
  export_invoices_pdf: invoiceFile,
  export_invoices_excel: invoiceFile,
  export_invoices_picture: invoiceFile,
  export_truck_owner_report: { run: noFileYet(() => 'truck-owners') },
  export_bank_balance_report: { run: noFileYet(() => 'banks') },
  export_supplier_balance_report: { run: noFileYet(() => 'supplier-balances') },
  export_routes_without_invoice: { run: noFileYet(() => 'routes-needing-invoice') },
  export_module_list: { run: noFileYet(({ moduleId }) => moduleId) },
  export_data: { run: noFileYet(({ moduleId }) => moduleId) },
  email_truck_owner_report: { run: noMailYet('truck-owners') },
  email_invoices: { run: noMailYet('invoices') },
};

function rowOf<Kind extends ActionKind>(action: AssistantAction<Kind>): ActionRow<Kind> | undefined {
  // A stored action may come from another version of the app.
  return Object.hasOwn(actionTable, action.kind) ? actionTable[action.kind] : undefined;
}

export async function runAssistantAction<Kind extends ActionKind>(
  action: AssistantAction<Kind>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  return rowOf(action)?.run(action, options) ?? withSuggestions(generalHelpMessage(), options);
}

/** What the action will do; undefined for one that has nothing to show and runs at once. */
export async function previewAssistantAction<Kind extends ActionKind>(
  action: AssistantAction<Kind>,
  options: ActionOptions,
) {
  return rowOf(action)?.preview?.(action, options);
}
