import { keepScript } from "@/core/storage/scriptDrafts";

interface PaidText {
  requestId: string;
  status: string;
  content: string;
}

/** Keeps a finished text among the scripts of its writer, as the page that it was ordered on may lose it. */
export async function keepText(
  member: { accountId: string; teamId: number },
  title: string,
  { requestId, status, content }: PaidText,
) {
  if (status === "completed")
    await keepScript(member, { id: `text-${requestId}`, title, body: content });
}
