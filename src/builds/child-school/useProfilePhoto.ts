/*
 * Finds the saved profile picture for display and lets the user choose another one. The caller
 * owns photoUri: a new one is reported through onChosen and must come back as the argument before
 * the picture is shown.
 */
import { useEffect, useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { showAlert } from '@/platform/dialogs';
import { log } from '@/platform/log';
import { photoLibrary } from '@/platform/photoLibrary';
import { pictureStore } from '@/platform/pictureStore';

export function useProfilePhoto(
  photoUri: string | undefined,
  onChosen: (photoUri: string) => void,
): readonly [shown: string | null, choose: () => void] {
  // The location is kept with its photoUri, so a picture found for an earlier one isn't shown
  // after a change.
  const [found, setFound] = useState<{ readonly photoUri: string; readonly location: string | null } | null>(null);
  const [guard] = useActionGuard();

  useEffect(() => {
    if (!photoUri) return;
    let current = true;
    pictureStore.find(photoUri).then(
      (location) => current && setFound({ photoUri, location }),
      (error) => log.warn("Couldn't load the profile picture.", error),
    );
    return () => {
      current = false;
    };
  }, [photoUri]);

  const choose = () =>
    guard(async () => {
      if (!(await photoLibrary.requestAccess())) {
        showAlert('Photo permission needed', 'Please allow photos to upload a profile picture.');
        return;
      }
      const picture = await photoLibrary.choosePicture();
      if (!picture) return;
      // The old picture is removed last. If keeping the new one fails, the profile still points to
      // a picture that exists.
      onChosen(await pictureStore.keep(picture));
      if (photoUri) await pictureStore.remove(photoUri);
    }).catch((error) => {
      log.warn("Couldn't save the profile picture.", error);
      showAlert('Picture not saved', 'Please try again, or choose another picture.');
    });

  return [found && found.photoUri === photoUri ? found.location : null, choose];
}
