import { readsChinese } from '@/i18n/translation';
import {
  getCharacterRoute,
  getDictionaryRoute,
  getLanguage,
  getSmallEmblem,
  getTranslateRoute,
  getTranslateRouteObject,
  LANGUAGE_CONFIG,
} from '@/languages';
import type { IconName } from '@/runtime';

export interface Tile {
  /** Text key of the label. */
  textKey: string;
  icon?: IconName;
  /** Path of a picture in place of the icon. */
  emblem?: string;
  /** Null: the study language has no character cards yet. */
  route: string | null;
}

function charactersOf(code: string): string | null {
  const language = getLanguage(code);
  if (language.kangxi) return '/pages/memo/kangxi';
  return language.routes?.characters === null ? null : getCharacterRoute(code);
}

function translatorOf(code: string): Tile | null {
  const route = getTranslateRoute(code);
  const tile = route ? { textKey: 'translate', route } : getTranslateRouteObject(code);
  return tile && { ...tile, icon: 'translate' };
}

/** The home screen's tiles for a study language, in their order. */
export function tilesOf(code: string, interfaceLanguage: string): Tile[] {
  const { routes, dialectReadings } = getLanguage(code);
  const canType = LANGUAGE_CONFIG.LANGUAGES_WITH_INPUT.includes(code);
  const tile = (textKey: string, icon: IconName, route: string): Tile => ({ textKey, icon, route });
  return [
    tile('createCharacter', 'create', '/pages/zaozi/index'),
    tile('dictionary', 'dictionary', getDictionaryRoute(code)),
    tile('record', 'record', '/pages/yinpin/language-management'),
    translatorOf(code),
    { textKey: 'character', emblem: getSmallEmblem(code), route: charactersOf(code) },
    routes?.convert && tile('convert', 'translate', routes.convert),
    canType && tile('input', 'keyboard', '/pages/enter/index'),
    dialectReadings &&
      readsChinese(interfaceLanguage) &&
      tile('hanyin', 'han', '/pages/yindian/index'),
    tile('readTexts', 'book', '/pages/read/translators'),
  ].filter((entry) => !!entry);
}

const FOR_MEMBERS =
  /^\/pages\/(dict\/|translate\/|yindian\/index|enter\/index|read\/translators|yinpin\/language-management)/;

export const needsSignIn = (route: string): boolean => FOR_MEMBERS.test(route);
