import { Text, View } from 'react-native';
import { countWithNoun } from '@/core/text/countWithNoun';

import { useStyles } from '@/core/theme/useStyles';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface PeopleNoticeProps {
  /** What happened to these employees, such as "Paid by a colleague in the meantime". */
  readonly words: string;
  readonly people: readonly string[];
}

/** A longer list would push the form off the screen. */
const MOST_NAMED = 12;

/** Names employees who were paid or deselected without the user's doing. Empty if there are none. */
export function PeopleNotice({ words, people }: PeopleNoticeProps) {
  const styles = useStyles(buildCardPageStyles);
  if (people.length === 0) return null;
  const others = people.slice(MOST_NAMED);
  return (
    <View role="alert" style={[styles.card, styles.taken]}>
      <Text style={styles.message}>
        {`${words}: ${people.slice(0, MOST_NAMED).join('; ')}${others.length > 0 ? ';' : '.'}`}
      </Text>
      {others.length > 0 && (
        <ExpandableDetails label={`and ${countWithNoun(others.length, 'other employee')}`}>
          <Text style={styles.text}>{`${others.join('; ')}.`}</Text>
        </ExpandableDetails>
      )}
    </View>
  );
}
