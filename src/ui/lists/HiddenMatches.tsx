import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';
import { hiddenMatchesMessage } from '@/ui/typeahead/listTexts';

interface HiddenMatchesProps {
  /** Number of matches on screen. */
  readonly shown: number;
  readonly total: number;
  readonly search: string;
}

/** For lists that show only the first matches of a search. Says how many others there are, and how to find them. */
export function HiddenMatches({ shown, total, search }: HiddenMatchesProps) {
  const styles = useStyles(buildFieldStyles);
  const message = hiddenMatchesMessage(shown, total, search.trim() !== '');
  return message === '' ? null : <Text style={styles.hint}>{message}</Text>;
}
