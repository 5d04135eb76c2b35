import { h, type FunctionalComponent } from 'vue';

/**
 * The place between a syllable and the next one, where the first ends with its tone or with the
 * Tibetan dot.
 */
export const SYLLABLE_SEAM = /(?<=[⁰¹²³⁴-⁹₀-₉་])(?=\p{L})/u;

/** The corner of an unreleased k, p or t: most faces set it high above, `Latin` beside its letter. */
const CORNER = '\u031a';

const withCorners = (text: string) =>
  text
    .split(new RegExp(`(${CORNER})`))
    .map((part) =>
      part === CORNER ? h('span', { style: 'font-family: Latin, var(--text-face)' }, part) : part,
    );

/**
 * A text that may break between the syllables of transcriptions and of Tibetan, but in none of them:
 * where words are kept whole, some browsers would break a long one anywhere.
 */
export const SeamedText: FunctionalComponent<{ text: string }> = ({ text }) =>
  text
    .split(SYLLABLE_SEAM)
    .flatMap((part, place) => [...(place > 0 ? [h('wbr')] : []), ...withCorners(part)]);
SeamedText.props = ['text'];
