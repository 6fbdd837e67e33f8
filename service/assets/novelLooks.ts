import type { JobOf } from "../../studio/studio";

type Look = JobOf<"drawing">["look"];

/** How the studio calls the styles of stories. */
const looks: Record<number, Look> = {
  1086: "photo",
  1092: "photo",
  1088: "swords",
  1089: "soft",
  1093: "dread",
  1094: "tale",
  1096: "dread",
  1084: "clear",
  1085: "inked",
  1087: "bedtime",
  1091: "inked",
  1090: "clear",
  1095: "tale",
  1077: "inked",
  1076: "photo",
  1078: "swords",
  1079: "soft",
  1080: "bedtime",
  1081: "tale",
  1082: "noir",
  1083: "dread",
};

export const lookOf = (styleId: number): Look => looks[styleId] ?? "clear";

/** Styles in which everyone is dressed as in old times. */
export const isOldStyle = (styleId: number) =>
  [1092, 1088, 1089, 1093, 1091, 1090, 1078, 1079].includes(styleId);
