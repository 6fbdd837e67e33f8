/*
 * Wraps the general task service with the calls a voice request needs, from options and quote to
 * submit, query, cancel and list. They all go through `get` or `post`, and so through `ofTeam`,
 * which lets a reply pass only if it names this team.
 */
import * as v from "valibot";
import type { ServiceReply } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { taskService } from "@/paid/taskService";

interface VoiceServiceOptions {
  accountId: string;
  teamId: number;
  /** "mobile/voice" makes voices, "mobile/speech" speaks with them. */
  path: "mobile/voice" | "mobile/speech";
  noun: string;
}

export type VoiceService = ReturnType<typeof voiceService>;

export function voiceService({ noun, teamId, ...options }: VoiceServiceOptions) {
  const service = taskService({ noun, teamId, ...options });
  // Checks `teamId` alone; the rest of the reply is left to the readers of the caller.
  const isOwn = v.object({ teamId: v.literal(teamId) });

  async function ofTeam(call: Promise<ServiceReply>): Promise<ServiceReply> {
    const reply = await call;
    // This comes after the service has answered, so a refused reply to `submit` or `cancel`
    // doesn't mean that nothing happened there.
    demand(v.is(isOwn, reply.value), `${noun}回执不属于当前团队`);
    return reply;
  }

  const get = (path: string, fields?: Record<string, unknown>) => ofTeam(service.get(path, fields));
  const post = (path: string, fields?: Record<string, unknown>) =>
    ofTeam(service.post(path, fields));

  return {
    get,
    post,
    options: () => get("options"),
    quote: (order: Record<string, unknown>) => post("quote", order),
    /** The token names the request, which was priced under its id. */
    submit: ({ quoteToken }: { quoteToken: string }) => post("submit", { quoteToken }),
    query: ({ requestId }: { requestId: string }) => get(`requests/${requestId}`),
    cancel: ({ requestId }: { requestId: string }) => post(`requests/${requestId}/cancel`),
    list: (page: number) => get("requests", { page }),
  };
}
