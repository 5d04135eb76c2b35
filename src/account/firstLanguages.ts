/** The study languages that a new user can begin with. */
export const FIRST_LANGUAGES: readonly string[] = (
  'nushu hannom yiwen diannanguyiwen mongolian manchu dailu zhuang naxi huyu jiaguwen yueyu ' +
  'chaozhouhua shuishu xixiawen weiwueryu hasakeyu buyiyu yiyu hakka zangyu dulong ' +
  'dongbumiaoyu liuqiuyu tuhuoluoyu mosuoyu ningbohua suzhouhua jingpoyu yaoyu tuyu dawoer ' +
  'dongxiangyu xibumiaoyu ewenkeyu elunchunyu wayu chaoxianyu yangwen huiyu'
).split(' ');
