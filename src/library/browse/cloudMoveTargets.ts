import * as v from "valibot";
import { demand } from "@/core/records";
import { type CloudFile, isReadyFolder, readCloudFile } from "../cloudRecords";

export interface MoveTarget extends CloudFile {
  /** The names from the root down to the folder. */
  path: string;
}

const folderList = v.object({ items: v.pipe(v.array(v.unknown()), v.maxLength(2001)) });
const deepestPath = 33;

/** The folders into which an item can be moved. */
export function cloudMoveTargets(
  listing: unknown,
  teamId: number,
  rootId: number,
  moved: CloudFile,
): MoveTarget[] {
  demand(v.is(folderList, listing), "文件夹列表格式无效");
  const folders = new Map<number, CloudFile>();
  for (const item of listing.items) {
    const folder = readCloudFile(item, teamId);
    demand(isReadyFolder(folder) && !folders.has(folder.id), "文件夹目录无效");
    folders.set(folder.id, folder);
  }
  demand(folders.get(rootId)?.parentId === 0, "团队素材根目录无效");

  function pathOf(folder: CloudFile): string | undefined {
    const names: string[] = [];
    let place: CloudFile | undefined = folder;
    while (place && place.id !== moved.id && names.length < deepestPath) {
      names.unshift(place.id === rootId ? "团队素材" : place.name);
      if (place.id === rootId) return names.join(" / ");
      place = folders.get(place.parentId);
    }
  }

  return [...folders.values()].flatMap((folder) => {
    const path = folder.id === moved.parentId ? undefined : pathOf(folder);
    return path === undefined ? [] : [{ ...folder, path }];
  });
}
