/*
 * Turns one compact table of screens into the settings that are looked up by route. Each row of
 * `SCREENS` names a frame from `FRAMES`, and `PAGES` expands the row into a full entry with its
 * path, window, title key and shared screen. The tab bar has its own list, from which the entries
 * of tab pages get their marks. All of this is computed once, when the module loads, so the
 * constants that `PAGES` uses must stand above it. Routes serve as keys without a leading "/",
 * while the `path` of an entry has one.
 */
import type { TextKey } from './i18n';

/**
 * The frames are checked against this type, so a new setting must be declared here before a frame
 * can use it. The optional settings are left out, not set to false, where a frame doesn't name
 * them: "dict/dongba" has no `enablePullDownRefresh` at all.
 */
export interface WindowSettings {
  /**
   * Never empty, because a row without a title gets the default one. It is the configured text and
   * doesn't follow the language; `titleKey` is there for that.
   */
  navigationBarTitleText: string;
  /** "custom": the screen draws its own header. */
  navigationStyle?: 'custom';
  /**
   * Set for each page: "#f5f7fa" unless the frame brings its own colour, as "overlay" does with
   * "transparent".
   */
  backgroundColor: string;
  /**
   * Comes from the frame "pulled" alone. That frame doesn't set `bounce`, so a row can't ask for
   * both without a new frame.
   */
  enablePullDownRefresh?: boolean;
  /** "none": the page can't be pulled beyond its end. */
  bounce?: 'none';
}

/** The screens that several routes share, see `screens.ts`. */
export type SharedScreen =
  'book' | 'card' | 'cards' | 'converter' | 'dictionary' | 'recordings' | 'signs' | 'word';

/**
 * What a row of `SCREENS` becomes. `path`, `meta` and `window` are there for each page, while the
 * other fields depend on the row. Code that reads an entry must therefore expect `titleKey`,
 * `shows` and `what` to be undefined, as they are for "mine/registerProfile".
 */
export interface PageConfigEntry {
  /** The route with its leading "/". */
  path: string;
  /**
   * Both marks are set together for the pages of the tab bar. Other pages get an empty object, so
   * `meta` itself can be read without a check.
   */
  meta: { isTabBar?: boolean; isQuit?: boolean };
  /**
   * Built from the defaults and then the row's frame, which wins where both name a setting.
   */
  window: WindowSettings;
  /** Catalogue key of the title; without one the configured title shows in every language. */
  titleKey?: TextKey;
  /** The screen of `screens.ts` behind the route, and what it is to show. */
  shows?: SharedScreen;
  /**
   * Tells a shared screen which set or language it is for, such as "dongba" for the cards at
   * "memo/dongba". It must be a key of `CARD_SETS` or `LANGUAGES`, which the test of this
   * configuration checks. It may be undefined although `shows` is set: "dict/search" names the
   * dictionary screen and nothing more.
   */
  what?: string;
}

/** How a screen's window looks and moves. */
const FRAMES = {
  '': {},
  firm: { bounce: 'none' },
  own: { navigationStyle: 'custom' },
  ownFirm: { navigationStyle: 'custom', bounce: 'none' },
  overlay: { navigationStyle: 'custom', backgroundColor: 'transparent' },
  pulled: { enablePullDownRefresh: true },
} satisfies Record<string, Partial<WindowSettings>>;

/**
 * Everything about each screen: its route below `pages/`, its configured title, the title's
 * catalogue key, its frame, and what it shows: a screen of `screens.ts`, and the one thing that the
 * screen shows there. Without them it is the file at the route's path, or what a study language says.
 */
export const SCREENS: readonly (readonly [
  route: string,
  title?: string,
  titleKey?: TextKey | '',
  frame?: keyof typeof FRAMES,
  shows?: SharedScreen,
  what?: string,
])[] = [
  ['index/index', '', 'home', 'ownFirm'],
  ['login/redirect', '登录', 'signIn', 'own'],
  ['login/agreement', '服务协议', 'termsOfService'],
  ['login/privacy', '隐私政策', 'privacyPolicy'],
  ['login/privacy-consent', '隐私政策', 'privacyPolicy', 'overlay'],
  ['login/loginLoading', '加载中', 'loading', 'own'],
  ['login/switchAccount', '切换账号', 'switchAccount'],
  ['mine/mine', '我的', 'mine'],
  ['mine/editProfile', '编辑个人资料', 'editProfile'],
  ['mine/registerProfile', '', '', 'own'],
  ['yinpin/language-management', '我的语言', 'myLanguages'],
  ['yinpin/word-list', '录制选取', 'wordList'],
  ['yinpin/recording', '词汇录音', 'recording'],
  ['yinpin/language-settings', '语言设置', 'languageSettings'],
  ['yinpin/language-detail', '语言详情', 'languageDetail'],
  ['yinpin/user-audios', '用户音频', 'userAudios', 'pulled', 'recordings'],
  ['dict/search', '女书词典', 'nushuDictionary', 'firm', 'dictionary'],
  ['dict/dongba', '东巴文词典', 'dongbaDictionary', 'firm'],
  ['dict/yueyuvue', '粤语词典', 'cantoneseDictionary', 'firm'],
  ['dict/chaozhouhuavue', '潮汕话词典', 'chaoshanDictionary', 'firm'],
  ['dict/ningbohuavue', '宁波话词典', 'ningbohuaDictionary', 'firm'],
  ['dict/suzhouhuavue', '苏州话词典', 'suzhouhuaDictionary', 'firm'],
  ['dict/wenzhouhuavue', '温州话词典', 'wenzhouhuaDictionary', 'firm'],
  ['dict/shuishuvue', '水书字典', 'shuishuDictionary', 'firm'],
  ['dict/xixiawenvue', '西夏文字典', 'xixiawenDictionary', 'firm'],
  ['dict/jiaguwenvue', '甲骨文字典', 'jiaguwenDictionary', 'firm'],
  ['dict/nushuvue', '女书词典', 'nushuDictionary', 'firm'],
  ['dict/zangyuvue', '藏语词典', 'tibetanDictionary', 'firm'],
  ['dict/hakka', '客家话词典', 'hakkaDictionary', 'firm'],
  ['yindian/index', '汉语方言音典', 'yindianDictionary', 'firm'],
  ['yindian/list', '方言列表', 'yindianList', 'firm'],
  ['yindian/detail', '方言详情', 'yindianDetail', 'firm'],
  ['yindian/convert', '方言音标转换', 'yindianConversion', 'firm'],
  ['dict/xibumiaoyu', '西部苗语词典', 'westernMiaoDictionary', 'firm'],
  ['dict/huiyu', '回族回语词典', 'huiDictionary', 'firm'],
  ['dict/elunchunyu', '鄂伦春语词典', 'elunchunDictionary', 'firm'],
  ['dict/ewenkeyu', '鄂温克语词典', 'ewenkeDictionary', 'firm'],
  ['dict/wayu', '佤语词典', 'waDictionary', 'firm'],
  ['dict/dawoervue', '达斡尔语词典', 'dawoerDictionary', 'firm'],
  ['dict/tuyuvue', '土语词典', 'tuyuDictionary', 'firm'],
  ['dict/dongxiangyuvue', '东乡语词典', 'dongxiangDictionary', 'firm'],
  ['dict/yaoyuvue', '瑶语字典', 'yaoDictionary', 'firm'],
  ['dict/weiwueryuvue', '维吾尔语字典', 'uyghurDictionary', 'firm'],
  ['dict/hasakeyuvue', '哈萨克语字典', 'kazakhDictionary', 'firm'],
  ['dict/mengguyuvue', '蒙古语字典', 'mongolianDictionary', 'firm'],
  ['dict/manyuvue', '满语字典', 'manchuDictionary', 'firm'],
  ['translate/index', '翻译', 'translate', 'firm', 'converter'],
  ['translate/homon_translate', '翻译', 'translate', 'firm', 'converter'],
  ['translate/thai_hanzi_translate', '泰语汉字化', 'thaiSinicization', 'firm', 'converter'],
  ['translate/english_hanzi_translate', '英语汉字化', 'englishSinicization', 'firm', 'converter'],
  ['translate/german_hanzi_translate', '德语汉字化', 'germanSinicization', 'firm', 'converter'],
  ['translate/zhuang_guzhuang_translate', '壮文转换', 'zhuangTranslate', 'firm', 'converter'],
  ['level/list', '课程学习', 'level', 'firm'],
  ['admin/auditHome', '审核中心', 'adminCenter'],
  ['admin/notice-management', '通知管理', 'noticeManagement'],
  ['users/index', '用户管理', 'userManagement'],
  ['users/detail', '用户详情', 'userDetail'],
  ['users/add', '添加用户', 'addUser'],
  ['users/edit', '编辑用户', 'editUser'],
  ['admin/feedbackAudit', '反馈审核', 'feedbackAudit'],
  ['admin/review', '动态审核', 'postReview'],
  ['admin/reviewHistory', '审核历史', 'reviewHistory'],
  ['admin/userSearch', '用户字帖管理', 'userWritingsManagement', 'pulled'],
  ['admin/userWritings', '用户字帖', 'userWritings', 'pulled'],
  ['yinpin/audio-management', '音频管理', 'audioManagement', 'pulled'],
  ['admin/user-audios', '用户音频', 'userAudios', 'pulled', 'recordings'],
  ['admin/homeworkAudit', '作业审核', 'homeworkAudit', 'pulled'],
  ['enter/index', '输入', 'input', 'firm'],
  ['memo/index', '字符', 'character', 'firm'],
  ['memo/detail', '字符详情', 'characterDetail', 'firm'],
  ['memo/dongba', '东巴文字符', 'dongbaCharacter', '', 'cards', 'dongba'],
  ['memo/dongbaDetail', '东巴文字符详情', 'dongbaDetail', 'firm', 'card', 'dongba'],
  ['memo/kangxi', '康熙大字典', 'kangxiDictionary', 'firm', 'cards', 'kangxi'],
  ['memo/daojiaoyunzhuan', '道家云篆字符表', 'daojiaoyunzhuan', 'firm', 'signs'],
  ['memo/daojiaoyunzhuan-detail', '字符详情', 'characterDetail', 'firm'],
  ['dict/daojiaoyunzhuantongyi', '道教字符', 'taoistCharacters', 'firm'],
  ['memo/image-preview', '', '', 'ownFirm'],
  ['memo/chuguoboshu', '楚国帛书字符', 'chuguoboshu', 'firm', 'signs'],
  ['memo/zhongshanzhuan', '中山篆字符', 'zhongshanzhuan', 'firm', 'signs'],
  ['memo/xiaoerjing', '小儿经字符表', 'xiaoerjing', 'firm'],
  ['memo/xiaoerjing-converter', '汉字转小儿经', 'xiaoerjingConverter', 'firm', 'converter'],
  ['memo/hanyuyangwen-converter', '汉字转谚文', 'hanyuyangwenConverter', 'firm', 'converter'],
  ['memo/hanyujiaming-converter', '汉字转假名', 'hanyujiamingConverter', 'firm', 'converter'],
  ['memo/shuishu', '水书字符', 'shuishu', 'firm', 'cards', 'shuishu'],
  ['character/dailu', '傣泐文字母', 'dailuAlphabet', 'firm', 'signs'],
  ['character/uighur', '维吾尔文字母', 'uyghurAlphabet', 'firm', 'signs'],
  ['memo/jiaguwen', '甲骨文字符', 'jiaguwenCharacters', 'firm', 'cards', 'jiaguwen'],
  ['memo/niaochongzhuan', '鸟虫篆字符表', 'niaochongzhuanCharacters', 'firm', 'signs'],
  ['memo/xixiawen', '西夏文字符', 'xixiawen', 'firm', 'cards', 'xixiawen'],
  ['read/books', '文本转换', 'chineseBooks', 'firm'],
  ['read/translators', '译书', 'scriptReaders', 'firm'],
  ['read/book-reader', '女书阅读', 'nushuReader', 'firm', 'book'],
  ['read/yanwen-reader', '谚文阅读', 'yanwenReader', 'firm', 'book'],
  ['read/yangwen-reader', '羊文阅读', 'yangwenReader', 'firm', 'book'],
  ['read/xiaoerjing-reader', '小儿经阅读', 'xiaoerjingReading', 'firm', 'book'],
  ['read/bahaspa-reader', '八思巴文阅读', 'phagspaReader', 'firm', 'book'],
  ['read/mongolian-reader', '蒙古文阅读', 'mongolianReader', 'firm', 'book'],
  ['read/tibetan-reader', '藏文阅读', 'tibetanReader', 'firm', 'book'],
  ['read/cyrillic-reader', '西里尔文阅读', 'cyrillicReader', 'firm', 'book'],
  ['read/sanskrit-reader', '梵文天城文阅读', 'devanagariReader', 'firm', 'book'],
  ['read/siddham-reader', '梵文悉昙文阅读', 'siddhamReader', 'firm', 'book'],
  ['read/yi-reader', '彝文阅读', 'yiReader', 'firm', 'book'],
  ['read/jiaming-reader', '假名阅读', 'kanaReading', 'firm', 'book'],
  ['song/list', '音乐', 'music'],
  ['song/player', '正在播放', 'nowPlaying'],
  ['mine/settings', '设置', 'settings', 'firm'],
  ['mine/about', '关于我们', 'aboutUs', 'firm'],
  ['mine/deleteAccount', '注销账号', 'deleteAccount', 'firm'],
  ['settings/feedback', '帮助反馈', 'feedback', 'firm'],
  ['customer/chat', '客服', 'customerService'],
  ['customer/adminChatList', '客服管理', 'customerServiceManagement', 'pulled'],
  ['customer/adminChat', '聊天详情', 'chatDetail'],
  ['mine/accountSettings', '账户设置', 'accountSettings', 'firm'],
  ['mine/resetPassword', '重置密码', 'resetPassword', 'firm'],
  ['mine/bindContact', '绑定联系方式', 'bindContact', 'firm'],
  ['read/detail', '文章详情', 'articleDetail', 'firm'],
  ['index/language', '选择语言', 'selectLanguage'],
  ['wordDetail/mongolianWordDetail', '蒙古语详情', 'mongolianWordDetail'],
  ['wordDetail/manchu', '满语详情', 'manchuWordDetail'],
  ['wordDetail/zangyu', '藏语详情', 'zangyuWordDetail'],
  ['wordDetail/yueyu', '粤语详情', 'yueyuWordDetail'],
  ['wordDetail/yiyu', '彝语详情', 'yiyuWordDetail'],
  ['wordDetail/nushu', '女书详情', 'nushuWordDetail'],
  ['wordDetail/yiwen', '宁远平话嶷文词典', 'yiwenDictionary'],
  ['wordDetail/chaozhouhua', '潮州话详情', 'chaozhouhuaWordDetail'],
  ['wordDetail/hannom', '汉喃字详情', 'hannomDetail'],
  ['wordDetail/jiaguwen', '甲骨文详情', 'jiaguwenDetail'],
  ['wordDetail/yangwen', '羊文详情', 'yangwenWordDetail'],
  ['wordDetail/xixiawen', '西夏文详情', 'xixiawenWordDetail'],
  ['wordDetail/shuishu', '水书详情', 'shuishuWordDetail'],
  ['wordDetail/zhuang', '壮文详情', 'zhuangWordDetail'],
  ['wordDetail/diannanguyiwen', '古彝文详情', 'diannanguyiwenWordDetail'],
  ['wordDetail/ningbohua', '宁波话详情', 'ningbohuaWordDetail'],
  ['wordDetail/suzhouhua', '苏州话详情', 'suzhouhuaWordDetail'],
  ['wordDetail/wenzhouhua', '温州话详情', 'wenzhouhuaWordDetail'],
  ['wordDetail/wayu', '佤语详情', 'wayuWordDetail'],
  ['wordDetail/elunchunyu', '鄂伦春语详情', 'elunchunyuWordDetail'],
  ['wordDetail/ewenkeyu', '鄂温克语详情', 'ewenkeyuWordDetail'],
  ['wordDetail/jingpoyu', '景颇语详情', 'jingpoyuWordDetail'],
  ['wordDetail/yaoyu', '瑶语详情', 'yaoyuWordDetail'],
  ['wordDetail/huyu', '沪语详情', 'huyuWordDetail'],
  ['wordDetail/huiyu', '回族回语详情', 'huiyuWordDetail'],
  ['wordDetail/tuhuoluoyu', '吐火罗语详情', 'tuhuoluoyuWordDetail'],
  ['wordDetail/tuyu', '土语详情', 'tuyuWordDetail'],
  ['wordDetail/dailu', '傣泐文详情', 'dailuWordDetail'],
  ['wordDetail/mosuoyu', '摩梭语详情', 'mosuoyuWordDetail'],
  ['wordDetail/kangxi', '康熙字典详情', 'kangxiWordDetail', '', 'word'],
  ['wordDetail/xibumiaoyu', '西部苗语详情', 'xibumiaoyuWordDetail'],
  ['wordDetail/dulong', '独龙语详情', 'dulongWordDetail'],
  ['wordDetail/weiwueryu', '维吾尔语详情', 'weiwueryuWordDetail'],
  ['wordDetail/hasakeyu', '哈萨克语详情', 'hasakeyuWordDetail'],
  ['wordDetail/buyiyu', '布依语详情', 'buyiyuWordDetail'],
  ['wordDetail/dongxiangyu', '东乡语详情', 'dongxiangyuWordDetail'],
  ['wordDetail/chaoxianyu', '朝鲜语详情', 'chaoxianyuWordDetail'],
  ['wordDetail/liuqiuyu', '琉球语详情', 'liuqiuyuWordDetail'],
  ['wordDetail/dongbumiaoyu', '东部苗语详情', 'dongbumiaoyuWordDetail'],
  ['wordDetail/hakka', '客家话详情', 'hakkaWordDetail'],
  ['wordDetail/naxi', '纳西语详情', 'naxiWordDetail'],
  ['wordDetail/ningyuanpinghua', '宁远平话详情', 'ningyuanpinghuaWordDetail', '', 'word', 'yiwen'],
  ['index/wordDetail', '单词详情', 'wordDetail', 'firm', 'word'],
  ['feedback/submit', '反馈错误', 'feedbackSubmit'],
  ['dict/zhuangvue', '壮文字典', 'zhuangDictionary', 'firm'],
  ['dict/buyiyuvue', '布依语字典', 'buyiDictionary', 'firm'],
  ['dict/miaoyuvue', '东部苗语词典', 'miaoDictionary', 'firm'],
  ['dict/dulongvue', '独龙语词典', 'dulongDictionary', 'firm'],
  ['dict/liuqiuyuvue', '琉球语词典', 'ryukyuDictionary', 'firm'],
  ['dict/tuhuoluoyuvue', '吐火罗语词典', 'tocharianDictionary', 'firm'],
  ['dict/chaoxianyuvue', '朝鲜语词典', 'koreanDictionary', 'firm'],
  ['dict/mosuoyuvue', '摩梭语词典', 'mosuoDictionary', 'firm'],
  ['dict/diannanguyiwenvue', '古彝文词典', 'oldYiwenDictionary', 'firm'],
  ['dict/dailuvue', '傣泐文词典', 'dailuDictionary', 'firm'],
  ['dict/huyuvue', '沪语词典', 'huyuDictionary', 'firm'],
  ['dict/yiwenvue', '宁远平话嶷文词典', 'yiwenDictionary', 'firm'],
  ['dict/yiyuvue', '彝语词典', 'yiDictionary', 'firm'],
  ['dict/hannomvue', '京语词典', 'hannomDictionary', 'firm'],
  ['dict/jingpoyuvue', '景颇语词典', 'jingpoDictionary', 'firm'],
  ['dict/yangwen', '羊文字典', 'yangwenDictionary', 'firm'],
  [
    'memo/fangkuaizhuangzi-input',
    '古壮字输入',
    'oldZhuangCharacterInput',
    'firm',
    'cards',
    'fangkuaizhuangzi',
  ],
  ['memo/hannom', '汉喃字卡片', 'hannomCard', 'firm', 'cards', 'hannom'],
  ['memo/hannomDetail', '汉喃字详情', 'hannomDetail', 'firm', 'word', 'hannom'],
  ['memo/yangwen-char', '羊文字符', 'yangwenCharacters', 'firm', 'signs'],
  ['upload-svg/upload', '批量上传SVG', 'svgUpload'],
  ['zaozi/index', '造字工坊', 'characterSynthesisTool', 'firm'],
  ['zaozi/list', '合成列表', 'synthesisList', 'firm'],
  ['zaozi/write', '合成写字', 'synthesisWriting', 'firm'],
  ['zaozi/preview', '造字预览', 'synthesisPreview', 'firm'],
  ['yingyuhanhua/index', '英语汉化工程', 'englishSinicizationProject', 'firm'],
  ['yingyuhanhua/completion', '英语汉化工程', 'englishSinicizationCompletion', 'firm'],
  ['yingyuhanhua/edit', '英语汉化工程', 'englishSinicizationEdit', 'firm'],
  ['level/play', '游戏练习', 'gamePractice', 'firm'],
  ['level/choose', '选择练习', 'selectionPractice', 'firm'],
  ['level/listening', '听力练习', 'listeningPractice', 'firm'],
  ['level/conversation', '对话练习', 'conversationPractice', 'firm'],
  ['level/unit-study', '单元学习', 'unitStudy', 'firm'],
  ['level/homework', '作业抄写', 'homeworkCopywriting', 'firm'],
];

/**
 * Stands in for an empty title as well as for a left out one. The test of the titles compares with
 * this same text to find pages that may go without a key, so the two must change together.
 */
const DEFAULT_TITLE = 'Tarmelo';

/**
 * The pages of the tab bar, in the order of the list. Each `pagePath` is a full route with
 * "pages/" and no leading "/", unlike the rows of `SCREENS`, which leave out the folder. It must
 * match a row there: a tab whose path differs would mark no page, and the test that compares both
 * lists would fail. `textKey` holds a key and not a text. The `as const` keeps the literal types
 * and makes the list readonly.
 */
export const TAB_BAR = {
  color: '#737373',
  selectedColor: '#1a3263',
  backgroundColor: '#ffffff',
  height: 56,
  list: [
    { pagePath: 'pages/index/index', textKey: 'homeTab', icon: 'home' },
    { pagePath: 'pages/level/list', textKey: 'levelTab', icon: 'level' },
    { pagePath: 'pages/index/language', textKey: 'languageTab', icon: 'level' },
    { pagePath: 'pages/mine/mine', textKey: 'mineTab', icon: 'mine' },
  ],
} as const;

/**
 * Written like the keys of `PAGES`, without a leading "/", so it can be looked up there directly.
 * It is also the first tab.
 */
export const ENTRY_PAGE = 'pages/index/index';

/**
 * The type is given as `string` because `as const` makes each `pagePath` a literal type, and `has`
 * would then not accept the computed route. It must be filled before `PAGES`, whose callback asks
 * it for each row while the module loads.
 */
const TABS = new Set<string>(TAB_BAR.list.map((tab) => tab.pagePath));

/**
 * Keyed by the full route, in the order of the table. Were a route to stand there twice, the later
 * row would replace the earlier one without an error, which is why a test looks for repeated
 * routes in `SCREENS` itself. A row may end early, and the missing places are then undefined; only
 * `frame` gets a default here, the empty frame. A row that needs no frame but does name a screen
 * must write '' in that place, as "memo/dongba" does, or the later values would slip into the
 * wrong position.
 */
export const PAGES: ReadonlyMap<string, PageConfigEntry> = new Map(
  SCREENS.map(([name, title, titleKey, frame = '', shows, what]) => {
    // Rows leave out the common folder: "level/list" becomes "pages/level/list", the form that the
    // tab bar and the lookups use.
    const route = `pages/${name}`;
    // Compares the full route, so only an exact match makes a tab: "pages/index/language" is one,
    // "pages/index/wordDetail" is not.
    const isTab = TABS.has(route);
    // For "memo/dongbaDetail" this gives the path "/pages/memo/dongbaDetail", the default
    // background, `bounce: 'none'` from "firm", and the screen "card" for "dongba". The frame is
    // spread last so that it can override the background. Spreading an empty or undefined
    // `titleKey` adds nothing, so the field is absent instead of ''. `what` is copied only along
    // with `shows`; without a shared screen it would be dropped.
    const entry: PageConfigEntry = {
      path: `/${route}`,
      meta: isTab ? { isTabBar: true, isQuit: true } : {},
      window: {
        navigationBarTitleText: title || DEFAULT_TITLE,
        backgroundColor: '#f5f7fa',
        ...FRAMES[frame],
      },
      ...(titleKey && { titleKey }),
      ...(shows && { shows, what }),
    };
    // The pair that the `Map` constructor takes. The key has no leading "/" but `path` does, so
    // looking up an entry by its own `path` finds nothing until the slash is removed.
    return [route, entry];
  }),
);
