import * as v from "valibot";
import { RequestError, type ServiceReply } from "@/core/net/accountClient";
import type { Product } from "@/core/products";
import { demand, wholeNumber } from "@/core/records";

export type Read = (path: string) => Promise<ServiceReply>;

/** The sounds that the app can show. An older service knows fewer of them, or none. */
const variants = [
  "&audioProducers=photo-avatar-team-speech-v1,music-v1",
  "&audioProducers=photo-avatar-team-speech-v1",
  "",
];

const isUnknownVariant = (error: unknown) =>
  error instanceof RequestError &&
  (error.status === 404 || (error.status === 400 && error.message === "作品音频类型协商无效"));

const isOf = (product: Product) => (value: unknown) =>
  product === "merged" || v.is(v.object({ product: v.literal(product) }), value);

/** Asks for a page of a team's works, in the widest way that the service understands. */
export async function requestWorkPage(
  read: Read,
  teamId: number,
  page: number,
  size: number,
  product: Product = "merged",
): Promise<ServiceReply> {
  const isPage =
    v.is(wholeNumber(1), teamId) &&
    v.is(wholeNumber(1, 10_000), page) &&
    v.is(wholeNumber(1, 50), size);
  demand(isPage, "作品分页参数无效");
  demand(["merged", "orlim", "lumo"].includes(product), "作品产品来源无效");
  const scope = product === "merged" ? "" : `&product=${product}`;
  const ask = (variant: string) =>
    read(`mobile/works?teamId=${teamId}&page=${page}&size=${size}${variant}${scope}`);
  const [first = "", ...others] = variants;
  let asked = ask(first);
  for (const variant of others) {
    asked = asked.catch((error: unknown) => {
      if (isUnknownVariant(error)) return ask(variant);
      throw error;
    });
  }
  const reply = await asked;
  demand(isOf(product)(reply.value), "服务尚未确认本产品作品范围，请更新服务后重试");
  return reply;
}
