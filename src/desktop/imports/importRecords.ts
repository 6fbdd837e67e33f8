import * as v from "valibot";
import { reader, wholeNumber } from "@/core/records";
import { requestId as uuid } from "@/projects/projectFields";
import type { RelayPlace } from "../relay/relayRecords";
import { type ImportCapability, importProfiles } from "./importProfiles";

/** Into which project files go, and for which tool. */
export interface ImportPlace extends RelayPlace {
  projectId: string;
  capabilityId: ImportCapability;
}

const states = [
  "submitting",
  "syncing",
  "ready",
  "retry",
  "cancelled",
  "stopping",
  "not_started",
  "removed",
] as const;
type ImportState = (typeof states)[number];

const live: ImportState[] = ["submitting", "syncing", "stopping"];
const resumable: ImportState[] = ["retry", "not_started"];
export const isLive = ({ status }: DesktopImport) => live.includes(status);
export const canResume = ({ status }: DesktopImport) => resumable.includes(status);
export const canStop = (transfer: DesktopImport) => isLive(transfer) || canResume(transfer);

const words = v.nullish(v.string());

/** Reads how a transfer stands. One that is ready has brought something that the tool can use. */
export function importReader({ teamId, projectId, capabilityId }: ImportPlace) {
  const readTransfer = reader(
    v.object({
      teamId: v.literal(teamId),
      projectId: v.literal(projectId),
      capabilityId: v.pipe(
        v.optional(v.string(), ""),
        v.check((value) => (value || "ai_compose") === capabilityId),
      ),
      requestId: uuid,
      fileId: wholeNumber(1),
      status: v.picklist(states),
      asset: v.optional(v.unknown()),
      name: words,
      message: words,
      computerOnline: v.nullish(v.boolean()),
    }),
    "原素材传输回执不属于当前团队与项目",
  );
  const readAsset = reader(
    v.object({
      id: uuid,
      projectId: v.literal(projectId),
      kind: v.picklist(importProfiles[capabilityId].kinds),
      name: words,
    }),
    "电脑素材归档回执无效",
  );
  return (value: unknown) => {
    const { asset, ...transfer } = readTransfer(value);
    return { ...transfer, asset: transfer.status === "ready" ? readAsset(asset) : undefined };
  };
}
export type DesktopImport = ReturnType<ReturnType<typeof importReader>>;
export type ImportedAsset = NonNullable<DesktopImport["asset"]>;

export const importPageReader = (place: ImportPlace) => {
  const { teamId, projectId } = place;
  const readTransfer = importReader(place);
  return (value: unknown, page: number) => {
    const { items, hasMore } = reader(
      v.object({
        teamId: v.literal(teamId),
        projectId: v.literal(projectId),
        page: v.literal(page),
        items: v.array(v.unknown()),
        hasMore: v.boolean(),
      }),
      "素材传输列表无效",
    )(value);
    return { items: items.map(readTransfer), hasMore };
  };
};

/** What the phone has asked for, until the service has it. */
export const importIntentReader = ({ teamId, projectId }: ImportPlace) =>
  reader(
    v.object({
      teamId: v.literal(teamId),
      projectId: v.literal(projectId),
      fileId: wholeNumber(1),
      name: v.string(),
      requestId: uuid,
    }),
    "原素材提交记录无法核验，已暂停新提交",
  );
export type DesktopImportIntent = ReturnType<ReturnType<typeof importIntentReader>>;

/** The service may have the file already, under the id of an earlier request. */
export const readKnownImport = (value: unknown, intent: DesktopImportIntent) =>
  reader(
    v.object({
      teamId: v.literal(intent.teamId),
      projectId: v.literal(intent.projectId),
      fileId: v.literal(intent.fileId),
      requestId: uuid,
    }),
    "原素材已有回执尚未核对",
  )(value);
