/*
 * Runs the repair flow against a service in memory, with a signed-in device and an uploaded photo.
 * It shows that a quote still comes when the form names a model the service doesn't offer, and
 * that the quote carries the operation of the tool in use.
 */
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";

const service = createService({ now: Date.now, painter: quickPainter });

test("a model that is gone gives way to the first that fits, and both tools are asked for", async () => {
  const token = await newSession(service);
  startPhone(signedInDevice(service, token));
  const member = await openApp();
  const file = { name: "旧照.png", content: picture() };
  const photo = await addFile(service, token, member.teamId, file);
  const { createRepairFlow } = await import("./repairFlow");
  for (const profileId of [309, 310]) {
    const flow = createRepairFlow({ ...member, profileId });
    await flow.open();
    // No listed model has this id, so getQuote clears it and a fitting one is taken.
    flow.edit({ modelId: "withdrawn" });
    await flow.selectSource(photo);
    await flow.getQuote();
    expect(flow.store.getState().quote).toMatchObject({
      model: "tarvo-image-3",
      operation: { profileId },
    });
    flow.close();
  }
});
