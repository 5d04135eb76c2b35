/** Where a thread begins; it reads TypeScript only with this. */
import { register } from 'tsx/esm/api';

register();
await import('./thread.ts');
