import type { Take } from "../take";

type Words<T> = readonly (readonly [RegExp, T])[];
const find = <T>(text: string, words: Words<T>): T | undefined =>
  words.find(([pattern]) => pattern.test(text))?.[1];

const approaches: Words<Take["near"]> = [
  [/拉远|拉开|后退|拉升|近[到及而]远/, [1.4, 1]],
  [/推近|推进|推向|推门|拉近|靠近|穿过|特写|远[到及而]近/, [1, 1.44]],
  [/不动|静止|固定|稳定/, [1.02, 1.03]],
];
const ways: Words<Take["drift"]> = [
  [/环绕|围绕|绕着|旋转/, [0.12, 0]],
  [/[向往到]左|左移/, [-0.14, 0]],
  [/[向往到]右|右移|横移|平移|移动|移到|沿着|跟随|跟着|侧面/, [0.14, 0]],
  [/下移|下降|从高处/, [0, 0.12]],
  [/上移|上升|升起|抬起|仰/, [0, -0.12]],
];

/** How the camera moves, where a clause speaks of it. */
export function cameraIn(text: string): Partial<Pick<Take, "near" | "drift">> {
  const told = text.match(/[^，。；]*(?:镜头|画面|视角)[^。；]*/g)?.join() ?? "";
  const near = find(told, approaches),
    drift = find(told, ways);
  return { ...(near && { near }), ...(drift && { drift }) };
}

const moving =
  /(?:镜头|画面|视角)[^，。；]{0,6}?(?:推[近进向]|拉[近远开]|切换?[到至]?|给到|移[到向]|一?转[向到场]?|对准|停[在留]|跟[随着拍]|[扫掠穿]过|环绕|淡[出入]|虚化)|(?:画面)?定格在[^，。；！？\n]*|无人机(?=航拍|视角|镜头)|延时摄影|慢动作|慢镜头|转场|定格/g;

/** What a text tells of the film itself is not to be seen in it. */
export const withoutCamera = (text: string) => text.replace(moving, "");
