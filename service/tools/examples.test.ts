import { drawingExamples } from "@/pictures/drawing/drawingExamples";
import { interiorCatalog } from "@/pictures/interior/interiorCatalog";
import { posterExamples } from "@/pictures/poster/posterExamples";
import { wedding } from "@/videos/profiles/references/wedding";
import { partsFor, readings, undrawnOn, unfurnished, unplayable } from "../../studio/studio";
import { looks } from "../assets/drawingPictures";
import { bookOf } from "../texts/bookTexts";
import { interiorWish } from "./edits/interiorWish";
import { writeOffer, writeTurn } from "./scripts/goodsScripts";

test.each(posterExamples)("the poster $title can be ordered as it is shown", ({ prompt }) => {
  expect(undrawnOn(prompt)).toBeUndefined();
});

test.each(drawingExamples)("the drawing $title can be ordered as it is shown", (example) => {
  const { prompt, style } = example;
  expect(readings.undrawnOnSheet(prompt, looks[style.name])).toBeUndefined();
});

test.each(interiorCatalog.scenes)("$name can have each style that is offered", ({ id, styles }) => {
  for (const { id: styleId, prompt } of styles)
    for (const custom of [false, true]) {
      const { wish } = interiorWish({ sceneId: id, styleId, custom, prompt });
      expect(unfurnished(wish, /^$/)).toBeUndefined();
    }
});

test.each(wedding.groups.flatMap(({ cases }) => cases))(
  "$name has a part for each of two, whoever they are",
  ({ prompt }) => {
    expect(partsFor(["woman", "man"], prompt).parts).toBe(2);
    expect(partsFor(["woman", "woman"], prompt).parts).toBe(2);
  },
);

const goods = (bookOf("商品剧本").get("称呼") ?? []).map(({ about }) => about[0]?.[0] ?? "礼物");

test.each(goods)("what is written for %s can be filmed", (words) => {
  for (const write of [writeOffer, writeTurn])
    expect(unplayable(write({ words, colour: "红色" }, 15, 1), true)).toBeUndefined();
});
