/*
 * Lets the user pick an optional period, load a party's statement, read its main figures and
 * export it as PDF or Excel. Loading and exporting run through one shared guard, whose busy flag
 * disables all three buttons while either is at work. The loaded record is kept in state, and both
 * the figures and the exports are built from it, so an export sends no new request for the
 * statement.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import { FactLines } from '@/resource-list/frame/FactLines';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { reportWriters } from '@/ui/lazy/reportWriters';

import {
  buildPartyStatementSections,
  formatPartyStatementFigures,
  loadPartyStatement,
  type PartyKind,
} from './partyStatement';

/**
 * Serves both failures of a load: an answer that isn't a record, and an error without a better
 * message.
 */
const NOT_LOADED = 'Could not load the statement.';

interface PartyStatementPanelProps {
  readonly token: string;
  readonly kind: PartyKind;
  readonly partyId: string;
  readonly partyName: string;
}

/** A supplier's or customer's statement for a period, as the server calculates it. */
export function PartyStatementPanel({ token, kind, partyId, partyName }: PartyStatementPanelProps) {
  const styles = useStyles(buildStyles);
  // An empty string means that this end of the period is open, which is also what the date field
  // shows as "All dates".
  const [days, setDays] = useState({ from: '', to: '' });
  // While this is null, the figures and the export buttons are hidden. Picking other days doesn't
  // change it, so the panel keeps showing the last loaded period until the next load.
  const [statement, setStatement] = useState<JsonRecord | null>(null);
  const [guard, isBusy] = useActionGuard();

  const load = () =>
    guard(async () => {
      try {
        // A null answer replaces the earlier statement and hides its figures. A thrown error skips
        // `setStatement`, so the earlier statement stays on screen behind the alert.
        const loaded = await loadPartyStatement(token, kind, partyId, days);
        setStatement(loaded);
        if (!loaded) void showAlert('Statement', NOT_LOADED);
      } catch (error) {
        void showAlert('Statement', parseApiError(error, NOT_LOADED));
      }
    });
  const share = (loaded: JsonRecord, format: 'pdf' | 'xlsx') =>
    guard(async () => {
      // Names the file after the party and the kind. It goes through the helper because a party's
      // name may hold characters that file names don't allow.
      const fileBase = safeExportFileBase(`${partyName}-${kind}-statement`);
      const sections = buildPartyStatementSections(loaded);
      try {
        // The writers are loaded only when someone exports. This happens inside the `try`, so a
        // failure to load them ends in the same alert as a failed export.
        const { shareReportPdf, shareReportXlsx } = await reportWriters.load();
        if (format === 'pdf') await shareReportPdf(`${kind} statement — ${partyName}`, sections, fileBase);
        else
          await shareReportXlsx(
            sections.map(({ heading, rows }) => ({ name: heading, rows })),
            fileBase,
          );
      } catch (error) {
        // The fallback names the format that was asked for, since both formats share this handler.
        const fallback = format === 'pdf' ? 'Unable to create PDF.' : 'Unable to create Excel file.';
        void showAlert('Export failed', fileExportErrorMessage(error, fallback));
      }
    });

  // The exports get `statement` as an argument from inside the null check, so `share` needs no
  // check of its own.
  return (
    <View style={styles.panel}>
      <Text role="heading" style={styles.title}>
        {kind === 'supplier' ? 'Supplier funds' : 'Customer statement'}
      </Text>
      <View style={styles.line}>
        {(['from', 'to'] as const).map((end) => (
          <View key={end} style={styles.day}>
            <DatePickField
              label={end === 'from' ? 'From (optional)' : 'To (optional)'}
              value={days[end]}
              onChange={(day) => setDays((before) => ({ ...before, [end]: day }))}
              allowEmpty
              emptyLabel="All dates"
            />
          </View>
        ))}
        <ActionButton
          label={isBusy ? 'Loading…' : 'Load statement'}
          tone="plain"
          style={styles.slim}
          disabled={isBusy}
          onPress={() => void load()}
        />
        {statement && (
          <>
            <ExportButton label="Export PDF" disabled={isBusy} onPress={() => void share(statement, 'pdf')} />
            <ExportButton label="Export Excel" disabled={isBusy} onPress={() => void share(statement, 'xlsx')} />
          </>
        )}
      </View>
      {statement && <FactLines facts={formatPartyStatementFigures(kind, statement)} />}
    </View>
  );
}

/**
 * The row wraps on narrow screens: each date field starts at 150, grows with the free space and
 * stops at 220. Aligning to the end puts the buttons level with the bottom of the fields, below
 * their labels.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.sm },
    day: { flexGrow: 1, flexBasis: 150, maxWidth: 220 },
    slim: { minHeight: 44 },
  });
