import { createContext } from "react";

/** Gets what any part of a page has heard of the desktop client: whether that is there. */
export const ComputerNews = createContext((_isOnline?: boolean | null) => {});
