/*
 * Keeps the state and the server calls behind a team's store pages: the paged list, the search
 * text, the edit form and the member's rights. Steps that reach the server go through `run`, which
 * empties the old notice, and each of them reads the workspace rights before its own request.
 * Writes also demand that the member may manage stores, and then load the list again under the
 * current query. Typing, opening and closing the form only change local state, and a new store
 * that was never sent moves between `form` and `unsaved`.
 */
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createPagedList } from "@/core/flow/pagedList";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import {
  formOf,
  newStore,
  readStoreRights,
  readStores,
  type Store,
  type StoreForm,
} from "./storeRecords";

export interface StoresScope {
  accountId: string;
  teamId: number;
  /** The user works in another team by now, as the notice says. */
  onChanged(notice: string): unknown;
}

interface StoresState {
  /** What is being typed; the list was searched for it only once it says so. */
  query: string;
  isSearching: boolean;
  canManage: boolean;
  storeLimit?: number;
  form?: StoreForm;
  /** A new store that was written and never sent, for when its form is opened again. */
  unsaved: StoreForm;
  notice: string;
  /** How far the list was scrolled. A new one begins at its top, where the store is that was just added. */
  place: { current: number };
}

const storesOnPage = 20;
const path = "/member/video/script/group/store/";

/** The stores of a team. Each step asks first whether the member still works there, and may do it. */
export function createStoresFlow({ accountId, teamId, onChanged }: StoresScope) {
  const steps = createSteps("请求结果未确认，请刷新核对");
  const store = createStore<StoresState>(() => ({
    query: "",
    isSearching: false,
    canManage: false,
    unsaved: newStore,
    notice: "",
    place: { current: 0 },
  }));
  const { getState, setState } = store;

  // The team id is spread in last, so it wins over a `team_id` in `input`. `changes` alone decides
  // between POST and GET, so a new operation that writes has to pass true.
  async function call(operation: string, input: object, changes: boolean): Promise<unknown> {
    const { value } = await requestForAccount(accountId, "commerce/collaboration", {
      path: `${path}${operation}`,
      input: { ...input, team_id: teamId },
      method: changes ? "POST" : "GET",
    });
    return value;
  }

  async function context() {
    // The request stands outside the `try`: a failed request just rejects, and only an answer that
    // `readStoreRights` refuses is told to `onChanged`. That error is thrown again, so the step
    // stops before it sends anything for this team.
    const { value } = await requestForAccount(accountId, "commerce/workspace");
    try {
      const { canManage, storeLimit } = readStoreRights(accountId, teamId)(value);
      setState({ canManage, storeLimit });
      return canManage;
    } catch (error) {
      await onChanged(errorText(error));
      throw error;
    }
  }

  const stores = createPagedList<Store, string>({
    idOf: ({ id }) => id,
    async read(page, name = "") {
      const search = { page, page_size: storesOnPage, name };
      const { items, total } = readStores(teamId)(await call("page", search, false));
      return { items, total, size: storesOnPage };
    },
  });

  const run = (step: () => Promise<unknown>) =>
    steps.run(() => {
      setState({ notice: "" });
      return step();
    });

  async function demandManager() {
    demand(await context(), "当前成员没有门店管理权限");
  }

  async function save() {
    const { form } = getState();
    if (!form) return;
    await demandManager();
    const { id, name, industry, city, address, phone, remark } = form;
    demand(name.trim(), "请填写门店名称");
    const fields = {
      name: name.trim(),
      phone,
      c_id: industry,
      remark,
      poi_param: { city, address },
    };
    // Marked before the request, because a create that fails on the way may still have reached the
    // server. `closeForm` then doesn't keep the form as an unsaved draft, which could create the
    // same store twice.
    setState({ form: { ...form, wasSent: true } });
    if (id === undefined) await call("create", fields, true);
    else await call("update", { id, ...fields }, true);
    setState({ form: undefined, notice: "门店资料已保存" });
    await stores.load(getState().query);
    // A fresh object rather than a changed `current`, so whoever compares `place` by identity sees
    // that the list begins anew. An update keeps the object and with it the scroll position.
    if (id === undefined) setState({ place: { current: 0 } });
  }

  async function load() {
    await context();
    await stores.load(getState().query);
  }

  return {
    store,
    steps,
    stores: stores.store,
    open: () => run(load),
    close: stores.leave,
    load: () => run(load),
    more: () =>
      run(async () => {
        await context();
        await stores.more();
      }),
    type: (query: string) => setState({ query }),
    toggleSearch: () => setState(({ isSearching }) => ({ isSearching: !isSearching })),
    // Opening a new store moves the draft out of `unsaved` into `form`, and `closeForm` puts it
    // back if it wasn't sent. After a successful save `unsaved` is thus already blank.
    edit(known?: Store) {
      steps.clearError();
      setState({ form: known ? formOf(known) : getState().unsaved, notice: "" });
      if (!known) setState({ unsaved: newStore });
    },
    write: (change: Partial<StoreForm>) =>
      setState(({ form }) => ({ form: form && { ...form, ...change } })),
    closeForm() {
      if (steps.state.getState().busy) return;
      const { form } = getState();
      const isDraft = form && form.id === undefined && !form.wasSent;
      setState({ form: undefined, ...(isDraft && { unsaved: form }) });
    },
    save: () => run(save),
    // `isEnabled` is the state before the tap, so the opposite is sent: 0 for an enabled store, 1
    // for a disabled one.
    enable: ({ id, isEnabled }: Store) =>
      run(async () => {
        await demandManager();
        await call("enable", { id, enable: isEnabled ? 0 : 1 }, true);
        await stores.load(getState().query);
      }),
  };
}

export type StoresFlow = ReturnType<typeof createStoresFlow>;
