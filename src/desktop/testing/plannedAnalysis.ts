import type { createService } from "@service/service";
import { askingMember } from "./askingMember";

const capabilityId = "intelligent_analysis";

/** Someone whose desktop client is to take a film of a project apart. */
export async function plannedAnalysis(service: ReturnType<typeof createService>) {
  const member = await askingMember(service, capabilityId);
  const { projectId, media } = await member.readProject();
  const parameters = { analysisMode: 0 };
  const input = { capabilityId, projectId, assetIds: [media[0].id], parameters };
  const { requestId: draftRequestId } = await member.ask({ action: "draft", input });
  return { ...member, draftRequestId };
}
