import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createService } from "../service";
import { androidPackage } from "../testing/androidPackage";
import { control } from "../testing/signIn";

const folder = mkdtempSync(join(tmpdir(), "tarvo-"));
afterAll(() => rmSync(folder, { recursive: true }));
const service = createService({ folder, now: Date.now });
const ask = (path: string, headers = {}) =>
  service.request(`https://download.tarvo.test/downloads/mobile/${path}`, { headers });
const put = (name: string, content: Buffer | string) =>
  writeFileSync(join(folder, "releases", name), content);

test("a package is published by lying in the folder, and withdrawn by leaving it", async () => {
  expect((await ask("android/latest.txt")).status).toBe(404);
  const merged = { packageName: "com.tarvo.mobile", version: "0.1.9", versionCode: 109 };
  const newest = await androidPackage(merged, 5000);
  put("a.apk", await androidPackage({ ...merged, version: "0.1.8", versionCode: 108 }));
  put("b.apk", newest);
  put("b.txt", "更快的首页\r\n\r\n更稳的下载\r\n");
  put(
    "c.apk",
    await androidPackage({ ...merged, packageName: "com.tarvo.lumo", versionCode: 900 }),
  );
  put("half.apk", newest.subarray(0, 2000));

  const told = await (await ask("android/latest.txt")).text();
  const [, sha256] = /sha256: (.*)/.exec(told) ?? [];
  const facts = `version: 0.1.9\nversionCode: 109\nsize: ${newest.length}\nsha256: ${sha256}`;
  expect(told).toBe(`${facts}\n\n更快的首页\n\n更稳的下载\n`);
  expect((await control(service, "state")).releases).toHaveLength(3);

  const rest = await ask(`android/${sha256}.apk`, { Range: "bytes=1000-" });
  expect(rest.headers.get("Content-Range")).toBe(
    `bytes 1000-${newest.length - 1}/${newest.length}`,
  );
  expect(Buffer.from(await rest.arrayBuffer())).toEqual(newest.subarray(1000));
  expect((await ask(`lumo/android/${sha256}.apk`)).status).toBe(404);

  rmSync(join(folder, "releases", "b.apk"));
  expect((await ask(`android/${sha256}.apk`)).status).toBe(404);
  expect(await (await ask("android/latest.txt")).text()).toContain("versionCode: 108");
});
