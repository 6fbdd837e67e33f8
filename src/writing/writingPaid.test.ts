/*
 * Drives the writing flow against a service made for the test. The sweep gets a factory for a
 * writer whose taps move the flow along from whatever state it finds, and the test expects an
 * empty list back.
 */
import { createService } from "@service/service";
import { killSweep } from "@/core/testing/killSweep";
import { isOnlyScript, wantText } from "./testing/wantText";

const service = createService({ now: Date.now });

const createWriter = () =>
  wantText(service, {
    async open(member) {
      const { createWritingFlow, isPending } = await import("./writingFlow");
      const flow = createWritingFlow({ ...member, profileId: 146 });
      await flow.open();
      const state = flow.store.getState;
      return {
        isReady: () => state().ready,
        text: () => state().result?.content,
        async tap() {
          // Each tap looks at the state afresh. A pending text is asked for first and sent again
          // only if that query gives nothing truthy.
          if (state().isKept) await flow.query();
          else if (isPending(state())) (await flow.query()) || (await flow.sendAgain());
          else if (state().quote) {
            flow.setConsent(true);
            await flow.confirm();
          } else {
            flow.edit("和朋友去看海");
            await flow.getQuote();
          }
        },
        close: flow.close,
      };
    },
    isKept: isOnlyScript,
  });

test("a text is paid once and becomes one script, whatever goes wrong", async () => {
  expect(await killSweep(createWriter)).toEqual([]);
});
