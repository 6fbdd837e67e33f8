import { addFile } from "@service/testing/addFile";
import { startPhone } from "@/platform/testing/phone";
import type { CloudFile } from "../cloudRecords";
import { newService, newSession, openApp, picture, signedInDevice } from "../testing/member";
import { uploadPicture } from "../testing/uploadPicture";
import type { LibraryChoice } from "./libraryChoice";

const service = newService();

/** A library that is open, with some folders in it. */
async function start(folders: string[] = []) {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const { accountId, teamId } = await openApp();
  const { createLibraryFlow } = await import("./libraryFlow");
  const { cloudContext, cloudPath } = await import("../cloudCalls");
  const { request } = await import("@/core/net/accountClient");
  const { randomUuid } = await import("@/platform/random");
  const { root } = await cloudContext(accountId, teamId);
  async function addFolder(name: string) {
    const folder = { parentId: root.id, name, requestId: randomUuid() };
    await request(cloudPath(teamId, "folders"), folder);
  }
  for (const name of folders) await addFolder(name);
  const openLibrary = async (choice?: LibraryChoice) => {
    const opened = createLibraryFlow(accountId, teamId, choice);
    await opened.open();
    return opened;
  };
  const library = await openLibrary();
  const state = library.store.getState;
  const names = () => state().rows.map(({ name }) => name);

  const upload = () => uploadPicture(device, { accountId, teamId });
  const add = (name: string, content: Uint8Array<ArrayBuffer>) =>
    addFile(service, token, teamId, { name, content });
  return { device, library, openLibrary, state, names, addFolder, upload, add };
}

const numbered = Array.from({ length: 32 }, (_, index) => `${index + 10}号`);

test("a long folder is read page by page, and searched through", async () => {
  const { library, state, names } = await start(numbered);
  expect([names().length, state().total]).toEqual([30, 32]);
  await library.loadMore();
  expect(names()).toEqual(numbered);

  library.setSearch("4");
  await library.submitSearch();
  expect(names()).toEqual(["14号", "24号", "34号", "40号", "41号"]);
  const [folder] = state().rows;
  if (folder) await library.view(folder, {});
  expect(state()).toMatchObject({ rows: [], typed: "", search: { words: "" } });
  expect(state().search.trail.map(({ name }) => name)).toEqual(["团队素材", "14号"]);
  await library.openTrail(1);
  expect(names()).toHaveLength(30);
});

test("a folder to which others add meanwhile still comes to an end", async () => {
  const { library, state, names, addFolder } = await start(numbered);
  await addFolder("09号");
  await library.readOn();
  expect([names(), state().hasMore]).toEqual([numbered, false]);
});

test("what happens to one item leaves the reader of a long list where he is", async () => {
  const { library, state, names } = await start(numbered);
  await library.loadMore();
  const { place, rows } = state();
  const [first, second] = rows;
  if (!first || !second) throw new Error("the folder is empty");
  await library.onEdited({ ...second, name: "早春" });
  await library.view(first, {});
  expect([names(), state().place === place]).toEqual([[], false]);
  expect(library.goUp()).toBe(true);
  expect([state().place, names().length]).toEqual([place, 32]);
  await library.onEdited({ ...first, status: "trashed" });
  // The service still has it, so it comes back; nothing else was lost.
  expect([names().sort(), state().place]).toEqual([numbered, place]);
});

test("a file that comes in behind a page of folders is found among them", async () => {
  const { library, names, upload } = await start(numbered);
  await library.loadMore();
  const { id } = await upload();
  await library.takeUploaded(id, {});
  await library.readOn();
  expect(names()).toEqual([...numbered, "春.png"]);
});

test("a tool that takes sounds gets to see one behind thirty pictures", async () => {
  const { openLibrary, add } = await start();
  const second = Buffer.alloc(44 + 8000);
  second.write("RIFF....WAVEfmt ");
  second.writeUInt32LE(second.length - 8, 4);
  for (const [at, value] of [
    [16, 16],
    [20, 65537],
    [24, 8000],
    [28, 8000],
    [32, 524289],
  ] as const)
    second.writeUInt32LE(value, at);
  second.write("data", 36);
  second.writeUInt32LE(8000, 40);
  await add("声.wav", new Uint8Array(second));
  for (let count = 0; count < 30; count += 1) await add(`${count}.png`, picture(count));
  const library = await openLibrary({ allowedMediaKinds: ["audio"] });
  expect(library.store.getState().rows.at(-1)).toMatchObject({ name: "声.wav" });
});

test("the answer for a folder that was left is dropped", async () => {
  const { device, library, state, names } = await start(["春季"]);
  const { network } = device;
  let answer = () => {};
  const isHeld = new Promise<void>((resolve) => {
    answer = resolve;
  });
  device.network = async (request) => {
    if (request.url.includes("/files?")) {
      device.network = network;
      await isHeld;
    }
    return network(request);
  };
  const [spring] = state().rows;
  const first = spring ? library.view(spring, {}) : undefined;
  while (device.network !== network) await new Promise((resolve) => setImmediate(resolve));
  await library.openTrail(1);
  answer();
  await first;
  expect([names(), state().loading]).toEqual([["春季"], false]);
});

test("a failed reading empties the list, but keeps what more was wanted for", async () => {
  const { device, library, state, names } = await start(numbered);
  const { network } = device;
  device.network = () => Response.json({ error: "服务繁忙" }, { status: 503 });
  await library.readOn();
  expect([names().length, state().error]).toEqual([30, ""]);
  await library.loadMore();
  expect([names().length, state().error]).toEqual([30, "服务繁忙"]);
  await library.refresh();
  expect([names(), state().error, state().loading]).toEqual([[], "服务繁忙", false]);
  device.network = network;
  await library.refresh();
  expect([names().length, state().error]).toEqual([30, ""]);
});

test("a picture without a signed address is still shown; a sound is not", async () => {
  const { device, library, state, upload } = await start();
  const image = await upload();
  const sound = { ...image, mime: "audio/mpeg" };
  const { network } = device;
  device.network = (request) =>
    request.url.includes("/download?")
      ? Response.json({ error: "暂无链接" }, { status: 503 })
      : network(request);
  await library.view(image, {});
  expect(state().preview).toEqual({ file: image, url: "" });
  library.closeSheet();
  await library.view(sound, {});
  expect([state().preview, state().error]).toEqual([undefined, "暂无链接"]);
});

test("a tool gets only a file that it can use, and may still refuse it", async () => {
  const { library, state, upload } = await start();
  const image = await upload();
  const taken: string[] = [];
  const onSelect = ({ name }: CloudFile) => void taken.push(name);
  await library.view(image, { mediaKind: "video", onSelect });
  expect([state().error, taken]).toEqual(["请选择视频文件", []]);
  await library.view(image, { allowedMediaKinds: ["image"], onSelect });
  expect(taken).toEqual(["春.png"]);
  const refuse = (reason: string) => () => Promise.reject(new Error(reason));
  await library.view(image, { onSelect: refuse("页面已变化") });
  expect(state().error).toBe("页面已变化");
  await library.view(image, { onSelect: refuse("no reason for users") });
  expect(state().error).toBe("素材不符合要求");
  library.close();
  await library.takeUploaded(image.id, { onSelect });
  expect(taken).toEqual(["春.png"]);
});
