import { demand, sameJson } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import type { LinkContext } from "./linkContext";
import {
  type LinkPaid,
  type LinkProof,
  type LinkSource,
  type LinkState,
  linkReceiptKey,
  readLinkState,
} from "./linkRecords";

/**
 * The one link that is being read for a field. Each change names the request that it belongs to, and what
 * was once proven, agreed to or named stays as it is.
 */
export function createLinkReceiptStorage(accountId: string, context: LinkContext) {
  const record = storedRecord(
    linkReceiptKey(accountId, context),
    (stored) => readLinkState(stored, context),
    { name: "链接回执", unsaved: "原链接回执尚未保存" },
  );

  const update = (requestId: string, edit: (state: LinkState) => LinkState) =>
    record.change((state) => {
      demand(state, "原链接回执已变化");
      demand(state.source.requestId === requestId, "原链接已被更新，未写入其他请求");
      return edit(state);
    });

  return {
    loadLinkState: record.readOrSetAside,

    /** A link that is already being read comes first. */
    beginLinkState: (source: LinkSource): Promise<LinkState> =>
      record.change((state) => {
        demand(!state || sameJson(state.source, source), "已有原链接请求待核对，不能改变原来源");
        return state ?? { source };
      }),

    prove: (requestId: string, proof: LinkProof) =>
      update(requestId, (state) => {
        const { proof: known } = state.source;
        demand(!known || sameJson(known, proof), "原链接来源、已确认报价或付费编号已变化");
        return known ? state : { ...state, source: { ...state.source, proof } };
      }),

    /** Takes the place of a paid request only while the service hasn't confirmed that. */
    replaceLinkPaid: (requestId: string, paid: LinkPaid, expectedId?: string) =>
      update(requestId, (state) => {
        const isExpected = state.paid?.requestId === expectedId && !state.paid?.id;
        demand(isExpected, "原付费回执已变化，未覆盖已确认调用");
        return { ...state, paid };
      }),

    confirmPaid: (requestId: string, { requestId: paidId }: LinkPaid, id: string) =>
      update(requestId, (state) => {
        const { paid } = state;
        demand(paid?.requestId === paidId, "原识别回执已变化");
        demand(!paid.id || paid.id === id, "原链接来源、已确认报价或付费编号已变化");
        return paid.id ? state : { ...state, paid: { ...paid, id } };
      }),

    clearLinkState: ({ source, paid }: LinkState) =>
      record.change((state) => {
        const isSame =
          state?.source.requestId === source.requestId && state.paid?.requestId === paid?.requestId;
        demand(!state || isSame, "原链接回执已更新，未删除其他请求");
        return undefined;
      }),
  };
}
