import type { Canvas } from "@napi-rs/canvas";
import { css } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import { blank, type Dot, type Pen, type Picture } from "../../renderer/paint";
import { pixelsOf } from "../../renderer/pixels";
import { featuresOn } from "../../talking/features";
import { onPhoto } from "../../talking/place";
import type { Film } from "../order";
import type { Take } from "../take";
import { happeningsIn } from "./happenings";
import { headsOn } from "./heads";
import { fineSize, livingPhoto, nearEnough } from "./livingPhoto";
import { framed } from "./photoLayers";

/** A photo as it fills the film, all in the measure of the film. */
interface Shown {
  at(time: number): Canvas;
  /** The middle of the face of whom it is of, or its own. */
  face: Dot;
  /** From the eyes to the mouth, if the camera may come near: of several people nobody is left out. */
  size?: number;
}

/** A photo whose person breathes, blinks and, seen from near enough, smiles. */
function show(photo: Picture, film: Film): Shown {
  const { width, height } = film;
  const still = framed(photo, fineSize(film));
  const seen = featuresOn(still, pixelsOf(still));
  const smiles = seen?.lips && seen.hasTeeth && seen.place.unit > nearEnough * still.width;
  const living = livingPhoto(photo, film, smiles ? happeningsIn("微笑") : [])(0, false);
  const draw = living?.(width, height, () => 0);
  const at = (time: number) => draw?.(time) ?? still;
  const first = at(0);
  const place = featuresOn(first, pixelsOf(first))?.place;
  if (!place) return { at, face: [width / 2, height / 2] };
  const scale = width / first.width;
  const [x, y] = onPhoto(place, [0, -0.5]);
  const isGroup = (headsOn(photo)?.count ?? 1) > 1;
  return { at, face: [x * scale, y * scale], ...(!isGroup && { size: place.unit * scale }) };
}

/** Nearer than so no photo comes, and no face is larger, compared to the shorter side of the film. */
const NEAREST = 2.2,
  LARGE = 0.16;

/** Where a photo lies on a film that shows a part of it. */
interface View {
  corner: Dot;
  zoom: number;
}

/** Where both photos meet: one face in the place of the other and as large, as far as both still fill the film. */
function meetingOf(both: readonly Shown[], film: Dot): View[] {
  const most = both.flatMap(({ size }) => (size ? NEAREST * size : []));
  const large = Math.min(LARGE * Math.min(...film), ...most);
  const zooms = both.map(({ size }) => (size ? Math.max(1, large / size) : 1));
  const place = film.map((room, side) => {
    const last = both.map(({ face }, at) => face[side]! * zooms[at]!);
    const least = last.map((far, at) => far - room * (zooms[at]! - 1));
    return Math.min(Math.max((side === 0 ? 0.5 : 0.42) * room, ...least), ...last);
  });
  return both.map(({ face }, at) => {
    const zoom = zooms[at]!;
    const [x, y] = film.map((room, side) =>
      Math.max(room * (1 - zoom), Math.min(0, place[side]! - face[side]! * zoom)),
    );
    return { corner: [x!, y!], zoom };
  });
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
    const both = [first, last].map((photo) => show(photo, { ...film, width, height }));
    const meeting = meetingOf(both, [width, height]);
    const middle = film.seconds / 2;
    const long = isSudden ? 0.15 : MEETING;
    const pen = blank(width, height);
    const draw = (at: 0 | 1, time: number) => {
      const away = at === 0 ? middle + long / 2 - time : time - middle + long / 2;
      const near = smooth(0.85 * middle, 0, away);
      lay(pen, both[at]!.at(time), meeting[at]!, near);
    };
    return (time) => {
      const share = smooth(middle - long / 2, middle + long / 2, time);
      if (share < 1) draw(0, time);
      pen.globalAlpha = share;
      if (share > 0) draw(1, time);
      pen.globalAlpha = 1;
      if (isSudden) {
        pen.fillStyle = css([1, 0.98, 0.9], 0.9 * smooth(0.5, 0, Math.abs(time - middle)));
        pen.fillRect(0, 0, width, height);
      }
      return pen.canvas;
    };
  };

/** Shows a photo on the way from the whole, at 0, to a view of it. */
function lay(pen: Pen, photo: Canvas, { corner: [x, y], zoom }: View, part: number) {
  const { width, height } = pen.canvas;
  const size = 1 + (zoom - 1) * part;
  pen.drawImage(photo, x * part, y * part, width * size, height * size);
}
