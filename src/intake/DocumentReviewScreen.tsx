import { NavigationRouteContext } from '@react-navigation/native';
import { use, useEffect, useState } from 'react';
import { Text } from 'react-native';

import { isJsonRecord } from '@/core/json/jsonRecord';
import { showMainScreens } from '@/core/navigation/navigationRef';
import { useOnView } from '@/core/navigation/useOnView';
import { canPostFinancialDocument } from '@/core/roles/roles';
import { sessionUserKey } from '@/core/session/sessionUserRules';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';

import { SharedFileReview } from './shared-file/SharedFileReview';
import { takeQueuedShare } from './sharedDocuments';
import { consumeSharedInbox, type SharedInboxItem } from './sharedInbox';
import { UploadReview } from './upload/UploadReview';
import { createUploadDesk } from './upload/uploadDesk';

/**
 * A file that was shared into the app, on its way to a module; without one, finance uploads a document and posts it.
 * It lies over the main screens when a share opens it, and is a module too.
 */
export function DocumentReviewScreen() {
  const { token } = useAuth();
  return token ? <Review key={token} token={token} /> : null;
}

function Review({ token }: { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const { currentRole, user } = useAuth();
  // What was typed for an upload outlives a file that is shared meanwhile.
  const [uploadDesk] = useState(() => createUploadDesk(token));
  const route = use(NavigationRouteContext);
  const isOverMain = route?.name === 'DocumentReview';
  const { file, finish } = useSharedFile(sessionUserKey(user), isOverMain ? fileIn(route?.params) : null);
  const done = (isDiscarded: boolean) => {
    finish();
    if (isOverMain && isDiscarded) showMainScreens();
  };
  const mayPost = canPostFinancialDocument(currentRole);
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      {isOverMain && (
        <ActionButton
          label="Rudi / Back"
          tone="quiet"
          icon="arrow-back"
          onPress={() => showMainScreens()}
          style={{ alignSelf: 'flex-start' }}
        />
      )}
      <PageHead title={file ? 'Document Review' : 'Document review'} />
      {file && <SharedFileReview key={`${file.name} ${file.uri}`} token={token} file={file} onDone={done} />}
      {!file && mayPost && (
        <>
          <Text style={styles.hint}>Upload one PDF, JPG, JPEG, or PNG. Nothing is posted until you confirm.</Text>
          <UploadReview token={token} desk={uploadDesk} />
        </>
      )}
      {!file && !mayPost && (
        <Text style={styles.text}>
          No shared file is waiting. Share a slip, a receipt or a photo of a truck’s papers from another app.
        </Text>
      )}
    </FormScrollView>
  );
}

/** The file that the screen was opened with, else one that waits: it is looked for whenever the screen comes on view. */
function useSharedFile(userKey: string, given: SharedInboxItem | null) {
  const isOnView = useOnView();
  const [file, setFile] = useState(given);
  const [lastGiven, setLastGiven] = useState(given);
  if (given !== lastGiven) {
    setLastGiven(given);
    if (given) setFile(given);
  }
  const [finished, setFinished] = useState<SharedInboxItem | null>(null);
  const isFree = file === null;
  useEffect(() => {
    if (!isOnView || !isFree) return;
    let isWanted = true;
    const queued = takeQueuedShare();
    if (queued) setFile(queued);
    else
      void consumeSharedInbox(userKey).then((waiting) => {
        // Until its module has opened the form, a file that was handed over is still there.
        if (isWanted && waiting && waiting.uri !== finished?.uri) setFile(waiting);
      });
    return () => {
      isWanted = false;
    };
  }, [isOnView, isFree, finished, userKey]);
  const finish = () => {
    setFinished(file);
    setFile(null);
  };
  return { file, finish };
}

function fileIn(params: unknown): SharedInboxItem | null {
  const file = isJsonRecord(params) ? params.file : null;
  return isSharedFile(file) ? file : null;
}

function isSharedFile(value: unknown): value is SharedInboxItem {
  return isJsonRecord(value) && typeof value.name === 'string';
}
