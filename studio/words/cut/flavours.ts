import type { Meaning } from "../meanings";
import { meaningOf } from "../vocabulary";
import type { Joining } from "./joined";

/** What drinks and cakes are made of gives them its colour, by its hue. */
// biome-ignore format: a short table
export const flavours: Record<string, number> = { 草莓: 5, 水蜜桃: 5, 西瓜: 25, 番茄: 25, 猕猴桃: 130, 黄瓜: 130, 巧克力: 70, 芒果: 85, 杨梅: 25, 橙: 55, 火龙果: 5, 香蕉: 85, 柠檬: 85, 抹茶: 130, 葡萄: 300, 蓝莓: 300, 香芋: 300,
};
const sweet = /juice|cakeSlice|[🍦🧋🥤🍧🎂🧁]/u;

/** "绿皮火车" and "红壳手机" are green and red, and "大白" and "狗" are a white dog. */
function colourIn(word: string, kind = ""): Meaning | undefined {
  const [, sign] = (kind === "thing" ? /^(.)[皮壳漆]$/ : /^[大小老](.)$/).exec(word) ?? [];
  const colour = sign && /^(?:thing|animal)$/.test(kind) ? meaningOf(`${sign}色`) : undefined;
  return colour?.kind === "colour" ? colour : undefined;
}

/** Words that only tell the colour of what stands behind them. */
export const dyedBy: Joining = (before, piece) => {
  const tint = flavours[before.text];
  const meaning: Meaning | undefined =
    tint && sweet.test(piece.meaning?.draws.thing ?? "")
      ? { kind: "colour", draws: { tint } }
      : before.meaning
        ? undefined
        : colourIn(before.text, piece.meaning?.kind);
  return meaning && [{ ...before, meaning }, piece];
};
