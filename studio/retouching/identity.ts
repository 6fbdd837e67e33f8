import type { Canvas } from "@napi-rs/canvas";
import { asPrinted } from "../photos/dressing";
import { findBody } from "../photos/joints";
import { alphaOf, frameOf } from "../photos/mask";
import { withoutOthers } from "../photos/others";
import { demandPaperFace } from "../photos/papers";
import { sizeOf } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { blank, copyOf } from "../renderer/paint";
import { facesOn } from "./faces";
import { plain, replaceGround } from "./ground";

/** As they are printed, in dots. */
const width = 826,
  height = 1156;

/** Someone's head and shoulders before an even wall, as papers want it. */
export function asIdentity(photo: Canvas, wall: string): () => Canvas {
  const [face, other] = facesOn(photo);
  if (!face || (other && sizeOf(other) > 0.6 * sizeOf(face)))
    throw new Impossible("证件照只能有一个人，请换一张单人正脸照片");
  demandPaperFace(photo, face);
  const unit = sizeOf(face);
  const body = findBody(photo, face);
  const isRaised = (side: 0 | 1) =>
    body && body.wrists[side][2] > 0.85 && body.wrists[side][1] < body.shoulders[side][1];
  if (isRaised(0) || isRaised(1))
    throw new Impossible("证件照里不能有手，请换一张双手自然垂下的正脸照片");
  const top = face.eyes[1] - 2.7 * unit;
  const middle = (face.eyes[0] + face.mouth[0]) / 2;
  // Heads are held upright on papers.
  const [x, y] = face.mouth;
  const lean = Math.atan2(x - face.eyes[0], y - face.eyes[1]);
  // Below the shoulders nothing may be missing, nor beside them.
  const high = Math.min(
    7 * unit,
    photo.height - top - (0.1 + 1.6 * Math.abs(lean)) * unit,
    (roomBeside(photo, middle) * 2 * height) / width,
  );
  if (high < 4.2 * unit) throw new Impossible("照片里没有拍到肩膀，请换一张头部和肩膀完整的照片");
  const left = middle - (high * width) / height / 2;
  const change = replaceGround(photo, (whole) => {
    const seen = copyOf(whole);
    return {
      ...plain(wall)(whole),
      lit: (subject) => asPrinted(withoutOthers(subject, seen), unit),
    };
  });
  return () => {
    change();
    const pen = blank(width, height);
    pen.fillStyle = wall;
    pen.fillRect(0, 0, width, height);
    const scale = height / high;
    pen.scale(scale, scale);
    pen.translate(x - left, y - top);
    pen.rotate(lean);
    pen.drawImage(photo, -x, -y);
    return pen.canvas;
  };
}

/** How far someone is from where a photo cuts them off at a side. */
function roomBeside(photo: Canvas, middle: number): number {
  const outline = outlineOn(photo);
  if (!outline) return photo.width;
  const { left, right } = frameOf(alphaOf(outline.getContext("2d")), outline.width, 128);
  const isCut = [left < 0.01 * outline.width, right > 0.99 * outline.width];
  return Math.min(isCut[0] ? middle : photo.width, isCut[1] ? photo.width - middle : photo.width);
}
