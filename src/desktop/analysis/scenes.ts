import type { MobileAnalysisResult } from "./analysisRecords";

export type AnalysisScene = MobileAnalysisResult["scenes"][number];

export const sceneName = ({ name, index }: AnalysisScene) => name || `分镜 ${index}`;

const twoDigits = (value: number) => String(Math.floor(value)).padStart(2, "0");

/** Minutes and seconds: "01:05". */
export const filmTime = (ms: number) => `${twoDigits(ms / 60_000)}:${twoDigits((ms / 1000) % 60)}`;

export const sceneSpan = ({ startMs, endMs }: AnalysisScene) =>
  `${filmTime(startMs)} – ${filmTime(endMs)}`;

/** All that is said, scene by scene. */
export const narrationOf = ({ scenes }: MobileAnalysisResult, between: string) =>
  scenes
    .map(({ speech }) => speech)
    .filter((speech) => speech !== "")
    .join(between);
