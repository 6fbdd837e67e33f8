import { guestMember } from "@/desktop/testing/guestMember";
import { newService, openApp } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

test("a change that never arrived binds nobody who has lost the right to make it", async () => {
  const { guest, allow } = await guestMember(newService());
  const { device, teamId } = guest;
  await allow({ roleId: 2 });
  startPhone(device);
  const { createProjectSettings } = await import("./projectSettings");
  const settings = createProjectSettings(await openApp());
  await settings.open();
  await settings.openProject(`project-sample-${teamId}-ai_compose-1`);
  settings.setVisible(false);
  const { network } = device;
  device.network = () => Promise.reject(new TypeError("lost"));
  await settings.save("visibility");
  device.network = network;
  expect(settings.store.getState().pending).toBeDefined();

  await allow({ roleId: 3 });
  await settings.stop();
  expect(settings.steps.state.getState().error).toBe("只有项目创建者和团队管理员可以设置项目权限");
  expect(settings.store.getState()).toMatchObject({ pending: undefined, shown: undefined });
});
