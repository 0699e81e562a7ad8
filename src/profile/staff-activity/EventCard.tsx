import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { Icon } from '@/ui/icons/Icon';
import { Spinner } from '@/ui/icons/Spinner';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import type { StaffActivityEvent } from './staffActivity';
import type { StaffActivityViewModel } from './staffActivityViewModel';

interface EventCardProps {
  readonly viewModel: StaffActivityViewModel;
  readonly event: StaffActivityEvent;
}

export function EventCard({ viewModel, event }: EventCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { palette } = usePremiumTheme();
  const isGoing = useStore(viewModel.store, ({ busy }) => busy.has(`event ${event.id}`));
  const { id, method, time, summary, details, origin } = event;
  const remove = async () => {
    const question = 'Remove this activity log entry? This cannot be undone.';
    const options = { confirmText: 'Delete', destructive: true };
    if (await confirmAction('Delete activity record', question, options)) await viewModel.deleteEvent(id);
  };
  return (
    <View style={[styles.card, own.card]}>
      <View style={own.words}>
        <View style={styles.row}>
          <Text style={[own.pill, methodStyle(palette, method)]}>{method || '—'}</Text>
          <Text style={styles.hint}>{time}</Text>
        </View>
        <Text style={styles.text}>{summary}</Text>
        {details !== '' && <Text style={styles.hint}>{details}</Text>}
        <Text style={styles.hint}>{origin}</Text>
      </View>
      {id !== '' && (
        <Pressable
          role="button"
          aria-label={`Delete ${summary}, ${time}`}
          aria-busy={isGoing}
          disabled={isGoing}
          onPress={() => void remove()}
          style={({ pressed }) => [own.bin, pressed && own.pressed]}
        >
          {isGoing ? (
            <Spinner color={palette.danger} aria-hidden />
          ) : (
            <Icon name="trash-outline" size={20} color={palette.danger} />
          )}
        </Pressable>
      )}
    </View>
  );
}

function methodStyle(palette: PremiumPalette, method: string) {
  switch (method) {
    case 'DELETE':
      return { color: palette.danger, backgroundColor: palette.dangerSoft };
    case 'PUT':
    case 'PATCH':
      return { color: palette.warning, backgroundColor: palette.warningSoft };
    case 'POST':
      return { color: accentTextColour(palette), backgroundColor: palette.accentSoft };
    default:
      return { color: palette.muted, backgroundColor: palette.canvas };
  }
}

const own = StyleSheet.create({
  card: {
    flexDirection: 'row',
    marginHorizontal: PREMIUM_SPACE.md,
    marginBottom: PREMIUM_SPACE.sm,
    paddingVertical: PREMIUM_SPACE.sm,
  },
  words: { flex: 1, gap: 2 },
  pill: {
    paddingHorizontal: PREMIUM_SPACE.sm,
    paddingVertical: 2,
    borderRadius: PREMIUM_RADIUS.pill,
    overflow: 'hidden',
    fontSize: PREMIUM_TYPE.caption,
    fontWeight: '700',
  },
  bin: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
});
