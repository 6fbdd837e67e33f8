import { createService } from "@service/service";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";
import type { WorkRecord } from "./workRecords";

test("a work leads to its tool, or to the template's page that still holds it", async () => {
  const service = createService({ now: Date.now });
  const device = signedInDevice(service, await newSession(service));
  startPhone(device);
  const scope = await openApp();
  const { createWorksPage } = await import("./worksPage");
  const { orlimTemplates } = await import("@/templates/orlimTemplateCatalog");
  const template = orlimTemplates.find(({ insId }) => insId === 339);
  const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
  const work: WorkRecord = {
    id: `novel-composition:${requestId}`,
    teamId: scope.teamId,
    model: "小说推文视频",
    status: "completed",
    createdAt: 1,
    source: "novel-composition",
    toolId: 341,
    videoUrl: null,
  };
  const { openOrigin } = createWorksPage(scope, { size: 20, failure: "", keepsRows: true });
  const onOpenWork = jest.fn();
  await openOrigin(work, { onOpenWork });
  const place = `${scope.accountId}:${scope.teamId}:341:339:template-${template?.id}`;
  const story = JSON.stringify({ operation: { requestId } });
  device.storage.set(`tarvo.mobile.novel-pipeline.v1:${place}`, story);
  await openOrigin(work, { onOpenWork });
  const { teamId } = scope;
  expect(onOpenWork.mock.calls).toEqual([
    [{ teamId, profileId: 341 }],
    [{ teamId, profileId: 339, templateId: template?.id }],
  ]);
});
