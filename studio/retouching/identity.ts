import type { Canvas } from "@napi-rs/canvas";
import { asPrinted } from "../photos/dressing";
import { findBody } from "../photos/joints";
import { sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { blank } from "../renderer/paint";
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
  const unit = sizeOf(face);
  const body = findBody(photo, face);
  const isRaised = (side: 0 | 1) =>
    body && body.wrists[side][2] > 0.85 && body.wrists[side][1] < body.shoulders[side][1];
  if (isRaised(0) || isRaised(1))
    throw new Impossible("证件照里不能有手，请换一张双手自然垂下的正脸照片");
  const top = face.eyes[1] - 2.7 * unit;
  // Below the shoulders nothing may be missing.
  const high = Math.min(7 * unit, photo.height - top - 0.1 * unit);
  if (high < 4.4 * unit) throw new Impossible("照片里没有拍到肩膀，请换一张头部和肩膀完整的照片");
  const wide = (high * width) / height;
  const left = (face.eyes[0] + face.mouth[0]) / 2 - wide / 2;
  const change = replaceGround(photo, (whole) => ({
    ...plain(wall)(whole),
    lit: (subject) => asPrinted(subject, unit),
  }));
  return () => {
    change();
    const pen = blank(width, height);
    pen.fillStyle = wall;
    pen.fillRect(0, 0, width, height);
    const scale = height / high;
    // Heads are held upright on papers.
    const [x, y] = face.mouth;
    pen.scale(scale, scale);
    pen.translate(x - left, y - top);
    pen.rotate(Math.atan2(x - face.eyes[0], y - face.eyes[1]));
    pen.drawImage(photo, -x, -y);
    return pen.canvas;
  };
}
