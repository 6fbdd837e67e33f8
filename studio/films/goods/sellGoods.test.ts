import { drawGarments } from "../../fashion/flat";
import { openTestEyes } from "../../photos/testing/openTestEyes";
import { blank, disc } from "../../renderer/paint";
import { produce } from "../production";

/** An apple on white paper. */
async function photographed(): Promise<Uint8Array> {
  const pen = blank(400, 400);
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, 400, 400);
  disc(pen, 200, 200, 110, "#c0202a");
  return pen.canvas.encode("png");
}

const shoot = async (script: string, photo = photographed()) => {
  const film = { text: "", seed: 1, seconds: 10, width: 240, height: 426, script } as const;
  const pictures = [await photo];
  const production = await produce({ ...film, pictures, sells: "goods" });
  return production.takes();
};

test("goods by themselves are seen anew every two to three seconds, on the beat", async () => {
  const takes = await shoot("旁白：“自家果园的苹果，又脆又甜，现摘现发”");
  expect(takes.map(({ seconds }) => seconds).toSorted()).toEqual([2, 2, 3, 3]);
  expect(new Set(takes.map(({ layers }) => layers)).size).toBe(4);
});

test("other goods are seen elsewhere", async () => {
  const places = await Promise.all(
    ["苹果", "梨", "橘子", "西瓜"].map(async (fruit) => {
      const [take] = await shoot(`旁白：“${fruit}又脆又甜”`);
      return `${take?.brief.setting} ${take?.brief.room}`;
    }),
  );
  expect(new Set(places).size).toBeGreaterThan(1);
});

test.each([
  ["妈妈拿着苹果", true],
  ["妈妈端着一杯苹果汁", false],
])("%s: in her hands is what the photo shows, but no drink", async (script, isPhotographed) => {
  const { subject } = (await shoot(script)).at(-1)!.brief;
  const { made, holds } = subject.kind === "person" ? subject : {};
  const parts = (holds && made?.get(holds)) || [];
  expect(parts).not.toEqual([]);
  expect(parts.some(({ material }) => material.texture)).toBe(isPhotographed);
});

test.each([
  ["这款汽车省油，空间大", 2],
  ["白T恤，胸口印着草莓", 4],
])(
  "what has the outline of a shirt hangs only where its text may mean one: %s",
  async (text, looks) => {
    await openTestEyes();
    const shirt = {
      kind: "top",
      neck: "round",
      sleeve: 0.3,
      length: 70,
      colour: "#3a5f9a",
    } as const;
    const photo = drawGarments({ garments: [shirt], width: 400, height: 533 }).encode("png");
    const takes = await shoot(`旁白：“${text}”`, photo);
    expect(new Set(takes.map(({ layers }) => layers)).size).toBe(looks);
  },
);
