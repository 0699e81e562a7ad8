import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { RoleNames } from '@/core/roles/roles';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { isModuleHiddenForRole } from '@/navigation/roles/moduleVisibility';

import { type EvidenceLink, evidenceTarget } from './evidence';

function open(link: EvidenceLink): void {
  const { openModuleId, openSearchQuery, openItemId, openTruckDocumentFilter } = evidenceTarget(link);
  navigateCeoModuleOpen(openModuleId, {
    query: openSearchQuery,
    itemId: openItemId,
    truckDocumentFilter: openTruckDocumentFilter,
  });
}

/** Links to the records in a reply, without those in modules that the user may not open. */
export function EvidenceLinks({ links, role }: { readonly links: readonly EvidenceLink[]; readonly role: RoleNames }) {
  const styles = useStyles(buildStyles);
  const allowed = links.filter((link) => !isModuleHiddenForRole(evidenceTarget(link).openModuleId, role, false));
  if (allowed.length === 0) return null;
  return (
    <View style={styles.links}>
      {allowed.map((link) => (
        <Pressable key={`${link.kind} ${link.id}`} role="link" onPress={() => open(link)} style={styles.link}>
          <Text style={styles.text}>{link.label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg },
    link: { minHeight: 44, justifyContent: 'center' },
    text: {
      fontSize: PREMIUM_TYPE.meta,
      fontWeight: '600',
      textDecorationLine: 'underline',
      color: accentTextColour(palette),
    },
  });
