import * as v from "valibot";
import { demand, isLegible, reader, sha256, text, wholeNumber } from "@/core/records";
import { analysisVideoHosts } from "@/core/settings";
import { requestId } from "@/projects/projectFields";

const cleanText = (most: number) => v.pipe(text(most), v.check(isLegible));
/** The id that is expected, or any when none is. */
const expectedRequest = (id?: string) =>
  v.pipe(
    requestId,
    v.check((value) => !id || value === id),
  );
const filled = (most: number) => v.pipe(cleanText(most), v.minLength(1));

const isSession = (value: string | number) => /^9\d{14}$/.test(String(value));

const readResult = reader(
  v.object({
    version: v.literal(1),
    projectId: filled(180),
    sessionId: v.pipe(v.union([v.string(), v.number()]), v.check(isSession)),
    analysisJobId: wholeNumber(1),
    analysisVersion: sha256,
    scriptVersion: sha256,
    title: filled(160),
    scenes: v.pipe(v.array(v.unknown()), v.minLength(1), v.maxLength(150)),
  }),
  "解析结果不属于原项目或格式无效",
);

const sceneTexts = { name: cleanText(100), speech: cleanText(10_000), visual: cleanText(4000) };
const wrongScene = "解析分镜时间或文本无效";
const readScene = reader(
  v.object({
    index: wholeNumber(1),
    startMs: wholeNumber(),
    endMs: wholeNumber(1, 900_000),
    ...sceneTexts,
  }),
  wrongScene,
);

/** Scenes follow each other; so far apart, in milliseconds, they still do. */
const widestGap = 150;
const mostText = 300_000;

/** A film as the desktop client has taken it apart. */
export function readMobileAnalysisResult(value: unknown, projectId?: string) {
  const result = readResult(value);
  demand(!projectId || result.projectId === projectId, "解析结果不属于原项目或格式无效");
  let end = 0;
  let length = 0;
  const scenes = result.scenes.map((given, place) => {
    const scene = readScene(given);
    const { index, startMs, endMs, name, speech, visual } = scene;
    const follows = index === place + 1 && Math.abs(startMs - end) <= widestGap;
    demand(follows && endMs > startMs, wrongScene);
    end = endMs;
    length += name.length + speech.length + visual.length;
    demand(length <= mostText, "解析结果文本超过手机预览上限");
    return scene;
  });
  return { ...result, scenes };
}
export type MobileAnalysisResult = ReturnType<typeof readMobileAnalysisResult>;

/** Which analysis it is. Its script may change, this doesn't. */
type AnalysisIdentity = Pick<
  MobileAnalysisResult,
  "projectId" | "sessionId" | "analysisJobId" | "analysisVersion"
>;

const readDocument = reader(
  v.object({
    editVersion: sha256,
    savedAt: wholeNumber(),
    analysis: v.optional(v.unknown()),
  }),
  "原脚本编辑版本无效",
);

/** The script of an analysis as it stands on the desktop. */
function readAnalysisScriptDocument(value: unknown, identity?: AnalysisIdentity) {
  const { editVersion, savedAt, analysis: given } = readDocument(value);
  const analysis = readMobileAnalysisResult(given, identity?.projectId);
  const isSame =
    !identity ||
    (analysis.sessionId === identity.sessionId &&
      analysis.analysisJobId === identity.analysisJobId &&
      analysis.analysisVersion === identity.analysisVersion);
  demand(isSame, "脚本不属于原解析工程");
  return { editVersion, savedAt, analysis };
}
export type AnalysisScriptDocument = ReturnType<typeof readAnalysisScriptDocument>;

const readChange = reader(
  v.pipe(
    v.strictObject({
      expectedEditVersion: sha256,
      title: v.optional(v.unknown()),
      scene: v.optional(v.unknown()),
    }),
    v.check((change) => "title" in change || "scene" in change),
  ),
  "脚本修改参数无效",
);
const readTitle = reader(v.pipe(cleanText(50), v.trim(), v.minLength(1)), "脚本标题须为1–50字");
const readSceneChange = reader(
  v.strictObject({ index: wholeNumber(1, 150), ...sceneTexts }),
  "分镜修改文本无效",
);

/** What a user changes in a script, with the version from which they began. */
export function analysisScriptChange(value: unknown) {
  const change = readChange(value);
  return {
    expectedEditVersion: change.expectedEditVersion,
    ...("title" in change && { title: readTitle(change.title) }),
    ...("scene" in change && { scene: readSceneChange(change.scene) }),
  };
}
export type AnalysisScriptChange = ReturnType<typeof analysisScriptChange>;

/** How reading or saving a script has ended. */
export function readAnalysisScriptReceipt(
  reply: unknown,
  expectedId?: string,
  identity?: AnalysisIdentity,
) {
  const head = { requestId: expectedRequest(expectedId), document: v.optional(v.unknown()) };
  const receipt = reader(
    v.variant("status", [
      v.object({ ...head, status: v.literal("applied"), savedScriptVersion: sha256 }),
      v.object({
        ...head,
        status: v.picklist(["ready", "conflict", "unconfirmed", "not_started"]),
      }),
    ]),
    "脚本保存回执无效",
  )(reply);
  const { document: given, ...known } = receipt;
  const document = given === undefined ? undefined : readAnalysisScriptDocument(given, identity);
  const isOpen = known.status === "unconfirmed" || known.status === "not_started";
  demand(document || isOpen, "原脚本尚未核验");
  return { ...known, ...(document && { document }) };
}

const previewReasons = {
  space: "团队云空间不足，请整理素材或升级容量后继续准备",
  permission: "团队或素材权限未通过，请核对后继续",
  source: "原视频已变化，与已完成解析不一致，请恢复原视频后继续",
  file: "原预览文件缺失或已变化，请恢复原电脑副本后继续",
  encoding: "原视频预览编码未完成，请检查原文件与电脑环境",
  connection: "原预览准备未完成，请核对电脑连接、原文件和团队空间",
};
type PreviewReason = keyof typeof previewReasons;
const reasons = Object.keys(previewReasons) as PreviewReason[];

/** How far the film of an analysis is on its way to the phone. */
export function readAnalysisPreviewReceipt(reply: unknown, expectedId?: string) {
  const receipt = reader(
    v.object({
      requestId: expectedRequest(expectedId),
      status: v.picklist(["preparing", "uploading", "ready", "retry", "removed", "not_started"]),
      reason: v.optional(v.picklist(reasons)),
    }),
    "原视频预览回执无效",
  )(reply);
  const { reason } = receipt;
  return { ...receipt, ...(reason && { message: previewReasons[reason] }) };
}

const recoveryMessages = {
  waiting: "原解析仍在处理，可继续核对原任务",
  ready: "已找回原解析结果，没有重新提交解析",
  failed: "原解析尚未完成，已保留检查点，未自动重新执行",
  cancelled: "原解析已停止，已保留原回执",
  missing: "电脑未查到原受理编号，未重新创建解析",
  unconfirmed: "原受理结果仍待核对，未重新创建解析",
};
const recoveries = Object.keys(recoveryMessages) as (keyof typeof recoveryMessages)[];

/** What a search for a lost analysis has found. */
export function readAnalysisRecovery(reply: unknown, expectedId?: string) {
  const receipt = reader(
    v.object({ requestId: expectedRequest(expectedId), status: v.picklist(recoveries) }),
    "原解析恢复回执无效",
  )(reply);
  return { ...receipt, message: recoveryMessages[receipt.status] };
}

/** Where the address ends: at blanks, quotes, and the signs that follow it in a Chinese sentence. */
const sharedLink = /https?:\/\/[^\s<>"“”，。！？]*/i;

/** The link in what a user has copied from a video app; empty when there is no text at all. */
export function analysisVideoLink(pasted: unknown): string {
  if (typeof pasted !== "string" || pasted.trim() === "") return "";
  demand(pasted.length <= 4096, "视频分享文案或链接不能超过4096字");
  const [found] = sharedLink.exec(pasted) ?? [];
  demand(found, "请粘贴支持的视频分享链接");
  const url = parseLink(found.replace(/[)）]+$/, ""));
  demand(url, "视频分享链接无效");
  const host = url.hostname.toLowerCase();
  const isKnown = analysisVideoHosts.some((entry) => host === entry || host.endsWith(`.${entry}`));
  const isPlain = url.protocol === "https:" && !url.username && !url.password && !url.port;
  demand(isPlain && isKnown, "请使用支持的公开视频平台链接");
  url.hash = "";
  return url.href;
}

function parseLink(address: string): URL | undefined {
  try {
    return new URL(address);
  } catch {
    return undefined;
  }
}
