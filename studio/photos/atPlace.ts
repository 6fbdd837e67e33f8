import type { Canvas } from "@napi-rs/canvas";
import type { Brief, Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { type Layers, paintFigure } from "../picture/picture";
import { styles } from "../picture/styles";
import { copyOf } from "../renderer/paint";
import type { Ground } from "../retouching/ground";
import { seenAt } from "../retouching/place";
import { lookFrom, viewFor } from "../retouching/views";
import { cut } from "../words/cut";
import { cutOf } from "./jacket";
import { paintedPlace } from "./paintedPlace";

/** So much of the light of a place falls on whoever comes there. */
const LIT = 0.35;

/** Whether somebody looks as if they were photographed: in their own clothes, or in tailored ones. */
export const isPhoto = ({ sitter, subject }: Brief) =>
  !sitter?.pet &&
  (!sitter?.model || (subject.kind === "person" && cutOf(subject.person) !== undefined));

/** What is behind somebody at the place that words name: a photo of such a one, if there is any. */
export async function groundOf({ text, seed }: Pick<Wish, "text" | "seed">): Promise<Ground> {
  const scene = cut(text).filter(({ meaning }) =>
    meaning?.kind === "hour"
      ? !/^(?:day|dawn)$/.test(meaning.draws.mood ?? "")
      : meaning?.draws.setting,
  );
  const view = scene.length > 0 && viewFor(scene);
  return view ? seenAt(await lookFrom(view, seed)) : paintedPlace(text, seed);
}

/** Somebody where a wish says. Nothing of them is drawn, so a photo stays one. */
export function atPlace(brief: Brief, wish: Wish, behind: Ground): Canvas {
  const { back, subject } = layersAt(brief, wish, behind);
  back.getContext("2d").drawImage(subject, 0, 0);
  if (brief.style) styles[brief.style](back);
  return back;
}

export function layersAt(
  brief: Brief,
  { width, height }: Wish,
  behind: Ground,
): Required<Omit<Layers, "front">> {
  // The light of the place falls on them with its ground.
  const mood = moodOf({ ...brief, mood: "studio" });
  const seated = paintFigure({ brief, mood, width, height })!;
  const { ground, lit } = behind(seated);
  const pen = copyOf(seated).getContext("2d");
  // Faces stay as lively as on the photo, and hair as soft.
  pen.globalAlpha = LIT;
  pen.globalCompositeOperation = "source-atop";
  pen.drawImage(lit!(seated), 0, 0, width, height);
  return { back: ground, subject: pen.canvas };
}
