import type { CloudFile } from "../cloudRecords";
import { cloudMoveTargets } from "./cloudMoveTargets";

const folder = (id: number, parentId: number, name = `夹${id}`): CloudFile => ({
  id,
  workspaceId: 7,
  parentId,
  kind: "folder",
  name,
  size: 0,
  mime: "",
  status: "ready",
});
const root = folder(1, 0);

test("an item can move anywhere but into itself, its own folders and where it is", () => {
  const chain = Array.from({ length: 33 }, (_, index) => folder(100 + index, 99 + index));
  const places = [root, folder(2, 1), folder(3, 2), folder(4, 3), folder(5, 6), folder(6, 5)];
  const listing = { items: [...places, folder(99, 1), ...chain] };
  const paths = cloudMoveTargets(listing, 7, 1, folder(3, 2)).map(({ path }) => path);
  expect(paths.slice(0, 2)).toEqual(["团队素材", "团队素材 / 夹99"]);
  // The root and 32 more: deeper ones are left out.
  expect(paths).toHaveLength(33);
});

test.each([
  [{ items: Array.from({ length: 2002 }, () => root) }, "文件夹列表格式无效"],
  [{ items: [root, root] }, "文件夹目录无效"],
  [{ items: [folder(1, 5)] }, "团队素材根目录无效"],
])("a wrong list of folders is refused", (listing, message) => {
  expect(() => cloudMoveTargets(listing, 7, 1, folder(9, 1))).toThrow(message);
});
