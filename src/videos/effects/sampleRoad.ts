import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { videoCalls } from "@/films/videoCalls";
import { readVideoModels } from "@/films/videoModels";
import { queryOriginalVideo } from "@/films/videoRequests";
import type { Accept, Offered } from "@/paid/paidTool";
import { takesSample } from "./sampleInput";
import {
  createSampleRecords,
  type SampleQuote,
  type SampleReceipt,
  type SampleTask,
  type SampleTool,
} from "./sampleRecords";

interface Scope {
  accountId: string;
  teamId: number;
}

/** How a film after a sample is priced, ordered, followed and saved. The service chooses its model. */
export function createSampleRoad<Form extends object>(
  { accountId, teamId }: Scope,
  tool: SampleTool<Form>,
  /** What names the template and the photos to the service. */
  wishFor: (form: Form) => Record<string, unknown>,
) {
  const { profileId } = tool;
  const records = createSampleRecords(tool, teamId);
  const { read, post, archive } = videoCalls(accountId, teamId);
  type Receipt = SampleReceipt<Form>;

  async function query(receipt: Receipt, accept: Accept<SampleTask>) {
    await queryOriginalVideo(receipt, read, accept);
    return undefined;
  }

  return {
    ...records,
    async quote(form: Form): Promise<SampleQuote> {
      const { photos } = tool.wishOf(form);
      const listed = await read(`mobile/video/models?teamId=${teamId}`);
      const models = readVideoModels(listed.value, teamId);
      const isPossible = models.some((model) => takesSample(model, photos.length));
      demand(isPossible, "当前没有已声明完整视频参考能力的Tarvo模型；未提交或扣算力");
      const { value } = await post("quote", { profileId, ...wishFor(form) });
      return records.readQuote(value, form, models);
    },
    receipt: (quote: Offered<SampleQuote>, form: Form): Receipt => {
      const { requestId, quoteToken, binding, points, bucket } = quote;
      return { teamId, requestId, quoteToken, profileId, form, binding, points, bucket };
    },
    /** Only what the service never received is sent. */
    async submit(receipt: Receipt, accept: Accept<SampleTask>) {
      try {
        return await query(receipt, accept);
      } catch (error) {
        const isUnknown = error instanceof RequestError && error.status === 404 && !receipt.id;
        if (!isUnknown) throw error;
      }
      const { requestId, quoteToken } = receipt;
      return post("submit", { requestId, quoteToken });
    },
    query,
    cancel: ({ requestId }: Receipt) => post(`requests/${requestId}/cancel`, { profileId }),
    archive,
  };
}
