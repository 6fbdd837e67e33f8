/** What the empty search offers, one set at a time. */
export const orlimSearchKeywordSets = {
  sets: [
    ["仙女", "变身", "守护", "民国", "古风", "霸道总裁"],
    ["治愈", "美女", "猫", "绘图", "守护", "儿童绘本"],
  ],
};
