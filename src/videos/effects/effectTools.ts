import { demand } from "@/core/records";
import { tools } from "@/home/tools";
import { creativeEffectTemplates } from "./rows/creativeEffects";
import type { EffectGroup, EffectItem } from "./rows/effectRow";
import { photoDanceCatalog } from "./rows/photoDances";
import { expressionMimicCatalog, lipSyncSongCatalog, petSongCatalog } from "./rows/songs";

interface EffectTool {
  groups: EffectGroup[];
  /** The tool under which the service files what is made after its templates, if that is another one. */
  recordsOf?: number;
  /** The user has to choose before anything can be made; otherwise the first template is chosen. */
  startsEmpty?: true;
}

const songs = (id: number, items: EffectItem[]): EffectTool => ({
  groups: [{ id, title: "全部", items }],
  startsEmpty: true,
});

/** The tools that let one photo go through what a finished film shows. The service reads the same rows. */
const orlimNativeVideoTools = {
  304: { groups: photoDanceCatalog },
  305: { groups: creativeEffectTemplates, recordsOf: 277 },
  329: songs(5, petSongCatalog),
  330: songs(6, lipSyncSongCatalog),
  331: songs(7, expressionMimicCatalog),
} satisfies Record<number, EffectTool>;

export type EffectProfile = keyof typeof orlimNativeVideoTools;

export const effectProfiles: EffectProfile[] = [304, 305, 329, 330, 331];

export const isEffectProfile = (value: unknown): value is EffectProfile =>
  effectProfiles.some((profileId) => profileId === value);

export const effectTool = (profileId: EffectProfile): EffectTool & { title: string } => ({
  title: tools[profileId]?.title ?? "",
  ...orlimNativeVideoTools[profileId],
});

export function findEffect(id: number, profileId: EffectProfile): EffectItem | undefined {
  const { groups } = effectTool(profileId);
  return groups.flatMap(({ items }) => items).find((item) => item.id === id);
}

/** What the service has to call a template. */
export function nativeEffect(id: number, profileId: EffectProfile) {
  const isNumber = Number.isSafeInteger(id) && id > 0;
  demand(isNumber || profileId === 305, "原独立视频工具或模板编号无效");
  const item = findEffect(id, profileId);
  demand(
    item,
    profileId === 305 ? "原特效模板编号无效" : "所选模板不属于当前原视频工具，未借用其他入口",
  );
  const { recordsOf = profileId } = effectTool(profileId);
  return { id, title: item.title, originalRecordInsId: recordsOf };
}

/** Where its film comes from. */
export const effectSource = (id: number, profileId: EffectProfile) =>
  profileId === 305
    ? { kind: "native-effect-video", id, index: 0 }
    : { kind: "native-performance-video", profileId, id, index: 0 };
