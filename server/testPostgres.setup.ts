import type { TestProject } from 'vitest/node';
import { startPostgres } from './testPostgres';

/** The tests of the server run a second time, on a PostgreSQL. */
export default ({ config }: TestProject) => startPostgres(config.env.TARMELO_TEST_POSTGRES ?? '');
