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

function read(value: unknown) {
  const { sceneId, styleId, custom, prompt } = readFields(value);
  const scene = interiorCatalog.scenes.find(({ id }) => id === sceneId);
  const style = scene?.styles.find(({ id }) => id === styleId);
  demand(scene && style, "所选风格不属于当前原装修场景");
  return { scene, style, options: { sceneId: scene.id, styleId: style.id, custom, prompt } };
}

export const readInteriorOptions = (value: unknown) => read(value).options;
export type InteriorOptions = ReturnType<typeof readInteriorOptions>;

/** The first style of a scene, in the words of the catalog. */
export function firstStyleOf(sceneId: number): InteriorOptions {
  const scene = interiorCatalog.scenes.find(({ id }) => id === sceneId);
  return readInteriorOptions({ sceneId, styleId: scene?.styles[0]?.id, custom: false, prompt: "" });
}

export const defaultInteriorOptions = () => firstStyleOf(1);

/** Houses from outside, and yards. */
const outdoors = [1, 2];

/** Why nothing can be made of the chosen scene yet, if so. */
export const missingScene = (value: unknown) =>
  outdoors.includes(read(value).scene.id)
    ? "还不会改造房屋外观和庭院，请选择卧室、客厅、餐厅或书房，并上传空房间的照片"
    : "";

/** Both sides write the instruction by themselves and compare it. An order needs the user's own words. */
export function interiorDescription(value: unknown, isOrder = true): string {
  const { scene, style, options } = read(value);
  const { custom, prompt } = options;
  demand(!isOrder || !custom || prompt.trim() !== "", "请输入设计风格描述");
  const wish = custom ? ["自定义设计要求：", prompt] : [`原参考风格：${style.name}`, style.prompt];
  return [`原装修场景：${scene.name}`, ...wish].join("\n");
}

/** What the field for the user's own words shows as long as it is empty. */
export const interiorExample = "北欧风格，墙刷成浅绿色，配蓝色沙发";

const clausesIn = (text: string) => text.split(/[，。；\s]+/).filter(Boolean);

/** What the service is to do. */
export function interiorWish(value: unknown) {
  const { scene, style, options } = read(value);
  return { scene: scene.name, wish: options.custom ? ownWish(options.prompt, style) : style.name };
}

/** Those who begin with the long description of a style want that style, and what they wrote beside it. */
function ownWish(prompt: string, style: { name: string; prompt: string }): string {
  const described = new Set(clausesIn(style.prompt));
  const written = clausesIn(prompt);
  const added = written.filter((clause) => !described.has(clause));
  if (written.length - added.length <= described.size / 2) return prompt;
  return [style.name, ...added].join("，");
}
