import { textService } from "@/paid/textRequests";

export interface WritingScope {
  accountId: string;
  teamId: number;
  profileId: number;
}

/** The calls of the writing service, for one of its tools. */
export function writingRequest({ accountId, teamId, profileId }: WritingScope) {
  const path = "mobile/writing";
  const service = textService({ accountId, teamId, profileId, path });
  return {
    ...service,
    history: (page: number) => service.get("requests", { profileId, page }),
    hide: (requestIds: string[]) => service.post("history-hide", { profileId, requestIds }),
  };
}
