import { navigationRef } from '@/core/navigation/navigationRef';
import type { SharedInboxItem } from '@/intake/sharedInbox';
import { AppFrame } from '@/root/AppFrame';
import { DialogHost } from '@/ui/dialogs/DialogHost';

/**
 * The app with an extra file input. A file chosen there arrives as if another app had shared it, which browsers can't
 * do.
 */
export default function SharedFilesPage() {
  return (
    <>
      <AppFrame />
      <DialogHost />
      <input
        type="file"
        aria-label="Share into the app"
        style={{ position: 'fixed', bottom: 0, right: 0, width: 1, height: 1, opacity: 0 }}
        onChange={({ target }) => {
          const [file] = target.files ?? [];
          if (!file) return;
          const shared: SharedInboxItem = {
            name: file.name,
            mime: file.type,
            uri: URL.createObjectURL(file),
            file,
          };
          navigationRef.navigate('DocumentReview', { file: shared });
        }}
      />
    </>
  );
}
