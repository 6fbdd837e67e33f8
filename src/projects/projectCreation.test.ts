import { pairedMember } from "@/desktop/testing/pairedMember";
import { newService, openApp } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

const worked = () => jest.advanceTimersByTimeAsync(5000);

test("a project that nobody took over leaves room for the next one", async () => {
  startPhone((await pairedMember(newService())).device);
  const { createProjectCreation } = await import("./projectCreation");
  const place = { ...(await openApp()), capabilityId: "ai_compose" } as const;
  const first = createProjectCreation(place);
  await first.open();
  await first.create("第一个");
  await worked();
  first.close();

  const next = createProjectCreation(place);
  await next.open();
  expect(next.store.getState()).toMatchObject({ pending: { name: "第一个" } });
  await next.another();
  expect(next.store.getState().pending).toBeUndefined();
  await next.create("第二个");
  await worked();
  expect(next.store.getState()).toMatchObject({
    pending: { name: "第二个" },
    outcome: { status: "ready" },
  });
  next.close();
});
