import { randomUUID } from "node:crypto";
import { newSession } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { readTeamVoices } from "@/sounds/clones/records/teamVoices";
import { cloneResult, speechResult } from "@/sounds/clones/records/voiceRequests";
import { hum } from "@/sounds/clones/testing/hum";
import { readWorkPage } from "@/works/workRecords";
import { createEasel } from "../../../studio/studio";
import { createService, type ServiceOptions } from "../../service";
import { addFile } from "../../testing/addFile";
import { caller, openSession } from "../../testing/signIn";

const easel = createEasel(2);
afterAll(easel.close);

async function openTeam(painter: ServiceOptions["painter"] = quickPainter) {
  const service = createService({ now: Date.now, painter });
  return memberOf(service, await newSession(service));
}

async function memberOf(service: ReturnType<typeof createService>, token: string) {
  const call = caller(service, token);
  const { accountId, teamId } = (await call("commerce/workspace")).value;
  const send = (path: string, fields: object = {}) => call(`mobile/${path}`, { teamId, ...fields });
  const read = async (path: string) => (await call(`mobile/${path}?teamId=${teamId}`)).value;

  const addSample = (content: Uint8Array<ArrayBuffer>) =>
    addFile(service, token, teamId, { name: "我.wav", content });

  async function order(path: "voice" | "speech", fields: object) {
    const requestId = randomUUID();
    const { quoteToken } = (await send(`${path}/quote`, { requestId, ...fields })).value;
    await send(`${path}/submit`, { quoteToken });
    for (let time = 0; time < 2; time += 1) {
      await jest.advanceTimersByTimeAsync(2000);
      await read(`${path}/requests/${requestId}`);
    }
    return () => read(`${path}/requests/${requestId}`);
  }

  async function clone(content: Uint8Array<ArrayBuffer>) {
    const { id: fileId } = await addSample(content);
    const fields = { fileId, name: "阿南", language: "中文", authorized: true };
    return order("voice", fields);
  }

  async function works() {
    const { value } = await call(`mobile/works?teamId=${teamId}&page=1&size=20`);
    return readWorkPage(value, accountId, teamId, 1, 20).items;
  }

  return { teamId, send, read, addSample, order, clone, works };
}

test("a cloned voice speaks like its owner, until the team removes it", async () => {
  const heard: Buffer[] = [];
  const team = await openTeam({
    async draw(job) {
      const sound = await easel.draw(job);
      if (job.kind === "speech") heard.push(sound);
      return sound;
    },
  });
  const { teamId, read, send } = team;
  const text =
    "春天的风吹过山岗，花儿一朵一朵地开放。我们一起去看看大海吧，海边的风很大，浪也很高。晚上回来的时候，天上全是星星。";
  const own = await easel.draw({ kind: "speech", text, voice: "低沉大叔" });
  const clone = await team.clone(new Uint8Array(own));
  const { voice } = cloneResult(await clone(), teamId);
  expect(voice).toMatchObject({ name: "阿南" });

  const speech = { voiceId: voice?.id, text: "今天的天气真好，适合出门走走。", language: "中文" };
  const said = speechResult(await (await team.order("speech", speech))(), teamId);
  expect(said).toMatchObject({ status: "ready", voiceName: "阿南" });
  expect(await team.works()).toMatchObject([{ source: "clone-dubbing", mediaKind: "audio" }]);
  const forPhoto = { ...speech, text: "你好。", nativeProfile: 346 };
  const short = speechResult(await (await team.order("speech", forPhoto))(), teamId);
  expect(short).toMatchObject({ status: "ready", duration: 3 });
  expect(await team.works()).toMatchObject([{ source: "photo-avatar-team-speech" }, {}]);
  const pitchOf = async (sound: Uint8Array) =>
    JSON.parse((await easel.draw({ kind: "voice", sound })).toString()).pitch;
  expect((await pitchOf(heard[0] ?? own)) / (await pitchOf(own))).toBeCloseTo(1, 0.7);

  await send(`voice/voices/${voice?.id}/rename`, { name: "老南" });
  expect(readTeamVoices(await read("voice/voices"), teamId)).toMatchObject([{ name: "老南" }]);
  await send(`voice/voices/${voice?.id}/remove`);
  expect(readTeamVoices(await read("voice/voices"), teamId)).toEqual([]);
  expect(cloneResult(await clone(), teamId).status).toBe("removed");
  const late = await send("speech/quote", { ...speech, requestId: randomUUID() });
  expect(late.value.error).toBe("所选音色已移出团队，请重新选择");
});

test.each([
  [9, {}, "声音样本须为10–60秒，当前为9.0秒"],
  [61, {}, "声音样本须为10–60秒，当前为61.0秒"],
  [31, { nativeProfile: 327 }, "声音样本须为10–30秒，当前为31.0秒"],
  [12, { authorized: false }, "请选择声音样本、语种并确认本人授权"],
])("a sample of %d seconds with %j is refused", async (seconds, change, error) => {
  const { addSample, send } = await openTeam();
  const { id: fileId } = await addSample(hum(seconds));
  const order = { fileId, name: "阿南", language: "中文", authorized: true };
  const reply = await send("voice/quote", { requestId: randomUUID(), ...order, ...change });
  expect(reply).toMatchObject({ status: 400, value: { error } });
});

test("a voice is managed by who made it and by the team's owner, not by others", async () => {
  const service = createService({ now: Date.now, painter: quickPainter });
  const join = async (phone: string) => memberOf(service, await openSession(service, phone));
  const owner = await join("13800000001");
  const maker = await join("13900000101");
  const other = await join("13900000102");
  const made = await maker.clone(hum(12));
  const { voice } = cloneResult(await made(), 1);
  const rename = async ({ send }: typeof owner) =>
    (await send(`voice/voices/${voice?.id}/rename`, { name: "新名" })).status;
  expect([await rename(other), await rename(maker), await rename(owner)]).toEqual([403, 200, 200]);
});
