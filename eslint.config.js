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
  'session',
  'text',
  'languages',
  'vocabulary',
  'components',
];

/** What the app can do, a room each, on one level: none knows another one. */
const CAPABILITIES = [
  'account',
  'administration',
  'characters',
  'convert',
  'dialects',
  'dictionary',
  'home',
  'levels',
  'making',
  'reader',
  'recording',
  'songs',
  'support',
  'word',
  'writing',
];

const mayNotKnow = (room, others, message) => ({
  files: [`src/${room}/**/*.{ts,vue}`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: others.map((other) => ({
          group: [`@/${other}`, `@/${other}/**`, `../**/${other}/*`],
          message,
        })),
      },
    ],
  },
});

const walls = [
  ...ROOMS.map((room, level) =>
    mayNotKnow(
      room,
      // The interface language and the small helpers stand on one level.
      [...ROOMS.slice(level + 1), ...CAPABILITIES, 'pages'].filter(
        (above) => !(room === 'i18n' && above === 'utils'),
      ),
      'Never upwards.',
    ),
  ),
  ...CAPABILITIES.map((room) =>
    mayNotKnow(
      room,
      [...CAPABILITIES.filter((other) => other !== room), 'pages'],
      'What two capabilities need moves down.',
    ),
  ),
];

const HAN = '/\\p{Script=Han}/u';
const textKeyNeeded = (...selectors) => [
  'error',
  ...selectors.map((selector) => ({
    selector,
    message: 'A text that users read stands in the catalogues, for every language.',
  })),
];
const anyText = textKeyNeeded(
  // What names a file or a folder of the content store is no text.
  `:not(Property[key.name='file']) > Literal[value=${HAN}]`,
  `TemplateElement[value.raw=${HAN}]`,
  `VElement[name!='script'] > VText[value=${HAN}]`,
  `VLiteral[value=${HAN}]`,
);

/** Fixed Chinese would be all that readers of other languages get. */
const texts = [
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: [
      '**/*.test.ts',
      'src/i18n/**',
      'src/languages/**',
      'src/vocabulary/conversions.ts',
      'src/characters/{cardSets,cloudSeals,signTables}.ts',
      // Not translated yet.
      'src/account/legal/**',
      'src/manifest.ts',
      // Each configured title has a text key beside it.
      'src/pages.config.ts',
    ],
    rules: { 'no-restricted-syntax': anyText, 'vue/no-restricted-syntax': anyText },
  },
  {
    // The rest of a study language's file names columns and files.
    files: ['src/languages/*.ts'],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-syntax': textKeyNeeded(
        `Property[key.name=/^(label|placeholder|failure|end)$/] > Literal[value=${HAN}]`,
      ),
    },
  },
];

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
  {
    // The server's types say what the app's calls take and give; its code has no place in the app.
    files: ['src/**/*.{ts,vue}'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        { patterns: [{ regex: '^(\\.\\./)+server/', allowTypeImports: true }] },
      ],
    },
  },
  {
    // The app, the server and `words/` read by them, so they stand on nothing.
    files: ['rows/**/*.ts'],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        { patterns: [{ regex: '^(?!\\./)', message: 'Whoever reads a file may know this room.' }] },
      ],
    },
  },
  ...walls,
  ...texts,
  prettier,
);
