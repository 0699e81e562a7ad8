/*
 * Shows a written entry as a card with its title, its body and its edit and delete buttons. An
 * empty body takes no line, and the parent handles both presses.
 */
import { StyleSheet, Text } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

import { Card } from './Card';
import { EntryButtons } from './EntryButtons';

interface WrittenEntryProps {
  readonly title: string;
  readonly body: string;
  readonly edited: boolean;
  onEdit(): void;
  onDelete(): void;
}

export function WrittenEntry({ title, body, edited, onEdit, onDelete }: WrittenEntryProps) {
  const styles = useStyles(buildEntryStyles);
  return (
    <Card style={edited && styles.edited}>
      <Text style={styles.title}>{title}</Text>
      {body !== '' && <Text style={styles.body}>{body}</Text>}
      <EntryButtons entry={title} onEdit={onEdit} onDelete={onDelete} />
    </Card>
  );
}

/**
 * TimetableTab uses these styles too, so a change here also alters the lesson cards. The edited
 * style sets just the border colour.
 */
export const buildEntryStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    edited: { borderColor: accentTextColour(palette) },
    title: { fontSize: 17, fontWeight: '800', color: palette.ink },
    body: { fontSize: 16, lineHeight: 24, color: palette.ink },
  });
