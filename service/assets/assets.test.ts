import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { lumoEntries } from "@/commerce/catalog/lumoCatalog";
import { orlimHomeCatalog } from "@/home/homeCatalog";
import type { Job } from "../../studio/studio";
import { createService } from "../service";
import { createAssetFiles } from "./assetFiles";
import { createAssets } from "./assets";

const folder = mkdtempSync(join(tmpdir(), "assets-"));
afterAll(() => rmSync(folder, { recursive: true }));

const painted: Job[] = [];
const painter = {
  draw: async (job: Job) => {
    painted.push(job);
    return Buffer.from(JSON.stringify(job));
  },
};
const host = createAssets(createAssetFiles({ folder, painter }));

test("every picture that the home pages name is there", async () => {
  const service = createService({ folder, painter, now: Date.now });
  const { headInsList, iconList, categoryList } = orlimHomeCatalog;
  const entries = [...headInsList, ...iconList, ...categoryList.flatMap(({ insList }) => insList)];
  const addresses = new Set([
    ...lumoEntries.map(({ image }) => image),
    ...entries.flatMap(({ icon, hotIcon, cover, mask, largeCover, largeMask, imageUrl }) =>
      [icon, hotIcon, cover, mask, largeCover, largeMask, imageUrl].filter(Boolean),
    ),
  ]);
  const missing = await Promise.all(
    [...addresses].map(async (address) => {
      const { status, headers } = await service.request(address ?? "");
      const isPicture = /^image\/(png|jpeg)$/.test(headers.get("Content-Type") ?? "");
      return status === 200 && isPicture ? [] : [address];
    }),
  );
  expect(addresses.size).toBeGreaterThan(200);
  expect(missing.flat()).toEqual([]);
});

test("a picture is painted once, however often it is asked for, also after a restart", async () => {
  const ask = async (at = host) => (await at.request("/poster/31001.jpg")).text();
  rmSync(join(folder, "assets"), { recursive: true });
  const fresh = createAssets(createAssetFiles({ folder, painter }));
  painted.length = 0;
  const [first, second] = await Promise.all([ask(fresh), ask(fresh)]);
  const later = await ask(createAssets(createAssetFiles({ folder, painter })));
  expect(painted).toHaveLength(1);
  expect([second, later]).toEqual([first, first]);
});

test("a picture that could not be painted is tried again", async () => {
  const draw = jest.fn(painter.draw).mockRejectedValueOnce(new Error("no paint"));
  const other = createAssets(
    createAssetFiles({ folder: join(folder, "other"), painter: { draw } }),
  );
  other.onError((_, context) => context.text("", 500));
  expect((await other.request("/poster/31001.jpg")).status).toBe(500);
  expect((await other.request("/poster/31001.jpg")).status).toBe(200);
});

test.each(["/home/hot-a.png", "/poster/31001.jpg"])(
  "a browser that has %s gets no second copy",
  async (path) => {
    const etag = (await host.request(path)).headers.get("ETag") ?? "";
    const reply = await host.request(path, { headers: { "If-None-Match": etag } });
    expect(reply.status).toBe(304);
  },
);

test.each([
  "/home/999/icon.png",
  "/home/418/../../../assets.ts",
  "/home/%2e%2e/%2e%2e/assets.ts",
  "/home/..%2f..%2fassets.ts",
  "/none/418/icon.png",
  "/",
])("there is nothing at %s", async (path) => {
  expect((await host.request(path)).status).toBe(404);
});
