import { createContext } from "react";

/** Whether the member may take the team's files out of the app. */
export const MayDownload = createContext(true);
