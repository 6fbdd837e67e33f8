import { homeTools } from "@/home/tools";
import { commonTexts, type ProfileRow } from "../profileRow";

const upright = { pictures: 1, ratio: 0.56, proportion: 1068, duration: 5 };

export const photoProfile: ProfileRow = {
  ...commonTexts,
  insId: 408,
  title: homeTools[408].title,
  hint: "描述画面中的人物或物体如何运动，以及镜头如何移动",
  maxCharacters: 1000,
  descriptionTitle: "创意描述",
  description: "描述越具体，画面越符合预期",
  modelLabel: "生成模式",
  modes: [
    { title: "高清", quality: 1, resolution: "720p" },
    { title: "标准", quality: 0, resolution: "480p" },
  ],
  durations: [5, 10],
  ratios: [],
  sourceAspect: true,
  refusal: "请核对图生视频的单张参考图、描述及参数",
  wrapsStyles: true,
  styles: [
    {
      id: 1,
      title: "微笑",
      prompt: "人物慢慢露出微笑，眨眨眼睛，镜头缓慢推近",
    },
    { id: 2, title: "凝望", prompt: "人物看着镜头轻轻眨眼，目光温柔，背景轻微虚化" },
    { id: 3, title: "海浪", prompt: "海浪一层层涌上沙滩，云慢慢飘过，镜头缓缓向右移动" },
    { id: 4, title: "落花", prompt: "花瓣从空中慢慢飘落，光线穿过树叶轻轻晃动，镜头缓慢上移" },
    { id: 5, title: "环绕", prompt: "镜头围绕主体缓慢旋转半圈，主体保持清晰稳定" },
  ],
  group: { id: 102, name: "图生视频模版" },
  cases: [
    {
      ...upright,
      id: 46401,
      name: "花海回眸",
      prompt: "花海中，女生望着镜头，露出微笑，轻轻眨眼，花瓣随风飘过，镜头缓缓推近。",
    },
    {
      ...upright,
      id: 46402,
      name: "窗台上的橘猫",
      prompt: "橘猫坐在窗边晒太阳，圆圆的眼睛望着镜头，阳光里浮着点点微光，镜头慢慢推近。",
      ratio: 1,
      proportion: 1073,
    },
    {
      ...upright,
      id: 46403,
      name: "雪山日出",
      prompt: "雪山日出，金色的光照亮山顶，云淡淡地铺在天边，镜头缓缓向后拉远。",
      ratio: 1.78,
      proportion: 1067,
      duration: 10,
    },
    {
      ...upright,
      id: 46404,
      name: "灯下汉服",
      prompt: "灯会的夜晚，穿汉服的姑娘望着镜头，轻轻眨眼，灯火闪烁，镜头缓缓推近。",
    },
    {
      ...upright,
      id: 46405,
      name: "海边的风",
      prompt: "男生站在海边，海风轻轻吹来，他望着镜头，慢慢眨眼，身后是大海，镜头推近。",
      ratio: 0.75,
      proportion: 1072,
    },
    {
      ...upright,
      id: 46406,
      name: "茶香",
      prompt: "一壶热茶，热气袅袅升起，四周竹影青青，镜头慢慢推近茶壶。",
      ratio: 1.33,
      proportion: 1071,
    },
  ],
};
