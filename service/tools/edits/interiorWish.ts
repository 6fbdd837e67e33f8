import { interiorChoiceOf } from "@/pictures/interior/interiorOptions";

/** Houses from outside, and yards. */
const outdoors = [1, 2];

/** Why nothing can be made of the chosen scene yet, if so. */
export const missingScene = (value: unknown) =>
  outdoors.includes(interiorChoiceOf(value).scene.id)
    ? "还不会改造房屋外观和庭院，请选择卧室、客厅、餐厅或书房，并上传空房间的照片"
    : "";

const clausesIn = (text: string) => text.split(/[，。；\s]+/).filter(Boolean);

/** What the studio is to do. */
export function interiorWish(value: unknown) {
  const { scene, style, options } = interiorChoiceOf(value);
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
