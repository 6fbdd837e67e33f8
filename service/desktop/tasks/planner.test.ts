import { askingMember } from "@/desktop/testing/askingMember";
import { createService } from "../../service";

const capabilityId = "intelligent_analysis";

test("a plan tells nothing of a project to those who may not open it", async () => {
  const service = createService({ now: Date.now });
  const owner = await askingMember(service, capabilityId);
  const { projectId, media } = await owner.readProject();
  const parameters = { analysisMode: 0 };
  const input = { capabilityId, projectId, assetIds: [media[0].id], parameters };
  const planFor = async ({ ask }: typeof owner) =>
    (await ask({ action: "draft", input })).value.draft;
  expect((await planFor(owner)).summary.join()).toMatch(media[0].name);
  expect(await planFor(await askingMember(service, capabilityId))).toMatchObject({
    summary: [],
    missing: ["原项目已不可用，请重新选择项目。"],
  });
});
