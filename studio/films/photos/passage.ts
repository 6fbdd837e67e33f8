import type { Canvas } from "@napi-rs/canvas";
import { findAllFaces, sizeOf } from "../../photos/sight";
import { css } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import {
  blank,
  copyOf,
  type Dot,
  type Frame,
  fillWith,
  type Pen,
  type Picture,
} from "../../renderer/paint";
import { pixelsOf } from "../../renderer/pixels";
import { featuresOn } from "../../talking/features";
import type { Film } from "../order";
import type { Take } from "../take";
import { headsOn } from "./heads";
import { livingPhoto, nearEnough } from "./livingPhoto";

/** The longer side of a photo on which faces are looked for. */
const LARGEST = 1100;

/** Where a photo lies on a film, which hides what is beyond its edges. */
interface View {
  x: number;
  y: number;
  zoom: number;
}

interface Shown {
  photo: Canvas;
  /** Between the eyes and the mouth of whom it is of, or its middle. */
  face: Dot;
  /** How large that face is, if there is one. */
  size?: number;
  /** All that may not be cut off. */
  heads?: Frame;
  isGroup?: boolean;
  at(time: number): Canvas;
}

/** A photo whose person breathes, blinks and, seen from near enough, smiles. */
function show(picture: Picture, film: Film): Shown {
  const photo = copyOf(picture, LARGEST);
  const { width, height } = photo;
  const features = featuresOn(photo, pixelsOf(photo));
  const smiles = features?.lips && features.hasTeeth && features.place.unit > nearEnough * width;
  const living = livingPhoto(
    photo,
    { ...film, width, height },
    smiles ? [{ clause: "微笑", happenings: ["smile"], isPart: false }] : [],
  );
  const draw = living(0, false)?.(width, height, () => 0);
  const [first] = findAllFaces(photo);
  const at = (time: number) => draw?.(time) ?? photo;
  const heads = headsOn(photo);
  if (!first || !heads) return { photo, face: [width / 2, height / 2], at };
  const face: Dot = [(first.eyes[0] + first.mouth[0]) / 2, (first.eyes[1] + first.mouth[1]) / 2];
  return { photo, face, size: sizeOf(first), heads, isGroup: heads.count > 1, at };
}

/** Where a side of a photo begins that should have one of its places at another of the film, without a gap beside it. */
function startOf(size: number, room: number, from: number, to: number): number {
  const left = room - size;
  return left > 0 ? left / 2 : Math.max(left, Math.min(0, to - from));
}

/** As much of a photo as fills the film without cutting off a head. */
function wholeOf({ photo, face, heads }: Shown, [wide, high]: Dot): View {
  const { width, height } = photo;
  const sides = [wide / width, high / height];
  const fits = Math.min(...sides);
  const keeps = heads
    ? Math.min(wide / (heads.right - heads.left), high / (heads.foot - heads.top))
    : FULLER * fits;
  const zoom = Math.max(fits, Math.min(Math.max(...sides), 0.94 * keeps));
  const { left, right, top } = heads ?? { left: 0, right: width, top: 0 };
  return {
    zoom,
    x: startOf(width * zoom, wide, ((left + right) / 2) * zoom, wide / 2),
    y: startOf(height * zoom, high, (heads ? top : face[1]) * zoom, (heads ? 0.08 : 0.5) * high),
  };
}

/** Of a place that lies on its side too much would be lost, were it shown larger than so. */
const FULLER = 1.75;

/** Nearer than so no photo comes, and no face is larger, compared to the shorter side of the film. */
const NEAREST = 2.2,
  LARGE = 0.16;

/** Where both photos meet: one face in the place of the other, and as large. Of several people nobody is left out. */
function meetingOf(both: readonly Shown[], wholes: readonly View[], [wide, high]: Dot): View[] {
  const most = both.map(({ size, isGroup }, at) =>
    size ? (isGroup ? 1 : NEAREST) * wholes[at]!.zoom * size : Number.POSITIVE_INFINITY,
  );
  const large = Math.min(LARGE * Math.min(wide, high), ...most);
  const zooms = both.map(({ size }, at) => Math.max(wholes[at]!.zoom, size ? large / size : 0));
  // Where both reach to the edges of the film, or as nearly as they can.
  const place = [wide, high].map((room, side) => {
    const least = both.map(({ photo, face }, at) => {
      const long = side === 0 ? photo.width : photo.height;
      return room - (long - face[side]!) * zooms[at]!;
    });
    const last = both.map(({ face }, at) => face[side]! * zooms[at]!);
    const wanted = (side === 0 ? 0.5 : 0.42) * room;
    return Math.min(Math.max(wanted, ...least), ...last);
  });
  return both.map(({ photo, face }, at) => {
    const zoom = zooms[at]!;
    return {
      zoom,
      x: startOf(photo.width * zoom, wide, face[0] * zoom, place[0]!),
      y: startOf(photo.height * zoom, high, face[1] * zoom, place[1]!),
    };
  });
}

/** On the way from one view to another no gap opens that neither has. */
const between = (one: View, other: View, part: number): View => ({
  x: one.x + (other.x - one.x) * part,
  y: one.y + (other.y - one.y) * part,
  zoom: one.zoom + (other.zoom - one.zoom) * part,
});

function lay(pen: Pen, photo: Canvas, soft: Canvas, { x, y, zoom }: View) {
  const [wide, high] = [photo.width * zoom, photo.height * zoom];
  pen.drawImage(soft, 0, 0);
  pen.drawImage(photo, x, y, wide, high);
}

/** So many seconds both are seen. */
const MEETING = 0.9;

/**
 * From the first photo to the last: the camera comes near to a face, which becomes that of the other photo in the same
 * place, and goes back. A sudden change happens in a flash.
 */
export const passage =
  (first: Picture, last: Picture, film: Film, isSudden: boolean): Take["living"] =>
  (width, height) => {
    const both = [show(first, film), show(last, film)] as const;
    const size: Dot = [width, height];
    const wholes = [wholeOf(both[0], size), wholeOf(both[1], size)] as const;
    const meeting = meetingOf(both, wholes, size);
    const softs = both.map(({ photo }) => {
      const pen = blank(width, height);
      pen.filter = `blur(${width / 24}px) brightness(0.7)`;
      fillWith(pen, photo, [width, height]);
      return pen.canvas;
    });
    const middle = film.seconds / 2;
    const long = isSudden ? 0.15 : MEETING;
    const pen = blank(width, height),
      over = blank(width, height);
    const draw = (target: Pen, at: 0 | 1, time: number) => {
      const away = at === 0 ? middle + long / 2 - time : time - middle + long / 2;
      const part = smooth(0.85 * middle, 0, away);
      lay(target, both[at].at(time), softs[at]!, between(wholes[at], meeting[at]!, part));
    };
    return (time) => {
      const share = smooth(middle - long / 2, middle + long / 2, time);
      if (share < 1) draw(pen, 0, time);
      if (share > 0) draw(over, 1, time);
      pen.globalAlpha = share;
      if (share > 0) pen.drawImage(over.canvas, 0, 0);
      pen.globalAlpha = 1;
      if (isSudden) {
        pen.fillStyle = css([1, 0.98, 0.9], 0.9 * smooth(0.5, 0, Math.abs(time - middle)));
        pen.fillRect(0, 0, width, height);
      }
      return pen.canvas;
    };
  };
