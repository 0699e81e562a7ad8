import { useEffect, useState } from 'react';

import { useAuth } from '@/core/session/useAuth';

import { createSharedFiles } from './sharedFiles';

export function useSharedFiles(): void {
  const { token } = useAuth();
  const [files] = useState(createSharedFiles);
  useEffect(() => files.start(token), [files, token]);
}
