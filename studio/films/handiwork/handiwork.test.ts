import { arrange } from "../../picture/arrangement";
import { tipOf, touching } from "../../picture/reaching";
import type { Figure } from "../../picture/subject";
import { less } from "../../renderer/space";
import { pointsOf } from "../../things/holding";
import { produce } from "../production";
import type { Take } from "../take";
import { openBench } from "./bench";
import type { Handiwork } from "./handiwork";

const shoot = async (script: string): Promise<Take[]> => {
  const film = { text: "", seed: 5, seconds: 8, width: 96, height: 128, script };
  return [...(await produce(film)).takes()];
};

const atWork = async (script: string) => {
  const take = (await shoot(script)).find(({ work }) => work);
  const { brief, work } = take ?? {};
  const figure = brief?.subject as Figure;
  return { brief: brief!, figure, work: work!, bench: openBench(brief!, figure, work!, 8)! };
};

test.each<[string, Handiwork["way"]]>([
  ["爷爷用毛笔在红纸上写福字", "written"],
  ["老师在黑板上写字", "written"],
  ["画家画向日葵", "painted"],
  ["两个老头在公园下象棋", "moved"],
  ["小女孩在沙滩上堆沙堡", "made"],
])("%s: it changes step by step, where a hand touches it", async (script, way) => {
  const { brief, figure, work, bench } = await atWork(script);
  expect(work.way).toBe(way);
  const seen = [0, 0.5, 1].map((done) =>
    JSON.stringify(
      bench
        .at(done)
        .still?.map((part) => [
          pointsOf([part])[0],
          part.material.texture?.data.reduce((sum, one) => sum + one, 0),
        ]),
    ),
  );
  expect(new Set(seen).size).toBe(3);
  const { members } = arrange(brief, figure);
  const gaps = [0.1, 0.3, 0.5, 0.7].flatMap((done) =>
    members.flatMap((member, index) => {
      const touch = bench.at(done).touches?.[index];
      if (!touch || touch.reach < 1) return [];
      const pose = touching(member, member.pose, touch);
      return Math.hypot(...less(tipOf({ ...member, pose }), touch.point));
    }),
  );
  expect(Math.min(...gaps)).toBeLessThan(0.3);
});

test("whoever comes into a room is there in the end", async () => {
  const [first, last] = await shoot("孩子们跑进教室");
  expect(first).toMatchObject({ comesIn: [0, 1, 2, 3], act: { play: "run" } });
  expect(last).toMatchObject({ act: { play: "muse" }, brief: { subject: { pose: "rest" } } });
});
