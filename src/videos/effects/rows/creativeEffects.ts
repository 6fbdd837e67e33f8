import type { EffectGroup } from "./effectRow";

/** In the order in which they are shown. Quotes and tasks name an effect by id and title. */
const templates = [
  { id: 67, title: "3D手办制造局" },
  { id: 68, title: "不打不相识" },
  { id: 69, title: "霸王肌：健美冠军" },
  { id: 59, title: "我的亲生emoji小孩" },
  { id: 61, title: "飞向花花世界" },
  { id: 62, title: "嗅嗅鱼眼镜头" },
  { id: 58, title: "花式退场" },
  { id: 60, title: "光束传送" },
  { id: 63, title: "我的男友们～" },
  { id: 64, title: "我的女友们" },
  { id: 65, title: "影分身术！" },
  { id: 57, title: "原地消失" },
  { id: 55, title: "全球焦点" },
  { id: 56, title: "希区柯克变焦" },
  { id: 42, title: "科目三复兴" },
  { id: 27, title: "变身肌肉猛男" },
  { id: 32, title: "长出羊毛卷" },
  { id: 28, title: "长出长头发" },
  { id: 10, title: "我被拿捏了" },
  { id: 36, title: "变身黑悟空" },
  { id: 40, title: "吉卜力动漫" },
  { id: 43, title: "泪流成河" },
  { id: 44, title: "大肚弹弹" },
  { id: 45, title: "像素世界" },
  { id: 46, title: "骷髅舞王" },
  { id: 47, title: "PUBG胜利之舞" },
  { id: 48, title: "狼人夜行" },
  { id: 50, title: "粘土憨憨" },
  { id: 51, title: "Jiggle Jiggle摇摆舞" },
  { id: 53, title: "复古漫画热潮" },
  { id: 54, title: "辛普森一家" },
];

const group = (id: number, title: string, ids: number[]): EffectGroup => ({
  id,
  title,
  items: ids.flatMap((one) => templates.filter((template) => template.id === one)),
});

/** The groups of the effect tool. An effect may stand in several. */
export const creativeEffectTemplates = [
  { id: 10000, title: "热门", items: templates },
  group(10001, "单人特效", [68, 67, 63, 64, 61, 58]),
  group(10002, "宠物特效", [62]),
];
