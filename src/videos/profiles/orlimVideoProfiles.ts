import { assetOrigin } from "@/core/settings";
import { tools } from "@/home/tools";
import type { CaseRow, ProfileRow } from "./profileRow";
import { dramaProfile } from "./rows/drama";
import { dramaGoodsProfile } from "./rows/dramaGoods";
import { framesProfile } from "./rows/frames";
import { goodsProfile } from "./rows/goods";
import { photoProfile } from "./rows/photo";
import { picturesProfile } from "./rows/pictures";
import { shopProfile } from "./rows/shop";
import { wordsProfile } from "./rows/words";

/** A finished film that shows what a tool can do, with all that it was made from. */
export interface OrlimExampleCase {
  id: number;
  name: string;
  prompt: string;
  imageUrl: string;
  videoUrl: string;
  /** The pictures that it was made from, in their order. */
  imageList?: string[];
  categoryId: number;
  /** Width by height of the cover. */
  ratio: number;
  duration?: number;
  proportion?: number;
}

export interface OrlimVideoProfile extends Omit<ProfileRow, "group" | "cases"> {
  /** How many pictures a film is made from: none, one, the first and the last, or up to four. */
  photos: number;
  exampleGroups: { id: number; name: string; details: OrlimExampleCase[] }[];
}

const media = (id: number, name: string) => `${assetOrigin}/videos/${id}/${name}`;

function complete({ pictures = 0, ratio, ...row }: CaseRow, categoryId: number): OrlimExampleCase {
  const imageList = Array.from({ length: pictures }, (_, index) =>
    media(row.id, `picture-${index}.jpg`),
  );
  return {
    ...row,
    // A film between two pictures is shown by its first.
    imageUrl: pictures === 2 ? (imageList[0] ?? "") : media(row.id, "cover.jpg"),
    videoUrl: media(row.id, "film.mp4"),
    ...(pictures > 0 && { imageList }),
    categoryId,
    ratio,
  };
}

const withExamples = ({ group, cases, ...row }: ProfileRow): OrlimVideoProfile => ({
  ...row,
  photos: tools[row.insId]?.photos ?? 0,
  exampleGroups: [{ ...group, details: cases.map((example) => complete(example, group.id)) }],
});

/** The tools that make a film from a form. Cases that shipped never change: forms name them. */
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

export const examplesOf = ({
  exampleGroups,
}: Pick<OrlimVideoProfile, "exampleGroups">): OrlimExampleCase[] =>
  exampleGroups.flatMap(({ details }) => details);
