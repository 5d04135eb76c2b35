/** The start of the thread, which can't load TypeScript before `register()`. */
import { register } from 'tsx/esm/api';

register();
await import('./thread.ts');
