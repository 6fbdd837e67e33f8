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
        "黎明时分，云海之上漂浮着一座金色宫殿，仙鹤从远处飞来，阳光穿过云层，镜头从云中慢慢升起，缓缓推向宫殿的大门。",
    },
    {
      ...upright,
      id: 46102,
      name: "雨巷油纸伞",
      prompt:
        "江南的雨巷，穿旗袍的女子撑着油纸伞慢慢走远，雨水顺着屋檐滴落，青石板映着灯笼的光，镜头跟在她身后缓缓移动。",
    },
    {
      ...wide,
      id: 46103,
      name: "雪地里的狐狸",
      prompt:
        "清晨的雪地，一只火红的狐狸停下脚步，抬头看向镜头，呼出白色的雾气，雪花慢慢落在它的背上，远处是安静的松林。",
      duration: 5,
    },
    {
      ...upright,
      id: 46104,
      name: "夜市烟火",
      prompt:
        "热闹的夜市，摊主翻动铁板上的小吃，火光和热气升起，人群在灯笼下走过，镜头从摊位慢慢拉远，露出整条街的灯火。",
    },
    {
      ...wide,
      id: 46105,
      name: "草原骏马",
      prompt:
        "夕阳下的草原，一匹骏马迎着风奔跑，鬃毛飞扬，草浪起伏，镜头从侧面跟随，远处的雪山被染成金色。",
    },
    {
      ...upright,
      id: 46106,
      name: "宇航员与花",
      prompt:
        "荒凉的星球上，宇航员蹲下身，看着岩石缝里开出的一朵小花，头盔上映着蓝色的地球，镜头慢慢推近到花瓣上。",
      duration: 5,
    },
  ],
};
