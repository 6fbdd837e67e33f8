import { createService } from "@service/service";
import { killSweep, usualMishaps } from "@/core/testing/killSweep";
import { wantText } from "@/writing/testing/wantText";

const service = createService({ now: Date.now });

/** Wants a script in the place of the text that was there. */
const createWriter = () => {
  let text = "";
  return wantText(service, {
    async open(member) {
      const { createVoiceWritingFlow } = await import("./voiceWritingFlow");
      const field = {
        content: text,
        async apply(script: string, contentBefore: string) {
          if (text !== contentBefore && text !== script) return false;
          text = script;
          return true;
        },
      };
      const flow = createVoiceWritingFlow({ ...member, profileId: 327, field: () => field });
      await flow.open();
      const state = flow.store.getState;
      return {
        isReady: () => state().ready,
        text: () => (state().receipt ? undefined : text),
        async tap() {
          const { receipt, result, quote } = state();
          if (result?.status === "completed") await flow.takeResult();
          else if (receipt) (await flow.query()) || (await flow.resume());
          else if (quote) {
            flow.setConsent(true);
            await flow.confirm();
          } else await flow.generate("周末带孩子去露营", 200);
        },
        close: flow.close,
      };
    },
  });
};

test("a script is paid once and takes its place, whatever goes wrong", async () => {
  expect(await killSweep(createWriter, usualMishaps)).toEqual([]);
});
