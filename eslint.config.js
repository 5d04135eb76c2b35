import prettier from 'eslint-config-prettier';
import vue from 'eslint-plugin-vue';
import globals from 'globals';
import ts from 'typescript-eslint';

/** The rooms of `src/`, lowest first: a module may only know its own room and those below it. */
const ROOMS = [
  'platform',
  'runtime',
  'i18n',
  'utils',
  'languages',
  'vocabulary',
  'components',
  'pages',
];

const upward = ROOMS.slice(0, -1).map((room, level) => ({
  files: [`src/${room}/**/*.{ts,vue}`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: ROOMS.slice(level + 1)
          // These neighbours stand on one level.
          .filter((above) => !(room === 'i18n' && above === 'utils'))
          .filter((above) => !(room === 'languages' && above === 'vocabulary'))
          .map((above) => ({
            group: [`@/${above}`, `../**/${above}/*`],
            message: 'Never upwards.',
          })),
      },
    ],
  },
}));

export default ts.config(
  { ignores: ['dist', 'data', 'public', 'content', 'test-results'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser }, globals: globals.browser },
  },
  {
    rules: {
      eqeqeq: ['error', 'smart'],
      'no-undef': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'off',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
    },
  },
  { files: ['src/**/*.{ts,vue}'], ignores: ['**/*.test.ts'], rules: { 'no-console': 'error' } },
  {
    // A screen reaches the device and the network only through src/platform/.
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/platform/**', 'src/runtime/**', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', 'window', 'localStorage', 'fetch', 'Audio', 'navigator'],
    },
  },
  ...upward,
  prettier,
);
