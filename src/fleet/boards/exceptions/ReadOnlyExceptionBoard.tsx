import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { useVisitState } from '@/core/navigation/newVisit';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { useStyles } from '@/core/theme/useStyles';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { useToolbarReload } from '@/navigation/workspace/useToolbarReload';
import { readServerFile } from '@/reports/sharing/serverFile';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { SpokenCount } from '@/ui/pages/SpokenCount';

import { buildExceptionBoardTables, readDuplicateSpareParts } from './exceptionBoardTables';
import { StickyKeyTable } from './StickyKeyTable';

type BoardProps = AppScreenProps['ReadOnlyExceptionBoard'];

const FAILURE = 'Could not load this review board.';

/** Shows a review report that the server has prepared. Nothing can be changed on this screen. */
export function ReadOnlyExceptionBoard(props: BoardProps) {
  return props.token ? <Board key={`${props.token} ${props.path}`} {...props} /> : null;
}

function Board({ token, path, title, onOpen, exportFormats = [], onEmbeddedModuleActions }: BoardProps) {
  const styles = useStyles(buildCardPageStyles);
  const [gate] = useState(createLatestRequestGuard);
  const [content, setContent] = useState<JsonRecord>({});
  const [query, setQuery] = useVisitState('');
  const [error, setError] = useState('');
  const [busy, setBusy] = useState(true);

  async function load(format = ''): Promise<void> {
    const pass = gate.enter();
    setBusy(true);
    setError('');
    try {
      const url = format ? `${path}${path.includes('?') ? '&' : '?'}format=${format}` : path;
      const reply = await fetchAuthedResource(url, token);
      const file = format ? readServerFile(reply, `${title}.${format}`) : null;
      if (file) {
        const { shareAttachmentFromBase64 } = await import('@/reports/writers/fileHandoff');
        await shareAttachmentFromBase64(file.content, file.name, file.mime);
      }
      // An export's answer is only a file, so the tables stay.
      else if (pass.current) setContent(isJsonRecord(reply) ? reply : {});
    } catch (failure) {
      if (pass.current) setError(parseApiError(failure, FAILURE));
    }
    if (pass.current) setBusy(false);
  }
  useAutoLoad([path], () => void load());
  useToolbarReload(onEmbeddedModuleActions, () => void load());

  const tables = buildExceptionBoardTables(content, query, onOpen).filter(({ rows }) => rows.length > 0);
  const count = tables.reduce((sum, { rows }) => sum + rows.length, 0);
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      aria-label={title}
      style={styles.screen}
      contentContainerStyle={styles.content}
    >
      <PageHead title={title} help="Read-only. Suggestions are not posted and existing books are not changed." />
      <View style={styles.row}>
        <SearchTextField
          placeholder="Search plate, title, or status"
          autoCorrect={false}
          autoCapitalize="none"
          value={query}
          onChangeText={setQuery}
          containerStyle={styles.field}
        />
        {exportFormats.map((format) => (
          <ActionButton
            key={format}
            label={`Export ${format.toUpperCase()}`}
            tone="quiet"
            disabled={busy}
            onPress={() => void load(format)}
          />
        ))}
      </View>
      {busy && <Spinner />}
      <SpokenCount title={title} isLoading={busy} count={error ? null : count} />
      <ReadFailure message={error} onRetry={() => load()} />
      {tables.map(({ id, columns, rows }) => (
        <StickyKeyTable key={id} columns={columns} rows={rows} emptyLabel="" />
      ))}
      {readDuplicateSpareParts(content, query).map(({ id, reason }) => (
        <Text key={id} style={styles.strong}>
          {reason}
        </Text>
      ))}
    </ScrollView>
  );
}
