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
import { createDocumentReviewViewModel } from './upload/documentReviewViewModel';
import { UploadReview } from './upload/UploadReview';

/**
 * Reviews a file that was shared from another app. Without such a file, finance can upload a document and post it. The
 * screen is a module, and also opens after a file was shared.
 */
export function DocumentReviewScreen() {
  const { token } = useAuth();
  return token ? <Review key={token} token={token} /> : null;
}

function Review({ token }: { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const { currentRole, user } = useAuth();
  // What the user has typed for an upload stays, even if a shared file is reviewed in between.
  const [uploadViewModel] = useState(() => createDocumentReviewViewModel(token));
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
          <UploadReview token={token} viewModel={uploadViewModel} />
        </>
      )}
      {!file && !mayPost && (
        <Text style={styles.text}>
          There is no file to review. Share a slip, a receipt or a photo of a truck’s documents from another app.
        </Text>
      )}
    </FormScrollView>
  );
}

/**
 * The file that the screen was opened with, or else a waiting file. It looks for one each time the screen becomes
 * visible.
 */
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
        // A finished file stays in the inbox until its module has opened the form. Don't show it again.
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
