/*
 * Tests the favourites flow against a simulated phone and its account storage: that marks survive
 * a reopening, that a late write doesn't touch the template opened since, and that owners without
 * a valid key are simply ignored. Each test opens the app on a device and then drives read, look
 * and toggle as the screens would.
 */
import { newService, newSession, openApp, signedInDevice } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

const service = newService();

/**
 * The modules are imported dynamically because static imports would be evaluated before the phone
 * is started. Calling this twice with one device stands for closing and reopening the app.
 */
async function open(device: Device) {
  startPhone(device);
  const owner = await openApp();
  const { createFavoritesFlow } = await import("./favoritesFlow");
  const { lumoTemplates } = await import("../catalog/lumoCatalog");
  const { accountStorage } = await import("@/core/storage/accountStorage");
  const { lumoFavoriteKey } = await import("./lumoFavorites");
  const flow = createFavoritesFlow(owner);
  const listed = () => flow.store.getState().items.map(({ id }) => id);
  return {
    owner,
    flow,
    listed,
    lumoTemplates,
    accountStorage,
    lumoFavoriteKey,
    createFavoritesFlow,
  };
}

test("marks are kept by this phone, and listed in the order of the catalog", async () => {
  const device = signedInDevice(service, await newSession(service));
  const early = await open(device);
  const [first, second, third] = early.lumoTemplates;
  if (!first || !second || !third) throw new Error("the catalog is empty");
  // Needed before the toggles: the flow updates its list only once a read has made it ready.
  await early.flow.read();
  // Marked in reverse, so that the expected order can only come from the catalog.
  for (const template of [third, first]) {
    await early.flow.look(template);
    await early.flow.toggle();
  }
  expect(early.listed()).toEqual([first.id, third.id]);
  // A stored value other than "1" is no mark, so the second template must stay out of the list
  // after reopening.
  await early.accountStorage.setItem(early.lumoFavoriteKey(early.owner, second.id), "true");

  const { flow, listed } = await open(device);
  await flow.read();
  expect(listed()).toEqual([first.id, third.id]);
  await flow.look(first);
  expect(flow.store.getState().isMarked).toBe(true);
  await flow.toggle();
  expect([listed(), flow.store.getState().isMarked]).toEqual([[third.id], false]);
});

test("a mark that comes late belongs to the template that it was read for", async () => {
  const { flow, lumoTemplates } = await open(signedInDevice(service, await newSession(service)));
  const [first, second] = lumoTemplates;
  if (!first || !second) throw new Error("the catalog is empty");
  await flow.look(first);
  // None of the three calls is awaited yet. The first toggle sets its writing flag before it first
  // waits, so the second returns at once instead of undoing it. The look then makes the first
  // toggle outdated: its write still lands in storage, but its result isn't shown for the second
  // template.
  const toggling = flow.toggle();
  const twice = flow.toggle();
  const looking = flow.look(second);
  await Promise.all([toggling, twice, looking]);
  expect(flow.store.getState().isMarked).toBe(false);
  await flow.look(first);
  expect(flow.store.getState().isMarked).toBe(true);
});

// The first owner has no ids; the others have a dot in the account and a fraction for the team,
// for which building a key throws. The flow catches that, and the mark stays undefined.
test.each([{}, { accountId: "a.b", teamId: 1 }, { accountId: "a", teamId: 1.5 }])(
  "for %j nothing can be marked, and nothing fails",
  async (owner) => {
    const { createFavoritesFlow, lumoTemplates } = await open(
      signedInDevice(service, await newSession(service)),
    );
    const flow = createFavoritesFlow(owner);
    await flow.read();
    await flow.look(lumoTemplates[0]);
    await flow.toggle();
    expect(flow.store.getState().isMarked).toBeUndefined();
  },
);
