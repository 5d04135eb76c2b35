/** Plural rules for languages that `Intl.PluralRules` doesn't know. */
const OWN_RULES: Readonly<Record<string, (count: number) => Intl.LDMLPluralRule>> = {
  hmn: () => 'other',
  sa: (count) => (count === 1 ? 'one' : count === 2 ? 'two' : 'other'),
};

const rules = new Map<string, Intl.PluralRules>();

/** The plural form that a language uses for a number, such as "one" or "few". */
export function pluralForm(language: string, count: number): Intl.LDMLPluralRule {
  const own = OWN_RULES[language];
  if (own) return own(count);
  const known = rules.get(language) ?? new Intl.PluralRules(language);
  rules.set(language, known);
  return known.select(count);
}
