import * as v from "valibot";
import { createPagedList } from "@/core/flow/pagedList";
import { createSteps } from "@/core/flow/steps";
import { demand, reader } from "@/core/records";
import { cloudPreview } from "@/library/cloudCalls";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { photoTypes } from "@/paid/photoFiles";
import type { TaskService } from "@/paid/taskService";
import { profileId } from "./photoAvatarTool";

/** A photo that the team has made a character of. */
export interface TeamCharacter {
  file: CloudFile;
  imageUrl: string;
}

interface Desk {
  accountId: string;
  teamId: number;
  service: Pick<TaskService, "get" | "post">;
}

/** The faces of a team. They are read beside the film, which never waits for them. */
export function createTeamCharacters({ accountId, teamId, service }: Desk) {
  const steps = createSteps("角色暂时无法读取，请重试");
  const owner = { profileId: v.literal(profileId), teamId: v.literal(teamId) };

  async function read(page: number) {
    const { value } = await service.get("characters", { page });
    const record = v.object({
      ...owner,
      page: v.literal(page),
      hasMore: v.boolean(),
      items: v.pipe(
        v.array(v.object({ status: v.string(), fileId: v.unknown(), file: v.unknown() })),
        v.maxLength(30),
      ),
    });
    const { items, hasMore } = reader(record, "角色记录范围不同")(value);
    const usable = items.filter(({ status }) => status === "ready");
    const rows = await Promise.all(
      usable.map(async ({ fileId, file: item }) => {
        const file = readCloudFile(item, teamId);
        const isPicture = photoTypes.includes(file.mime) && file.status === "ready";
        demand(isPicture && file.id === fileId, "原角色照片记录无效");
        return { file, imageUrl: await addressOf(file.id) };
      }),
    );
    return { items: rows, hasMore };
  }

  const list = createPagedList<TeamCharacter>({ idOf: ({ file }) => file.id, read });

  const addressOf = async (fileId: number) => (await cloudPreview(teamId, fileId, accountId)).url;

  /** Gives the photo as the library now knows it. */
  async function save({ id, size, mime }: CloudFile): Promise<CloudFile> {
    const { value } = await service.post("characters", { fileId: id, styleId: 0 });
    const item = v.object({ status: v.literal("ready"), file: v.unknown() });
    const saved = reader(v.object({ ...owner, item }), "角色保存结果待核对")(value);
    const file = readCloudFile(saved.item.file, teamId);
    const isSame = file.id === id && file.size === size && file.mime === mime;
    demand(isSame, "角色保存回执对应其他照片");
    return file;
  }

  /** Addresses run out after some minutes. */
  async function renewAddress(fileId: number): Promise<string> {
    const imageUrl = await addressOf(fileId);
    const row = list.store.getState().rows.find(({ file }) => file.id === fileId);
    if (row) list.replace({ ...row, imageUrl });
    return imageUrl;
  }

  return {
    store: list.store,
    steps,
    refresh: () => steps.run(list.load),
    more: async () => list.store.getState().hasMore && steps.run(list.more),
    save,
    renewAddress,
  };
}
