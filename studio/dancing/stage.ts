import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { applyLook, looks } from "../drawings/looks";
import { BEATS } from "../films/acting";
import { createAir } from "../picture/air/air";
import type { Brief } from "../picture/brief";
import { lens, spill } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { onPicture } from "../renderer/camera";
import { copyOf, type Dot, spot } from "../renderer/paint";
import { moved, type Place, smooth, turned, within } from "../renderer/sculpt";
import type { Act, Partner } from "./acts";
import { bulge } from "./bulge";
import { type Member, paintedAs } from "./cast";
import { type Dancer, SOLES, type View } from "./dancers";
import { FLOOR, type Framing, frame } from "./framing";
import { movements } from "./movements";

/** Draws a film as it is at any of its seconds. */
export type Show = (pen: SKRSContext2D, time: number) => void;

interface Size {
  width: number;
  height: number;
  seconds: number;
}

/** Painted dancers are drawn a little smaller than they are shown, and all so often anew on each beat. */
const PAINTED = 0.75,
  STEPS = 12;
/** After so many beats the camera comes near, for so many others. */
const FAR = 8,
  NEAR = 4;

/** Who dances where, and from which beat on until which. */
interface Part extends Pick<Partner, "isMirrored"> {
  dancer: Dancer;
  place: Place;
  depth: number;
  from: number;
  until: number;
  /** Of those that the film is about. */
  isLead?: true;
}

const always = { from: 0, until: Number.POSITIVE_INFINITY };

/** The dancers of an act. Of several leads, each has a place of their own beside the others. */
function partsOf(
  { guise, changes = 0, partners = [] }: Act,
  leads: readonly Member[],
  { seed, mood }: Brief,
  { room, floor }: Framing,
): Part[] {
  const dancers = leads.flatMap((lead, index): Part[] => {
    const x = leads.length > 1 ? (index - (leads.length - 1) / 2) * 4.6 * room : 0;
    const part = {
      isLead: true as const,
      place: moved(x, 0),
      depth: 0,
      ...(index % 2 === 1 && { isMirrored: true as const }),
    };
    if (!guise) return [{ ...part, ...always, dancer: lead() }];
    const other = lead(guise);
    const after = { ...part, ...always, from: changes, dancer: other };
    return changes > 0 ? [{ ...part, from: 0, until: changes, dancer: lead() }, after] : [after];
  });
  const others = partners.map((partner, index): Part => {
    const { x, z = 0, words, from = 0, isMirrored } = partner;
    // From near it would be seen how large the heads of painted figures are.
    const isNear = room < 1;
    const size = (partner.size ?? 1) * (words && isNear ? 0.6 : 1);
    const member = words ? paintedAs(words, { seed: seed + index, mood }) : leads[0]!;
    // Whoever is smaller stands on the same ground.
    const place = within(
      moved(x * room, words && isNear ? 0 : floor * (1 - size), z),
      turned(0, 0, 0, size),
    );
    const dancer = member(partner.guise);
    return {
      dancer,
      place,
      depth: z,
      from,
      until: always.until,
      ...(isMirrored && { isMirrored }),
    };
  });
  const all = [...dancers, ...others];
  const places = all.map(({ place }) => place[9] ?? 0);
  const middle = moved(-(Math.min(...places) + Math.max(...places)) / 2, 0);
  return all
    .map((part) => ({ ...part, place: within(middle, part.place) }))
    .sort((one, other) => one.depth - other.depth);
}

/** People dance in a place, and something happens to them. */
export function createStage(act: Act, brief: Brief, leads: readonly Member[], size: Size): Show {
  const { width, height, seconds } = size;
  const { changes = 0, look, leaves, over, stays, squeezes, pulls, isRound } = act;
  const { beats, pose } = movements[act.movement];
  const { hair, hat, ears } = act.guise ?? {};
  const extents = leads.map((lead) => lead().extent);
  const fine = extents.some(({ isPainted }) => isPainted) ? PAINTED : 1;
  const small = [Math.round(width * fine), Math.round(height * fine)] as const;
  const framing = frame(extents, hair || hat || ears ? 0.8 : 0, small);
  const parts = partsOf(act, leads, brief, framing);
  const { back, front } = sceneOf(brief, width, height);
  const air = createAir(brief, moodOf(brief), width, height);
  const darken = lens(width, height);
  const aside = Math.max(...parts.map(({ place }) => Math.abs(place[9] ?? 0)));
  const views = [false, true].map((isNear): View => {
    const [width, height] = small;
    return { width, height, mood: moodOf(brief), camera: framing.camera(isNear, aside) };
  });
  /** What is in front of all doesn't veil the faces. */
  const fronts = views.map((view) => {
    if (!front) return undefined;
    const clear = copyOf(front);
    const pen = clear.getContext("2d");
    pen.globalCompositeOperation = "destination-out";
    for (const { dancer, place } of parts) {
      const [x, y] = dancer.eyes(pose(0), view.camera, place);
      const wide = (2.6 * view.camera.zoom) / fine;
      for (let layer = 0; layer < 3; layer++)
        spot(pen, x / fine, y / fine, wide, wide, [0, 0, 0], 1);
    }
    return clear;
  });
  const drawn = new Map<string, Canvas>();
  const end = (seconds * BEATS) / 60;
  const leaving = end * 0.6;
  let leave: ReturnType<NonNullable<typeof leaves>> | undefined;

  /** Movements come round, so each picture of them is drawn once. */
  function figuresAt(beat: number, view: View): Canvas {
    const step = Math.floor((beat % beats) * STEPS + 0.01);
    const present = parts.filter(({ from, until }) => beat >= from && beat < until);
    const shut = beat % 5 > 4.75 ? 1 : 0;
    const key = [
      step,
      shut,
      view.camera.zoom,
      ...present.map((part) => parts.indexOf(part)),
    ].join();
    const known = drawn.get(key);
    if (known) return known;
    const canvas = createCanvas(view.width, view.height);
    const pen = canvas.getContext("2d");
    const open = 0.25 + 0.25 * Math.sin(step * 1.3);
    for (const { dancer, place } of present) shadow(pen, view, place, dancer.extent.wide);
    for (const { dancer, place, isMirrored } of present) {
      const stance = pose(isMirrored ? (step / STEPS + beats / 2) % beats : step / STEPS);
      pen.drawImage(dancer.draw(stance, view, { open, shut }, place), 0, 0);
    }
    drawn.set(key, canvas);
    return canvas;
  }

  /** Where the first one looks out of the picture. */
  function eyesAt(beat: number, { camera }: View): Dot {
    const lead = parts.find(({ isLead, from, until }) => isLead && beat >= from && beat < until);
    const [x, y] = lead?.dancer.eyes(pose(beat % beats), camera, lead.place) ?? [0, 0];
    return [x / fine, y / fine];
  }

  function remains(figures: Canvas, beat: number): Canvas {
    if (!leaves || beat < leaving) return figures;
    leave ??= leaves(figuresAt(leaving, views[0]!));
    return leave(figures, Math.min(1, (beat - leaving) / (end - leaving) / 0.9));
  }

  return (pen, time) => {
    const beat = (time * BEATS) / 60;
    const isNear = stays ? stays === "near" : !leaves && beat % (FAR + NEAR) >= FAR;
    const view = views[isNear ? 1 : 0]!;
    // The camera comes nearer before each bar, and is back at its first beat.
    const push = over || leaves || isRound ? 0 : 0.055 * smooth(2.4, 4, beat % 4);
    const pulse = 1 + push + 0.015 * Math.max(0, Math.cos(beat * Math.PI * 2)) ** 6;
    const scenery = (isNear ? 1.3 : 1.04) * pulse * (pulls ? 1 + 0.9 * smooth(0, end, beat) : 1);
    layOver(pen, back, [scenery, scenery]);
    air(pen, time, false);
    const press = squeezes ? 0.13 * Math.sin(beat * Math.PI * 2) : 0;
    layOver(pen, remains(figuresAt(beat, view), beat), [pulse + press, pulse - press], FLOOR);
    const before = fronts[isNear ? 1 : 0];
    if (before) layOver(pen, before, [scenery, scenery]);
    over?.(pen, beat, eyesAt(beat, view), view.camera.zoom / fine);
    if (isRound) bulge(pen.canvas, eyesAt(beat, view), 0.5 + 0.25 * Math.sin(beat * Math.PI * 0.5));
    if (look && beat >= changes)
      applyLook(pen.canvas, looks[look], brief.seed, { title: "", isAsked: false });
    pen.globalCompositeOperation = "multiply";
    pen.drawImage(darken, 0, 0);
    pen.globalCompositeOperation = "source-over";
    if (changes > 0) flash(pen, beat - changes);
  };
}

function sceneOf(brief: Brief, width: number, height: number) {
  const { back, front } = paintScene(brief, width, height);
  spill(back.getContext("2d"), back.width, back.height, moodOf(brief));
  return { back, front };
}

/** A light in which someone becomes another. */
function flash(pen: SKRSContext2D, since: number) {
  const { width, height } = pen.canvas;
  const left = since < 0 ? smooth(-0.25, 0, since) : 1 - smooth(0, 0.8, since);
  const wide = [width * (0.5 + left), height * (0.4 + left * 0.6)] as const;
  if (left > 0) spot(pen, width / 2, 0.45 * height, ...wide, [1, 1, 0.95], left);
}

function shadow(pen: SKRSContext2D, { camera }: View, place: Place, wide = 0) {
  const [x, y] = onPicture(camera, [place[9] ?? 0, SOLES, place[11] ?? 0]);
  spot(pen, x, y, camera.zoom * Math.max(2.1, 0.55 * wide), camera.zoom * 0.4, [0, 0, 0], 0.6);
}

/** A layer over all of the picture, larger or smaller from a height that stays. */
function layOver(pen: SKRSContext2D, layer: Canvas, [across, down]: Dot, still = 0.5) {
  const { width, height } = pen.canvas;
  const wide = width * across,
    high = height * down;
  pen.drawImage(layer, (width - wide) / 2, (height - high) * still, wide, high);
}
