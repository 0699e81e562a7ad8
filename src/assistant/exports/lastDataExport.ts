import { normalizeAssistantText } from '@/records/matching/assistantText';
import { withWhatsAppShareTarget } from '@/reports/sharing/shareTarget';
import { wantsWhatsAppShareFromText } from '@/reports/sharing/whatsAppExport';

import { reportFormatFromText } from '../language/reportFormats';
import type { ReportFormat } from '../requests/assistantAction';
import { isExportAgain } from '../turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { exportAssistantDataSnapshot } from './moduleExports';

const NOTHING_READ = 'Hakuna data niliyosoma bado. Sema kwanza unachotaka, mfano "Nipe data ya wasambazaji".';

/** People say "karatasi" for a spreadsheet when rows are before them. */
function exportFormatFromText(text: string): ReportFormat {
  const format = reportFormatFromText(text);
  return format !== 'csv' && /\bkaratasi\b/.test(normalizeAssistantText(text)) ? 'xlsx' : format;
}

/** "Toa Excel" exports the rows that were read last, as they were read. A text that names another list isn't meant. */
export async function exportLastData({ words, session, options }: Turn): Promise<AssistantTurnResult | null> {
  if (!isExportAgain(words)) return null;
  const snapshot = session.lastDataSnapshot;
  if (!snapshot) {
    // After a transfer, "Export Excel" asks for its file.
    if (session.lastBalanceTransfer) return null;
    return { message: NOTHING_READ, session, suggestions: ['Nipe data ya wasambazaji'] };
  }
  if (!options.token) return { message: 'Tafadhali ingia tena ili ku-export.', session };
  const share = () => exportAssistantDataSnapshot(snapshot, exportFormatFromText(words));
  const { message, exported, suggestions } = await (wantsWhatsAppShareFromText(words)
    ? withWhatsAppShareTarget(share)
    : share());
  return { message, session, exported, suggestions };
}
