import { Path2D } from "@napi-rs/canvas";
import type PptxGenJS from "pptxgenjs";
import { type Glyph, glyphs } from "@/ui/glyphs";
import { type Box, speaksOf } from "./words";

/** What stands for words; the first that fits decides. */
const icons: [signs: string, name: keyof typeof glyphs][] = [
  ["沟通 反馈 交流 讨论 聊 讲 问 告诉 建议 评价", "feedback"],
  ["团队 协作 协同 伙伴 同事 用户 客户 顾客 人群 分工 参与", "users"],
  ["数据 增长 达成 结果 成果 提升 突破 效率 市场 收益 预算 支出 成本", "chart"],
  ["时间 节奏 余量 日程 每天 每周 及时 预热 长期 计划", "clock"],
  ["目标 标准 检查 清单 完成 验证 职责 流程", "task"],
  ["知识 概念 学习 内容 记录 资料 书 故事 写", "book"],
  ["喜欢 感受 感谢 健康 家人 照顾 坚持 奖励", "heart"],
  ["系统 工具 改进 改善 机制 方法 技术", "settings"],
  ["店 产品 品牌 购买 体验", "store"],
  ["传播 推广 发布 分享 行动 开始", "send"],
  ["瞬间 画面 风景 天气 自然 早", "sun"],
  ["整体 结构 联系 思路 沉淀 积累", "layers"],
];

/** The library's own type of a slide doesn't know that shapes can be drawn freely; this one does. */
type Canvas = Pick<PptxGenJS.PresSlide, "addShape">;

/** A drawing of lines that suits the words, where those leave room for it. */
export function drawIcon(slide: Canvas, words: string, box: Box, color: string) {
  if (words.length > 60) return;
  const name = icons.find(([signs]) => speaksOf(words, signs))?.[1] ?? "spark";
  const { line: path = "" }: Glyph = glyphs[name];
  const [x, y, w, h] = box;
  const line = { color, width: 2.25, transparency: 25 };
  slide.addShape("custGeom", { x, y, w, h, line, points: pointsOf(path, w / 24) });
}

type Points = NonNullable<PptxGenJS.ShapeProps["points"]>;

/** The canvas turns every path into lines and curves between absolute places. */
function pointsOf(path: string, scale: number): Points {
  const steps = new Path2D(path).toSVGString().match(/[A-Z][^A-Z]*/g) ?? [];
  return steps.map((step) => {
    const numbers = step.slice(1).match(/-?[\d.]+(?:e-?\d+)?/g) ?? [];
    const [a = 0, b = 0, c = 0, d = 0, x = 0, y = 0] = numbers.map((each) => Number(each) * scale);
    if (step.startsWith("M")) return { x: a, y: b, moveTo: true };
    if (step.startsWith("L")) return { x: a, y: b };
    if (step.startsWith("Q")) return { x: c, y: d, curve: { type: "quadratic", x1: a, y1: b } };
    if (step.startsWith("C")) return { x, y, curve: { type: "cubic", x1: a, y1: b, x2: c, y2: d } };
    return { close: true };
  });
}
