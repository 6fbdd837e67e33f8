import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { requestForAccount } from "@/core/net/accountClient";
import { reader } from "@/core/records";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import { queryOf } from "@/projects/projectFields";
import {
  connectionReader,
  type DesktopConnection,
  type RelayedRequest,
  type RelayPlace,
} from "./relayRecords";

interface RelayWords {
  /** An answer is of another team. */
  team: string;
  /** A connection is of another account, or makes no sense. */
  connection: string;
  /** The same of a new pairing, where that is said in other words. */
  pairing?: string;
  /** An answer is of another request, or in no known state. */
  status: string;
  /** The same of an answer about what the computer has, where that is said in other words. */
  catalogue?: string;
}

interface RelayState {
  /** As it was last read. */
  connection?: DesktopConnection;
  /** The desktop client is a simulated one. */
  isIsolated: boolean;
}

/**
 * The way from one tool to the user's desktop client, which the service keeps open. `pairsWithCapability`
 * is for tools that name themselves when they ask about the connection, and the project of every plan.
 */
export function createRelayClient(
  place: RelayPlace,
  capabilityId: ProjectCapability,
  words: RelayWords,
  pairsWithCapability = false,
) {
  const { accountId, teamId } = place;
  const store = createStore<RelayState>(() => ({ isIsolated: false }));
  const named = pairsWithCapability ? { capabilityId } : {};
  const readTeam = reader(v.looseObject({ teamId: v.literal(teamId) }), words.team);
  const readOwnConnection = connectionReader(place, words.connection);
  const readPairing = connectionReader(place, words.pairing ?? words.connection);

  async function call(path: string, body?: object): Promise<unknown> {
    const { value, environment } = await requestForAccount(
      accountId,
      `mobile/desktop/${path}`,
      body && { ...body, teamId },
    );
    if (environment === "isolated-fixture") store.setState({ isIsolated: true });
    return readTeam(value);
  }

  function take(connection: DesktopConnection): DesktopConnection {
    store.setState({ connection });
    return connection;
  }

  const answerTo = ({ requestId, action }: RelayedRequest, value: unknown) =>
    reader(
      v.object({
        requestId: v.literal(requestId),
        status: v.picklist(["pending", "completed", "expired"]),
        value: v.optional(v.unknown()),
      }),
      (action === "catalogue" && words.catalogue) || words.status,
    )(value);

  return {
    store,
    place,
    capabilityId,
    connect: async () =>
      take(readOwnConnection(await call(`connection?${queryOf({ teamId, ...named })}`))),
    /** The ticket is the link that the desktop client shows. */
    pair: async (ticket: string) => take(readPairing(await call("pair", { ticket, ...named }))),
    /** Whatever is under way tells too whether the desktop client is there. */
    hear(isOnline?: boolean | null) {
      const { connection } = store.getState();
      if (!connection?.connected || typeof isOnline !== "boolean") return;
      take({ ...connection, device: { ...connection.device, online: isOnline } });
    },
    async disconnect() {
      await call("disconnect", {});
      store.setState({ connection: { ...place, connected: false } });
    },
    async send(request: RelayedRequest) {
      const { requestId, action, projectId, input } = request;
      const about = {
        ...(input && { input }),
        ...(projectId && (!input || pairsWithCapability) && { projectId }),
      };
      return answerTo(
        request,
        await call("requests", { requestId, action, capabilityId, ...about }),
      );
    },
    query: async (request: RelayedRequest) =>
      answerTo(request, await call(`requests/${request.requestId}?${queryOf({ teamId })}`)),
  };
}
export type RelayClient = ReturnType<typeof createRelayClient>;
export type RelayAnswer = Awaited<ReturnType<RelayClient["query"]>>;
