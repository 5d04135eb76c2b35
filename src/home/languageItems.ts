import type { TextKey } from '@/i18n';
import { getSmallEmblem, isStudyLanguage, type NamedCode } from '@/languages';

/** The page that an item opens if it doesn't change the study language. */
interface Opened {
  route: string;
  /** Text keys of the question that is asked before the page opens. */
  title: TextKey;
  content: TextKey;
}

export interface LanguageItem {
  code: string;
  /** Text keys. */
  title: TextKey;
  subtitle: TextKey;
  icon: string;
  opens?: Opened;
}

const language = (code: NamedCode): LanguageItem => ({
  code,
  title: `${code}Title`,
  subtitle: `${code}Subtitle`,
  icon: getSmallEmblem(code),
});

const languages = (codes: string): LanguageItem[] =>
  codes.split(' ').filter(isStudyLanguage).map(language);

const page = (code: NamedCode, icon: string, opens: Opened): LanguageItem => ({
  ...language(code),
  icon: `/static/${icon}.svg`,
  opens,
});

const translator = (name: 'english' | 'german' | 'thai', question: TextKey): LanguageItem => {
  const text = `${name}HanziTranslate` as const;
  return {
    code: `${name}Hanzi`,
    title: text,
    subtitle: text,
    icon: '/static/chuangguang/han.svg',
    opens: { route: `/pages/translate/${name}_hanzi_translate`, title: text, content: question },
  };
};

/** The study languages, and between them the pages of scripts that are no study language. */
export const LANGUAGE_ITEMS: readonly LanguageItem[] = [
  ...languages('buyiyu chaozhouhua chaoxianyu'),
  page('chuguoboshu', 'chuangguang/chuguoboshu', {
    route: '/pages/memo/chuguoboshu',
    title: 'enterChuguoboshuPage',
    content: 'enterChuguoboshuPageContent',
  }),
  ...languages('dawoer dailu'),
  translator('german', 'enterGermanHanziPageContent'),
  page('daojiaoyunzhuan', 'chuangguang/yunzhuan', {
    route: '/pages/memo/daojiaoyunzhuan',
    title: 'enterYunzhuanPage',
    content: 'enterYunzhuanPageContent',
  }),
  ...languages('diannanguyiwen naxi dongbumiaoyu dongxiangyu dulong ewenkeyu elunchunyu'),
  translator('english', 'enterEnglishHanziPageContent'),
  ...languages('zhuang hasakeyu hakka'),
  page('hanyujiaming', 'chuangguang/jiaming', {
    route: '/pages/memo/hanyujiaming-converter',
    title: 'enterJiamingPage',
    content: 'enterJiamingPageContent',
  }),
  page('hanyuyangwen', 'chuangguang/hanyuyangwen', {
    route: '/pages/memo/hanyuyangwen-converter',
    title: 'enterYanwenPage',
    content: 'enterYanwenPageContent',
  }),
  ...languages('hannom huyu huiyu jiaguwen jingpoyu liuqiuyu manchu mongolian mosuoyu nushu'),
  page('niaochongzhuan', 'images/niaochongzhuan', {
    route: '/pages/memo/niaochongzhuan',
    title: 'enterNiaochongzhuanPage',
    content: 'enterNiaochongzhuanPageContent',
  }),
  ...languages('ningbohua wenzhouhua suzhouhua shuishu tuhuoluoyu tuyu'),
  translator('thai', 'enterThaiHanziPageContent'),
  ...languages('weiwueryu wayu xibumiaoyu xixiawen'),
  page('xiaoerjing', 'chuangguang/xiaoerjing', {
    route: '/pages/memo/xiaoerjing',
    title: 'enterXiaoerjingPage',
    content: 'enterXiaoerjingPageContent',
  }),
  ...languages('yangwen yiwen yiyu yaoyu yueyu zangyu'),
  page('zhongshanzhuan', 'chuangguang/zhongshanzhuan', {
    route: '/pages/memo/zhongshanzhuan',
    title: 'enterZhongshanzhuanPage',
    content: 'enterZhongshanzhuanPageContent',
  }),
];
