import * as v from "valibot";
import { teamPageIds } from "@/core/entryCheck";
import { reader, text } from "@/core/records";
import { idNumber, type Operations, readInput } from "../operations";
import { refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import type { StoreForm, Stores } from "./stores";

const path = "/member/video/script/group/store/";

const readCall = reader(
  v.object({
    path: v.string(),
    method: v.string(),
    input: v.looseObject({ team_id: idNumber }),
  }),
  "门店操作格式无效",
);

const readSearch = reader(
  v.object({ page: idNumber, page_size: v.pipe(idNumber, v.maxValue(100)), name: text(100) }),
  "门店查询条件无效",
);
const form = v.pipe(
  v.object({
    name: v.pipe(text(100), v.trim(), v.nonEmpty()),
    phone: text(32),
    c_id: text(100),
    remark: text(100),
    poi_param: v.object({ city: text(100), address: text(300) }),
  }),
  v.transform(
    ({ c_id: industry, poi_param, ...rest }): StoreForm => ({
      ...rest,
      industry,
      ...poi_param,
    }),
  ),
);
const unreadable = "门店资料无法保存，请检查后重试";
const readForm = reader(form, unreadable);
const readStoreId = reader(v.object({ id: idNumber }), unreadable);
const readSwitch = reader(
  v.object({ id: idNumber, enable: v.picklist([0, 1]) }),
  "请选择启用或停用门店",
);

interface StoreCall {
  method: "GET" | "POST";
  act(teamId: number, input: unknown): unknown;
}

/**
 * Clients name what they want of a team's stores by a path. Only what stands in this table exists; the
 * path leads nowhere else.
 */
export function addStores(
  { post }: Operations,
  { teams, stores }: { teams: Teams; stores: Stores },
) {
  const demandKnown = (isKnown: boolean) => {
    if (!isKnown) refuse(404, "门店不存在，请刷新门店列表");
  };

  const calls: Record<string, StoreCall | undefined> = {
    [`${path}page`]: {
      method: "GET",
      act(teamId, input) {
        const { page, page_size: size, name } = readInput(readSearch, input);
        const items = stores.page(teamId, name, page, size).map((store) => ({
          id: store.id,
          team_id: teamId,
          name: store.name,
          phone: store.phone,
          c_id: store.industry,
          remark: store.remark,
          poi_param: { city: store.city, address: store.address },
          enable: store.isOpen,
        }));
        return { items, total: stores.count(teamId, name) };
      },
    },
    [`${path}create`]: {
      method: "POST",
      act(teamId, input) {
        const store = readInput(readForm, input);
        if (stores.isKnown(teamId, store)) return;
        const { storeLimit } = teams.read(teamId);
        if (stores.count(teamId) >= storeLimit)
          refuse(409, `当前套餐最多可添加 ${storeLimit} 家门店，升级套餐后可继续添加`);
        stores.add(teamId, store);
      },
    },
    [`${path}update`]: {
      method: "POST",
      act: (teamId, input) =>
        demandKnown(
          stores.change(teamId, readInput(readStoreId, input).id, readInput(readForm, input)),
        ),
    },
    [`${path}enable`]: {
      method: "POST",
      act(teamId, input) {
        const { id, enable } = readInput(readSwitch, input);
        demandKnown(stores.open(teamId, id, enable));
      },
    },
  };

  post("commerce/collaboration", readCall, ({ path, method, input }, account) => {
    const call = Object.hasOwn(calls, path) ? calls[path] : undefined;
    if (call?.method !== method) return refuse(404, "当前版本不支持这项团队操作");
    const { team_id: teamId } = input;
    const { canManage, pages } = teams.memberOf(account.id, teamId);
    const maySee = canManage || pages.includes(teamPageIds.StoreManagement);
    if (!maySee) refuse(403, "当前成员没有此功能的访问权限，请联系团队管理员");
    if (method === "POST" && !canManage) refuse(403, "当前成员没有门店管理权限");
    return call.act(teamId, input);
  });
}
