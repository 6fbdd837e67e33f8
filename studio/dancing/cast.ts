import { createCanvas } from "@napi-rs/canvas";
import type { CostumeName } from "../clothes/costumes";
import { type Brief, readBrief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paintFigure } from "../picture/picture";
import { tone } from "../renderer/colour";
import type { Picture } from "../renderer/paint";
import type { Guise } from "./dancers";
import { type Head, headOn } from "./heads";

/** Someone who takes part: a head, and how it is dressed. */
export interface Member {
  head: Head;
  guise: Guise;
}

/** What suits whoever is on a photo. */
const forAll: CostumeName[] = ["hoodie", "tee", "sport", "suit", "shirt", "coat", "knit"];

const trousers = tone(0.32, 0.03, 250),
  trim = tone(0.92, 0.02, 80);

/** Someone from a photo, in the clothes of the example as far as anyone can wear them, and in their own colours. */
export function fromPhoto(photo: Picture, { subject, seed }: Brief): Member {
  const head = headOn(photo);
  const shown = subject.kind === "person" ? subject.person.costume : "hoodie";
  const costume = forAll.includes(shown) ? shown : "hoodie";
  const colours = { main: head.cloth, second: trousers, accent: trim };
  return { head, guise: { costume, colours, seed } };
}

const side = 620;

/** Someone who is painted after these words, in the light of a scene, and looks into the camera. */
export function painted(text: string, { seed, mood }: Pick<Brief, "seed" | "mood">): Member {
  const brief = facing({ ...readBrief(text, seed), mood });
  const figure = paintFigure({ brief, mood: moodOf(brief), width: side, height: side });
  const picture = createCanvas(side, side);
  const pen = picture.getContext("2d");
  pen.fillStyle = "#9fb4c4";
  pen.fillRect(0, 0, side, side);
  if (figure) pen.drawImage(figure, 0, 0);
  const head = headOn(picture, figure);
  const { subject, colours } = brief;
  if (subject.kind === "person") {
    const { costume, colours: worn } = subject.person;
    return { head, guise: { costume, colours: worn, seed } };
  }
  return { head, guise: { costume: "hoodie", colours: { ...colours, second: trousers }, seed } };
}

/** The same subject from near and from the front. */
function facing(brief: Brief): Brief {
  const { subject } = brief;
  if (subject.kind === "person") {
    const expression = { smile: 0.7 };
    return { ...brief, side: 0, subject: { ...subject, shot: "close", pose: "front", expression } };
  }
  return subject.kind === "animal"
    ? { ...brief, side: 0, subject: { ...subject, shot: "half" } }
    : brief;
}
