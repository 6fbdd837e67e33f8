import type { CloudFile } from "@/library/cloudRecords";
import { canImport, type ImportCapability, importProfiles } from "./importProfiles";
import { importPageReader, importReader } from "./importRecords";

const id = "0b5f3c5e-6a51-4c1e-9d4f-2f6f3b1f7a10";
const place = { accountId: "a", teamId: 7, projectId: "project-1" };
const ready = {
  teamId: 7,
  projectId: "project-1",
  capabilityId: "digital_avatar",
  requestId: id,
  fileId: 3,
  status: "ready",
  asset: { id, projectId: "project-1", kind: "audio" },
};
const foreign = "原素材传输回执不属于当前团队与项目";
const wrongAsset = "电脑素材归档回执无效";

test.each<[string, object, string]>([
  ["of another tool", { capabilityId: "ai_compose" }, foreign],
  ["of no tool, which means clips", { capabilityId: undefined }, foreign],
  ["of another project", { projectId: "project-2" }, foreign],
  ["with an asset of another kind", { asset: { ...ready.asset, kind: "video" } }, wrongAsset],
  ["without its asset", { asset: undefined }, wrongAsset],
])("a transfer %s is refused, with the page that it stands on", (_, change, message) => {
  const ours = { ...place, capabilityId: "digital_avatar" } as const;
  expect(importReader(ours)(ready).asset).toEqual(ready.asset);
  const items = [ready, { ...ready, ...change }];
  const page = { teamId: 7, projectId: "project-1", page: 1, items, hasMore: false };
  expect(() => importPageReader(ours)(page, 1)).toThrow(message);
});

test.each<[ImportCapability, string, number, boolean]>([
  ["digital_avatar", "audio/wav", 31457280, true],
  ["digital_avatar", "audio/wav", 31457281, false],
  ["matrix_publishing", "video/mp4", 524288000, true],
  ["matrix_publishing", "video/mp4", 524288001, false],
  ["ai_compose", "image/png", 10 ** 12, true],
  ["ai_compose", "audio/wav", 1, false],
])("%s and %s of %d bytes: %s", (capability, mime, size, isTaken) => {
  const file: CloudFile = {
    id: 1,
    workspaceId: 7,
    parentId: 1,
    kind: "file",
    name: "春",
    status: "ready",
    mime,
    size,
  };
  expect(canImport(importProfiles[capability], file)).toBe(isTaken);
});
