import { calm } from "../figures/face";
import { poses } from "../figures/poses";
import { type Brief, readBrief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { facesOf, moving } from "../picture/staging";
import { tone } from "../renderer/colour";
import type { Dot } from "../renderer/paint";
import { createDancer, type Dancer, type Guise } from "./dancers";
import {
  createFrame,
  createHead,
  type Head,
  type Outline,
  remembered,
  shapeOf,
  within,
} from "./heads";

/** Someone who takes part, and can be dressed otherwise. */
export type Member = (changed?: Partial<Guise>) => Dancer;

const member =
  (head: Head, guise: Guise): Member =>
  (changed) =>
    createDancer(head, { ...guise, ...changed });

const trousers = tone(0.32, 0.03, 250);

const side = 620;

/** Where painted faces have their eyes and their jaw around the middle, in the measure of each kind. */
const kinds = {
  person: {
    size: 0.2,
    eyes: 0.1,
    jaw: [
      [-0.72, 0.15],
      [-0.5, 0.74],
      [0, 1.02],
      [0.5, 0.74],
      [0.72, 0.15],
    ],
  },
  animal: {
    size: 0.185,
    eyes: 0.06,
    jaw: [
      [-1.08, 0.2],
      [-0.8, 0.66],
      [0, 0.9],
      [0.8, 0.66],
      [1.08, 0.2],
    ],
  },
} as const;

/** Someone who is painted after these words, in the light of a scene. */
export function painted(text: string, { seed, mood }: Pick<Brief, "seed" | "mood">): Member {
  const brief = facing({ ...readBrief(text, seed), mood });
  const { subject, colours } = brief;
  const frame = { brief, mood: moodOf(brief), width: side, height: side };
  const figure = moving(frame);
  if (!figure || figure.kind === "thing" || subject.kind === "view" || subject.kind === "room")
    throw new Error(`nobody can dance as ${text}`);
  const { size, eyes, jaw } = kinds[figure.kind];
  const [[x, y] = [0.5, 0.5]] = facesOf(frame, subject);
  const at = ([across, down]: Dot): Dot => [(x + across * size) * side, (y + down * size) * side];
  const outline: Outline = {
    eyes: at([0, eyes]),
    jaw: jaw.map(at),
  };
  const { place, line } = createFrame(outline);
  const shape = shapeOf(line);
  const draw = (open: number, blink: number) =>
    place(
      figure.kind === "person"
        ? figure.draw(poses.front(), { ...calm, smile: 0.7, open, blink })
        : figure.draw({ head: [0, 0, 0], wave: 0, open, blink }),
    );
  const look = remembered((open, shut) => within(draw(open, shut), shape));
  const head = createHead(draw(0, 0), look);
  const worn =
    subject.kind === "person"
      ? { costume: subject.person.costume, colours: subject.person.colours }
      : { costume: "hoodie" as const, colours: { ...colours, second: trousers } };
  return member(head, { ...worn, seed });
}

/** The same subject from near and from the front. */
function facing(brief: Brief): Brief {
  const { subject } = brief;
  const front = { ...brief, side: 0 };
  if (subject.kind === "person") {
    const { person, expression } = subject;
    return {
      ...front,
      subject: { kind: "person", person, expression, shot: "close", pose: "front" },
    };
  }
  return subject.kind === "animal" ? { ...front, subject: { ...subject, shot: "half" } } : front;
}
