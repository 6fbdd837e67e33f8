import { execFileSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { basename } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { signIn, startService } from "../e2e/service";

/** Megabytes that a process and all that it has started hold. */
function memoryOf(root: number): number {
  const rows = execFileSync("ps", ["-A", "-o", "pid=,ppid=,rss="], { encoding: "utf8" })
    .trim()
    .split("\n")
    .map((row) => row.trim().split(/\s+/).map(Number));
  const family = new Set([root]);
  // Whoever is started later has mostly, but not always, the higher number.
  for (let size = 0; size < family.size; ) {
    size = family.size;
    for (const [id = 0, parent = 0] of rows) if (family.has(parent)) family.add(id);
  }
  const kilobytes = rows.reduce(
    (sum, [id = 0, , size = 0]) => sum + (family.has(id) ? size : 0),
    0,
  );
  return Math.round(kilobytes / 1024);
}

/** Someone who has works made. */
async function openWorkshop(address: string) {
  const { ask, send } = await signIn(address);
  const { teamId } = await ask("commerce/workspace");
  const order = (path: string, fields: object) => send(`mobile/${path}`, { teamId, ...fields });

  async function addPhoto(path: string): Promise<number> {
    const library = "mobile/cloud-library";
    const content = readFileSync(path);
    const { root } = await ask(`${library}/summary?workspaceId=${teamId}`);
    const upload = { requestId: randomUUID(), parentId: root.id, name: basename(path) };
    const fields = { workspaceId: teamId, ...upload, size: content.length };
    const { id } = await send(`${library}/uploads`, fields);
    const place = `${library}/files/${id}/content?workspaceId=${teamId}`;
    await ask(place, { method: "PUT", body: content });
    return id;
  }

  /** Waits until it is made. */
  async function make(path: string, fields: object) {
    const requestId = randomUUID();
    const { quoteToken } = await order(`${path}/quote`, { requestId, ...fields });
    let task = await order(`${path}/submit`, { requestId, quoteToken });
    while (!/^(?:completed|ready|failed)$/.test(task.status)) {
      await wait(500);
      task = await ask(`mobile/${path}/requests/${requestId}?teamId=${teamId}`);
    }
    if (task.status === "failed") throw new Error(`${path}: ${task.message}`);
  }
  return { addPhoto, make };
}

/** What is heaviest, and how it is ordered. */
const works = (sourceId: number): Record<string, [path: string, fields: object][]> => {
  const photo = { model: "tarvo-image-3", sourceId };
  const film = { model: "tarvo_film_lite", duration: 5, resolution: "480p", ratio: "9:16" };
  return {
    dance: [["video", { profileId: 347, templateId: 100_528, sourceIds: [sourceId] }]],
    film: [["video", { ...film, prompt: "海浪拍打沙滩" }]],
    "cut-out": [["cutout", { fileId: sourceId, mode: "human" }]],
    "try-on": [
      [
        "image",
        {
          profileId: 312,
          model: photo.model,
          modelSelection: { kind: "system", id: 91_851 },
          clothingSelections: [{ kind: "system", id: 91_811 }],
        },
      ],
    ],
    "three edits": ["海边", "雪山", "森林"].map((place) => [
      "image",
      { profileId: 311, ...photo, prompt: `把背景换成${place}` },
    ]),
  };
};

/** Prints what the service needs while it makes them one after the other, and after two minutes of rest. */
export async function measureMemory(web: string, photo: string) {
  const { address, process, stop } = await startService(web);
  let greatest = 0;
  const watching = setInterval(() => {
    greatest = Math.max(greatest, memoryOf(process));
  }, 250);
  try {
    const { addPhoto, make } = await openWorkshop(address);
    for (const [name, orders] of Object.entries(works(await addPhoto(photo)))) {
      const begun = performance.now();
      await Promise.all(orders.map((order) => make(...order)));
      const seconds = Math.round((performance.now() - begun) / 1000);
      console.log(`${name.padEnd(15)} ${memoryOf(process)} MB after ${seconds} s`);
    }
    await wait(120_000);
    console.log(
      `memory          ${greatest} MB at most, ${memoryOf(process)} MB after two minutes`,
    );
  } finally {
    clearInterval(watching);
    await stop();
  }
}
