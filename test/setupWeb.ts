import { configure } from '@testing-library/react';

// A first run compiles lazily loaded screens while a test waits for them.
configure({ asyncUtilTimeout: 15_000 });
