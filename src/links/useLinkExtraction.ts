import { useEffect, useState } from "react";
import { sameJson } from "@/core/records";
import type { LinkContext } from "./linkContext";
import { createLinkFlow, type LinkField } from "./linkFlow";

/** Reads links for a field of a tool. Another tool or template has a link of its own. */
export function useLinkExtraction(accountId: string, context: LinkContext, field?: LinkField) {
  const create = () => ({ context, flow: createLinkFlow(accountId, context, field) });
  const [current, setCurrent] = useState(create);
  if (!sameJson(current.context, context)) setCurrent(create);
  const { flow } = current;
  useEffect(() => {
    flow.open();
    return flow.close;
  }, [flow]);
  return flow;
}
