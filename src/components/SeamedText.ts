import { h, type FunctionalComponent } from 'vue';

/** Between the tone of a syllable and the next syllable. */
export const SYLLABLE_SEAM = /(?<=[⁰¹²³⁴-⁹₀-₉])(?=\p{L})/u;

/** A text with transcriptions: it may break between their syllables, but in none of their tones. */
export const SeamedText: FunctionalComponent<{ text: string }> = ({ text }) =>
  text.split(SYLLABLE_SEAM).flatMap((part, place) => (place > 0 ? [h('wbr'), part] : part));
SeamedText.props = ['text'];
