import type { ProjectCapability } from "@/desktop/projects/projectCapabilities";
import type { Account } from "../account/accounts";
import type { Asset } from "./assets";
import type { Desktop } from "./desktop";
import { computerTimeZone } from "./matrixAccounts";
import type { RelayedRequest } from "./relay";
import { voices } from "./voices";

/** The media that each tool works with. */
const kinds: Record<ProjectCapability, Asset["kind"][]> = {
  ai_compose: ["video", "image"],
  digital_avatar: ["audio"],
  avatar_reference: [],
  intelligent_analysis: ["video"],
  matrix_publishing: ["video"],
};

/** What the desktop client tells of its projects, and of what lies in the one that was asked for. */
export function createCatalogue({ projects, assets, publishing }: Desktop) {
  return ({ id }: Account, { teamId, capabilityId, projectId }: RelayedRequest) => {
    const found = projects.list(id, teamId, capabilityId);
    const chosen = found.find((project) => project.id === projectId);
    const media = (chosen ? assets.ofProject(chosen.id) : []).filter(({ kind }) =>
      kinds[capabilityId].includes(kind),
    );
    return {
      available: true,
      projects: found.map(({ id, name }) => ({ id, name })),
      media: media.map(({ id, name, kind, projectId }) => ({ id, name, kind, projectId })),
      voices,
      ...(capabilityId === "matrix_publishing" && {
        mobileMatrixProtocol: 1,
        matrixImportProtocol: 1,
        matrixImportReady: true,
        publishingAccounts: chosen ? publishing.ofProject(teamId, chosen.id) : [],
        computerTimeZone,
      }),
    };
  };
}
