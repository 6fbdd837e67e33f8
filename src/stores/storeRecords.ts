import * as v from "valibot";
import { parseJson, type RecordOf, reader, wholeNumber } from "@/core/records";

const optionalText = v.nullish(v.string(), "");
const place = v.object({ city: optionalText, address: optionalText });

/** Older clients have stored the place as text. What makes no sense counts as none. */
const placeIn = v.pipe(
  v.nullish(v.unknown(), {}),
  v.transform((value) => (typeof value === "string" ? parseJson(value) : value)),
  v.fallback(place, { city: "", address: "" }),
);

const store = (teamId: number) =>
  v.pipe(
    v.object({
      id: v.pipe(v.number(), v.safeInteger()),
      team_id: v.literal(teamId),
      name: optionalText,
      phone: optionalText,
      c_id: v.nullish(v.union([v.string(), v.number()])),
      remark: optionalText,
      poi_param: placeIn,
      enable: v.optional(v.unknown()),
    }),
    v.transform(({ id, name, phone, c_id: industry, remark, poi_param, enable }) => ({
      id,
      name,
      phone,
      industry: industry ? String(industry) : "",
      remark,
      ...poi_param,
      isEnabled: enable === 1,
    })),
  );

export const readStores = (teamId: number) =>
  reader(v.object({ items: v.array(store(teamId)), total: wholeNumber() }), "门店列表信息无效");
export type Store = RecordOf<ReturnType<typeof readStores>>["items"][number];

/** What the member may do with the team's stores. */
export const readStoreRights = (accountId: string, teamId: number) =>
  reader(
    v.object({
      accountId: v.literal(accountId),
      teamId: v.literal(teamId),
      canManage: v.fallback(v.boolean(), false),
      storeLimit: v.fallback(v.optional(v.pipe(v.number(), v.safeInteger())), undefined),
    }),
    "当前团队已变化，请重新进入门店管理",
  );

/** What can be written about a store. One without an id is new. */
export interface StoreForm {
  id?: number;
  name: string;
  industry: string;
  city: string;
  address: string;
  phone: string;
  remark: string;
  /** It may have been saved, whatever the phone heard of that. */
  wasSent?: true;
}

export const newStore: StoreForm = {
  name: "",
  industry: "",
  city: "",
  address: "",
  phone: "",
  remark: "",
};

export function formOf({ id, name, industry, city, address, phone, remark }: Store): StoreForm {
  return { id, name, industry, city, address, phone, remark };
}
