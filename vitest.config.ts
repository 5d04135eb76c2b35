import { mergeConfig, defineConfig } from 'vitest/config';
import app from './vite.config.ts';

/** Two runs of the tests at once don't meet. */
const postgresPort = 20_000 + (process.pid % 10_000);

export default mergeConfig(
  app,
  defineConfig({
    test: {
      environment: 'node',
      // Ends what hangs, and nothing that is only slow on a busy machine.
      testTimeout: 60_000,
      hookTimeout: 60_000,
      expect: { poll: { timeout: 20_000 } },
      projects: [
        {
          extends: true,
          test: {
            name: 'all',
            include: ['{rows,scripts,src,server,words}/**/*.test.ts'],
            exclude: ['server/{twoServers,commands/{moveAccounts,backupPostgres}}.test.ts'],
          },
        },
        {
          extends: true,
          test: {
            name: 'postgres',
            include: ['server/**/*.test.ts'],
            exclude: ['server/{commands/backup,database/file,transport}.test.ts'],
            globalSetup: 'server/testPostgres.setup.ts',
            env: {
              TARMELO_TEST_POSTGRES: `postgres://tests:tests@127.0.0.1:${postgresPort}/postgres`,
            },
          },
        },
      ],
    },
  }),
);
