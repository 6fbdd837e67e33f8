import { peopleOn } from "../../picture/subject";
import { readScript } from "../scripts/beats";
import type { Star } from "./actors";
import { createCast } from "./cast";

test("he and she stay who they are on the photos, whatever the story calls them", () => {
  const script =
    "以图一为女主，图二为男主。清晨的花店，女生抱着花。女生说：“早上好！”穿西装的先生说：“我来买花。”老奶奶坐在门口。";
  const stars: Star[] = [{ looks: { build: {} } }, { looks: { build: {} } }];
  const { beats, whole } = readScript(script);
  const pictureOf = createCast({ seed: 1, script }, whole, undefined, stars);
  const seen = beats.map((beat) => {
    const people = peopleOn(pictureOf(beat).subject);
    return people.map(({ build }) => stars.findIndex(({ looks }) => looks.build === build));
  });
  expect(seen).toEqual([[0, 1], [0], [0], [1], [-1]]);
});
