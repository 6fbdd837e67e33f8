import { randomUUID } from "node:crypto";
import { importPageReader, importReader } from "@/desktop/imports/importRecords";
import { plannedClip } from "@/desktop/testing/plannedClip";
import { openApp } from "@/library/testing/member";
import { uploadPicture } from "@/library/testing/uploadPicture";
import { startPhone } from "@/platform/testing/phone";
import { createService } from "../../service";
import { control } from "../../testing/signIn";

const service = createService({ now: Date.now });
const pass = (advanceMs: number) => control(service, "clock", { advanceMs });
const turn = (change: object) => control(service, "desktop", change);

test("phones can read a transfer in each of its states", async () => {
  const { accountId, teamId, device, input, post, get, call } = await plannedClip(service);
  startPhone(device);
  const { id: fileId, name } = await uploadPicture(device, await openApp());
  const { projectId } = input;
  const place = { accountId, teamId, projectId, capabilityId: "ai_compose" } as const;
  const read = importReader(place);
  const wish = { projectId, fileId, capabilityId: "ai_compose" };
  const send = (requestId: string) => post("imports", { ...wish, requestId });
  const look = async (requestId: string) => read(await get(`imports/${requestId}`));
  const stop = async (requestId: string) =>
    read(await post(`imports/${requestId}/cancel`, { ...wish, requestId }));

  const first = randomUUID();
  await turn({ isOn: false });
  expect(read(await send(first))).toMatchObject({ status: "submitting", computerOnline: false });
  expect((await stop(first)).status).toBe("stopping");
  await turn({ isOn: true });
  await pass(1000);
  expect((await look(first)).status).toBe("cancelled");

  const second = randomUUID();
  await turn({ mishap: "interrupted" });
  expect(read(await send(second)).status).toBe("retry");
  expect(await send(randomUUID())).toMatchObject({ status: "existing", requestId: second });
  expect(read(await post(`imports/${second}/retry`, {})).status).toBe("submitting");
  await pass(1000);
  expect((await look(second)).status).toBe("syncing");
  await pass(2000);
  expect(await look(second)).toMatchObject({ status: "ready", asset: { kind: "image", name } });

  const query = `teamId=${teamId}&projectId=${projectId}&page=1`;
  const { value } = await call(`mobile/desktop/imports?${query}`);
  const { items } = importPageReader(place)(value, 1);
  expect(items.map(({ requestId }) => requestId)).toEqual([second, first]);
});
