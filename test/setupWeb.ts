import { configure } from '@testing-library/react';

// The first run has to compile screens while a test waits for them.
configure({ asyncUtilTimeout: 15_000 });
