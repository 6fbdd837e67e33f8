import { useEffect, useState } from "react";
import { sameJson } from "@/core/records";
import type { NovelForm } from "../novelForm";
import { createNovelPipeline } from "./novelPipeline";
import type { PipelineScope } from "./pipelineState";

interface Story {
  form(): NovelForm;
  /** The form has been read. */
  isReady: boolean;
}

/** What is made of the story of a tab. Each tab has its own, so another one brings another. */
export function useNovelPipeline(scope: PipelineScope, { form, isReady }: Story) {
  const create = () => ({ scope, flow: createNovelPipeline(scope, form) });
  const [current, setCurrent] = useState(create);
  if (!sameJson(current.scope, scope)) setCurrent(create);
  const { flow } = current;
  useEffect(() => {
    if (!isReady) return;
    flow.open();
    return flow.close;
  }, [flow, isReady]);
  return flow;
}
