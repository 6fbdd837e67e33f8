/**
 * Everyone who speaks what users write. Forms, quotes and tasks name them by id: none may change or
 * go away.
 */
// biome-ignore format: one voice a line
const rows: [id: number, name: string, categoryId: 1 | 2 | 3, intonation?: true][] = [
  [106, "云溪", 1],
  [171, "情感语录", 1, true],
  [172, "早安心语", 1, true],
  [173, "虎哥", 2, true],
  [137, "咆哮小哥", 2, true],
  [156, "成熟姐姐", 1],
  [158, "擎苍", 2],
  [111, "潇潇", 1],
  [145, "暖阳女声", 1, true],
  [109, "小莫", 2],
  [136, "霸道总裁", 2, true],
  [139, "温顺少年", 2],
  [138, "病弱公子", 2, true],
  [142, "温暖少年", 2],
  [143, "猴哥", 2, true],
  [154, "开朗姐姐", 1, true],
  [155, "知性温婉", 1],
  [157, "霸气青叔", 2, true],
  [132, "云泽", 2],
  [124, "云川", 2],
  [150, "和蔼奶奶", 1],
  [120, "云枫", 2],
  [105, "优萌(童)", 3],
  [107, "云野", 2],
  [127, "晨晨", 1],
  [151, "文静毛毛", 1],
  [108, "小韩", 2],
  [121, "云浩", 2],
  [131, "云夏(童)", 3],
  [147, "温柔小雅", 1, true],
  [112, "小萱", 1],
  [110, "情馨", 1, true],
  [113, "晓燕", 1],
  [122, "云剑", 2],
  [103, "新洋", 2],
  [104, "小邱", 2],
  [123, "小北", 2],
  [149, "鸡汤妹妹", 1, true],
  [119, "云哲", 2],
  [118, "晓雨", 1],
  [144, "熊二", 2, true],
  [128, "小孟", 2],
  [129, "小依(童)", 3],
  [130, "晓臻", 1],
  [152, "白月光", 1, true],
  [153, "邻家女孩", 1],
  [117, "晓晨", 1],
  [116, "云龙", 2],
  [115, "晓曼", 1],
  [141, "幽默大爷", 2, true],
  [114, "小佳", 1],
  [140, "温柔男友", 2, true],
];

export const voices = rows.map(([id, name, categoryId, intonation = false]) => ({
  id,
  name,
  /** 1 for women, 2 for men, 3 for children. */
  categoryId,
  /** Speaks with much feeling. */
  intonation,
}));

export type Voice = (typeof voices)[number];

/** The anchors that the dubbing tools offer; the first is the usual one. */
export const anchorIds = [140, 114, 141, 115];
