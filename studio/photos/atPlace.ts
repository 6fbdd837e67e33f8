import type { Canvas } from "@napi-rs/canvas";
import type { Brief, Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { type Layers, paintFigure } from "../picture/picture";
import { styles } from "../picture/styles";
import { copyOf } from "../renderer/paint";
import { cutOf } from "./jacket";
import { paintedPlace } from "./paintedPlace";

/** So much of the light of a place falls on whoever comes there. */
const LIT = 0.35;

/** Whether somebody looks as if they were photographed: in their own clothes, or in tailored ones without a hat. */
export const isPhoto = ({ sitter, subject }: Brief) =>
  !sitter?.pet &&
  (!sitter?.model ||
    (subject.kind === "person" && cutOf(subject.person) !== undefined && !subject.person.headwear));

/** Somebody where a wish says. Nothing of them is drawn, so a photo stays one. */
export function atPlace(brief: Brief, wish: Wish): Canvas {
  const { back, subject } = layersAt(brief, wish);
  back.getContext("2d").drawImage(subject, 0, 0);
  if (brief.style) styles[brief.style](back);
  return back;
}

export function layersAt(
  brief: Brief,
  { text, seed, width, height }: Wish,
): Required<Omit<Layers, "front">> {
  // The light of the place falls on them with its ground.
  const mood = moodOf({ ...brief, mood: "studio" });
  const seated = paintFigure({ brief, mood, width, height })!;
  const { ground, lit } = paintedPlace(text, seed)(seated);
  const pen = copyOf(seated).getContext("2d");
  // Faces stay as lively as on the photo, and hair as soft.
  pen.globalAlpha = LIT;
  pen.globalCompositeOperation = "source-atop";
  pen.drawImage(lit!(seated), 0, 0, width, height);
  return { back: ground, subject: pen.canvas };
}
