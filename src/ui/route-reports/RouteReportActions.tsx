import { useState } from 'react';
import { View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { RouteReportDocumentKind, RouteReportOptions } from '@/reports/routes/routeReport';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

const RouteReportWindow = createLazyComponent(async () => (await import('./RouteReportWindow')).RouteReportWindow);

interface RouteReportActionsProps {
  readonly token: string;
  readonly routeId?: string;
  readonly invoiceId?: string;
}

const LINKS: readonly { readonly kind: RouteReportDocumentKind; readonly label: string }[] = [
  { kind: 'delivery_note', label: 'Print Delivery Note' },
  { kind: 'daily_tracking', label: 'Print Daily Route Tracking' },
  { kind: 'delay_report', label: 'Print Route & Delay Report' },
];

/** Buttons for the printed documents of one route, below the route or its invoice. */
export function RouteReportActions({ token, routeId = '', invoiceId = '' }: RouteReportActionsProps) {
  const ids = { routeId: routeId.trim(), invoiceId: invoiceId.trim() };
  if (!ids.routeId && !ids.invoiceId) return null;
  return <Links key={Object.values(ids).join(' ')} token={token} {...ids} />;
}

function Links({ token, routeId, invoiceId }: Required<RouteReportActionsProps>) {
  const styles = useStyles(buildCardPageStyles);
  const [kind, setKind] = useState<RouteReportDocumentKind | null>(null);
  const [chosen, setChosen] = useState<Partial<RouteReportOptions>>({});
  return (
    <View style={styles.row}>
      {LINKS.map((link) => (
        <ExportButton key={link.kind} label={link.label} onPress={() => setKind(link.kind)} />
      ))}
      {kind && (
        <RouteReportWindow
          key={kind}
          kind={kind}
          token={token}
          routeId={routeId}
          invoiceId={invoiceId}
          chosen={chosen}
          onChoose={(change) => setChosen((before) => ({ ...before, ...change }))}
          onClose={() => setKind(null)}
        />
      )}
    </View>
  );
}
