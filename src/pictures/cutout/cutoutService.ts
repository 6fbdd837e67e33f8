import * as v from "valibot";
import { type TaskService, taskService } from "@/paid/taskService";
import { cutoutTool } from "./cutoutTool";

const feature = "matting-v1";
const listing = v.object({ protocols: v.array(v.unknown()) });

interface CutoutPlace {
  accountId: string;
  teamId: number;
}

/** The calls of the cut-out. A service that knows the newer way of cutting is told that we do too. */
export function cutoutService({ accountId, teamId }: CutoutPlace): TaskService {
  const service = taskService({ accountId, teamId, path: "mobile/cutout", noun: cutoutTool.noun });
  const { get } = service;
  let asked: ReturnType<typeof ask> | undefined;

  async function ask() {
    const { value } = await get("options");
    const isKnown = v.is(listing, value) && value.protocols.includes(feature);
    return isKnown ? { features: feature } : {};
  }

  /** Asked once, and again only after a failure. */
  function common() {
    asked ??= ask().catch((error: unknown) => {
      asked = undefined;
      throw error;
    });
    return asked;
  }

  /** Reading goes on without an answer. */
  const read: TaskService["get"] = async (operation, fields) =>
    get(operation, { ...fields, ...(await common().catch(() => ({}))) });

  return {
    ...service,
    get: read,
    quote: async (fields) => service.quote({ ...fields, ...(await common()) }),
    query: ({ requestId }) => read(`requests/${requestId}`),
    list: (page) => read("requests", { page }),
    hide: (requestIds) => service.hide([...requestIds].sort()),
  };
}
