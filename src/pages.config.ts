/**
 * Every screen of the app: where it is, how its window looks and what its title is.
 * A screen's code is found by its route (see screens.ts).
 */

export interface WindowSettings {
  navigationBarTitleText: string;
  /** "custom": the screen draws its own header. */
  navigationStyle?: 'custom';
  backgroundColor: string;
  enablePullDownRefresh?: boolean;
  /** "none": the page can't be pulled beyond its end. */
  bounce?: 'none';
}

export interface PageConfigEntry {
  /** The route with its leading "/". */
  path: string;
  meta: { isTabBar?: boolean; isQuit?: boolean };
  window: WindowSettings;
  /** Catalogue key of the title; without one the configured title shows in every language. */
  titleKey?: string;
}

/** Route below `pages/`, configured title, catalogue key of the title. */
export const SCREENS: readonly (readonly [route: string, title?: string, titleKey?: string])[] = [
  ['index/index', '', 'home'],
  ['login/redirect', '登录', 'signIn'],
  ['login/agreement', '服务协议', 'termsOfService'],
  ['login/privacy', '隐私政策', 'privacyPolicy'],
  ['login/privacy-consent', '隐私政策', 'privacyPolicy'],
  ['login/loginLoading', '加载中', 'loading'],
  ['login/switchAccount', '切换账号', 'switchAccount'],
  ['mine/mine', '我的', 'mine'],
  ['mine/editProfile', '编辑个人资料', 'editProfile'],
  ['mine/registerProfile'],
  ['yinpin/language-management', '我的语言', 'myLanguages'],
  ['yinpin/word-list', '录制选取', 'wordList'],
  ['yinpin/recording', '词汇录音', 'recording'],
  ['yinpin/language-settings', '语言设置', 'languageSettings'],
  ['yinpin/language-detail', '语言详情', 'languageDetail'],
  ['yinpin/user-audios', '用户音频', 'userAudios'],
  ['dict/search', '女书词典', 'nushuDictionary'],
  ['dict/dongba', '东巴文词典', 'dongbaDictionary'],
  ['dict/yueyuvue', '粤语词典', 'cantoneseDictionary'],
  ['dict/chaozhouhuavue', '潮汕话词典', 'chaoshanDictionary'],
  ['dict/ningbohuavue', '宁波话词典', 'ningbohuaDictionary'],
  ['dict/suzhouhuavue', '苏州话词典', 'suzhouhuaDictionary'],
  ['dict/wenzhouhuavue', '温州话词典', 'wenzhouhuaDictionary'],
  ['dict/shuishuvue', '水书字典', 'shuishuDictionary'],
  ['dict/xixiawenvue', '西夏文字典', 'xixiawenDictionary'],
  ['dict/jiaguwenvue', '甲骨文字典', 'jiaguwenDictionary'],
  ['dict/nushuvue', '女书词典', 'nushuDictionary'],
  ['dict/zangyuvue', '藏语词典', 'tibetanDictionary'],
  ['dict/hakka', '客家话词典', 'hakkaDictionary'],
  ['yindian/index', '汉语方言音典', 'yindianDictionary'],
  ['yindian/list', '方言列表', 'yindianList'],
  ['yindian/detail', '方言详情', 'yindianDetail'],
  ['yindian/convert', '方言音标转换', 'yindianConversion'],
  ['dict/xibumiaoyu', '西部苗语词典', 'westernMiaoDictionary'],
  ['dict/huiyu', '回族回语词典', 'huiDictionary'],
  ['dict/elunchunyu', '鄂伦春语词典', 'elunchunDictionary'],
  ['dict/ewenkeyu', '鄂温克语词典', 'ewenkeDictionary'],
  ['dict/wayu', '佤语词典', 'waDictionary'],
  ['dict/dawoervue', '达斡尔语词典', 'dawoerDictionary'],
  ['dict/tuyuvue', '土语词典', 'tuyuDictionary'],
  ['dict/dongxiangyuvue', '东乡语词典', 'dongxiangDictionary'],
  ['dict/yaoyuvue', '瑶语字典', 'yaoDictionary'],
  ['dict/weiwueryuvue', '维吾尔语字典', 'uyghurDictionary'],
  ['dict/hasakeyuvue', '哈萨克语字典', 'kazakhDictionary'],
  ['dict/mengguyuvue', '蒙古语字典', 'mongolianDictionary'],
  ['dict/manyuvue', '满语字典', 'manchuDictionary'],
  ['translate/index', '翻译', 'translate'],
  ['translate/homon_translate', '翻译', 'translate'],
  ['translate/thai_hanzi_translate', '泰语汉字化', 'thaiSinicization'],
  ['translate/english_hanzi_translate', '英语汉字化', 'englishSinicization'],
  ['translate/german_hanzi_translate', '德语汉字化', 'germanSinicization'],
  ['translate/zhuang_guzhuang_translate', '壮文转换', 'zhuangTranslate'],
  ['level/list', '课程学习', 'level'],
  ['admin/auditHome', '审核中心', 'adminCenter'],
  ['admin/notice-management', '通知管理', 'noticeManagement'],
  ['users/index', '用户管理', 'userManagement'],
  ['users/detail', '用户详情', 'userDetail'],
  ['users/add', '添加用户', 'addUser'],
  ['users/edit', '编辑用户', 'editUser'],
  ['admin/feedbackAudit', '反馈审核', 'feedbackAudit'],
  ['admin/review', '动态审核', 'postReview'],
  ['admin/reviewHistory', '审核历史', 'reviewHistory'],
  ['admin/userSearch', '用户字帖管理', 'userWritingsManagement'],
  ['admin/userWritings', '用户字帖', 'userWritings'],
  ['yinpin/audio-management', '音频管理', 'audioManagement'],
  ['admin/user-audios', '用户音频', 'userAudios'],
  ['admin/homeworkAudit', '作业审核', 'homeworkAudit'],
  ['enter/index', '输入', 'input'],
  ['memo/index', '字符', 'character'],
  ['memo/detail', '字符详情', 'characterDetail'],
  ['memo/dongba', '东巴文字符', 'dongbaCharacter'],
  ['memo/dongbaDetail', '东巴文字符详情', 'dongbaDetail'],
  ['memo/kangxi', '康熙大字典', 'kangxiDictionary'],
  ['memo/daojiaoyunzhuan', '道家云篆字符表', 'daojiaoyunzhuan'],
  ['memo/daojiaoyunzhuan-detail', '字符详情', 'characterDetail'],
  ['dict/daojiaoyunzhuantongyi', '道教字符', 'taoistCharacters'],
  ['memo/image-preview'],
  ['memo/chuguoboshu', '楚国帛书字符', 'chuguoboshu'],
  ['memo/zhongshanzhuan', '中山篆字符', 'zhongshanzhuan'],
  ['memo/xiaoerjing', '小儿经字符表', 'xiaoerjing'],
  ['memo/xiaoerjing-converter', '汉字转小儿经', 'xiaoerjingConverter'],
  ['memo/hanyuyangwen-converter', '汉字转谚文', 'hanyuyangwenConverter'],
  ['memo/hanyujiaming-converter', '汉字转假名', 'hanyujiamingConverter'],
  ['memo/shuishu', '水书字符', 'shuishu'],
  ['character/dailu', '傣泐文字母', 'dailuAlphabet'],
  ['character/uighur', '维吾尔文字母', 'uyghurAlphabet'],
  ['memo/jiaguwen', '甲骨文字符', 'jiaguwenCharacters'],
  ['memo/niaochongzhuan', '鸟虫篆字符表', 'niaochongzhuanCharacters'],
  ['memo/xixiawen', '西夏文字符', 'xixiawen'],
  ['read/books', '文本转换', 'chineseBooks'],
  ['read/translators', '译书', 'scriptReaders'],
  ['read/book-reader', '女书阅读', 'nushuReader'],
  ['read/yanwen-reader', '谚文阅读', 'yanwenReader'],
  ['read/yangwen-reader', '羊文阅读', 'yangwenReader'],
  ['read/xiaoerjing-reader', '小儿经阅读', 'xiaoerjingReading'],
  ['read/bahaspa-reader', '八思巴文阅读', 'phagspaReader'],
  ['read/mongolian-reader', '蒙古文阅读', 'mongolianReader'],
  ['read/tibetan-reader', '藏文阅读', 'tibetanReader'],
  ['read/cyrillic-reader', '西里尔文阅读', 'cyrillicReader'],
  ['read/sanskrit-reader', '梵文天城文阅读', 'devanagariReader'],
  ['read/siddham-reader', '梵文悉昙文阅读', 'siddhamReader'],
  ['read/yi-reader', '彝文阅读', 'yiReader'],
  ['read/jiaming-reader', '假名阅读', 'kanaReading'],
  ['song/list', '音乐', 'music'],
  ['song/player', '正在播放', 'nowPlaying'],
  ['mine/settings', '设置', 'settings'],
  ['mine/about', '关于我们', 'aboutUs'],
  ['mine/deleteAccount', '注销账号', 'deleteAccount'],
  ['settings/feedback', '帮助反馈', 'feedback'],
  ['customer/chat', '客服', 'customerService'],
  ['customer/adminChatList', '客服管理', 'customerServiceManagement'],
  ['customer/adminChat', '聊天详情', 'chatDetail'],
  ['mine/accountSettings', '账户设置', 'accountSettings'],
  ['mine/resetPassword', '重置密码', 'resetPassword'],
  ['mine/bindContact', '绑定联系方式', 'bindContact'],
  ['read/detail', '文章详情', 'articleDetail'],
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
  ['wordDetail/kangxi', '康熙字典详情', 'kangxiWordDetail'],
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
  ['wordDetail/ningyuanpinghua', '宁远平话详情', 'ningyuanpinghuaWordDetail'],
  ['index/wordDetail', '单词详情', 'wordDetail'],
  ['feedback/submit', '反馈错误', 'feedbackSubmit'],
  ['dict/zhuangvue', '壮文字典', 'zhuangDictionary'],
  ['dict/buyiyuvue', '布依语字典', 'buyiDictionary'],
  ['dict/miaoyuvue', '东部苗语词典', 'miaoDictionary'],
  ['dict/dulongvue', '独龙语词典', 'dulongDictionary'],
  ['dict/liuqiuyuvue', '琉球语词典', 'ryukyuDictionary'],
  ['dict/tuhuoluoyuvue', '吐火罗语词典', 'tocharianDictionary'],
  ['dict/chaoxianyuvue', '朝鲜语词典', 'koreanDictionary'],
  ['dict/mosuoyuvue', '摩梭语词典', 'mosuoDictionary'],
  ['dict/diannanguyiwenvue', '古彝文词典', 'oldYiwenDictionary'],
  ['dict/dailuvue', '傣泐文词典', 'dailuDictionary'],
  ['dict/huyuvue', '沪语词典', 'huyuDictionary'],
  ['dict/yiwenvue', '宁远平话嶷文词典', 'yiwenDictionary'],
  ['dict/yiyuvue', '彝语词典', 'yiDictionary'],
  ['dict/hannomvue', '京语词典', 'hannomDictionary'],
  ['dict/jingpoyuvue', '景颇语词典', 'jingpoDictionary'],
  ['dict/yangwen', '羊文字典', 'yangwenDictionary'],
  ['memo/fangkuaizhuangzi-input', '古壮字输入', 'oldZhuangCharacterInput'],
  ['memo/hannom', '汉喃字卡片', 'hannomCard'],
  ['memo/hannomDetail', '汉喃字详情', 'hannomDetail'],
  ['memo/yangwen-char', '羊文字符', 'yangwenCharacters'],
  ['upload-svg/upload', '批量上传SVG', 'svgUpload'],
  ['zaozi/index', '造字工坊', 'characterSynthesisTool'],
  ['zaozi/list', '合成列表', 'synthesisList'],
  ['zaozi/write', '合成写字', 'synthesisWriting'],
  ['zaozi/preview', '造字预览', 'synthesisPreview'],
  ['yingyuhanhua/index', '英语汉化工程', 'englishSinicizationProject'],
  ['yingyuhanhua/completion', '英语汉化工程', 'englishSinicizationCompletion'],
  ['yingyuhanhua/edit', '英语汉化工程', 'englishSinicizationEdit'],
  ['level/play', '游戏练习', 'gamePractice'],
  ['level/choose', '选择练习', 'selectionPractice'],
  ['level/listening', '听力练习', 'listeningPractice'],
  ['level/conversation', '对话练习', 'conversationPractice'],
  ['level/unit-study', '单元学习', 'unitStudy'],
  ['level/homework', '作业抄写', 'homeworkCopywriting'],
];

const DEFAULT_TITLE = 'Tarmelo';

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

export const ENTRY_PAGE = 'pages/index/index';

const TABS = new Set<string>(TAB_BAR.list.map((tab) => tab.pagePath));

const CUSTOM_BAR = new Set([
  'pages/index/index',
  'pages/login/redirect',
  'pages/login/privacy-consent',
  'pages/login/loginLoading',
  'pages/mine/registerProfile',
  'pages/memo/image-preview',
]);

const PULL_DOWN = new Set([
  'pages/yinpin/user-audios',
  'pages/admin/userSearch',
  'pages/admin/userWritings',
  'pages/yinpin/audio-management',
  'pages/admin/user-audios',
  'pages/admin/homeworkAudit',
  'pages/customer/adminChatList',
]);

const FIRM_AREAS =
  /^pages\/(dict|yindian|translate|level|enter|character|read|settings|zaozi|yingyuhanhua|memo(?!\/dongba$))\//;
const FIRM = new Set([
  'pages/index/index',
  'pages/index/wordDetail',
  'pages/mine/settings',
  'pages/mine/about',
  'pages/mine/deleteAccount',
  'pages/mine/accountSettings',
  'pages/mine/resetPassword',
  'pages/mine/bindContact',
]);

export const PAGES: ReadonlyMap<string, PageConfigEntry> = new Map(
  SCREENS.map(([name, title, titleKey]) => {
    const route = `pages/${name}`;
    const isTab = TABS.has(route);
    const entry: PageConfigEntry = {
      path: `/${route}`,
      meta: isTab ? { isTabBar: true, isQuit: true } : {},
      window: {
        navigationBarTitleText: title || DEFAULT_TITLE,
        backgroundColor: route === 'pages/login/privacy-consent' ? 'transparent' : '#f5f7fa',
        ...(CUSTOM_BAR.has(route) && { navigationStyle: 'custom' as const }),
        ...(PULL_DOWN.has(route) && { enablePullDownRefresh: true }),
        ...((FIRM.has(route) || FIRM_AREAS.test(route)) && { bounce: 'none' as const }),
      },
      ...(titleKey && { titleKey }),
    };
    return [route, entry];
  }),
);
