import * as v from "valibot";
import { demand, reader, text } from "@/core/records";
import { interiorCatalog } from "./interiorCatalog";

const readFields = reader(
  v.strictObject({
    sceneId: v.unknown(),
    styleId: v.unknown(),
    /** The user's own words take the place of the style's. */
    custom: v.boolean(),
    prompt: text(100_000),
  }),
  "请核对原装修场景、风格与自定义描述",
);

/** What is chosen, with the rows of the catalog that say what it means. */
export function interiorChoiceOf(value: unknown) {
  const { sceneId, styleId, custom, prompt } = readFields(value);
  const scene = interiorCatalog.scenes.find(({ id }) => id === sceneId);
  const style = scene?.styles.find(({ id }) => id === styleId);
  demand(scene && style, "所选风格不属于当前原装修场景");
  return { scene, style, options: { sceneId: scene.id, styleId: style.id, custom, prompt } };
}

export const readInteriorOptions = (value: unknown) => interiorChoiceOf(value).options;
export type InteriorOptions = ReturnType<typeof readInteriorOptions>;

/** The first style of a scene, in the words of the catalog. */
export function firstStyleOf(sceneId: number): InteriorOptions {
  const scene = interiorCatalog.scenes.find(({ id }) => id === sceneId);
  return readInteriorOptions({ sceneId, styleId: scene?.styles[0]?.id, custom: false, prompt: "" });
}

export const defaultInteriorOptions = () => firstStyleOf(1);

/** Both sides write the instruction by themselves and compare it. An order needs the user's own words. */
export function interiorDescription(value: unknown, isOrder = true): string {
  const { scene, style, options } = interiorChoiceOf(value);
  const { custom, prompt } = options;
  demand(!isOrder || !custom || prompt.trim() !== "", "请输入设计风格描述");
  const wish = custom ? ["自定义设计要求：", prompt] : [`原参考风格：${style.name}`, style.prompt];
  return [`原装修场景：${scene.name}`, ...wish].join("\n");
}
