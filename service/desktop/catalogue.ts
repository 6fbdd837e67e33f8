import type { Account } from "../account/accounts";
import type { Desktop } from "./desktop";
import type { RelayedRequest } from "./relay";

/** What the desktop client tells of its projects, and of what lies in the one that was asked for. */
export function createCatalogue({ projects, assets }: Desktop) {
  return ({ id }: Account, { teamId, capabilityId, projectId }: RelayedRequest) => {
    const found = projects.list(id, teamId, capabilityId);
    const chosen = found.find((project) => project.id === projectId);
    const media = chosen ? assets.ofProject(chosen.id) : [];
    return {
      available: true,
      projects: found.map(({ id, name }) => ({ id, name })),
      media: media.map(({ id, name, kind, projectId }) => ({ id, name, kind, projectId })),
      voices: [],
    };
  };
}
