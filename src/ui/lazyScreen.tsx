import { type ComponentType, useEffect } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { BusySign } from "./BusySign";

interface CodeState<Inputs> {
  Screen?: ComponentType<Inputs>;
  /** The connection is gone, so the code is asked for again and again. */
  isOffline: boolean;
}

const pause = 2000;

/**
 * A screen whose code is read when it is first opened. React's own `lazy` would leave the page empty
 * for 300 ms each time, and a lost connection would take the whole app down.
 */
export function lazyScreen<Inputs extends object>(load: () => Promise<ComponentType<Inputs>>) {
  const code = createCode(load);
  return (inputs: Inputs) => <LazyScreen code={code} inputs={inputs} />;
}

function createCode<Inputs>(load: () => Promise<ComponentType<Inputs>>) {
  const store = createStore<CodeState<Inputs>>(() => ({ isOffline: false }));
  let isReading = false;

  async function read() {
    try {
      store.setState({ Screen: await load() });
    } catch (error) {
      if (!isLostScript(error)) throw error;
      store.setState({ isOffline: true });
      setTimeout(read, pause);
    }
  }

  return {
    store,
    readOnce() {
      if (isReading) return;
      isReading = true;
      read();
    },
  };
}

/** Only a browser fetches screens one by one. */
const isLostScript = (error: unknown) =>
  error instanceof Error && error.name === "AsyncRequireError";

interface LazyScreenProps<Inputs> {
  code: ReturnType<typeof createCode<Inputs>>;
  inputs: Inputs;
}

function LazyScreen<Inputs extends object>({ code, inputs }: LazyScreenProps<Inputs>) {
  const { Screen, isOffline } = useStore(code.store);
  useEffect(() => code.readOnce(), [code]);
  if (Screen) return <Screen {...inputs} />;
  // A sheet that was closed meanwhile comes unseen.
  if ("visible" in inputs && !inputs.visible) return null;
  return <BusySign text={isOffline ? "网络连接中断，正在重试…" : undefined} />;
}
