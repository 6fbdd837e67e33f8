/*
 * Runs the shared paid-once test on the character flow, with a prompt and then a reference picture
 * as its form.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a character after a picture", {
  async open(member) {
    const { createCharacterFlow } = await import("./characterFlow");
    return createCharacterFlow(member);
  },
  async fill(flow, file) {
    flow.edit({ prompt: "一位戴眼镜的年轻老师，正面微笑" });
    await flow.selectReference(file);
  },
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
