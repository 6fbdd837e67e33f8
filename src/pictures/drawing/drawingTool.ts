import { demand } from "@/core/records";
import { homeTools } from "@/home/tools";
import { drawingExamples } from "./drawingExamples";

export const drawingTool = { profileId: 306, title: homeTools[306].title };

/** Stored forms, receipts and tasks name these rows by id: none may change or go away. */
export const drawingStyles = [
  { id: 1057, name: "通用智能3.0" },
  { id: 1054, name: "通用智能2.0" },
  { id: 1053, name: "真人写实" },
  { id: 1055, name: "国风3D卡通" },
  { id: 1056, name: "吉卜力漫画" },
  { id: 1041, name: "文字海报" },
  { id: 1049, name: "儿童绘本" },
  { id: 1050, name: "国风水彩" },
  { id: 1051, name: "古风水墨" },
  { id: 1042, name: "二次元漫画" },
  { id: 1052, name: "国风武侠" },
  { id: 1047, name: "中国水墨" },
  { id: 1044, name: "厚涂漫画" },
  { id: 1046, name: "扁平插画" },
  { id: 1048, name: "美漫" },
  { id: 1043, name: "机甲风" },
  { id: 1045, name: "蒸汽朋克" },
];

export const drawingRatios = [
  { id: 1034, name: "3:4" },
  { id: 1033, name: "4:3" },
  { id: 1031, name: "9:16" },
  { id: 1032, name: "16:9" },
  { id: 1037, name: "1:1" },
  { id: 1035, name: "3:2" },
  { id: 1036, name: "2:3" },
];

/** How the service is to use the reference picture. */
export const referenceModes = [
  { id: 2, title: "智能参考" },
  { id: 1, title: "保持人脸" },
  { id: 0, title: "保持主体" },
] as const;

interface DrawingStyle {
  id: number;
  name: string;
}

/** Named as image models list their ratios. */
type DrawingRatio = DrawingStyle;

const find = (rows: DrawingStyle[], id: unknown) => rows.find((row) => row.id === id);

/** Also knows the ids that only examples use; two ids may then share one name. */
export function drawingStyle(id: unknown): DrawingStyle {
  const used = drawingExamples.map(({ style }) => style);
  const style = find(drawingStyles, id) ?? find(used, id);
  demand(style, "原绘图风格尚未核验");
  return style;
}

export function drawingRatio(id: unknown): DrawingRatio {
  const used = drawingExamples.map(({ proportion }) => proportion);
  const ratio = find(drawingRatios, id) ?? find(used, id);
  demand(ratio, "原绘图比例尚未核验");
  return ratio;
}
