import type { StoreApi } from "zustand/vanilla";
import { demand } from "@/core/records";
import type { ProjectName } from "@/projects/reloadProjectNames";
import type { RelayClient } from "./relayClient";
import { createRelayedRequest } from "./relayedRequest";
import type { RelayedRequest } from "./relayRecords";

interface Rules {
  relay: RelayClient;
  /** Uses what the desktop client has answered, or refuses it. */
  take(request: RelayedRequest, value: unknown): void;
  /** What is said of a list that nobody has sent. */
  overdue?: string;
}

/** Asks the desktop client what it has. Every visit asks anew, so nothing of the question is stored. */
export function createDesktopCatalogue({
  relay,
  take,
  overdue = "目录读取已超时，请保持电脑在线后重新读取",
}: Rules) {
  const request = createRelayedRequest({ relay, take });
  const { store, forget } = request;

  /** A list that nobody has sent is over, and can be asked for anew. */
  async function hear(answer: Promise<void>) {
    await answer;
    demand(store.getState().state !== "expired", overdue);
  }

  return {
    store,
    forget,
    /** Of one project, or of all of them. */
    read: (projectId?: string) =>
      hear(request.send({ action: "catalogue", ...(projectId && { projectId }) })),
    query: () => hear(request.query()),
    resend: () => hear(request.resend()),
    /** What is due next by itself, if anything. */
    next: () => request.next() && (() => hear(request.waitOn())),
  };
}

/** Takes over how projects are called now. */
export const renameIn =
  <Catalogue extends { projects: ProjectName[] }>(store: StoreApi<{ catalogue?: Catalogue }>) =>
  (projects: ProjectName[]) =>
    store.setState(({ catalogue }) => ({ catalogue: catalogue && { ...catalogue, projects } }));
