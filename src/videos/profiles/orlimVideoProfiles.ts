import { tools } from "@/home/tools";
import { type ExampleGroup, exampleGroup } from "./exampleCase";
import type { ProfileRow } from "./profileRow";
import { dramaProfile } from "./rows/drama";
import { dramaGoodsProfile } from "./rows/dramaGoods";
import { framesProfile } from "./rows/frames";
import { goodsProfile } from "./rows/goods";
import { photoProfile } from "./rows/photo";
import { picturesProfile } from "./rows/pictures";
import { shopProfile } from "./rows/shop";
import { wordsProfile } from "./rows/words";

export interface OrlimVideoProfile extends Omit<ProfileRow, "group" | "cases"> {
  /** How many pictures a film is made from: none, one, the first and the last, or up to four. */
  photos: number;
  exampleGroups: ExampleGroup[];
}

const withExamples = ({ group, cases, ...row }: ProfileRow): OrlimVideoProfile => ({
  ...row,
  photos: tools[row.insId]?.photos ?? 0,
  exampleGroups: [exampleGroup({ ...group, cases }, "videos")],
});

/** The tools that make a film from a form. Cases that shipped keep their ids and pictures: forms name them. */
export const orlimVideoProfiles = [
  dramaGoodsProfile,
  goodsProfile,
  shopProfile,
  photoProfile,
  framesProfile,
  picturesProfile,
  wordsProfile,
  dramaProfile,
].map(withExamples);

export const orlimVideoProfile = (profileId: number | undefined) =>
  orlimVideoProfiles.find(({ insId }) => insId === profileId);
