import type { Canvas } from "@napi-rs/canvas";
import { withoutThreads } from "../fashion/threads";
import { isTurned } from "../photos/canSit";
import { foregroundOn } from "../photos/foreground";
import { hasPerson } from "../photos/hasPerson";
import { distance } from "../photos/joints";
import { marksOn } from "../photos/marks";
import { alphaOf, canvasOf, frameOf, sharesOf } from "../photos/mask";
import { edged } from "../photos/matte";
import { sizeOf } from "../photos/sight";
import { standingOn } from "../photos/standing";
import { outlineOn, subjectOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { middleOf } from "../renderer/curves";
import { blank, copyOf, flow, oval } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { readWish } from "../words/readWish";
import { garmentOf, isParted, mayHideThings } from "./clothes";
import { isPrinted, plainOn } from "./colours";
import { cutLater, cutShown } from "./cutOut";
import { calmed } from "./emptyRoom";
import { facesOn, placeOn, skinOn } from "./faces";
import { demandGround, isHidden } from "./ground";
import { demandHair } from "./hair";
import { isCalled } from "./named";
import type { Order, Region } from "./orders";
import { chosenFrom, peopleOn, type Someone } from "./people";
import { openSkyOn } from "./sky";

/** How much of each dot belongs to something. */
export type Cover = Float32Array;

/** Looks for a part of a photo, or says that it isn't seen. What takes longer can wait. */
type Find = (photo: Canvas, order: Order) => Found | Promise<Found>;
type Found = Cover | (() => Cover);

const unseen = "照片里没有找到清晰的主体，请换一张主体突出的照片";

async function someoneFor(photo: Canvas, { which }: Order): Promise<Someone> {
  facesOn(photo);
  return chosenFrom(photo, peopleOn(photo), which);
}

const garment =
  (name: "top" | "legs" | "dress"): Find =>
  async (photo, order) => {
    if (!hasPerson(photo)) return clothOn(photo, order);
    const someone = await someoneFor(photo, order);
    // Dishes and chopsticks before a jacket would get its colour.
    if (isHidden(photo))
      throw new Impossible(`“${order.name}”被前面的东西挡住了一截，请换一张没有遮挡的照片`);
    const { down = [0, 1] } = someone.body ?? {};
    const found = garmentOf(photo, someone, name);
    // Whoever bends over hides half of what they wear.
    if (!found || down[1] < 0.7)
      throw new Impossible(`这张照片里的“${order.name}”分不清楚，请换一张照片再试`);
    const isSkirt = name === "dress" || order.name.endsWith("裙");
    if (isSkirt && someone.body && isParted(found, photo, someone.body))
      throw new Impossible(`照片里的人穿的是裤子，没有穿“${order.name}”`);
    if (order.tint !== undefined && someone.body && mayHideThings(photo, found, someone.body))
      throw new Impossible(
        `手挡在“${order.name}”前面，分不清手里的东西，请换一张手没有挡住衣服的照片`,
      );
    return found;
  };

/** A garment that nobody wears, as shops show it. Its rough outline tells at once whether it can be changed. */
function clothOn(photo: Canvas, { name }: Order): Cover {
  const severalColours = `“${name}”不止一种颜色，只有单色的衣服能换颜色、能熨平，请去掉这句`;
  const outline = outlineOn(photo);
  if (!outline) throw new Impossible(unseen);
  const { width, height } = outline;
  const beside = alphaOf(outline.getContext("2d")).filter(
    (share, dot) => share > 128 && (dot + 1) % width < 2,
  );
  // What reaches a side of the photo over a long way is the wall behind it.
  if (beside.length > 0.2 * height)
    throw new Impossible(`“${name}”和背景分不清楚，请换一张背景颜色不同的照片`);
  if (isPrinted(photo, outline)) throw new Impossible(severalColours);
  const found = sharesOf(withoutThreads(cutShown(photo, unseen)()), photo);
  const plain = plainOn(photo, found);
  const amountOf = (cover: Cover) => cover.reduce((sum, share) => sum + share, 0);
  // Clips and labels stay as they are, but no sleeve.
  if (!plain || amountOf(plain) < 0.9 * amountOf(found)) throw new Impossible(severalColours);
  return plain;
}

/** Of all faces; a soft edge, as a lamp would leave it. */
const ovals: Find = (photo) => {
  const pen = blank(photo.width, photo.height);
  for (const face of facesOn(photo)) {
    const size = sizeOf(face);
    const lean = Math.atan2(face.eyes[0] - face.mouth[0], face.mouth[1] - face.eyes[1]);
    pen.filter = `blur(${0.35 * size}px)`;
    oval(pen, ...placeOn(face, 0, 0.35), 1.25 * size, 1.6 * size, lean);
  }
  return sharesOf(pen.canvas, photo);
};

const subject: Find = async (photo, order) => {
  if (order.which.length > 0) return (await someoneFor(photo, order)).cover;
  const cut = cutLater(photo, subjectOn, unseen);
  return () => sharesOf(cut(), photo);
};

const finders: Partial<Record<Region, Find>> = {
  people: subject,
  background: (photo) => {
    demandGround(photo);
    const cut = cutLater(photo, subjectOn, unseen);
    return () => sharesOf(cut(), photo).map((share) => 1 - share);
  },
  top: garment("top"),
  legs: garment("legs"),
  dress: garment("dress"),
  hair: (photo) => {
    if (facesOn(photo).some((face) => isTurned(photo, face)))
      throw new Impossible("侧脸旁边的头发分不清楚，请换一张正脸照片");
    return demandHair(photo);
  },
  face: ovals,
  skin: (photo) => {
    const small = copyOf(photo, 600);
    const faces = facesOn(small);
    // Dot by dot, the grain of a photo would become patches.
    const isSkin = skinOn(calmed(small, 9), faces, true);
    const cut = cutLater(photo, subjectOn, unseen);
    return () => {
      const rough = Float32Array.from({ length: small.width * small.height }, (_, dot) =>
        isSkin(dot),
      );
      const skin = sharesOf(canvasOf(edged(small, rough), small), photo);
      return sharesOf(cut(), photo).map((share, dot) => share * skin[dot]!);
    };
  },
  lips: (photo) => {
    const pen = blank(photo.width, photo.height);
    for (const face of facesOn(photo)) {
      const { lips, mouth } = marksOn(photo, face);
      pen.fill(flow(lips, true));
      pen.globalCompositeOperation = "destination-out";
      pen.fill(flow([...mouth[0], ...mouth[1].toReversed()], true));
      pen.globalCompositeOperation = "source-over";
    }
    return sharesOf(pen.canvas, photo);
  },
  teeth: (photo) => {
    const pen = blank(photo.width, photo.height);
    for (const face of facesOn(photo)) {
      const [upper, lower] = marksOn(photo, face).mouth;
      if (distance(upper[5]!, lower[5]!) > 0.08 * sizeOf(face))
        pen.fill(flow([...upper, ...lower.toReversed()], true));
    }
    const found = sharesOf(pen.canvas, photo);
    if (!found.some((share) => share > 0)) throw new Impossible("照片里的人没有露出牙齿");
    return found;
  },
  sky: clearSky,
  thing: (photo, { name }) => {
    demandAlone(photo, name);
    return () => sharesOf(foregroundOn(photo), photo);
  },
};

/** Where on a photo is what an order speaks of. */
export async function regionFor(photo: Canvas, order: Order): Promise<() => Cover> {
  const find = finders[order.region];
  if (!find) throw new Impossible(`还不会单独改“${order.name}”`);
  const found = await find(photo, order);
  return typeof found === "function" ? found : () => found;
}

/**
 * The sky, if it ends at a clear edge: in haze and before water nobody can tell where that is, and through rocks as grey
 * as it is the sky seems to show.
 */
function clearSky(photo: Canvas): Cover {
  const sky = openSkyOn(photo);
  const small = copyOf(photo, 300);
  const cover = sharesOf(sky, small);
  const { data } = pixelsOf(small);
  const room = 4 * small.width;
  const steps = [...cover.keys()]
    .filter((dot) => cover[dot]! > 0.5 && cover[dot + small.width]! <= 0.5 && dot > room)
    .filter((dot) => dot + room < data.length)
    .map((dot) => Math.abs(luma(data[dot - room]!) - luma(data[dot + room]!)));
  const size = cover.filter((share) => share > 0.5).length;
  const torn = cover.filter((share) => share > 0.1 && share < 0.9).length;
  if (size < 0.06 * cover.length || torn > 0.15 * size || middleOf(steps) < 30)
    throw new Impossible(
      "照片里的天空和远处分不清楚，单独改不了天空，可以试试把整张照片“改成傍晚”，或换一张天际线清楚的照片",
    );
  return sharesOf(sky, photo);
}

/** There may be one thing in front only, and it has to be what it is called. */
function demandAlone(photo: Canvas, name: string) {
  const [only, ...others] = standingOn(photo).filter(({ share }) => share > 0.01);
  const [word] = readWish(name).words;
  const isOther = only?.name && word && !isCalled(word, only.name);
  if (!only || others.length > 0 || hasPerson(photo) || isOther)
    throw new Impossible(`只能改照片里单独放着、看得完整的“${name || "东西"}”`);
}

/** Where most of a cover lies. */
export const frameFor = (cover: Cover, { width }: Canvas) => frameOf(cover, width, 0.5);
