import { hasPerson } from "../photos/hasPerson";
import type { RoomName } from "../places/rooms";
import { Impossible } from "../refusal";
import { copyOf, type Picture } from "../renderer/paint";
import { decorIn, missingIn } from "./decors";
import { emptyRoomOn } from "./emptyRoom";
import { comesInto, furnishRoom } from "./furnish";
import { colourPlan } from "./plan";

export interface Interior {
  /** What the photo shows: "卧室", "别墅外观", "户型图渲染" … */
  scene: string;
  /** A style by its name, or in the user's own words. */
  wish: string;
}

/** The longer side of what is made. */
const LARGEST = 1800;

const rooms: readonly (readonly [RegExp, RoomName])[] = [
  [/客厅/, "living"],
  [/卧|儿童房|次卧/, "bedroom"],
  [/厨|餐/, "kitchen"],
  [/书房|办公|工作/, "study"],
  [/店|咖啡|商业|酒吧/, "cafe"],
];

/** Keeps a room as it is built, with its windows and what is seen through them, and gives it a style. */
export function decorate(photo: Picture, { scene, wish }: Interior, seed: number) {
  const decor = decorIn(wish);
  if (!decor)
    throw new Impossible(
      "还不会这种装修风格，可以试试北欧、原木、奶油、中式、日式、法式、美式、轻奢、工业或现代简约",
    );
  const picture = copyOf(photo, LARGEST);
  const isPlan = /户型|平面/.test(scene);
  // Whoever chose one kind and wrote of another means what they wrote.
  const room =
    [wish, scene].flatMap((told) => rooms.find(([words]) => words.test(told))?.[1] ?? [])[0] ??
    "living";
  const test = (name: string) => !isPlan && comesInto(room, name);
  const missing = missingIn(wish, { test });
  if (missing)
    throw new Impossible(`还不会按要求布置“${missing}”，可以说风格，以及墙面、地板和沙发的颜色`);
  const change = isPlan
    ? colourPlan(picture, decor)
    : furnishRoom(picture, room, decor, wish, emptyRoomOn(picture), seed);
  if (hasPerson(photo)) throw new Impossible("照片里有人，请换一张只拍到房间的照片");
  return {
    // What is there already gets other colours; what comes in can stand otherwise.
    isVaried: !isPlan,
    make() {
      change();
      return picture;
    },
  };
}
