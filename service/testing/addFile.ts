import { randomUUID } from "node:crypto";
import type { CloudFile } from "@/library/cloudRecords";
import type { createService } from "../service";
import { caller } from "./signIn";

type Service = ReturnType<typeof createService>;

/** Puts a file into a team's library, as a phone's upload would. */
export async function addFile(
  service: Service,
  token: string,
  workspaceId: number,
  { name, content }: { name: string; content: Uint8Array<ArrayBuffer> },
): Promise<CloudFile> {
  const call = caller(service, token);
  const { root } = (await call(`mobile/cloud-library/summary?workspaceId=${workspaceId}`)).value;
  const upload = { workspaceId, requestId: randomUUID(), parentId: root.id, name };
  const { id } = (await call("mobile/cloud-library/uploads", { ...upload, size: content.length }))
    .value;
  const path = `mobile/cloud-library/files/${id}/content?workspaceId=${workspaceId}`;
  const reply = await service.request(`https://account.tarvo.test/api/account/${path}`, {
    method: "PUT",
    headers: { Authorization: `Bearer ${token}` },
    body: content,
  });
  return reply.json();
}
