import type { Job } from "@studio/studio";
import { newSession, picture } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import {
  readScriptQuote,
  readScriptReceipt,
  readScriptResult,
  type ScriptSource,
  scriptSourceInput,
} from "@/videos/scripts/scriptTask";
import { createService } from "../../service";
import { addFile } from "../../testing/addFile";
import { caller } from "../../testing/signIn";
import { writeDrama } from "./drama";

const painter = {
  draw: async (job: Job) =>
    job.kind === "sight" ? Buffer.from('{"subject":"咖啡"}') : quickPainter.draw(job),
};

/** A team that has scripts written, and the app's own reading of all that the service tells it. */
async function openTeam() {
  const service = createService({ now: Date.now, painter });
  const token = await newSession(service);
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const ask = (path: string, body?: object) => call(`mobile/creation-script/${path}`, body);
  const file = await addFile(service, token, teamId, { name: "1.png", content: picture() });

  async function order(profileId: number, wish: { topic?: string; source?: ScriptSource }) {
    const { topic = "", source } = wish;
    const { value } = await ask(`models?teamId=${teamId}&profileId=${profileId}`);
    const model = value.items[0].id;
    const videoContext = { duration: 10, resolution: "480p", ratio: "9:16" } as const;
    const subject = source ? scriptSourceInput(source) : { topic };
    const body = { teamId, profileId, model, ...subject, videoContext };
    const priced = (await ask("quote", body)).value;
    const quote = readScriptQuote(priced, teamId, {
      model,
      topic,
      profileId,
      source,
      videoContext,
    });
    const receipt = { teamId, profileId, requestId: crypto.randomUUID(), quote };
    const stored = readScriptReceipt(JSON.stringify(receipt), teamId, profileId);
    const { requestId } = stored;
    const request = { teamId, profileId, requestId, quoteToken: quote.quoteToken };
    return {
      submit: async () => readScriptResult((await ask("submit", request)).value, stored),
      read: () => ask(`requests/${requestId}?teamId=${teamId}`),
      receipt: stored,
    };
  }
  return { file, order };
}

const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
const ofCase = (id: number): ScriptSource => ({ kind: "case", id, index: 0 });

test.each<[number, RegExp, (file: ScriptSource) => { topic?: string; source?: ScriptSource }]>([
  [405, /将军/, () => ({ topic: " 女将军归来 " })],
  [405, /婆婆/, () => ({ topic: "婆婆和儿媳的误会，古风" })],
  [405, /救了一个独居老人/, () => ({ topic: "外卖员送错餐，却救了一个独居老人" })],
  [348, /这支.*口红/, () => ({ source: ofCase(46506) })],
  [418, /咖啡/, (source) => ({ source })],
  [417, /花/, () => ({ source: ofCase(46602) })],
])(
  "a script for %i is there with the submit, and another one the next time",
  async (id, words, wish) => {
    const { file, order } = await openTeam();
    const texts = new Set<string>();
    // Chance may bring the same text several times.
    for (let time = 0; time < 20 && texts.size < 2; time += 1) {
      const script = await order(id, wish(file));
      const { status, content } = await script.submit();
      expect([status, content]).toEqual(["completed", expect.stringMatching(words)]);
      expect(readScriptResult((await script.read()).value, script.receipt).content).toBe(content);
      texts.add(content);
    }
    expect(texts.size).toBe(2);
  },
);

test.each([
  ["外星人来我家蹭饭", /外星人说/, /宇航员/],
  ["一只会说话的狗", /狗端坐|狗一爪子/, /狗双手|狗说/],
  ["爷爷被孙女嫌弃，最后发现都是误会", /爷爷发现都是误会/, /爷爷爷爷/],
])("%s happens to those whom it names", (topic, told, not) => {
  const script = writeDrama(topic, 15, 1);
  expect(script).toMatch(told);
  expect(script).not.toMatch(not);
});

test("a script that came too late has failed, so that the next one can be ordered", async () => {
  const { order } = await openTeam();
  const script = await order(405, { topic: "女将军归来" });
  expect((await script.read()).status).toBe(404);
  await pass(11 * 60_000);
  const failed = { status: "failed", retryable: false, message: "报价已到期，请重新报价" };
  expect(await script.submit()).toMatchObject(failed);
});
