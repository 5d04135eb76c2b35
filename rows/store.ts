/**
 * Where the content store has the words of each study language: those of its cards, those of its levels, and
 * those of its dictionary where that has a file of its own. A language without a file lies in `cloud/` alone.
 */
export const STORE = {
  buyiyu: {
    words: '布依语_布依族/布依语单词/buyiyu.csv',
    levels: '布依语_布依族/关卡目录/buyiyu_data.json',
  },
  chaoxianyu: {
    words: '朝鲜语-朝鲜族/词汇/chaoxianyu.csv',
    levels: '朝鲜语-朝鲜族/关卡目录/chaoxianyu_data.json',
  },
  chaozhouhua: {},
  dailu: {
    words: '傣叻文_西双版纳傣语/单词卡/dailu.csv',
    levels: '傣叻文_西双版纳傣语/关卡目录/dailu_data.json',
    dictionary: '傣叻文_西双版纳傣语/单词卡/dailu_words.json',
  },
  dawoer: {
    words: '达斡尔族-达斡尔语/词汇/dawoer.csv',
    levels: '达斡尔族-达斡尔语/关卡目录/dawoeryu_data.json',
  },
  diannanguyiwen: { words: '彝文-滇南古彝文/彝文单词卡/diannanguyiwen.csv' },
  dongbumiaoyu: { words: '苗语-苗族/东部苗语/词汇词典/dongbumiaoyu.csv' },
  dongxiangyu: {
    words: '东乡族-东乡语/词条词汇/dongxiangyu.csv',
    levels: '东乡族-东乡语/关卡目录/dongxiangyu_data.json',
  },
  dulong: {
    words: '独龙语-独龙族/词汇词典/dulong.csv',
    dictionary: '独龙语-独龙族/词汇词典/dulongyu.json',
  },
  elunchunyu: { words: '鄂伦春语-鄂伦春语/词汇/elunchun.json' },
  ewenkeyu: { words: '鄂温克语-鄂温克族/词汇/ewenkeyu.json' },
  hakka: { words: '客家话_汉族方言/词汇/hakka.csv' },
  hannom: {
    words: '汉喃字越南语学习/汉喃词条大全/hannom.csv',
    levels: '汉喃字越南语学习/题库和关卡/vietnamese_data.json',
  },
  hasakeyu: {
    words: '哈萨克语-哈萨克族/词汇/hasakeyu.csv',
    levels: '哈萨克语-哈萨克族/关卡目录/hasakeyu_data.json',
  },
  huiyu: {
    words: '东干语-回族语言/词汇/huiyu.csv',
    levels: '东干语-回族语言/关卡目录/huiyu_data.json',
  },
  huyu: { words: '沪语-汉族方言/沪语单词卡/huyu.csv' },
  jiaguwen: {
    words: '甲骨文学习/甲骨文单词卡/jiaguwen.json',
    levels: '甲骨文学习/关卡目录/jiaguwen_data.json',
  },
  jingpoyu: { words: '景颇族景颇语/词汇/jingpoyu.json' },
  liuqiuyu: {},
  manchu: {
    words: '满文_满族语言/满语单词卡/manchu.csv',
    levels: '满文_满族语言/关卡题库/manchu_data.json',
  },
  mongolian: {
    words: '蒙古文-蒙古语/蒙古文单词卡/mongolian.csv',
    levels: '蒙古文-蒙古语/关卡和题库/data.json',
  },
  mosuoyu: {
    words: '摩梭语-摩梭族/词汇/mosuoyu.csv',
    levels: '摩梭语-摩梭族/关卡目录/mosuoyu_data.json',
  },
  naxi: {
    words: '东巴文_纳西族语言/东巴文字典/naxi.csv',
    dictionary: '东巴文_纳西族语言/东巴文字典/naxi_dictionary.json',
  },
  ningbohua: {
    words: '宁波话-汉族/词汇/ningbohua.csv',
    levels: '宁波话-汉族/关卡目录/ningbohua_data.json',
  },
  nushu: { words: '女书词汇音频文件/nushu.csv', levels: '答题题型文件/levelsData.json' },
  shuishu: {
    words: '水书_水族文字/水书单词卡/shui.json',
    levels: '水书_水族文字/关卡目录/shui_data.json',
  },
  suzhouhua: {},
  tuhuoluoyu: { words: '吐火罗语-吐火罗族/词汇/tuhuoluoyu.csv' },
  tuyu: { words: '土族-土语/词条词汇/tuyu.csv', levels: '土族-土语/关卡目录/tuyu_data.json' },
  wayu: { words: '佤语-佤族/词汇/wayu.json', dictionary: '佤语-佤族/词汇/wayu.csv' },
  weiwueryu: {
    words: '维吾尔语-维吾尔族/词汇/weiwueryu.csv',
    levels: '维吾尔语-维吾尔族/关卡目录/weiwueryu_data.json',
    dictionary: '维吾尔语-维吾尔族/词汇/weiwueryu.json',
  },
  wenzhouhua: { words: '汉族温州话/词汇句子/wenzhouhua.csv' },
  xibumiaoyu: { words: '苗语-苗族/西部苗语/词汇/xibumiaoyu.csv' },
  xixiawen: {
    words: '西夏文/输入法映射/xixiawen.csv',
    levels: '西夏文/关卡目录/xixiawen_data.json',
  },
  yangwen: { words: '喜羊羊与灰太狼文字/词典文件/yangwen.csv' },
  yaoyu: { words: '瑶语-瑶族/瑶语词汇/yaoyu.csv' },
  yiwen: {
    words: '嶷文-宁远平话/宁远平话词典单词卡片/yiwen.csv',
    levels: '嶷文-宁远平话/关卡题型目录/ningyuan_data.json',
  },
  yiyu: {
    words: '彝族_彝语/规范彝语单词卡/yiyu.json',
    levels: '彝族_彝语/关卡目录/yiyu_data.json',
  },
  yueyu: { words: '粤语_汉族方言/粤语单词卡/yueyu_word.json' },
  zangyu: {
    words: '藏语-藏族语言/藏语字典/zangyu.csv',
    levels: '藏语-藏族语言/关卡目录/zangyu_data.json',
    dictionary: '藏语-藏族语言/藏语字典/藏汉大辞典.json',
  },
  zhuang: {
    words: '方块壮文_壮族语言/壮族单词卡/lading_zhuangyu.json',
    levels: '方块壮文_壮族语言/关卡目录/xiandai_zhuangyu_data.json',
  },
} as const;
