import { openWorkTeam, orders, pass } from "@service/testing/workTeam";
import { openApp, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

test("only the whole list reads on by itself", async () => {
  const { service, token, order } = await openWorkTeam();
  for (let count = 0; count < 7; count += 1) await order(orders.drawing);
  startPhone(signedInDevice(service, token));
  const { createGallery } = await import("./galleryFlow");
  const { page, choose, readOn } = createGallery(await openApp(), true);
  await page.reload();
  const listedAfter = async (filter: Parameters<typeof choose>[0]) => {
    choose(filter);
    readOn();
    await pass(100);
    return page.list.getState().rows.length;
  };
  expect(await listedAfter("分身成片")).toBe(6);
  expect(await listedAfter("全部")).toBe(7);
});
