import { randomUUID } from "node:crypto";
import { addFile } from "@service/testing/addFile";
import { caller } from "@service/testing/signIn";
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { hum } from "../testing/hum";

type Stock = NonNullable<Parameters<typeof testPaidOnce>[1]["stock"]>;

const addSample: Stock = (service, token, teamId) =>
  addFile(service, token, teamId, { name: "我.wav", content: hum(12) });

/** Also has a voice cloned, with which the team can speak. */
const addVoice: Stock = async (service, token, teamId) => {
  const sample = await addSample(service, token, teamId);
  const call = caller(service, token);
  const order = { fileId: sample.id, name: "阿南", language: "中文", authorized: true };
  const requestId = randomUUID();
  const { quoteToken } = (await call("mobile/voice/quote", { teamId, requestId, ...order })).value;
  await call("mobile/voice/submit", { teamId, quoteToken });
  for (let time = 0; time < 2; time += 1) {
    await jest.advanceTimersByTimeAsync(2000);
    await call(`mobile/voice/requests/${requestId}?teamId=${teamId}`);
  }
  return sample;
};

testPaidOnce("a team's voice", {
  stock: addSample,
  makesNoFile: true,
  async open(member) {
    const { createCloneFlow } = await import("./cloneFlow");
    return createCloneFlow(member);
  },
  async fill(flow, sample) {
    await flow.selectSample(sample);
    flow.writeName("阿南");
    flow.edit({ authorized: true });
  },
  giveUp: (flow) => flow.closeUnsent(),
  finish: (flow) => flow.next(),
});

testPaidOnce("a text that a team's voice speaks", {
  stock: addVoice,
  worthTrying: ["killed after", "reply lost"],
  async open(member) {
    const { createSpeechFlow } = await import("../speech/speechFlow");
    return createSpeechFlow(member);
  },
  fill: (flow) => flow.write("今天的茶很香。"),
  giveUp: (flow) => flow.closeUnsent(),
  finish: (flow) =>
    flow.store.getState().task?.status === "save_pending" ? flow.query() : flow.next(),
});
