/*
 * Builds the groups of effects from one table of ids and names. Each group picks rows by id and
 * adds the addresses of their media, which follow from the id alone. An effect in several groups
 * is a separate entry in each, with that group's categoryId.
 */
import { assetOrigin } from "@/core/settings";

/** In the order in which they are shown. Quotes and tasks name an effect by id and name. */
const rows = [
  { id: 67, name: "3D手办制造局" },
  { id: 68, name: "不打不相识" },
  { id: 69, name: "霸王肌：健美冠军" },
  { id: 59, name: "我的亲生emoji小孩", references: 1 },
  { id: 61, name: "飞向花花世界" },
  { id: 62, name: "嗅嗅鱼眼镜头" },
  { id: 58, name: "花式退场" },
  { id: 60, name: "光束传送" },
  { id: 63, name: "我的男友们～" },
  { id: 64, name: "我的女友们" },
  { id: 65, name: "影分身术！" },
  { id: 57, name: "原地消失" },
  { id: 55, name: "全球焦点" },
  { id: 56, name: "希区柯克变焦" },
  { id: 42, name: "科目三复兴", references: 1 },
  { id: 27, name: "变身肌肉猛男" },
  { id: 32, name: "长出羊毛卷" },
  { id: 28, name: "长出长头发" },
  { id: 10, name: "我被拿捏了" },
  { id: 36, name: "变身黑悟空" },
  { id: 40, name: "吉卜力动漫" },
  { id: 43, name: "泪流成河" },
  { id: 44, name: "大肚弹弹" },
  { id: 45, name: "像素世界" },
  { id: 46, name: "骷髅舞王" },
  { id: 47, name: "PUBG胜利之舞" },
  { id: 48, name: "狼人夜行" },
  { id: 50, name: "粘土憨憨" },
  { id: 51, name: "Jiggle Jiggle摇摆舞" },
  { id: 53, name: "复古漫画热潮", references: 1 },
  { id: 54, name: "辛普森一家" },
];

const media = (name: string) => `${assetOrigin}/effects/${name}`;

/**
 * The order of ids decides the order on show, so 68 comes before 67 in group 10001. An id without
 * a row is left out without an error. Only rows with references get an imageList: 42 has
 * reference42.jpg, while 27 lacks the field altogether.
 */
const group = (categoryId: number, name: string, ids: number[]) => ({
  id: categoryId,
  name,
  details: ids.flatMap((id) =>
    rows
      .filter((effect) => effect.id === id)
      .map((effect) => ({
        id,
        name: effect.name,
        imageUrl: media(`cover${id}.jpg`),
        videoUrl: media(`video${id}.mp4`),
        categoryId,
        ratio: 0.56,
        insId: 277,
        ...(effect.references && { imageList: [media(`reference${id}.jpg`)] }),
      })),
  ),
});

/** The groups of the effect tool. An effect may stand in several. */
export const effects = [
  group(
    10000,
    "热门",
    rows.map(({ id }) => id),
  ),
  group(10001, "单人特效", [68, 67, 63, 64, 61, 58]),
  group(10002, "宠物特效", [62]),
];
