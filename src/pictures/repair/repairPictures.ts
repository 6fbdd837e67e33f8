/** The same photo before and after, by tool. */
export const repairPictures = {
  309: {
    before: require("../../../assets/orlim-apk/repair/ic_repair_before.jpg"),
    after: require("../../../assets/orlim-apk/repair/ic_repair_after.jpg"),
    note: "去掉划痕、折痕和霉点，找回褪去的光影",
  },
  310: {
    before: require("../../../assets/orlim-apk/repair/ic_quality_before.jpg"),
    after: require("../../../assets/orlim-apk/repair/ic_quality_after.jpg"),
    note: "让又小又糊的图片变大、变清楚",
  },
};
