import { scriptFaceReady } from '@/components/scriptFace';
import { getLanguage } from '@/languages';
import { findDeck, type Deck } from '@/vocabulary/deck';
import { loadMeanings } from '@/vocabulary/meanings';

/** The words of a language's flash cards, once their font and their meanings are here too. */
async function load(code: string): Promise<Deck> {
  const [deck] = await Promise.all([
    findDeck(code),
    // Without its font a script would show as boxes for a moment.
    scriptFaceReady(getLanguage(code).font),
    loadMeanings(),
  ]);
  return deck;
}

let ahead: { code: string; cards: Promise<Deck> } | undefined;

/** Begins to load the cards before the screen that shows them exists. */
export function askAhead(code: string): void {
  ahead = { code, cards: load(code) };
}

export function loadCards(code: string): Promise<Deck> {
  const cards = ahead?.code === code ? ahead.cards : load(code);
  ahead = undefined;
  return cards;
}
