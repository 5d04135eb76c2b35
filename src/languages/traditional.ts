/** Traditional characters that the words of courses are written with, each before its simplified form. */
const PAIRS =
  '齒齿門门絲丝風风馬马龍龙鳥鸟雞鸡魚鱼東东車车黃黄夢梦見见麥麦來来鳳凤龜龟貝贝宮宫壺壶冊册樂乐萬万監监敵敌體体' +
  '頭头薑姜墻墙牀床陽阳島岛氣气蓮莲動动貓猫蠶蚕時时間间現现節节國国學学筆笔語语問问題题農农錢钱鐮镰銀银銅铜飛飞' +
  '機机電电話话醜丑聰聪靜静讀读結结騎骑過过爲为漢汉內内歷历詩诗獨独戰战爭争義义敗败準准備备參参發发護护衛卫經经濟济' +
  '會会婦妇兒儿狀状觀观蘭兰麗丽愛爱祿禄壽寿禮礼億亿將将韓韩亞亚歐欧紀纪雜杂誌志聞闻報报圖图書书詞词離离陸陆';

const forms = new Map(Array.from(PAIRS.matchAll(/(.)(.)/gu), ([, from, to]) => [from, to]));

export const simplified = (text: string): string =>
  Array.from(text, (sign) => forms.get(sign) ?? sign).join('');
