import type { LibraryChoice } from "@/library/browse/libraryChoice";
import type { CloudFile } from "@/library/cloudRecords";
import type { MediaKind } from "../relay/relayRecords";

export type ImportCapability = "ai_compose" | "digital_avatar" | "matrix_publishing";

interface ImportProfile {
  /** What the library offers. */
  choice: LibraryChoice;
  kinds: readonly MediaKind[];
  mostBytes: number;
  refusal: string;
  title: string;
  note: string;
  pick: string;
  use: string;
}

const megabyte = 1024 ** 2;

/** Which files of the team each tool takes into a project, and how it speaks of them. */
export const importProfiles: Record<ImportCapability, ImportProfile> = {
  ai_compose: {
    choice: {},
    kinds: ["video", "image"],
    mostBytes: Number.POSITIVE_INFINITY,
    refusal: "请选择当前团队的已就绪视频或图片",
    title: "加入手机云素材",
    note: "从当前团队素材选择视频或图片，核验原文件后加入此电脑项目。只传输文件，不调用AI生成，请保持原电脑在线。",
    pick: "选择或上传团队素材",
    use: "选用此视频",
  },
  digital_avatar: {
    choice: { allowedMediaKinds: ["audio"] },
    kinds: ["audio"],
    mostBytes: 30 * megabyte,
    refusal: "请选择当前团队30MB以内的已完成配音音频",
    title: "加入手机云素材",
    note: "从当前团队选择或上传已完成配音，30MB以内、大于2秒至8分钟。核验原文件后加入此电脑项目，请保持电脑在线。",
    pick: "选择或上传团队素材",
    use: "选用此配音",
  },
  matrix_publishing: {
    choice: { mediaKind: "video" },
    kinds: ["video"],
    mostBytes: 500 * megabyte,
    refusal: "请选择当前团队500MB以内的已就绪视频",
    title: "添加视频到电脑项目",
    note: "选择或上传团队视频，核验后加入当前电脑项目。只传输文件，不调用生成或发布，请保持原电脑在线。",
    pick: "选择或上传团队视频",
    use: "选用此视频",
  },
};

export const canImport = (
  { kinds, mostBytes }: Pick<ImportProfile, "kinds" | "mostBytes">,
  { status, kind, mime, size }: CloudFile,
) =>
  status === "ready" &&
  kind === "file" &&
  size <= mostBytes &&
  kinds.some((accepted) => mime.startsWith(`${accepted}/`));
