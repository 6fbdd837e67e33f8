import { useEffect, useState } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
import { requestForAccount } from "@/core/net/accountClient";
import type { Reader } from "@/core/records";

interface DataState<Value> {
  value?: Value;
  error: string;
  loading: boolean;
}

/** Reads what a team page shows. Until the newest answer is there, what was known stays. */
export function createTeamData<Value>(accountId: string, read: Reader<Value>) {
  const store = createStore<DataState<Value>>(() => ({ error: "", loading: true }));
  const { setState } = store;
  const newest = createNewest();
  let path = "";

  async function load(place = path) {
    path = place;
    const isNewest = newest.begin();
    setState({ error: "", loading: true });
    try {
      const value = read((await requestForAccount(accountId, path)).value);
      if (isNewest()) setState({ value, loading: false });
    } catch (error) {
      const message = errorText(error, "团队资料暂不可用");
      if (isNewest()) setState({ value: undefined, error: message, loading: false });
    }
  }

  return { store, load, leave: () => void newest.begin() };
}

export type TeamData<Value> = DataState<Value> & { reload(): void };

/** The same for as long as a view shows it. The reader is the one that the view began with. */
export function useTeamData<Value>(
  accountId: string,
  path: string,
  read: Reader<Value>,
): TeamData<Value> {
  const [data] = useState(() => createTeamData(accountId, read));
  useEffect(() => {
    data.load(path);
    return data.leave;
  }, [data, path]);
  return { ...useStore(data.store), reload: () => data.load() };
}
