/*
 * Tests how many pages the gallery asks for while it is scrolled or filtered. openGallery notes
 * the page number of each works request on its way to the network, and the tests compare these
 * numbers with the count of works shown.
 */
import { openWorkTeam, orders, pass } from "@service/testing/workTeam";
import { openApp, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

async function openGallery(isCompact = false) {
  const { service, token, order } = await openWorkTeam();
  const device = signedInDevice(service, token);
  const pages: string[] = [];
  const { network } = device;
  device.network = (request) => {
    const page = /mobile\/works\?.*&page=(\d+)/.exec(request.url)?.[1];
    if (page) pages.push(page);
    return network(request);
  };
  startPhone(device);
  // Imported after startPhone, so that whatever its modules take from the platform on loading is
  // in place.
  const { createGallery } = await import("./galleryFlow");
  const gallery = createGallery(await openApp(), isCompact);
  const shown = () =>
    gallery.shown(gallery.page.works.getState().rows, gallery.store.getState().filter).length;
  const draw = async (count: number) => {
    for (let time = 0; time < count; time += 1) await order(orders.drawing);
  };
  return { ...gallery, works: shown, pages, order, draw };
}

test("a list reads what its reader comes to, and nothing more, whatever is made meanwhile", async () => {
  const { open, readOn, works, pages, draw } = await openGallery();
  await draw(41);
  await open();
  await pass(500);
  expect([works(), pages]).toEqual([20, ["1"]]);
  await draw(1);
  // The first two calls raise `wanted` from 20 to 40 and 60. The third finds 41 works, fewer than
  // 60, and changes nothing. The drawing made after page 1 isn't among the 41.
  for (let time = 0; time < 3; time += 1) {
    readOn();
    await pass(500);
  }
  expect([works(), pages]).toEqual([41, ["1", "2", "3"]]);
});

test.each([
  ["the whole list", false, 12, ["1", "2"]],
  ["the short one", true, 6, ["1", "2", "3", "4", "5"]],
])("%s finds older works of a kind by itself", async (_, isCompact, count, read) => {
  const { open, choose, works, pages, order, draw } = await openGallery(isCompact);
  // The films are older than all 20 drawings. In pages of 20 they fill page 2. In pages of 6, page
  // 4 brings 4 and page 5 another 6; these 10 are cut to 6 and the search stops.
  for (let time = 0; time < 12; time += 1) await order(orders.film);
  await draw(20);
  await open();
  choose("AI视频生成");
  await pass(2000);
  expect([works(), pages]).toEqual([count, read]);
});
