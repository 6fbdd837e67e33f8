import { homeTools } from "@/home/tools";
import { commonTexts, type ProfileRow } from "../profileRow";

const upright = { pictures: 2, ratio: 0.56, duration: 5 };

export const framesProfile: ProfileRow = {
  ...commonTexts,
  insId: 302,
  title: homeTools[302].title,
  hint: "描述画面如何从首帧变化到尾帧",
  maxCharacters: 300,
  descriptionTitle: "创意描述",
  description: "描述两张图片之间发生了什么",
  modelLabel: "生成模式",
  modes: [{ title: "高清", quality: 1, resolution: "720p" }],
  durations: [5],
  caseDurations: [10],
  ratios: [],
  sourceAspect: true,
  refusal: "请添加首帧及尾帧图片，并核对创作描述和当前视频时长",
  wrapsStyles: true,
  styles: [
    {
      id: 1,
      title: "自然过渡",
      prompt: "画面从首帧平滑过渡到尾帧，人物动作连贯自然，镜头保持稳定",
    },
    { id: 2, title: "时光流转", prompt: "光线从清晨变成黄昏，云影掠过，画面慢慢过渡到尾帧" },
    { id: 3, title: "镜头推近", prompt: "镜头缓慢向前推近，画面在推近的过程中自然变化到尾帧" },
  ],
  group: { id: 103, name: "首尾帧模版" },
  cases: [
    {
      ...upright,
      id: 46201,
      name: "从春天到冬天",
      prompt: "春天的树林绿意正浓，画面慢慢化开，远山和松林已经落满白雪，镜头缓缓推近。",
      ratio: 1.78,
      duration: 10,
    },
    {
      ...upright,
      id: 46202,
      name: "换上汉服",
      prompt: "女生站在城市街头，白衬衫化作飘逸的汉服，高楼变成花园，花瓣随风飘落。",
    },
    {
      ...upright,
      id: 46203,
      name: "日落到星空",
      prompt: "海上的夕阳慢慢沉入夜色，天空由金黄转为深蓝，星光亮起，海浪轻轻涌动。",
      ratio: 1.78,
    },
    {
      ...upright,
      id: 46204,
      name: "小猫长大了",
      prompt: "房间里的小橘猫慢慢长大，转眼成了一只威风的大橘猫，暖暖的阳光照进来。",
      ratio: 1,
    },
    {
      ...upright,
      id: 46205,
      name: "走进花店",
      prompt: "镜头从花店门外慢慢推近，画面渐渐化开，女店主捧着一束鲜花，站在花园里微笑。",
      duration: 10,
    },
    {
      ...upright,
      id: 46206,
      name: "雨停了",
      prompt: "城市上空的雾气慢慢散开，阳光照亮高楼，蓝天重新露出来，倒映在水面上。",
      ratio: 0.75,
    },
  ],
};
