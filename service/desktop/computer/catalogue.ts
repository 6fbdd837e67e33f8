import { kindName } from "@/desktop/references/referenceRecords";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import type { Account } from "../../account/accounts";
import type { Desktop } from "../desktop";
import { computerTimeZone } from "../matrix/matrixAccounts";
import type { Asset } from "./assets";
import type { RelayedRequest } from "./relay";
import { narrationLanguages, voices } from "./voices";

/** The media that each tool works with. */
const kinds: Record<ProjectCapability, Asset["kind"][]> = {
  ai_compose: ["video", "image"],
  digital_avatar: ["audio"],
  avatar_reference: [],
  intelligent_analysis: ["video"],
  matrix_publishing: ["video"],
};

/** What the desktop client tells of its projects, and of what lies in the one that was asked for. */
export function createCatalogue({ projects, assets, avatars, publishing }: Desktop) {
  return ({ id }: Account, { teamId, capabilityId, projectId }: RelayedRequest) => {
    const found = projects.list(id, teamId, capabilityId);
    const chosen = found.find((project) => project.id === projectId);
    const places = projectId ? [chosen?.id] : found.map(({ id }) => id);
    const media = (chosen ? assets.ofProject(chosen.id) : []).filter(({ kind }) =>
      kinds[capabilityId].includes(kind),
    );
    return {
      available: true,
      projects: found.map(({ id, name }) => ({ id, name })),
      media: media.map(({ id, name, kind, projectId }) => ({ id, name, kind, projectId })),
      voices,
      ...(capabilityId === "ai_compose" && { narrationLanguages }),
      ...(capabilityId === "digital_avatar" && {
        avatars: (chosen ? avatars.ofMember(id, teamId) : []).map((avatar) => ({
          id: avatar.id,
          name: avatar.name,
          kind: kindName(avatar.kind),
          projectId,
        })),
      }),
      ...(capabilityId === "avatar_reference" && {
        avatars: avatars
          .ofTeam(teamId)
          .filter((avatar) => places.includes(avatar.projectId))
          .map(({ id, name, kind, projectId }) => ({ id, name, kind, projectId })),
      }),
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
