import { createService } from "@service/service";
import { killSweep, usualMishaps } from "@/core/testing/killSweep";
import { wantText } from "../testing/wantText";

const service = createService({ now: Date.now });

const createSpeaker = () =>
  wantText(service, {
    async open(member) {
      const { createPptFlow } = await import("./pptFlow");
      const flow = createPptFlow(member);
      await flow.open();
      const state = flow.store.getState;
      return {
        isReady: () => state().ready,
        text: () => state().chat.find(({ status }) => status === "completed")?.content,
        async tap() {
          const { quote, receipt } = state();
          if (quote) {
            flow.setConsent(true);
            await flow.confirm();
          } else if (!receipt) await flow.send("年终述职报告");
          else if (!(await flow.query())) await flow.resume();
        },
        close: flow.close,
      };
    },
  });

test("an outline is paid once, whatever goes wrong", async () => {
  expect(await killSweep(createSpeaker, usualMishaps)).toEqual([]);
});
