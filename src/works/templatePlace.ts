import { accountStorage } from "@/core/storage/accountStorage";
import { findTemplate } from "@/templates/orlimTemplateCatalog";

/**
 * The template on whose page the phone still keeps a request. What such a page keeps lies in a place of
 * its own, which names the template.
 */
export async function templateOf(accountId: string, teamId: number, requestId: string) {
  const place = `:${accountId}:${teamId}:`;
  for (const key of await accountStorage.getAllKeys()) {
    const [, id] = (key.includes(place) && /:template-(\d+)/.exec(key)) || [];
    const isHere = id && (await accountStorage.getItem(key))?.includes(requestId);
    if (isHere) return findTemplate(Number(id));
  }
}
