import { demand } from "@/core/records";
import { homeTools } from "@/home/tools";
import { posterExamples, posterProportions } from "./posterExamples";

export const posterTool = { profileId: 314, noun: "海报", title: homeTools[314].pageTitle };

/** The shape of every poster. */
export const posterProportionId = 1049;

/** A poster made from a template counts as a drawing in this style. */
export const posterStyles = {
  own: { id: 1059, name: "海报设计" },
  template: { id: 1040, name: "通用智能3.0" },
};

export function posterStyle(id: unknown) {
  const style = Object.values(posterStyles).find((known) => known.id === id);
  demand(style, "原海报风格不匹配");
  return style;
}

export function posterRatio(id: unknown) {
  const row = posterProportions.find(({ proportionId }) => proportionId === id);
  demand(row, "原海报比例尚未核验");
  return { id: row.proportionId, name: row.name, width: row.width, height: row.high };
}

/** What records say of an example. They are compared as text, so the order counts. */
export function posterExample(id: unknown) {
  const row = posterExamples.find((example) => example.id === id);
  demand(row, "原海报示例编号无效");
  return { id: row.id, title: row.title };
}

export const posterRatioNames = posterProportions.map(({ name }) => name);
