import { type ComponentType, lazy } from "react";

/** A screen whose code is read when it is first opened. */
export const lazyScreen = <Inputs extends object>(load: () => Promise<ComponentType<Inputs>>) =>
  lazy(async () => ({ default: await load() }));
