import { homeTools } from "@/home/tools";
import { commonTexts, goodsRatios, type ProfileRow } from "../profileRow";

const upright = { ratio: 0.56, proportion: 1068, duration: 5 };

export const picturesProfile: ProfileRow = {
  ...commonTexts,
  insId: 303,
  title: homeTools[303].title,
  hint: "描述几张图片中的人物、物品和场景如何出现在同一段视频里",
  maxCharacters: 300,
  descriptionTitle: "创意描述",
  description: "添加1至4张图片，让它们出现在同一段视频里",
  modelLabel: "生成模式",
  unfitModel: "replaced",
  modes: [{ title: "高清", quality: 1, resolution: "720p" }],
  durations: [5, 10],
  ratios: goodsRatios.filter(({ name }) => ["9:16", "16:9", "1:1"].includes(name)),
  refusal: "请核对1至4张参考图、300字符描述及多图融合参数",
  group: { id: 106, name: "多图融合模版" },
  cases: [
    {
      ...upright,
      id: 46301,
      name: "和熊猫喝下午茶",
      prompt: "花园里的下午茶时间，女生和熊猫肩并肩坐着，花瓣慢慢飘落，镜头缓缓推近。",
      pictures: 3,
    },
    {
      ...upright,
      id: 46302,
      name: "机车与落日",
      prompt: "海边的落日下，男生和他的红色机车同框，海面一片金黄，镜头缓缓推近。",
      pictures: 3,
      ratio: 1.78,
      proportion: 1067,
    },
    {
      ...upright,
      id: 46303,
      name: "猫和狗的合影",
      prompt: "客厅里，橘猫和小狗肩并肩坐着合影，阳光照进来，镜头慢慢推近。",
      pictures: 2,
      ratio: 1,
      proportion: 1073,
    },
    {
      ...upright,
      id: 46304,
      name: "仙鹤引路",
      prompt: "云海之上，穿汉服的姑娘和引路的仙鹤站在一起，朝阳染红天边，镜头缓缓拉远。",
      pictures: 3,
      duration: 10,
    },
    {
      ...upright,
      id: 46305,
      name: "她和她的香水",
      prompt: "明亮的房间里，女生和她的香水同框，阳光里浮着细小的光点，镜头缓缓推近。",
      pictures: 2,
    },
    {
      ...upright,
      id: 46306,
      name: "一家人的雪天",
      prompt: "雪地里，爸爸、妈妈和孩子站在一起合影，小狗守在旁边，雪花慢慢落下，镜头缓缓推近。",
      pictures: 4,
      ratio: 1.78,
      proportion: 1067,
      duration: 10,
    },
  ],
};
