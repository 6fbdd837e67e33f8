/** The same photo before and after, by tool, and what lies behind it. */
export const repairPictures = {
  309: {
    before: require("../../../assets/orlim-apk/repair/ic_repair_before.jpg"),
    after: require("../../../assets/orlim-apk/repair/ic_repair_after.jpg"),
    ground: require("../../../assets/orlim-apk/repair/ic_repair_bg.jpg"),
    note: "去掉划痕、折痕和霉点，找回褪去的光影",
  },
  310: {
    before: require("../../../assets/orlim-apk/repair/ic_quality_before.jpg"),
    after: require("../../../assets/orlim-apk/repair/ic_quality_after.jpg"),
    ground: require("../../../assets/orlim-apk/repair/ic_quality_bg.jpg"),
    note: "让又小又糊的图片变大、变清楚",
  },
};
