import { useState } from 'react';
import { View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { RouteReportDocumentKind } from '@/reports/routes/routeReport';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

const RouteReportWindow = lazyPart(async () => (await import('./RouteReportWindow')).RouteReportWindow);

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

/** The printed documents of one way, below its route or its invoice. */
export function RouteReportActions({ token, routeId = '', invoiceId = '' }: RouteReportActionsProps) {
  const styles = useStyles(buildCardPageStyles);
  const [kind, setKind] = useState<RouteReportDocumentKind | null>(null);
  if (!routeId.trim() && !invoiceId.trim()) return null;
  return (
    <View style={styles.links}>
      {LINKS.map((link) => (
        <ActionButton key={link.kind} label={link.label} tone="quiet" onPress={() => setKind(link.kind)} />
      ))}
      {kind && (
        <RouteReportWindow
          key={`${kind} ${routeId} ${invoiceId}`}
          kind={kind}
          token={token}
          routeId={routeId.trim()}
          invoiceId={invoiceId.trim()}
          onClose={() => setKind(null)}
        />
      )}
    </View>
  );
}
