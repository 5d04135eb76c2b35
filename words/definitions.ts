/**
 * What the characters of the large sets mean, for readers of Chinese: a file for each writing, since
 * nobody needs both.
 */
import { object } from './maps';
import { table } from './table';
import { inTraditional } from './traditional';

/** Simplified characters with two traditional forms, by the one that `inTraditional` doesn't write. */
const OTHER_FORMS: Readonly<Record<string, string>> = {
  '“湿”': '“濕”',
  '“艳”': '“艷”',
  '“谥”': '“謚”',
  '“勋”': '“勛”',
  '“哗”': '“嘩”',
  '“埙”': '“塤”',
};

/**
 * A character's definition in traditional characters. Where it names another form of the character
 * (姪: 同“侄”), that form would become the character itself, so it stays, or gets its other form.
 */
export function definitionInTraditional(character: string, definition: string): string {
  const forms = definition.match(/“[^”]*”/g) ?? [];
  const written = inTraditional(definition).replace(/“[^”]*”/g, (form) => {
    const asItWas = forms.shift() ?? form;
    return form === `“${character}”` ? (OTHER_FORMS[asItWas] ?? asItWas) : form;
  });
  // 同“蠶”，蚕: both are the same now.
  return written.replace(/“(.)”，\1(?=[，；]|$)/u, '“$1”');
}

export function makeDefinitions(): [path: string, text: string][] {
  const definitions = table('maps/characters.csv').map(
    ({ character = '', zh = '' }): [string, string] => [character, zh],
  );
  const file = (entries: [string, string][]) => `${object(entries)}\n`;
  return [
    ['meanings/characters/zh-CN.json', file(definitions)],
    [
      'meanings/characters/zh-TW.json',
      file(
        definitions.map(([character, zh]) => [character, definitionInTraditional(character, zh)]),
      ),
    ],
  ];
}
