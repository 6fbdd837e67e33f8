import { createService } from "@service/service";
import { openApp } from "@/library/testing/member";
import { uploadPicture } from "@/library/testing/uploadPicture";
import { startPhone } from "@/platform/testing/phone";
import { plannedClip } from "../testing/plannedClip";

const service = createService({ now: Date.now });
const pass = () => jest.advanceTimersByTimeAsync(5000);

async function openImports() {
  const member = await plannedClip(service);
  const { device, input } = member;
  const { projectId } = input;
  const { network } = device;

  async function open() {
    startPhone(device);
    const { createImportFlow } = await import("./importFlow");
    const place = { ...(await openApp()), projectId, capabilityId: "ai_compose" as const };
    const flow = createImportFlow(place);
    await flow.open();
    return { ...flow, place, getState: flow.store.getState };
  }

  /** Loses what the phone asks of transfers, or only the replies. */
  function lose(part: "request" | "reply") {
    device.network = async (request) => {
      if (!request.url.includes("/desktop/imports")) return network(request);
      if (part === "reply") await network(request);
      throw new Error("lost");
    };
  }
  const reconnect = () => {
    device.network = network;
  };
  const first = await open();
  const file = await uploadPicture(device, first.place);
  return { ...member, projectId, first, file, open, lose, reconnect };
}

test("a file whose reply was lost is found again after a restart, and comes once", async () => {
  const { first, file, open, lose, reconnect, ask, projectId } = await openImports();
  lose("reply");
  await first.pick(file);
  const { pending } = first.getState();
  expect(pending?.fileId).toBe(file.id);
  first.close();
  reconnect();

  const later = await open();
  expect(later.getState()).toMatchObject({ pending: undefined, isLoaded: true });
  await pass();
  await later.pick(file);
  const { rows } = later.getState();
  expect(rows).toMatchObject([{ requestId: pending?.requestId, status: "ready" }]);
  const { media } = (await ask({ action: "catalogue", projectId })).value;
  const arrived = media.filter(({ id }: { id: string }) => id === rows[0]?.asset?.id);
  expect(arrived).toMatchObject([{ name: file.name, kind: "image" }]);
  later.close();
});

test("a request that never arrived is kept, and once stopped makes room for another", async () => {
  const { first, file, open, lose, reconnect, post, projectId } = await openImports();
  lose("request");
  await first.pick(file);
  first.close();
  reconnect();

  const later = await open();
  const { pending, rows } = later.getState();
  expect(rows).toEqual([]);
  if (!pending) throw new Error("forgotten");
  await later.stop(pending);
  expect(later.getState().pending).toBeUndefined();
  const { requestId, fileId } = pending;
  expect(await post("imports", { projectId, fileId, requestId })).toMatchObject({
    status: "cancelled",
  });
  await later.pick(file);
  await pass();
  expect(later.getState().rows.map(({ status }) => status)).toEqual(["ready", "cancelled"]);
  later.close();
});

test("transfers keep their places while they are followed", async () => {
  const { first, file, device } = await openImports();
  await first.pick(file);
  await first.pick(await uploadPicture(device, first.place));
  const places = () => first.getState().rows.map(({ requestId }) => requestId);
  const before = places();
  for (let reads = 0; reads < 3; reads += 1) {
    await jest.advanceTimersByTimeAsync(1500);
    expect(places()).toEqual(before);
  }
  first.close();
});

test("a file of another kind begins nothing; an unreadable record is set aside, and said so", async () => {
  const { first, file, open, lose, reconnect } = await openImports();
  await first.pick({ ...file, mime: "audio/mpeg" });
  expect(first.steps.state.getState().error).toBe("请选择当前团队的已就绪视频或图片");
  first.close();
  const { accountId, teamId, projectId } = first.place;
  const { accountTexts } = await import("@/core/storage/accountStorage");
  await accountTexts.write(
    `tarvo.mobile.desktop-import.v1:${accountId}:${teamId}:${projectId}`,
    JSON.stringify({ teamId, projectId, fileId: file.id, name: file.name, requestId: "1" }),
  );
  const later = await open();
  expect(later.steps.state.getState().error).toBe("原素材提交记录无法读取，已另存并重新开始");
  later.close();

  lose("request");
  const offline = await open();
  await offline.pick(file);
  expect(offline.getState()).toMatchObject({ isLoaded: false, rows: [] });
  reconnect();
  await offline.readList();
  await offline.pick(file);
  expect(offline.getState().rows).toMatchObject([{ fileId: file.id }]);
  offline.close();
});
