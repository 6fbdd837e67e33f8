import * as v from "valibot";
import { requestForAccount } from "@/core/net/accountClient";
import { demand, reader, text, wholeNumber } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import type { MaterialKind } from "../catalog/fashionTool";
import { fashionFile } from "../tryOn/fashionForm";

const path = "mobile/fashion/materials";

/** A picture that the team uses for dressing. */
export interface FashionMaterial {
  fileId: number;
  name: string;
  createdAt: number;
  /** What was deleted from the library can't be used now. */
  status: "ready" | "unavailable";
  file?: CloudFile;
}

/** Whose pictures a reply is about: the service repeats it. */
interface Shelf {
  accountId: string;
  teamId: number;
  kind: MaterialKind;
}

const demandShelf = (reply: unknown, { accountId, teamId, kind }: Shelf) =>
  reader(
    v.object({
      accountId: v.literal(accountId),
      teamId: v.literal(teamId),
      kind: v.literal(kind),
    }),
    "原素材目录不属于当前账号、团队或类别",
  )(reply);

const readFields = reader(
  v.object({
    fileId: wholeNumber(1),
    name: v.pipe(text(160), v.minLength(1)),
    createdAt: wholeNumber(1),
    status: v.picklist(["ready", "unavailable"]),
    file: v.optional(v.unknown()),
  }),
  "原素材记录无效",
);

function readItem(value: unknown, teamId: number): FashionMaterial {
  const { file: saved, ...item } = readFields(value);
  if (item.status === "unavailable") {
    demand(saved === undefined, "原素材记录无效");
    return item;
  }
  const file = fashionFile(saved, teamId);
  demand(file.id === item.fileId, "原素材记录绑定了另一张图片");
  return { ...item, file };
}

function readFashionMaterials(reply: unknown, shelf: Shelf, page: number) {
  demandShelf(reply, shelf);
  const { items, hasMore } = reader(
    v.object({
      page: v.literal(page),
      hasMore: v.boolean(),
      items: v.pipe(v.array(v.unknown()), v.maxLength(20)),
    }),
    "原素材分页无效",
  )(reply);
  const rows = items.map((item) => readItem(item, shelf.teamId));
  demand(new Set(rows.map(({ fileId }) => fileId)).size === rows.length, "原素材记录重复");
  return { items: rows, hasMore };
}

export async function fetchFashionMaterials(shelf: Shelf, page = 1) {
  const { accountId, teamId, kind } = shelf;
  const address = `${path}?teamId=${teamId}&kind=${kind}&page=${page}`;
  return readFashionMaterials((await requestForAccount(accountId, address)).value, shelf, page);
}

/** Puts a picture on its shelf. One that is there already stays as it is. */
export async function registerFashionMaterial(shelf: Shelf, fileId: number) {
  const { accountId, teamId, kind } = shelf;
  const { value } = await requestForAccount(accountId, path, { teamId, kind, fileId }, 120_000);
  demandShelf(value, shelf);
  const item = readItem(Object(value).item, teamId);
  demand(item.fileId === fileId && item.file, "原素材登记尚未核对，请保留原上传回执");
  return item;
}
