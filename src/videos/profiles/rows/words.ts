import { homeTools } from "@/home/tools";
import { commonTexts, type ProfileRow, turnedRatios } from "../profileRow";

const wide = { ratio: 1.78, proportion: 1067, duration: 10 };
const upright = { ...wide, ratio: 0.56, proportion: 1068 };

export const wordsProfile: ProfileRow = {
  ...commonTexts,
  insId: 301,
  title: homeTools[301].title,
  hint: "描述你想生成的画面：谁、在哪里、做什么、镜头怎么动",
  maxCharacters: 1000,
  descriptionTitle: "创意描述",
  description: "一句话就能生成视频，描述越具体越好",
  modelLabel: "生成模式",
  durations: [5, 10],
  ratios: turnedRatios,
  refusal: "请核对原版文生视频的文字、时长和比例配置",
  group: { id: 100, name: "文生视频模版" },
  cases: [
    {
      ...wide,
      id: 46101,
      name: "云上宫殿",
      prompt:
        "黎明时分，云海翻涌，金色的阳光穿过云层。仙女站在宫殿前，衣袖随风飘动，镜头缓缓推近。",
    },
    {
      ...upright,
      id: 46102,
      name: "雨巷油纸伞",
      prompt: "江南的雨巷，雨水顺着屋檐滴落。穿旗袍的女子撑着油纸伞慢慢走过，镜头缓缓推近。",
    },
    {
      ...wide,
      id: 46103,
      name: "雪地里的狐狸",
      prompt:
        "清晨的雪地，一只火红的狐狸静静坐着，抬头看向镜头，雪花慢慢落下，远处是安静的松林，镜头缓缓推近。",
      duration: 5,
    },
    {
      ...upright,
      id: 46104,
      name: "夜市烟火",
      prompt:
        "热闹的夜市，霓虹灯亮成一片，一碗面条冒着热气。食客捧起面条，大口吃着。镜头慢慢推近，面条的香气就在眼前。",
    },
    {
      ...wide,
      id: 46105,
      name: "草原骏马",
      prompt:
        "夕阳下的草原，风吹过无边的草地。牧民骑着骏马迎风奔跑，镜头从侧面跟随，天边一片金黄。",
    },
    {
      ...upright,
      id: 46106,
      name: "宇航员与花",
      prompt: "荒凉的星球上，竟然开出了花。宇航员捧着花，抬头望向星空，镜头慢慢推近。",
      duration: 5,
    },
  ],
};
